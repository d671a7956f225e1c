#include "playerdata/equipment/data_manager_merge.h"

#include <algorithm>

#include "config/config_holder.h"
#include "core/game_events.h"
#include "playerdata/data_manager.h"
#include "playerdata/equipment/data_manager_slots.h"
#include "playerdata/equipment/equipment_changes.h"
#include "playerdata/saved_lists.h"
#include "save/records/player_data.h"

namespace game {
namespace {

using InstanceIds = std::span<const std::string>;

// What all of them are. Absent when one is not owned, is named twice or is of another kind.
OwnedItem CommonKind(InstanceIds instanceIds) {
  const OwnedItem first = DataManager::GetOwnedEquipment(instanceIds.front());
  if (!first) return nullptr;
  for (size_t i = 1; i < instanceIds.size(); ++i) {
    const OwnedItem item = DataManager::GetOwnedEquipment(instanceIds[i]);
    const bool isLikeFirst =
        item && item->EquipmentId == first->EquipmentId && item->EquipmentType == first->EquipmentType;
    if (!isLikeFirst || Contains(instanceIds.first(i), instanceIds[i])) return nullptr;
  }
  return first;
}

// The first slot that holds one of them, or -1. Slot 0 is never filled again.
int FirstSlotOf(InstanceIds instanceIds) {
  for (const auto& slot : DataManager::PlayerData->SlotEquipments)
    if (slot && slot->SlotID > 0 && Contains(instanceIds, slot->EquipmentInsId)) return slot->SlotID;
  return -1;
}

template <class Item>
void Replace(SavedList<Saved<Item>>& items, InstanceIds old, const Item& made) {
  std::erase_if(static_cast<std::vector<Saved<Item>>&>(items),
                [&](const Saved<Item>& item) { return item && Contains(old, item->InstanceID); });
  items.push_back(made);
}

OwnedItem Merge(InstanceIds instanceIds, int requiredCount, EquipmentType type, bool autoSave) {
  const bool isComplete = requiredCount > 1 && std::cmp_equal(instanceIds.size(), requiredCount);
  if (!isComplete || !DataManager::PlayerData) return nullptr;
  const OwnedItem kind = CommonKind(instanceIds);
  if (!kind || (type != EquipmentType::None && type != kind->EquipmentType)) return nullptr;
  int nextId;
  if (!DataManager::TryGetNextMergedEquipmentId(Config(), kind->EquipmentType, kind->EquipmentId, nextId))
    return nullptr;

  const int slotId = FirstSlotOf(instanceIds);
  EquipmentChanges changes;
  changes.TakeOff(instanceIds);
  PlayerData& player = *DataManager::PlayerData;
  const std::string made = DataManager::NewEquipmentInstanceId();
  if (kind->EquipmentType == EquipmentType::Armor)
    Replace(player.OwnedArmors, instanceIds, OwnedArmor{nextId, made});
  else
    Replace(player.OwnedWeapons, instanceIds, OwnedWeapon{nextId, made});
  DataManager::InvalidateOwnedEquipmentCache();
  if (autoSave) DataManager::SaveData();
  DataManager::MarkOwnedEquipmentsAsSeen(instanceIds);
  DataManager::MarkOwnedEquipmentAsNew(made);
  changes.Tell();
  if (slotId > 0) DataManager::OnEquip(made, slotId);
  GameEvents::OnMergeEquipment();
  return DataManager::GetOwnedEquipment(made);
}

}  // namespace

OwnedItem DataManager::MergeEquipments(InstanceIds equipmentInstanceIds, int requiredEquipmentCount, bool autoSave) {
  return Merge(equipmentInstanceIds, requiredEquipmentCount, EquipmentType::None, autoSave);
}
OwnedItem DataManager::MergeWeapons(InstanceIds weaponInstanceIds, int requiredWeaponCount, bool autoSave) {
  return Merge(weaponInstanceIds, requiredWeaponCount, EquipmentType::Weapon, autoSave);
}
OwnedItem DataManager::MergeArmors(InstanceIds armorInstanceIds, int requiredArmorCount, bool autoSave) {
  return Merge(armorInstanceIds, requiredArmorCount, EquipmentType::Armor, autoSave);
}

bool DataManager::TryGetNextMergedEquipmentId(const ConfigHolder& config, EquipmentType type, int equipmentId,
                                              int& nextId) {
  nextId = -1;
  if (type == EquipmentType::Armor) {
    const ArmorConfig* armor = config.GetArmorConfig(equipmentId);
    if (armor) nextId = armor->NextRarityArmorID;
    return armor && nextId > 0 && config.GetArmorConfig(nextId);
  }
  const WeaponConfig* weapon = type == EquipmentType::Weapon ? config.GetWeaponConfig(equipmentId) : nullptr;
  if (weapon) nextId = weapon->NextRarityWeaponID;
  return weapon && nextId > 0 && config.GetWeaponConfig(nextId);
}

}  // namespace game
