/*
 * Draws one owned item as a cell of the grid and opens its popup on a touch. SetData fills or
 * empties the cell, and while it is enabled an event keeps the mark for new items up to date.
 */
#include "screens/inventory/inventory_item.h"

#include "core/game_events.h"
#include "engine/base/register.h"
#include "save/records/equipment.h"
#include "ui/layer_manager.h"

COMPONENT(game::InventoryItem)
COMPONENT(game::InventoryVirtualGridScroll)

namespace game {

void InventoryItem::OnCreated() {
  if (button) button->onClick.Add(this, &InventoryItem::OnClicked);
}
void InventoryItem::OnEnabled() {
  GameEvents::OnOwnedEquipmentNotifyChanged.Add(this, &InventoryItem::OnNotifyChanged);
}
void InventoryItem::OnDisabled() {
  GameEvents::OnOwnedEquipmentNotifyChanged.Remove(this, &InventoryItem::OnNotifyChanged);
}

void InventoryItem::SetData(const OwnedItem& item) {
  item_ = item;
  if (!item) {
    if (picture) picture->Clear();
  } else if (picture) {
    picture->Show(*item);
  }
  // The null test comes first, so an emptied cell hides its mark without reading an InstanceID.
  if (newItemNotifyObj) newItemNotifyObj->SetActive(item && DataManager::IsOwnedEquipmentNew(item->InstanceID));
}

void InventoryItem::OnNotifyChanged(const std::string& instanceId, bool isNew) {
  // Each enabled cell hears the event, so the id decides whose mark changes.
  if (newItemNotifyObj && item_ && item_->InstanceID == instanceId) newItemNotifyObj->SetActive(isNew);
}

void InventoryItem::OnClicked() {
  const auto layers = LayerManager::Instance();
  if (layers && item_) layers->ShowInventoryEquipmentPopupLayer(*item_, false, -1, true);
}

}  // namespace game
