/*
 * Turns clicks on the filter buttons into events and shows the selection that it is given. It
 * stores no choice itself: whoever listens changes the filter and calls RefreshSelection, which
 * sets every button anew. Only whether the options are open is decided here, by the toggle button
 * and by touches elsewhere.
 */
#include "screens/merge/merge_filter_panel.h"

#include "engine/base/register.h"
#include "engine/picture/window.h"
#include "engine/screen/canvas.h"
#include "screens/merge/merge_list.h"

COMPONENT(game::MergeFilterPanelView)

namespace game {

void MergeFilterPanelView::OnCreated() {
  togglePanelButton->onClick.Add(this, &MergeFilterPanelView::OnToggleClicked);
  // Listens to the touches of the whole window, since one beside the panel reaches none of its
  // buttons.
  Window::Touched().Add(this, &MergeFilterPanelView::OnTouched);
  allFilterButton->BindClick(this, &MergeFilterPanelView::OnAllClicked);
  allFilterButton->SetSprites(activeFilterButtonSprite, inactiveFilterButtonSprite);
  for (const DamageFilterBinding& filter : damageFilters) {
    // The type is copied into the handler, because the loop's variable is gone by the time of a
    // click.
    filter.button->BindClick(this, [this, type = filter.damageType] { DamageTypeToggled(type); });
    filter.button->SetSprites(activeFilterButtonSprite, inactiveFilterButtonSprite);
  }
  for (const ArmorFilterBinding& filter : armorFilters) {
    filter.button->BindClick(this, [this, type = filter.armorType] { ArmorTypeToggled(type); });
    filter.button->SetSprites(activeFilterButtonSprite, inactiveFilterButtonSprite);
  }
}

void MergeFilterPanelView::RefreshSelection(const MergeTypeFilter& filter) {
  allFilterButton->SetSelected(filter.IsAllSelected());
  for (const DamageFilterBinding& binding : damageFilters)
    binding.button->SetSelected(filter.DamageTypes.contains(binding.damageType));
  for (const ArmorFilterBinding& binding : armorFilters)
    binding.button->SetSelected(filter.ArmorTypes.contains(binding.armorType));
}

void MergeFilterPanelView::SetPanelVisible(bool isVisible) { filterOptionsRoot->SetActive(isVisible); }

void MergeFilterPanelView::OnTouched(const TouchEvent& touch) {
  // Only the press counts, not moving or lifting the finger, and closed options need no test.
  if (touch.phase != TouchEvent::Phase::Pressed || !filterOptionsRoot->IsActiveInScene()) return;
  const Canvas* const canvas = Canvas::GroundOf(Owner());
  // Used for the options and for their button: if a press on the button closed them, the click
  // that follows would find them closed and open them again.
  const auto holds = [&](const SceneObject& element) {
    return RectTransform::Of(element)->ContainsScreenPoint(touch.position, canvas ? canvas->GetCamera() : nullptr);
  };
  // The button closes it by itself.
  if (!holds(*filterOptionsRoot) && !holds(togglePanelButton->Owner())) SetPanelVisible(false);
}

}  // namespace game
