// Wobbles an element from side to side, also while the game stands still: "choose me".
#pragma once
#include "core/prelude.h"
#include "engine/base/tween.h"
#include "engine/screen/rect_transform.h"

namespace game {

class LoopRotateZAnimator : public Component {
 public:
  void Play();
  void Stop();  // it stands as before
  void OnChecked() override;
  void OnDisabled() override { Stop(); }

 private:
  Ref<RectTransform> target;  // by default its own
  float minAngle = -15, maxAngle = 15;
  float halfCycleDuration = 0.35f;
  DESCRIBE(LoopRotateZAnimator, target, minAngle, maxAngle, halfCycleDuration)
  TweenHandle motion_;
  Vector3 rest_;
};

}  // namespace game
