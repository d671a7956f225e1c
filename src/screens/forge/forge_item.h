// An item that can be melted down, and what that is worth.
#pragma once
#include "engine/screen/button.h"
#include "engine/screen/text.h"
#include "save/records/equipment.h"
#include "ui/items/equipment_picture.h"
#include "ui/lists/virtual_grid_scroll.h"

namespace game {

struct ForgeItemViewData {
  OwnedEquipmentData OwnedEquipment;
  game::Rarity Rarity{};
  int Points = 0;
  bool IsSelected = false;
};

class ForgeItem : public Component, public IGridItem<ForgeItemViewData> {
 public:
  void SetData(const ForgeItemViewData& data) override;
  const ForgeItemViewData& CurrentData() const { return data_; }
  void OnCreated() override;

 private:
  void OnClicked();
  Ref<EquipmentPicture> picture;
  Ref<SceneObject> selectedStateObj;
  Ref<Text> pointsText;
  Ref<Button> button;  // none: it only shows
  DESCRIBE(ForgeItem, picture, selectedStateObj, pointsText, button)
  ForgeItemViewData data_;
};

class ForgeVirtualGridScroll : public VirtualGridScroll<ForgeItemViewData, ForgeItem> {
 public:
  Event<const ForgeItemViewData&> Clicked;
  Ref<RectTransform> TryGetVisibleItemRect(std::string_view instanceId) const;  // empty when it is out of sight
  DESCRIBE_MORE(ForgeVirtualGridScroll, VirtualGrid)
};

}  // namespace game
