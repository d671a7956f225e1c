// Lies over the whole screen and keeps fingers off everything but one element.
#pragma once
#include "core/prelude.h"
#include "engine/screen/rect_transform.h"
#include "engine/screen/touch.h"

namespace game {

class TutorialInputBlocker : public Component, public TouchFilter {
 public:
  void SetBlocking(Ref<RectTransform> allowedRect) { isBlocking_ = true, allowedRect_ = allowedRect; }
  void BlockAll() { SetBlocking({}); }
  void DisableBlocking() { isBlocking_ = false, allowedRect_ = {}; }

  bool CatchesTouch(Vector2 screenPoint, Ref<Camera> camera) override;

 private:
  DESCRIBE(TutorialInputBlocker)
  bool isBlocking_ = true;
  Ref<RectTransform> allowedRect_;
};

}  // namespace game
