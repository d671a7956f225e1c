// The grid of what the player owns and does not wear.
#pragma once
#include "engine/screen/button.h"
#include "playerdata/equipment/data_manager_equipment.h"
#include "ui/items/equipment_picture.h"
#include "ui/lists/virtual_grid_scroll.h"

namespace game {

class InventoryItem : public Component, public IGridItem<OwnedItem> {
 public:
  void SetData(const OwnedItem& item) override;
  // Null before the first item is set, and again after SetData was given none.
  const OwnedItem& CurrentData() const { return item_; }

  void OnCreated() override;
  // Listening ends in OnDisabled, so a disabled cell misses changes to its mark until SetData asks
  // for it again.
  void OnEnabled() override;
  void OnDisabled() override;

 private:
  void OnClicked();
  void OnNotifyChanged(const std::string& instanceId, bool isNew);
  Ref<Button> button;  // none: it only shows
  Ref<EquipmentPicture> picture;
  Ref<SceneObject> newItemNotifyObj;
  DESCRIBE(InventoryItem, button, picture, newItemNotifyObj)
  OwnedItem item_;
};

// Gives the grid template a concrete type, which can then be registered as a component.
class InventoryVirtualGridScroll : public VirtualGridScroll<OwnedItem, InventoryItem> {
  DESCRIBE_MORE(InventoryVirtualGridScroll, VirtualGrid)
};

}  // namespace game
