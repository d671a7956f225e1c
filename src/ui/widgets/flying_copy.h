// The copy of something that the player has chosen. It lies over the original, and flies to where that goes.
#pragma once
#include "core/prelude.h"
#include "engine/base/task.h"
#include "engine/screen/rect_transform.h"

namespace game {

class FlyingCopy : public Component {
 public:
  void LayOver(const RectTransform& original);  // a little larger, on top of its siblings
  Task<> FlyTo(const RectTransform& place);     // also while the game stands still; it ends there in its last size
  bool IsFlying() const { return isFlying_; }
  void OnDisabled() override { isFlying_ = false; }

 private:
  float previewScale = 1.05f, arrivalScale = 1;
  float flyDuration = 0.25f;
  DESCRIBE(FlyingCopy, previewScale, arrivalScale, flyDuration)
  bool isFlying_ = false;
};

}  // namespace game
