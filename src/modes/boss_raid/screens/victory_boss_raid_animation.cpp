/*
 * Turns the tunable fields into six steps and hands them to assembly_ in one call. Switching the
 * component on starts them if _playOnEnable is set, and StartAnimation can also be called
 * directly. Switching it off stops the assembly.
 */
#include "modes/boss_raid/screens/victory_boss_raid_animation.h"

#include "engine/base/register.h"

COMPONENT(game::VictoryBossRaidAnimation)

namespace game {

void VictoryBossRaidAnimation::OnEnabled() {
  if (_playOnEnable) StartAnimation();
}

void VictoryBossRaidAnimation::StartAnimation() {
  // This check also holds for direct calls, which _playOnEnable does not govern.
  if (!IsRunning()) return;
  // Their clip waits until it is their turn.
  for (const Ref<Animator>& trumpets : _trumpets) trumpets->Play("Blow");
  // Banner and value have steps of their own but share _stageDelay, so changing it moves both.
  // Light and score are parts of one step and share its times. Only the banner is given an offset,
  // 180 in y by default; the score has neither offset nor start scale set here.
  assembly_.Play({{.delay = _initialDelay,
                   .seconds = _bgDuration,
                   .overshoot = _bgOvershoot,
                   .parts = {{_bgContent, {}, _bgStartScale}}},
                  {.delay = _stageDelay,
                   .seconds = _headDuration,
                   .overshoot = _headOvershoot,
                   .parts = {{_headUI, {0, _headOffsetY}}}},
                  {.delay = _stageDelay,
                   .seconds = _valueDuration,
                   .overshoot = _valueOvershoot,
                   .parts = {{_bgValue, {}, _valueStartScale}}},
                  {.delay = _trumpetsStageHold,
                   .seconds = _lightAndScoreDuration,
                   .overshoot = _lightOvershoot,
                   .isSoft = true,
                   .parts = {{_light, {}, _lightStartScale}, {_score}}},
                  {.delay = _rewardDelay,
                   .seconds = _rewardDuration,
                   .overshoot = _rewardOvershoot,
                   .parts = {{_rewardObj, {}, _rewardStartScale}}},
                  {.delay = _buttonDelay,
                   .seconds = _buttonDuration,
                   .overshoot = _buttonOvershoot,
                   .parts = {{_buttonObject, {}, _buttonStartScale}}}},
                 _useUnscaledTime);
}

}  // namespace game
