/*
 * Fills a cell with an item, its worth and its picked state, and passes a click up to the Clicked
 * event of the grid around it. The cell changes nothing itself; whoever listens to the grid
 * decides.
 */
#include "screens/forge/forge_item.h"

#include "engine/base/format.h"
#include "engine/base/register.h"

COMPONENT(game::ForgeItem)
COMPONENT(game::ForgeVirtualGridScroll)

namespace game {

void ForgeItem::OnCreated() {
  if (button) button->onClick.Add(this, &ForgeItem::OnClicked);
}

void ForgeItem::SetData(const ForgeItemViewData& data) {
  data_ = data;
  picture->Show(data.OwnedEquipment);
  selectedStateObj->SetActive(data.IsSelected);
  pointsText->SetText(data.Points > 0 ? Format("{0}", data.Points) : "");
}

void ForgeItem::OnClicked() {
  const ForgeItemViewData data = data_;  // the cell shows something else before the click has done its work
  // A cell that stands outside such a grid lets the click go without effect.
  if (const auto grid = GetInParents<ForgeVirtualGridScroll>()) grid->Clicked(data);
}

Ref<RectTransform> ForgeVirtualGridScroll::TryGetVisibleItemRect(std::string_view instanceId) const {
  const auto view = FindVisible([&](const auto& item) { return item.OwnedEquipment.InstanceID == instanceId; });
  return view ? view->Get<RectTransform>() : nullptr;
}

}  // namespace game
