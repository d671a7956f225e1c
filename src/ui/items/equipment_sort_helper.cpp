/*
 * Sorts owned equipment by up to four integers per item. Sort gives each present item its ranks
 * and its index, sorts these small entries and then moves the items out in that order. Smaller
 * ranks come first, and the stable sort leaves equal ones in the order of the input.
 */
#include "ui/items/equipment_sort_helper.h"

#include <algorithm>
#include <array>
#include <limits>

#include "config/config_holder.h"
#include "config/records/equipment.h"
#include "save/records/equipment.h"

namespace game {

namespace {

// What one item is compared by, the most important first. So each is asked for its configuration once.
struct SortEntry {
  // Compared from left to right. Modes that set only the first leave the others 0, so these always
  // tie.
  std::array<int, 4> ranks{};
  size_t originalIndex = 0;
};

constexpr int First = std::numeric_limits<int>::min(), Last = std::numeric_limits<int>::max();

int RankOf(DamageType type) {
  switch (type) {
    case DamageType::Magic: return 0;
    case DamageType::Strike: return 1;
    case DamageType::Pierce: return 2;
    case DamageType::Slash: return 3;
    default: return Last;
  }
}

std::array<int, 4> RanksByRarity(const OwnedEquipmentData& item) {
  int rarity = Last, damage = Last;  // what nobody knows comes last
  const int type = static_cast<int>(item.EquipmentType);
  if (item.EquipmentType == EquipmentType::Weapon) {
    // Negated so that higher rarities sort first: 3 becomes -3 and comes before -1.
    if (const WeaponConfig* weapon = Config().GetWeaponConfig(item.EquipmentId))
      rarity = -static_cast<int>(weapon->Rarity), damage = RankOf(weapon->DamageType);
    // First puts weapons ahead of armours of the same rarity, which have their type's number in
    // this place.
    return {rarity, First, damage, item.EquipmentId};
  }
  if (item.EquipmentType == EquipmentType::Armor)
    if (const ArmorConfig* armor = Config().GetArmorConfig(item.EquipmentId)) rarity = -static_cast<int>(armor->Rarity);
  // Damage is still Last here, so armours of one rarity are ordered by id.
  return {rarity, type, damage, item.EquipmentId};
}

std::array<int, 4> RanksOf(const OwnedEquipmentData& item, EquipmentSortMode mode) {
  switch (mode) {
    case EquipmentSortMode::MergeByType: return {static_cast<int>(item.EquipmentType)};
    case EquipmentSortMode::MergeById: return {item.EquipmentId};
    default: return RanksByRarity(item);
  }
}

}  // namespace

std::vector<OwnedItem> EquipmentSortHelper::Sort(std::vector<OwnedItem> items, EquipmentSortMode mode) {
  if (mode == EquipmentSortMode::None) return items;
  std::vector<SortEntry> entries;
  entries.reserve(items.size());
  for (size_t i = 0; i < items.size(); ++i)
    if (items[i]) entries.push_back({RanksOf(*items[i], mode), i});
  std::ranges::stable_sort(entries, {}, &SortEntry::ranks);
  std::vector<OwnedItem> sorted;
  sorted.reserve(entries.size());
  // Each index occurs once, so no item is moved from twice.
  for (const SortEntry& entry : entries) sorted.push_back(std::move(items[entry.originalIndex]));
  return sorted;
}

}  // namespace game
