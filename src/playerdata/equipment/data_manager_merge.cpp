#include "playerdata/equipment/data_manager_merge.h"

#include <algorithm>
#include <string_view>
#include <unordered_set>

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

// One merge that is possible, and what comes of it.
struct Merging {
  size_t group;
  EquipmentType type;
  int nextId;
  int slotId;  // that the new item takes over
  std::string made;
};

std::vector<Merging> Plan(std::span<const std::vector<std::string>> groups, int requiredCount, EquipmentType type) {
  std::vector<Merging> merges;
  std::unordered_set<std::string_view> used, made;
  for (size_t i = 0; i < groups.size(); ++i) {
    const InstanceIds group = groups[i];
    if (requiredCount < 2 || !std::cmp_equal(group.size(), requiredCount)) continue;
    const OwnedItem kind = CommonKind(group);
    int nextId;
    if (!kind || (type != EquipmentType::None && type != kind->EquipmentType) ||
        std::ranges::any_of(group, [&](const std::string& id) { return used.contains(id); }) ||
        !DataManager::TryGetNextMergedEquipmentId(Config(), kind->EquipmentType, kind->EquipmentId, nextId))
      continue;
    used.insert(group.begin(), group.end());
    merges.push_back({i, kind->EquipmentType, nextId, FirstSlotOf(group), ""});
  }
  for (Merging& merge : merges) {
    do merge.made = DataManager::NewEquipmentInstanceId();
    while (!made.insert(merge.made).second);
  }
  return merges;
}

template <class Item>
void Replace(SavedList<Saved<Item>>& items, const std::vector<std::string>& old, const std::vector<Merging>& merges,
             EquipmentType type) {
  const std::unordered_set<std::string_view> gone(old.begin(), old.end());
  std::erase_if(static_cast<std::vector<Saved<Item>>&>(items),
                [&](const Saved<Item>& item) { return item && gone.contains(item->InstanceID); });
  for (const Merging& merge : merges)
    if (merge.type == type) items.push_back(Item{merge.nextId, merge.made});
}

std::vector<OwnedItem> Merge(std::span<const std::vector<std::string>> groups, int requiredCount, EquipmentType type,
                             bool autoSave) {
  std::vector<OwnedItem> results(groups.size());
  const std::vector<Merging> merges =
      DataManager::PlayerData ? Plan(groups, requiredCount, type) : std::vector<Merging>();
  if (merges.empty()) return results;
  std::vector<std::string> old, made;
  for (const Merging& merge : merges) {
    old.insert(old.end(), groups[merge.group].begin(), groups[merge.group].end());
    made.push_back(merge.made);
  }
  EquipmentChanges changes;
  changes.TakeOff(old);
  PlayerData& player = *DataManager::PlayerData;
  Replace(player.OwnedWeapons, old, merges, EquipmentType::Weapon);
  Replace(player.OwnedArmors, old, merges, EquipmentType::Armor);
  DataManager::InvalidateOwnedEquipmentCache();
  if (autoSave) DataManager::SaveData();
  DataManager::MarkOwnedEquipmentsAsSeen(old);
  DataManager::MarkOwnedEquipmentsAsNew(made);
  changes.Tell();
  for (const Merging& merge : merges) {
    if (merge.slotId > 0) DataManager::OnEquip(merge.made, merge.slotId);
    GameEvents::OnMergeEquipment();
    results[merge.group] = DataManager::GetOwnedEquipment(merge.made);
  }
  return results;
}

OwnedItem MergeOne(InstanceIds instanceIds, int requiredCount, EquipmentType type, bool autoSave) {
  const std::vector<std::string> group(instanceIds.begin(), instanceIds.end());
  return Merge({&group, 1}, requiredCount, type, autoSave)[0];
}

}  // namespace

OwnedItem DataManager::MergeEquipments(InstanceIds equipmentInstanceIds, int requiredEquipmentCount, bool autoSave) {
  return MergeOne(equipmentInstanceIds, requiredEquipmentCount, EquipmentType::None, autoSave);
}
OwnedItem DataManager::MergeWeapons(InstanceIds weaponInstanceIds, int requiredWeaponCount, bool autoSave) {
  return MergeOne(weaponInstanceIds, requiredWeaponCount, EquipmentType::Weapon, autoSave);
}
OwnedItem DataManager::MergeArmors(InstanceIds armorInstanceIds, int requiredArmorCount, bool autoSave) {
  return MergeOne(armorInstanceIds, requiredArmorCount, EquipmentType::Armor, autoSave);
}

std::vector<OwnedItem> DataManager::MergeGroups(std::span<const std::vector<std::string>> groups, int requiredCount) {
  return Merge(groups, requiredCount, EquipmentType::None, true);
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
