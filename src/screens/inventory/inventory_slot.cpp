/*
 * Draws one equipment slot and decides whether it is open. Binding gives it an id and the stage
 * that opens it; after that SetupData turns a record, or none, into one of four states with
 * picture, level and upgrade sign. Slots of other players run through the same steps, but are
 * measured by their owner's stage, which must be set before binding.
 */
#include "screens/inventory/inventory_slot.h"

#include <algorithm>

#include "config/assets/slot_assets.h"
#include "config/config_holder.h"
#include "engine/base/register.h"
#include "playerdata/data_manager.h"
#include "playerdata/equipment/data_manager_equipment.h"
#include "save/records/player_data.h"
#include "ui/text_utility.h"
#include "ui/ui_utility.h"

COMPONENT(game::InventorySlot)
COMPONENT(game::ProfileSlotView)

namespace game {

void InventorySlot::OnCreated() {
  if (button) button->onClick.Add(this, &InventorySlot::OnClicked);
}
void InventorySlot::OnClicked() {
  if (IsUnlocked()) Clicked(*this);
}

bool InventorySlot::IsUnlocked() const {
  const int own = DataManager::PlayerData ? DataManager::PlayerData->MapStage : 0;
  // The owner's stage, if set, goes before the local player's. A slot that opens at 5 is open for
  // a local stage of 7, yet locked when its owner stands at 3. Without player data the local stage
  // counts as 0.
  return HasSlotConfig() && stageOfOwner_.value_or(own) >= levelOpen_;
}

void InventorySlot::BindSlotConfig(int slotId, int levelOpen) {
  slotId_ = slotId, levelOpen_ = levelOpen;
  if (freeSign) freeSign->SetSprite(signs.Of(slotId));
  // A slot may be bound again in the middle of a selection, so paleness and wobble are taken back.
  SetSelectionState(false, false);
}

void InventorySlot::SetupData(const SlotEquipment* record) {
  // ShowItem also draws the picture, so a locked slot must not reach it. True implies that there
  // is a record, which the lines below rely on.
  const bool isFilled = IsUnlocked() && ShowItem(record);
  if (!isFilled && picture) picture->Clear();
  ShowState(!HasSlotConfig() ? VisualState::Unbound
            : !IsUnlocked()  ? VisualState::Locked
            : isFilled       ? VisualState::Equipped
                             : VisualState::Default);
  // What was raised stays so when it is empty.
  const bool hasLevel = isFilled || (IsUnlocked() && record && record->Level > 1);
  // An empty open slot of level 4 reads "Lv.4", one of level 1 reads nothing, and a filled one
  // with level 0 reads "Lv.1".
  if (slotLevel) slotLevel->SetText(hasLevel ? Format("Lv.{0}", std::max(record->Level, 1)) : "");
  if (canUpgradeObj) canUpgradeObj->SetActive(isFilled && CanUpgrade(*record));
}

bool InventorySlot::ShowItem(const SlotEquipment* record) {
  // A record of another slot is refused, so its item can't appear here.
  if (!record || record->SlotID != slotId_ || record->EquipmentInsId.empty() || !picture) return false;
  const int id =
      record->EquipmentId > 0 ? record->EquipmentId : DataManager::GetEquipmentIdByInsID(record->EquipmentInsId);
  return picture->Show(slotType == InventorySlotType::Weapon ? EquipmentType::Weapon : EquipmentType::Armor, id);
}

void InventorySlot::ShowState(VisualState state) {
  UI_Utility::Switch(lockObj, state == VisualState::Locked);
  UI_Utility::Switch(defaultObj, state == VisualState::Default);
  UI_Utility::Switch(equippedObj, state == VisualState::Equipped);
  if (lockDetail)
    lockDetail->SetText(state == VisualState::Locked ? Format("{0} {1}", TextUtility::GetI2("ui_region"), levelOpen_)
                                                     : "");
}

bool InventorySlot::CanUpgrade(const SlotEquipment& record) const {
  // Levels below 1 are priced as level 1 and a negative cost counts as 0, which any stock of 0 or
  // more can pay.
  const int cost = std::max(Config().GetSlotUpgradeCost(std::max(record.Level, 1)), 0);
  return DataManager::PlayerData->UpgradeStone >= cost;
}

void InventorySlot::SetSelectionState(bool isSelectionMode, bool isSelectable) {
  constexpr float Pale = 0.35f;
  const bool canBeChosen = isSelectable && IsUnlocked();
  // Outside a selection the slot is fully opaque even when locked.
  if (all) all->SetAlpha(isSelectionMode && !canBeChosen ? Pale : 1);
  if (!selectionRotateAnimator) return;
  if (isSelectionMode && canBeChosen)
    selectionRotateAnimator->Play();
  else
    selectionRotateAnimator->Stop();
}

// ---- slots of others ----

void ProfileSlotView::SetProfileData(int slotId, int levelOpen, const SlotEquipment* record, const PlayerData& owner) {
  stageOfOwner_ = owner.MapStage;
  BindSlotConfig(slotId, levelOpen);
  SetupData(record);
  // Emptied before the early returns, so a view used again doesn't keep the item of its last
  // owner.
  shown_.reset();
  if (!IsUnlocked() || !record || record->EquipmentInsId.empty()) return;
  const EquipmentType type = SlotType() == InventorySlotType::Armor ? EquipmentType::Armor : EquipmentType::Weapon;
  if (!EquipmentDisplayData::Of(type, record->EquipmentId)) return;  // the game of his owner is newer
  shown_ = OwnedEquipmentData{record->EquipmentId, type, record->EquipmentInsId};
}

void ShowProfileSlots(const std::vector<Ref<ProfileSlotView>>& views, const PlayerData& owner,
                      const std::function<const SlotEquipment*(int)>& recordOf) {
  const InventorySlotConfigSO* const config = Config().InventorySlotConfigSO.Get();
  size_t weapons = 0, armors = 0;
  // Weapons and armors count their places separately: views of weapon, armor, weapon get rows 0, 0
  // and 1. A view with no row left is given id -1 and no record.
  const auto show = [&](ProfileSlotView& view, const auto& rows, size_t place) {
    if (place < rows.size())
      view.SetProfileData(rows[place].SlotId, rows[place].LevelOpen, recordOf(rows[place].SlotId), owner);
    else
      view.SetProfileData(-1, 1, nullptr, owner);
  };
  for (const Ref<ProfileSlotView>& view : views) {
    if (!config) return;
    if (view->SlotType() == InventorySlotType::Weapon)
      show(*view, config->GetWeaponSlotConfigs(), weapons++);
    else
      show(*view, config->GetArmorSlotConfigs(), armors++);
  }
}

}  // namespace game
