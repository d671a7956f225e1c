// Small things that many screens do.
#pragma once
#include "core/prelude.h"
#include "engine/screen/canvas.h"

namespace game {

struct UI_Utility {
  // A part that a template may leave out.
  static void Switch(const Ref<SceneObject>& part, bool isOn) {
    if (part) part->SetActive(isOn);
  }
  // Seen and touchable, or neither; the object stays switched on.
  static void SetActive(const Ref<CanvasGroup>& group, bool active) {
    group->SetAlpha(active ? 1 : 0);
    group->SetBlocksTouches(active);
    group->SetInteractable(active);
  }
  static bool IsStretchWidth(const RectTransform& rect) {
    return !ApproximatelyEqual(rect.AnchorMin().x, rect.AnchorMax().x);
  }
  static bool IsStretchHeight(const RectTransform& rect) {
    return !ApproximatelyEqual(rect.AnchorMin().y, rect.AnchorMax().y);
  }
};

}  // namespace game
