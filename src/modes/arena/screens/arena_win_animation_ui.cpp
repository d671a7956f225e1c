#include "modes/arena/screens/arena_win_animation_ui.h"

#include "engine/base/register.h"

COMPONENT(game::ArenaWinAnimationUI)

namespace game {

void ArenaWinAnimationUI::OnEnabled() {
  if (_playWhenEnabled) StartAnimation();
}

void ArenaWinAnimationUI::StartAnimation() {
  if (!IsRunning()) return;
  assembly_.Play({{.delay = _initialDelay,
                   .seconds = _headTailDuration,
                   .overshoot = _headTailOvershoot,
                   .parts = {{_head, {0, _headStartOffsetY}}, {_tail, {0, -_tailStartOffsetY}}}},
                  {.delay = _stageDelay,
                   .seconds = _wingDuration,
                   .overshoot = _wingOvershoot,
                   .parts = {{_leftWing, {-_wingStartOffsetX, 0}}, {_rightWing, {_wingStartOffsetX, 0}}}},
                  {.delay = _stageDelay,
                   .seconds = _bgTextDuration,
                   .overshoot = _bgTextOvershoot,
                   .parts = {{_bgText, {0, _bgTextStartOffsetY}}}},
                  {.delay = _stageDelay,
                   .seconds = _textAndLightFadeDuration,
                   .isSoft = true,
                   .parts = {{_bgLightCanvas}, {_lightCanvas}, {_textCanvas}}},
                  {.delay = _stageDelay,
                   .seconds = _playerFadeDuration,
                   .overshoot = _playerOvershoot,
                   .parts = {{_playerCanvas, {}, _playerStartScale}}},
                  {.delay = _buttonDelay,
                   .seconds = _buttonFadeDuration,
                   .overshoot = _buttonOvershoot,
                   .parts = {{_buttonCanvas, {}, _buttonStartScale}}}});
}

}  // namespace game
