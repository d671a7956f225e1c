// One item, and what the player can do with it: put it on, take it off, and make the slot that holds it stronger.
#pragma once
#include "screens/inventory/equipment_card.h"
#include "ui/layer_base.h"
#include "ui/widgets/price_button.h"

namespace game {

class InventoryEquipmentLayer : public LayerBase {
 public:
  // `slotId`: the slot in which the player touched it, -1 for none.
  void InitLayer(const OwnedEquipmentData& item, bool showUpgradeButton, int slotId, bool showActionButtons);
  static int ResolveNextUpgradeMilestone(int level);  // 10, 20, ...

  void OnCreated() override;
  void RegisterEvents() override;

 private:
  void RefreshView();
  void ShowActions();
  Price PriceOf(int levels) const;
  bool IsEquipped() const;
  bool CanEquip() const;
  int AffordableLevels() const;  // on the way to the next milestone

  void OnEquipButtonClicked();
  void OnUnequipButtonClicked();
  void OnUpgradeSlot();
  void Upgrade(int levels);

  Ref<EquipmentCard> card;
  Ref<Button> equipButton, unequipButton;
  Ref<PriceButton> upgradeButton, multiUpgradeButton;
  Ref<Text> multiUpgradeText;
  Ref<SceneObject> actionButtonGroup;
  DESCRIBE_MORE(InventoryEquipmentLayer, LayerBase, card, equipButton, unequipButton, upgradeButton, multiUpgradeButton,
                multiUpgradeText, actionButtonGroup)

  OwnedEquipmentData item_;
  bool showUpgrade_ = false, showActions_ = true;
  int slotId_ = -1;
  Saved<SlotEquipment> slot_;  // that holds it
  bool hasUpgraded_ = false;   // since it was opened
};

// The same card without anything to do.
class EquipmentInfoLayer : public LayerBase {
 public:
  void InitLayer(const OwnedEquipmentData& item, int slotId);
  void InitLayer(const OwnedEquipmentData& item, const Saved<SlotEquipment>& slot);  // of any player

 private:
  Ref<EquipmentCard> card;
  DESCRIBE_MORE(EquipmentInfoLayer, LayerBase, card)
};

}  // namespace game
