// Runs one short tween of each kind at the start, so that the first ones of the game cost no more than the others.
#pragma once
#include "core/prelude.h"
#include "engine/base/component.h"

namespace game {

class TweenWarmUpController : public Component {
 public:
  void OnCreated() override;

 private:
  bool warmUpScale = true, warmUpAlpha = true, warmUpPosition = true, warmUpRotation = true, warmUpColor = true;
  DESCRIBE(TweenWarmUpController, warmUpScale, warmUpAlpha, warmUpPosition, warmUpRotation, warmUpColor)
};

}  // namespace game
