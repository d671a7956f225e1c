// The banner of a victory in the arena: crown and swords meet, wings close around them, a cloth comes down, and light
// opens behind the title. Then the player appears, and last the way out. It plays each time it is switched on.
#pragma once
#include "engine/base/component.h"
#include "modes/match/assembly.h"

namespace game {

class ArenaWinAnimationUI final : public Component {
 public:
  void StartAnimation();

  void OnEnabled() override;
  void OnDisabled() override { assembly_.Stop(); }

 private:
  Ref<RectTransform> _head, _tail, _leftWing, _rightWing, _bgText;
  Ref<RectTransform> _bgLightCanvas, _lightCanvas, _textCanvas, _playerCanvas, _buttonCanvas;
  bool _playWhenEnabled = true, _useUnscaledTime = true;
  float _initialDelay = 0.14f, _stageDelay = 0.05f;  // seconds, as all times
  float _headStartOffsetY = 200, _tailStartOffsetY = 180, _headTailDuration = 0.34f, _headTailOvershoot = 0.9f;
  float _wingStartOffsetX = 240, _wingDuration = 0.3f, _wingOvershoot = 0.8f;
  float _bgTextStartOffsetY = 120, _bgTextDuration = 0.28f, _bgTextOvershoot = 0.65f;
  float _textAndLightFadeDuration = 0.36f;
  float _playerStartScale = 0.86f, _playerFadeDuration = 0.3f, _playerOvershoot = 0.45f;
  float _buttonDelay = 0.08f, _buttonStartScale = 0.65f, _buttonFadeDuration = 0.26f, _buttonOvershoot = 0.85f;
  DESCRIBE(ArenaWinAnimationUI, _head, _tail, _leftWing, _rightWing, _bgLightCanvas, _lightCanvas, _bgText, _textCanvas,
           _playerCanvas, _buttonCanvas, _playWhenEnabled, _useUnscaledTime, _initialDelay, _stageDelay,
           _headStartOffsetY, _tailStartOffsetY, _headTailDuration, _headTailOvershoot, _wingStartOffsetX,
           _wingDuration, _wingOvershoot, _bgTextStartOffsetY, _bgTextDuration, _bgTextOvershoot,
           _textAndLightFadeDuration, _playerStartScale, _playerFadeDuration, _playerOvershoot, _buttonDelay,
           _buttonStartScale, _buttonFadeDuration, _buttonOvershoot)

  Assembly assembly_;
};

}  // namespace game
