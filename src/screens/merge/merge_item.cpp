/*
 * Draws one piece of equipment with its marks and passes a click to the callback that came with
 * the data. SetData stores the data first, then lets the result of the picture decide whether
 * marks and button may show at all. The grid finds the cell of an instance among the visible ones.
 */
#include "screens/merge/merge_item.h"

#include "engine/base/register.h"

COMPONENT(game::MergeEquipmentItem)
COMPONENT(game::MergeEquipmentVirtualGridScroll)

namespace game {

void MergeEquipmentItem::OnCreated() {
  if (button) button->onClick.Add(this, &MergeEquipmentItem::OnClicked);
}

void MergeEquipmentItem::SetData(const MergeEquipmentViewData& data) {
  data_ = data;
  const bool isThere = picture && picture->Show(data.OwnedEquipment);
  const std::pair<Ref<SceneObject>, bool> marks[] = {{equippedStateObj, data.IsEquipped},
                                                     {selectedStateObj, data.IsSelected},
                                                     {unavailableStateObj, !data.IsInteractable},
                                                     {notifyObj, data.CanNotifyMerge}};
  // Without a picture no mark shows. A cleared cell counts as not interactable and would otherwise
  // carry the unavailable mark.
  for (const auto& [mark, isShown] : marks)
    if (mark) mark->SetActive(isThere && isShown);
  if (button) button->SetInteractable(isThere && data.IsInteractable && data.OnClick);
  // A picture that can't be clicked and has no instance stands for a piece still to be picked, so
  // its badge is hidden.
  const bool isWaitingForOne = isThere && !data.IsInteractable && data.OwnedEquipment.InstanceID.empty();
  if (isWaitingForOne) picture->HideBadge();
}

void MergeEquipmentItem::OnClicked() {
  const MergeEquipmentViewData data = data_;  // the cell shows something else before the click has done its work
  if (data.OnClick) data.OnClick(data);
}

Ref<RectTransform> MergeEquipmentVirtualGridScroll::TryGetVisibleItemRect(std::string_view instanceId) const {
  const auto view = FindVisible([&](const auto& item) { return item.OwnedEquipment.InstanceID == instanceId; });
  return view ? view->Get<RectTransform>() : nullptr;
}

}  // namespace game
