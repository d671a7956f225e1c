/*
 * Turns groups of equal items into single items of the next rarity, in two stages. First all
 * groups are planned without touching the player's record; a group that fails a check gets no
 * merge. Then the planned merges are carried out together: slots emptied, lists rewritten and
 * saved once, and only after that come the events and the new items' slots.
 */
#include "playerdata/equipment/data_manager_merge.h"

#include <algorithm>
#include <optional>
#include <string_view>
#include <unordered_set>

#include "config/config_holder.h"
#include "config/records/equipment.h"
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
    // The search covers the ids before this one: in {a, b, a} the third finds a among the first
    // two, so one item can't count twice.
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

// A merge that is possible, and what comes of it.
struct Merging {
  InstanceIds old;
  EquipmentType type;
  int nextId;
  int slotId;  // that the new item takes over
  std::string made;
};

// The count is checked first because CommonKind reads the first id, which an empty group does not
// have. `type` None lets weapons and armours through alike.
std::optional<Merging> PlanOne(InstanceIds group, int requiredCount, EquipmentType type) {
  if (requiredCount < 2 || !std::cmp_equal(group.size(), requiredCount)) return {};
  const OwnedItem kind = CommonKind(group);
  if (!kind || (type != EquipmentType::None && type != kind->EquipmentType)) return {};
  int nextId;
  if (!DataManager::TryGetNextMergedEquipmentId(Config(), kind->EquipmentType, kind->EquipmentId, nextId)) return {};
  return Merging{group, kind->EquipmentType, nextId, FirstSlotOf(group), DataManager::NewEquipmentInstanceId()};
}

// For each group; no item goes into two of them.
std::vector<std::optional<Merging>> Plan(std::span<const InstanceIds> groups, int requiredCount, EquipmentType type) {
  std::vector<std::optional<Merging>> merges;
  std::unordered_set<std::string> taken;
  const auto isTaken = [&](const std::string& id) { return taken.contains(id); };
  for (const InstanceIds group : groups) {
    merges.push_back(std::ranges::any_of(group, isTaken) ? std::nullopt : PlanOne(group, requiredCount, type));
    // A group that fails claims nothing, so its items stay free for a later one: with three
    // required, {a, b} fails and {a, b, c} after it can still be merged.
    if (!merges.back()) continue;
    // The planned ids belong to no owned item yet, so two merges could be given the same one. The
    // loop below draws again until the id is new within the plan too.
    taken.insert(group.begin(), group.end());
    while (!taken.insert(merges.back()->made).second) merges.back()->made = DataManager::NewEquipmentInstanceId();
  }
  return merges;
}

// Runs on both lists with the same `old`; ids that this list lacks match nothing. New items go to
// the end, which keeps the list in the order in which they were got.
template <class Item>
void Replace(SavedList<Saved<Item>>& items, std::span<const std::string> old, std::span<const Merging> merges,
             EquipmentType type) {
  const std::unordered_set<std::string_view> gone(old.begin(), old.end());
  std::erase_if(static_cast<std::vector<Saved<Item>>&>(items),
                [&](const Saved<Item>& item) { return item && gone.contains(item->InstanceID); });
  for (const Merging& merge : merges)
    if (merge.type == type) items.push_back(Item{merge.nextId, merge.made});
}

void CarryOut(std::span<const Merging> merges, bool autoSave) {
  std::vector<std::string> old, made;
  for (const Merging& merge : merges) {
    old.insert(old.end(), merge.old.begin(), merge.old.end());
    made.push_back(merge.made);
  }
  EquipmentChanges changes;
  // Before the lists change, because EquipmentChanges looks up the type of what it takes off among
  // the owned items.
  changes.TakeOff(old);
  Replace(DataManager::PlayerData->OwnedWeapons, old, merges, EquipmentType::Weapon);
  Replace(DataManager::PlayerData->OwnedArmors, old, merges, EquipmentType::Armor);
  // OnEquip and Merge look up the new items by id after this, so the cache must not outlive the
  // old lists.
  DataManager::InvalidateOwnedEquipmentCache();
  if (autoSave) DataManager::SaveData();
  DataManager::MarkOwnedEquipmentsAsSeen(old);
  DataManager::MarkOwnedEquipmentsAsNew(made);
  changes.Tell();
  for (const Merging& merge : merges) {
    // OnEquip marks the item as seen, so it has to follow MarkOwnedEquipmentsAsNew. If the old
    // items filled two slots, the second stays empty.
    if (merge.slotId > 0) DataManager::OnEquip(merge.made, merge.slotId);
    GameEvents::OnMergeEquipment();
  }
}

// For each group the new item, absent when it can't be merged.
std::vector<OwnedItem> Merge(std::span<const InstanceIds> groups, int requiredCount, EquipmentType type,
                             bool autoSave) {
  std::vector<OwnedItem> results(groups.size());
  if (!DataManager::PlayerData) return results;
  const std::vector<std::optional<Merging>> plan = Plan(groups, requiredCount, type);
  std::vector<Merging> merges;
  for (const auto& merge : plan)
    if (merge) merges.push_back(*merge);
  if (merges.empty()) return results;
  CarryOut(merges, autoSave);
  // `plan` has an entry for each group, `merges` only for those that succeed. When the second of
  // three groups fails, the results are item, absent, item.
  for (size_t i = 0; i < plan.size(); ++i)
    if (plan[i]) results[i] = DataManager::GetOwnedEquipment(plan[i]->made);
  return results;
}

}  // namespace

OwnedItem DataManager::MergeEquipments(InstanceIds equipmentInstanceIds, int requiredEquipmentCount, bool autoSave) {
  return Merge({&equipmentInstanceIds, 1}, requiredEquipmentCount, EquipmentType::None, autoSave)[0];
}
OwnedItem DataManager::MergeWeapons(InstanceIds weaponInstanceIds, int requiredWeaponCount, bool autoSave) {
  return Merge({&weaponInstanceIds, 1}, requiredWeaponCount, EquipmentType::Weapon, autoSave)[0];
}
OwnedItem DataManager::MergeArmors(InstanceIds armorInstanceIds, int requiredArmorCount, bool autoSave) {
  return Merge({&armorInstanceIds, 1}, requiredArmorCount, EquipmentType::Armor, autoSave)[0];
}

std::vector<OwnedItem> DataManager::MergeGroups(std::span<const std::vector<std::string>> groups, int requiredCount) {
  const std::vector<InstanceIds> all(groups.begin(), groups.end());
  return Merge(all, requiredCount, EquipmentType::None, true);
}

bool DataManager::TryGetNextMergedEquipmentId(const ConfigHolder& config, EquipmentType type, int equipmentId,
                                              int& nextId) {
  // Use nextId only when the result is true: on false it may hold an id from the config that leads
  // nowhere. An item can go further only if the next id is positive and has a config of its own.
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
