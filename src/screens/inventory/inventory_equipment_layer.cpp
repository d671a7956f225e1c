/*
 * A popup for one owned item: it shows the card, and can start to equip it, take it off or raise
 * the level of its slot. InitLayer stores the item, then RefreshView finds the slot that holds it
 * and redraws card and buttons; the equip events lead back to RefreshView. Levels belong to the
 * slot, so prices and upgrades are read from slot_. Equipping is handed on to the inventory layer,
 * where a slot is selected. EquipmentInfoLayer shows the same kind of card without actions.
 */
#include "screens/inventory/inventory_equipment_layer.h"

#include <algorithm>

#include "config/assets/economy_assets.h"
#include "config/assets/slot_assets.h"
#include "config/config_holder.h"
#include "core/game_events.h"
#include "core/sound_manager.h"
#include "engine/base/register.h"
#include "playerdata/data_manager.h"
#include "playerdata/equipment/data_manager_equipment.h"
#include "playerdata/equipment/data_manager_slots.h"
#include "save/records/player_data.h"
#include "screens/inventory/inventory_layer.h"
#include "ui/items/stat_change_data.h"
#include "ui/layer_manager.h"
#include "ui/text_utility.h"

COMPONENT(game::InventoryEquipmentLayer)
COMPONENT(game::EquipmentInfoLayer)

