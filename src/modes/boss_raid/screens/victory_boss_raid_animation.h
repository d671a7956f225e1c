// How the result of a raid comes together: the panel pops up, its banner drops onto it, trumpets blow on both sides, light
// opens behind the damage, and last the chests and the way out spring up. It plays each time it is switched on.
#pragma once
#include <vector>

#include "engine/base/component.h"
#include "engine/motion/animator.h"
#include "modes/match/assembly.h"

namespace game {

class VictoryBossRaidAnimation final : public Component {
 public:
  void StartAnimation();

  void OnEnabled() override;
  void OnDisabled() override { assembly_.Stop(); }

 private:
  Ref<RectTransform> _bgContent, _headUI, _bgValue, _light, _score, _rewardObj, _buttonObject;
  std::vector<Ref<Animator>> _trumpets;  // each a group of three
  bool _playOnEnable = true, _useUnscaledTime = true;
  float _initialDelay = 0.18f, _stageDelay = 0.06f;  // seconds, as all times
  float _bgStartScale = 0.25f, _bgDuration = 0.38f, _bgOvershoot = 1.35f;
  float _headOffsetY = 180, _headDuration = 0.34f, _headOvershoot = 0.9f;
  float _valueStartScale = 0.2f, _valueDuration = 0.3f, _valueOvershoot = 1.2f;
  float _trumpetsStageHold = 0.18f;
  float _lightStartScale = 0.45f, _lightAndScoreDuration = 0.42f, _lightOvershoot = 0.8f;
  float _rewardDelay = 0.08f, _rewardDuration = 0.32f, _rewardStartScale = 0.35f, _rewardOvershoot = 1.15f;
  float _buttonDelay = 0.1f, _buttonDuration = 0.28f, _buttonStartScale = 0.4f, _buttonOvershoot = 1.05f;
  DESCRIBE(VictoryBossRaidAnimation, _bgContent, _headUI, _bgValue, _light, _score, _rewardObj, _buttonObject,
           _trumpets, _playOnEnable, _useUnscaledTime, _initialDelay, _stageDelay, _bgStartScale, _bgDuration,
           _bgOvershoot, _headOffsetY, _headDuration, _headOvershoot, _valueStartScale, _valueDuration, _valueOvershoot,
           _trumpetsStageHold, _lightStartScale, _lightAndScoreDuration, _lightOvershoot, _rewardDelay, _rewardDuration,
           _rewardStartScale, _rewardOvershoot, _buttonDelay, _buttonDuration, _buttonStartScale, _buttonOvershoot)

  Assembly assembly_;
};

}  // namespace game
