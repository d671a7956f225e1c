/*
 * Decides which slot holds which item, what level the slots have and which of them open as the map
 * stage grows. Changes of wear run through EquipmentChanges: the slots are altered first, then the
 * record is saved, then the events go out, so that listeners meet the finished state. Slot rules
 * come from the slot config when there is one, and otherwise from EquipmentSlotCatalog where a
 * fallback exists. The notice of a newly opened slot lives in the device's preferences and not in
 * the player's record.
 */
#include "playerdata/equipment/data_manager_slots.h"

#include <algorithm>

#include "analytics/tracking_service.h"
#include "config/assets/slot_assets.h"
#include "config/config_holder.h"
#include "config/equipment_slot_catalog.h"
#include "config/game_constant.h"
#include "core/game_events.h"
#include "engine/device/preferences.h"
#include "playerdata/data_manager.h"
#include "playerdata/equipment/data_manager_equipment.h"
#include "playerdata/equipment/equipment_changes.h"
#include "playerdata/saved_lists.h"
#include "save/equipment_instance_factory.h"
#include "save/records/loadout_equipment_data.h"
#include "save/records/player_data.h"

namespace game {
namespace {

const InventorySlotConfigSO* SlotConfig() { return Config().InventorySlotConfigSO.Get(); }

// The item must be present: the fallback reads its type without a check.
bool Fits(const OwnedItem& item, int slotId) {
  if (const InventorySlotConfigSO* config = SlotConfig()) return config->CanEquipToSlot(slotId, item.get());
  return EquipmentSlotCatalog::IsCompatible(slotId, item->EquipmentType);
}

// Made when it was never used.
Saved<SlotEquipment> SlotOf(int slotId) {
  if (Saved<SlotEquipment> slot = DataManager::FindSlot(slotId)) return slot;
  return DataManager::PlayerData->SlotEquipments.emplace_back(EquipmentInstanceFactory::CreateSlot(slotId));
}

// A stored level below 1 counts as 1, so a slot with level 0 is priced and upgraded like one with
// level 1.
int LevelOf(const SlotEquipment& slot) { return std::max(slot.Level, 1); }

}  // namespace

Saved<SlotEquipment> DataManager::FindSlot(int slotID) {
  if (!PlayerData) return nullptr;
  return Find(PlayerData->SlotEquipments, &SlotEquipment::SlotID, slotID);
}

std::vector<int> DataManager::OpenSlotsFor(const OwnedEquipmentData& item) {
  const InventorySlotConfigSO* const rules = SlotConfig();
  std::vector<int> slots;
  if (rules && item.EquipmentType == EquipmentType::Armor)
    for (const ArmorSlotConfigData& row : rules->GetArmorSlotConfigs()) slots.push_back(row.SlotId);
  else if (rules)
    for (const WeaponSlotConfigData& row : rules->GetWeaponSlotConfigs()) slots.push_back(row.SlotId);
  // Tested before the filter on purpose: the default slot stands in for a missing config or
  // missing rows. When rows exist but all are locked or unfit, the result is an empty list.
  if (slots.empty()) return {EquipmentSlotCatalog::GetDefaultSlotId(item.EquipmentType)};
  std::erase_if(slots, [&](int slot) { return !rules->IsSlotUnlocked(slot) || !rules->CanEquipToSlot(slot, &item); });
  return slots;
}

// ---- wearing ----

void DataManager::OnEquip(const std::string& equipmentInsId, int slotID) {
  const OwnedItem item = GetOwnedEquipment(equipmentInsId);
  if (!item || !Fits(item, slotID)) return;
  // Ahead of the check below, so choosing an item that is already in this slot clears its mark
  // too.
  MarkOwnedEquipmentAsSeen(equipmentInsId);
  const Saved<SlotEquipment> slot = SlotOf(slotID);
  if (slot->EquipmentInsId == item->InstanceID) return;

  EquipmentChanges changes;
  // With A in slot 1 and B in slot 2, OnEquip(B, 1) takes A off, then B out of slot 2, and puts B
  // into slot 1. Nothing is swapped: slot 2 stays empty.
  changes.TakeOff(*slot);
  changes.TakeOff({&item->InstanceID, 1});  // out of the slot where it was
  changes.PutOn(*slot, *item);
  SaveData();
  changes.Tell();
}

void DataManager::UnEquip(int slotID) {
  const Saved<SlotEquipment> slot = FindSlot(slotID);
  // An empty or unused slot causes neither a save nor an event.
  if (!slot || slot->EquipmentInsId.empty()) return;
  EquipmentChanges changes;
  changes.TakeOff(*slot);
  SaveData();
  changes.Tell();
}

void DataManager::ClearEquippedItemFromSlot(SlotEquipment& slot) { EquipmentChanges().TakeOff(slot); }

bool DataManager::ApplyLoadoutEquipment(std::span<const LoadoutEquipmentData> requestedEquipment) {
  if (!PlayerData) return false;
  EquipmentChanges changes;
  for (const auto& slot : PlayerData->SlotEquipments) {
    const bool isWorn =
        slot && (EquipmentSlotCatalog::IsWeaponSlot(slot->SlotID) || EquipmentSlotCatalog::IsArmorSlot(slot->SlotID));
    if (!isWorn) continue;
    // Written back because PutOn hands the slot's level on to the listeners.
    slot->Level = LevelOf(*slot);
    changes.TakeOff(*slot);
  }
  std::vector<std::string> placed;
  for (const LoadoutEquipmentData& wish : requestedEquipment) {
    const OwnedItem item = GetOwnedEquipment(wish.InstanceID);
    // The first wish wins, both for an item and for a slot. Of (slot 1, a), (slot 2, a), (slot 1,
    // b) only the first is met: a is already placed, and then slot 1 is filled.
    if (!item || Contains(placed, item->InstanceID) || !Fits(item, wish.SlotID)) continue;
    const Saved<SlotEquipment> slot = SlotOf(wish.SlotID);
    if (!slot->EquipmentInsId.empty()) continue;
    changes.PutOn(*slot, *item);
    placed.push_back(item->InstanceID);
  }
  // Also reached when no wish could be met; then the slots stay empty and the result is still
  // true.
  SaveData();
  MarkOwnedEquipmentsAsSeen(placed);
  // An item that returns to its old slot is reported as taken off and then as put on.
  changes.Tell();
  return true;
}

// ---- levels ----

void DataManager::UpgradeSlot(int slotID, int levelDelta) {
  const Saved<SlotEquipment> slot = FindSlot(slotID);
  if (!slot || !ConfigHolder::HasInstance()) return;  // for want of prices, nothing is free
  const int oldLevel = LevelOf(*slot), oldStones = PlayerData->UpgradeStone;
  int stones = oldStones, levels = 0;
  // Each level is paid at the price of the level before it. With 45 stones and prices of 10, 20
  // and 30, three requested levels become two: 15 stones are left and the third costs 30. A
  // negative price counts as 0, so that an upgrade never adds stones.
  for (; levels < levelDelta; ++levels) {
    const int cost = std::max(Config().GetSlotUpgradeCost(oldLevel + levels), 0);
    if (cost > stones) break;
    stones -= cost;
  }
  // Nothing was affordable, or levelDelta was not positive.
  if (levels == 0) return;
  PlayerData->UpgradeStone = stones;
  slot->Level = oldLevel + levels;
  SaveData();
  TrackingService::TrackSpendVirtualCurrency("upgrade_stone", oldStones - stones, oldStones, stones,
                                             GameConstant::ECONOMY_SOURCE_UPGRADE_SLOT);
  TrackingService::TrackUpgradeSlot(slotID, slot->Level);
  GameEvents::OnUpgradeSlot(*slot, levels);
  GameEvents::OnUpgradeStoneChange();
}

// Looks at the price of one more level. Without a slot config the answer is false, since no slot
// can be shown to be open.
bool DataManager::HasAnyUpgradableInventorySlot() {
  const InventorySlotConfigSO* slots = SlotConfig();
  return PlayerData && slots && std::ranges::any_of(PlayerData->SlotEquipments, [&](const Saved<SlotEquipment>& slot) {
           return slot && slot->SlotID >= 0 && !slot->EquipmentInsId.empty() && slots->IsSlotUnlocked(slot->SlotID) &&
                  Config().GetSlotUpgradeCost(LevelOf(*slot)) <= PlayerData->UpgradeStone;
         });
}

// ---- slots that open with the map stage ----

bool DataManager::IsInventorySlotUnlockedAtMapStage(int mapStage, int levelOpen) { return mapStage >= levelOpen; }

int DataManager::CountUnlockedInventorySlots(const InventorySlotConfigSO* config, int mapStage) {
  if (!config) return 0;
  // Generic because weapon rows and armour rows are different types.
  const auto isOpen = [&](const auto& row) { return IsInventorySlotUnlockedAtMapStage(mapStage, row.LevelOpen); };
  return static_cast<int>(std::ranges::count_if(config->GetWeaponSlotConfigs(), isOpen) +
                          std::ranges::count_if(config->GetArmorSlotConfigs(), isOpen));
}

bool DataManager::HasNewInventorySlotUnlocked(int oldMapStage, int newMapStage) {
  int slotId;
  return TryGetLatestUnlockedInventorySlotId(oldMapStage, newMapStage, slotId);
}

bool DataManager::TryGetLatestUnlockedInventorySlotId(int oldMapStage, int newMapStage, int& slotId) {
  slotId = -1;
  const InventorySlotConfigSO* config = SlotConfig();
  if (!PlayerData || !config) return false;
  const auto look = [&](const auto& rows) {
    // The old stage is excluded and the new one included: from 3 to 5, rows that open at 4 and 5
    // count, one at 3 does not. Among them the highest slot id wins, not the one that opens last.
    for (const auto& row : rows)
      if (row.LevelOpen > oldMapStage && row.LevelOpen <= newMapStage) slotId = std::max(slotId, row.SlotId);
  };
  look(config->GetWeaponSlotConfigs());
  look(config->GetArmorSlotConfigs());
  return slotId >= 0;
}

// ---- the notice ----

static std::string OfThisPlayer(std::string key) {
  // Keeps the notices of different player records on one device apart; without a device id the
  // plain key serves.
  const auto& player = DataManager::PlayerData;
  return player && !player->DeviceId.empty() ? key + "_" + player->DeviceId : key;
}
static std::string NoticeKey() { return OfThisPlayer("inventory_slot_unlock_notify"); }
static std::string NoticedSlotKey() { return OfThisPlayer("inventory_slot_unlock_notify_slot_id"); }

void DataManager::NoticeInventorySlotsUnlocked(int oldMapStage, int newMapStage) {
  int slotId;
  if (!TryGetLatestUnlockedInventorySlotId(oldMapStage, newMapStage, slotId)) return;
  Preferences::SetInt(NoticeKey(), 1);
  // A second notice before the first was seen replaces its slot id, so one notice at most is
  // pending.
  Preferences::SetInt(NoticedSlotKey(), slotId);
  Preferences::Flush();
}

bool DataManager::HasPendingInventorySlotUnlockNotify() { return Preferences::GetInt(NoticeKey()) == 1; }

bool DataManager::TryGetPendingInventorySlotUnlockNotifySlotId(int& slotId) {
  // A notice without a stored slot id gives false here, although
  // HasPendingInventorySlotUnlockNotify says true.
  slotId = HasPendingInventorySlotUnlockNotify() ? Preferences::GetInt(NoticedSlotKey(), -1) : -1;
  return slotId >= 0;
}

bool DataManager::TryMarkInventorySlotUnlockNotifyViewed() {
  if (!HasPendingInventorySlotUnlockNotify()) return false;
  Preferences::Remove(NoticeKey());
  Preferences::Remove(NoticedSlotKey());
  Preferences::Flush();
  return true;
}

}  // namespace game
