/*
 * Holds one sprite for each state and swaps the picture between them.
 */
#include "ui/widgets/filter_button_view.h"

#include "engine/base/register.h"

COMPONENT(game::FilterButtonView)

namespace game {

void FilterButtonView::SetSprites(const Ref<Sprite>& selected, const Ref<Sprite>& deselected) {
  selected_ = selected, deselected_ = deselected;
}
void FilterButtonView::SetSelected(bool isSelected) {
  const Ref<Sprite>& sprite = isSelected ? selected_ : deselected_;
  // A state without a sprite leaves the picture as it was.
  if (stateImage && sprite) stateImage->SetSprite(sprite);
}

}  // namespace game
