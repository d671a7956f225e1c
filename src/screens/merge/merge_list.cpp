/*
 * Decides which items can still be merged, which of them the player's filter lets through, and in
 * what order they are listed. Items count as one kind when type and id both match, and that pair
 * is the key for counting and grouping. Mergeable has to run before Order, because Order reads
 * every item and its display data without a check, while CompleteGroups does its own checking and
 * takes the items as they come.
 */
#include "screens/merge/merge_list.h"

#include <algorithm>
#include <map>
#include <tuple>

#include "config/config_holder.h"
#include "config/records/equipment.h"
#include "playerdata/equipment/data_manager_merge.h"
#include "save/records/equipment.h"
#include "screens/merge/merge_selection_state.h"
#include "ui/items/equipment_picture.h"

namespace game {

namespace {

using Kind = std::pair<EquipmentType, int>;
Kind KindOf(const OwnedEquipmentData& item) { return {item.EquipmentType, item.EquipmentId}; }

template <class Type>
void ToggleIn(std::set<Type>& chosen, Type type) {
  // erase returns how many it removed, so 0 means the type was not chosen and has to go in.
  if (chosen.erase(type) == 0) chosen.insert(type);
}

}  // namespace

// ---- the filter ----

void MergeTypeFilter::ToggleAll() { *this = IsAllSelected() ? MergeTypeFilter{{}, {}} : MergeTypeFilter(); }
void MergeTypeFilter::Toggle(DamageType type) { ToggleIn(DamageTypes, type); }
void MergeTypeFilter::Toggle(ArmorType type) { ToggleIn(ArmorTypes, type); }

bool MergeTypeFilter::Shows(const OwnedEquipmentData& item) const {
  // Both sets together make one filter. With only Magic chosen, ArmorTypes is empty and every
  // armour is hidden. Only when both sets are empty does everything show again.
  if (IsAllSelected() || (DamageTypes.empty() && ArmorTypes.empty())) return true;
  if (item.EquipmentType == EquipmentType::Weapon) {
    const WeaponConfig* const weapon = Config().GetWeaponConfig(item.EquipmentId);
    return weapon && DamageTypes.contains(weapon->DamageType);
  }
  const ArmorConfig* const armor =
      item.EquipmentType == EquipmentType::Armor ? Config().GetArmorConfig(item.EquipmentId) : nullptr;
  // An item that is neither weapon nor armour ends here with a null config, so a partial filter
  // hides it.
  return armor && ArmorTypes.contains(armor->ArmorType);
}

// ---- the list ----

bool MergeList::IsMergeable(const OwnedEquipmentData& item) {
  const auto known = EquipmentDisplayData::Of(item);
  // A prismatic weapon ends the line, whatever next id the config may hold. Armour of that rarity
  // still depends on the lookup below.
  if (!known || (item.EquipmentType == EquipmentType::Weapon && known->Rarity == Rarity::Prismatic)) return false;
  int next;
  return DataManager::TryGetNextMergedEquipmentId(Config(), item.EquipmentType, item.EquipmentId, next);
}

std::vector<OwnedItem> MergeList::Mergeable(const std::vector<OwnedItem>& items) {
  std::vector<OwnedItem> mergeable;
  std::ranges::copy_if(items, std::back_inserter(mergeable),
                       [](const OwnedItem& item) { return item && IsMergeable(*item); });
  return mergeable;
}

std::vector<MergeList::Entry> MergeList::Order(const std::vector<OwnedItem>& items,
                                               const MergeEquipmentSelectionState& selection) {
  std::map<Kind, int> counts;
  for (const OwnedItem& item : items) ++counts[KindOf(*item)];

  using Rank = std::tuple<bool, bool, bool, int>;  // what is false or less comes first
  std::vector<std::pair<Rank, Entry>> ranked;
  ranked.reserve(items.size());
  for (const OwnedItem& item : items) {
    // Counted over the list that was passed in, so items left out of it do not help to complete a
    // kind.
    const bool isComplete = counts[KindOf(*item)] >= MergeEquipmentSelectionState::RequiredCount;
    // Compared from left to right: the first pick gives {false, false, ...}, others of its kind
    // {true, false, ...}, and the rest {true, true, ...}. Rarity is negated so that the higher one
    // sorts first.
    const Rank rank{!selection.IsFirstSelectedEquipment(item->InstanceID), !selection.IsSameGroup(*item), !isComplete,
                    -static_cast<int>(EquipmentDisplayData::Of(*item)->Rarity)};
    ranked.push_back({rank, {item, isComplete}});
  }
  // Stable, so that items of equal rank keep the order they came in.
  std::ranges::stable_sort(ranked, {}, [](const auto& entry) { return entry.first; });

  std::vector<Entry> entries;
  entries.reserve(ranked.size());
  for (auto& [rank, entry] : ranked) entries.push_back(std::move(entry));
  return entries;
}

std::vector<MergeList::InstanceIds> MergeList::CompleteGroups(const std::vector<OwnedItem>& items) {
  std::vector<InstanceIds> groups;
  std::map<Kind, InstanceIds> incomplete;
  for (const OwnedItem& item : items) {
    if (!item || item->InstanceID.empty() || !IsMergeable(*item)) continue;
    InstanceIds& group = incomplete[KindOf(*item)];
    group.push_back(item->InstanceID);
    // The exchange empties the group inside the map, so the next item of that kind starts a new
    // one. If RequiredCount is 3, seven of a kind give two groups, and the seventh stays behind in
    // incomplete and is dropped.
    if (std::cmp_equal(group.size(), MergeEquipmentSelectionState::RequiredCount))
      groups.push_back(std::exchange(group, {}));
  }
  return groups;
}

}  // namespace game
