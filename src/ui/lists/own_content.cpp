/*
 * Helpers for lists that place their own cells: they switch off layout controllers on the content
 * and keep a vertical position within its range.
 */
#include "ui/lists/own_content.h"

#include <algorithm>

#include "engine/screen/layout.h"

namespace game {

void TakeOverContent(const Ref<RectTransform>& content) {
  for (Component* component : content->Owner().Components())
    if (dynamic_cast<LayoutController*>(component)) component->SetEnabled(false);
}

float LongestScroll(const ScrollView& view) {
  // Zero when the content is shorter than the window, so it can serve as the upper bound of a
  // clamp.
  return std::max(0.0f, view.Content()->Height() - view.Viewport()->Height());
}

void ScrollBackIntoReach(ScrollView& view) {
  const Vector2 place = view.Content()->AnchoredPosition();
  if (place.y > LongestScroll(view)) view.Content()->SetAnchoredPosition({place.x, LongestScroll(view)});
}

}  // namespace game
