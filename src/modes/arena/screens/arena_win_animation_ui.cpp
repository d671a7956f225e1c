/*
 * Plays the victory banner as one list of stages handed to Assembly, which moves the parts. Each
 * stage names its delay, length and parts, with an offset or a scale where they have one. It
 * starts when the component is enabled, if _playWhenEnabled is set, or by a call to
 * StartAnimation; disabling the component stops it.
 */
#include "modes/arena/screens/arena_win_animation_ui.h"

#include <algorithm>

#include "engine/base/register.h"

COMPONENT(game::ArenaWinAnimationUI)

namespace game {

void ArenaWinAnimationUI::OnEnabled() {
  if (_playWhenEnabled) StartAnimation();
}

void ArenaWinAnimationUI::StartAnimation() {
  if (!IsRunning()) return;
  // Offsets are distances, and the signs below give the direction: 180 for the tail becomes -180.
  // A negative entry counts as 0, so no part can start on the wrong side.
  const auto away = [](float offset) { return std::max(offset, 0.0f); };
  // 1.2 becomes 1, so nothing has to shrink into place.
  const auto small = [](float scale) { return std::clamp(scale, 0.0f, 1.0f); };
  assembly_.Play({{.delay = _initialDelay,
                   .seconds = _headTailDuration,
                   .overshoot = _headTailOvershoot,
                   .parts = {{_head, {0, away(_headStartOffsetY)}}, {_tail, {0, -away(_tailStartOffsetY)}}}},
                  {.delay = _stageDelay,
                   .seconds = _wingDuration,
                   .overshoot = _wingOvershoot,
                   .parts = {{_leftWing, {-away(_wingStartOffsetX), 0}}, {_rightWing, {away(_wingStartOffsetX), 0}}}},
                  {.delay = _stageDelay,
                   .seconds = _bgTextDuration,
                   .overshoot = _bgTextOvershoot,
                   .parts = {{_bgText, {0, away(_bgTextStartOffsetY)}}}},
                  {.delay = _stageDelay,
                   .seconds = _textAndLightFadeDuration,
                   .isSoft = true,
                   .parts = {{_bgLightCanvas}, {_lightCanvas}, {_textCanvas}}},
                  {.delay = _stageDelay,
                   .seconds = _playerFadeDuration,
                   .overshoot = _playerOvershoot,
                   .parts = {{_playerCanvas, {}, small(_playerStartScale)}}},
                  {.delay = _buttonDelay,
                   .seconds = _buttonFadeDuration,
                   .overshoot = _buttonOvershoot,
                   .parts = {{_buttonCanvas, {}, small(_buttonStartScale)}}}},
                 _useUnscaledTime);
}

}  // namespace game
