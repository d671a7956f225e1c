// An item on the screens that merge: among all others, picked, or as what it will become.
#pragma once
#include <functional>
#include <string_view>

#include "engine/screen/button.h"
#include "save/records/equipment.h"
#include "ui/items/equipment_picture.h"
#include "ui/lists/virtual_grid_scroll.h"

namespace game {

struct MergeEquipmentViewData {
  // Without an instance: something that the player does not own, or not yet.
  OwnedEquipmentData OwnedEquipment;
  bool IsEquipped = false, IsSelected = false;
  bool IsInteractable = true;
  bool CanNotifyMerge = false;  // there are enough of them to merge
  std::function<void(const MergeEquipmentViewData&)> OnClick;
};

class MergeEquipmentItem : public Component, public IGridItem<MergeEquipmentViewData> {
 public:
  void SetData(const MergeEquipmentViewData& data) override;
  void Clear() { SetData({.OwnedEquipment = {}, .IsInteractable = false, .OnClick = {}}); }
  const MergeEquipmentViewData& CurrentData() const { return data_; }
  void OnCreated() override;

 private:
  void OnClicked();
  Ref<EquipmentPicture> picture;
  Ref<SceneObject> equippedStateObj, selectedStateObj, unavailableStateObj, notifyObj;
  Ref<Button> button;  // none: it only shows
  DESCRIBE(MergeEquipmentItem, picture, equippedStateObj, selectedStateObj, unavailableStateObj, notifyObj, button)
  MergeEquipmentViewData data_;
};

class MergeEquipmentVirtualGridScroll : public VirtualGridScroll<MergeEquipmentViewData, MergeEquipmentItem> {
 public:
  Ref<RectTransform> TryGetVisibleItemRect(std::string_view instanceId) const;  // empty when it is out of sight
  DESCRIBE_MORE(MergeEquipmentVirtualGridScroll, VirtualGrid)
};

}  // namespace game
