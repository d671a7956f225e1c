// For lists that place their cells themselves.
#pragma once
#include "core/prelude.h"
#include "engine/screen/scroll_view.h"

namespace game {

// Keeps layout groups on the content from placing the cells a second time.
void TakeOverContent(const Ref<RectTransform>& content);

// How far down a vertical list can go.
float LongestScroll(const ScrollView& view);
// After it got shorter: what it stood at may be gone.
void ScrollBackIntoReach(ScrollView& view);

}  // namespace game