namespace game {

namespace {

// Negative stones and costs count as 0, so a further level can't make the sum cheaper. The
// player's record must be loaded.
int Stones() { return std::max(DataManager::PlayerData->UpgradeStone, 0); }
int CostAfter(int level) { return std::max(Config().GetSlotUpgradeCost(level), 0); }

Ref<InventoryLayer> OpenInventory() {
  return LayerManager::Instance()->GetLayer(LayerType::Inventory).As<InventoryLayer>();
}

void Offer(const Ref<Button>& button, bool isShown, bool isPossible = true) {
  if (!button) return;
  button->Owner().SetActive(isShown);
  // A hidden button is made unresponsive as well, whatever isPossible says.
  button->SetInteractable(isShown && isPossible);
}

}  // namespace

void InventoryEquipmentLayer::OnCreated() {
  LayerBase::OnCreated();
  OnClick(equipButton, &InventoryEquipmentLayer::OnEquipButtonClicked);
  OnClick(unequipButton, &InventoryEquipmentLayer::OnUnequipButtonClicked);
  // The prices are given as functions, because no slot is known yet at this point and its level
  // rises with each upgrade.
  upgradeButton->Sells([this] { return PriceOf(1); }, [this](const Price&) { OnUpgradeSlot(); });
  // The number of levels is counted again at the purchase and not taken from the label.
  multiUpgradeButton->Sells([this] { return PriceOf(AffordableLevels()); },
                            [this](const Price&) { Upgrade(AffordableLevels()); });
}

void InventoryEquipmentLayer::RegisterEvents() {
  Listen(GameEvents::OnWeaponEquiped, &InventoryEquipmentLayer::RefreshView);
  Listen(GameEvents::OnWeaponUnEquip, &InventoryEquipmentLayer::RefreshView);
  Listen(GameEvents::OnArmorEquiped, &InventoryEquipmentLayer::RefreshView);
  Listen(GameEvents::OnArmorUnEquip, &InventoryEquipmentLayer::RefreshView);
  // Stones do not alter the card, so just the buttons are done again.
  Listen(GameEvents::OnUpgradeStoneChange, &InventoryEquipmentLayer::ShowActions);
}

void InventoryEquipmentLayer::InitLayer(const OwnedEquipmentData& item, bool showUpgradeButton, int slotId,
                                        bool showActionButtons) {
  if (!DataManager::PlayerData) return;
  item_ = item, slotId_ = slotId;
  showUpgrade_ = showUpgradeButton, showActions_ = showActionButtons;
  hasUpgraded_ = false;
  DataManager::MarkOwnedEquipmentAsSeen(item_.InstanceID);
  RefreshView();
}

// ---- what it shows ----

void InventoryEquipmentLayer::RefreshView() {
  // Searched for each time, since the item may have changed its slot or left it. The slot that the
  // popup was opened for is preferred.
  slot_ = FindSlotHolding(item_, slotId_);
  if (card) card->Show(item_, slot_);
  ShowActions();
}

bool InventoryEquipmentLayer::IsEquipped() const {
  // Opened for slot 3 with upgrades, an item worn in slot 5 counts as not equipped and gets the
  // equip button. Without upgrades, or with a slot below 0, wherever it is worn will do.
  const bool isMeantThere = showUpgrade_ && slotId_ >= 0;
  return slot_ && (!isMeantThere || slot_->SlotID == slotId_);
}

bool InventoryEquipmentLayer::CanEquip() const {
  // Without an inventory layer there is nowhere to select a slot, so the item can't be equipped.
  if (const auto inventory = OpenInventory()) return inventory->CanSelectEquipSlot(item_);
  return false;
}

void InventoryEquipmentLayer::ShowActions() {
  if (actionButtonGroup) actionButtonGroup->SetActive(showActions_);
  const bool isEquipped = IsEquipped(), canUpgrade = showActions_ && showUpgrade_ && isEquipped;
  // The button for several levels waits for a first single upgrade. InitLayer resets that, so each
  // opening begins without it.
  const int levels = canUpgrade && hasUpgraded_ ? AffordableLevels() : 0;
  // Stays visible but unresponsive when the inventory has no slot to select for the item.
  Offer(equipButton, !isEquipped, CanEquip());
  Offer(unequipButton, isEquipped);
  upgradeButton->Owner().SetActive(canUpgrade);
  multiUpgradeButton->Owner().SetActive(levels > 0);
  // Tells the level that would be reached: level 7 with two affordable levels reads Lv.9.
  if (multiUpgradeText) multiUpgradeText->SetText(Format("Lv.{0}", LevelOf(slot_) + levels));
  upgradeButton->Refresh();
  multiUpgradeButton->Refresh();
}

Price InventoryEquipmentLayer::PriceOf(int levels) const {
  Price price{.Kind = RewardType::UpgradeStone, .Owned = Stones()};
  // Each level has its own cost: three levels from level 4 add up the costs at 4, 5 and 6.
  for (int i = 0; i < levels; ++i) price.Amount += CostAfter(LevelOf(slot_) + i);
  return price;
}

// ---- wearing ----

void InventoryEquipmentLayer::OnEquipButtonClicked() {
  const auto inventory = OpenInventory();
  // The popup stays open if the selection can't begin.
  if (inventory && inventory->BeginEquipSlotSelection(item_)) Close();
}

void InventoryEquipmentLayer::OnUnequipButtonClicked() {
  // If the item has left its slot in the meantime, there is nothing to take off and the view is
  // just brought up to date.
  if (!IsEquipped()) return RefreshView();
  const auto layers = LayerManager::Instance();
  // Has to be taken before UnEquip, or the layer for changed stats would have no earlier values to
  // compare with.
  const auto before = layers->CapturePlayerStatSnapshot();
  DataManager::UnEquip(slot_->SlotID);  // an item is in one slot at most
  layers->ShowPlayerStatChangeLayer(before);
  Close();
}

// ---- levels ----

int InventoryEquipmentLayer::ResolveNextUpgradeMilestone(int level) {
  constexpr int Step = 10;
  // Whole division rounds down to a ten, and one step is added: 1 and 9 give 10, 10 gives 20, 23
  // gives 30.
  return std::max(level, 1) / Step * Step + Step;
}

int InventoryEquipmentLayer::AffordableLevels() const {
  const int level = LevelOf(slot_), milestone = ResolveNextUpgradeMilestone(level);
  int levels = 0;
  // Spends from a copy of the stones, level by level. At level 8 with costs of 20 and 25, 30
  // stones give one level and 50 give two; the walk then ends at level 10, even with stones left.
  for (int stones = Stones(); level + levels < milestone; ++levels) {
    const int cost = CostAfter(level + levels);
    if (cost > stones) break;
    stones -= cost;
  }
  return levels;
}

void InventoryEquipmentLayer::OnUpgradeSlot() {
  // With a cost of 30 and 12 stones the player is shown where to get the missing 18, and nothing
  // is bought. The upgrade button therefore stays visible without enough stones.
  const int missing = CostAfter(LevelOf(slot_)) - Stones();
  if (missing > 0) {
    RewardItem stones{.RewardType = RewardType::UpgradeStone, .ItemId = 1};
    stones.Rarity = Rarity::Rare;
    stones.Quantity = static_cast<float>(missing);
    return LayerManager::Instance()->ShowResourceSourceLayer(stones, LayerType::Shop);
  }
  // Set before Upgrade, because the redraw at its end reads it to decide on the button for several
  // levels.
  hasUpgraded_ = true;
  Upgrade(1);
  // Counted after the purchase, so listeners learn whether yet another level is affordable.
  GameEvents::OnUpgradeSlotViewRefreshed(AffordableLevels() > 0);
}

void InventoryEquipmentLayer::Upgrade(int levels) {
  // AffordableLevels may give 0, and an item that is not worn has no slot to raise.
  if (!slot_ || levels < 1) return;
  const auto layers = LayerManager::Instance();
  const auto before = layers->CapturePlayerStatSnapshot();
  DataManager::UpgradeSlot(slot_->SlotID, levels);
  SoundManager::Play(AudioClipName::LevelUp);
  layers->ShowPlayerStatChangeLayer(before);
  // Done here directly, as RegisterEvents binds no event for a changed slot level.
  RefreshView();
}

// ---- nothing to do ----

void EquipmentInfoLayer::InitLayer(const OwnedEquipmentData& item, int slotId) {
  // The search reads the player's own record; a caller that already has a slot record uses the
  // overload below.
  InitLayer(item, FindSlotHolding(item, slotId));
}
void EquipmentInfoLayer::InitLayer(const OwnedEquipmentData& item, const Saved<SlotEquipment>& slot) {
  if (card) card->Show(item, slot);
}

// ---- how it opens ----

static bool IsEmpty(const OwnedEquipmentData& item) { return item.EquipmentId < 1; }

void LayerManager::ShowInventoryEquipmentPopupLayer(const OwnedEquipmentData& ownedEquipment, bool showUpgradeButton,
                                                    int slotId, bool showActionButtons) {
  if (IsEmpty(ownedEquipment)) return;
  // Ends a slot selection that may still be under way for an earlier item, before this popup can
  // begin a new one.
  if (const auto inventory = GetLayer(LayerType::Inventory).As<InventoryLayer>()) inventory->CancelEquipSlotSelection();
  OpenForTutorial<InventoryEquipmentLayer>(LayerType::InventoryEquipment, ownedEquipment, showUpgradeButton, slotId,
                                           showActionButtons);
}
void LayerManager::ShowEquipmentInfoLayer(const OwnedEquipmentData& ownedEquipment, int slotId) {
  if (!IsEmpty(ownedEquipment)) Open<EquipmentInfoLayer>(LayerType::EquipmentInfo, ownedEquipment, slotId);
}

}  // namespace game
