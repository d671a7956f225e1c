/*
 * Counts merged equipment by rarity and kind of damage and hands the counts to analytics as text.
 * Send goes through weapons and armour, skips a type of which nothing was made, and reports the
 * used items beside the made ones, both counted by Count.
 */
#include "screens/merge/merge_census.h"

#include <algorithm>

#include "analytics/tracking_service.h"
#include "config/config_holder.h"
#include "config/records/equipment.h"
#include "engine/base/format.h"
#include "ui/items/equipment_picture.h"

namespace game {

namespace {

// An armour counts as what it protects from.
DamageType KindOf(const OwnedEquipmentData& item) {
  if (item.EquipmentType == EquipmentType::Weapon) return Config().GetWeaponConfig(item.EquipmentId)->DamageType;
  // Resistance and defence against the same damage count alike. Any other bonus gives None, and
  // Count then leaves the armour out.
  switch (Config().GetArmorConfig(item.EquipmentId)->DefenseBonus.StatType) {
    case StatType::StrikeResistance:
    case StatType::StrikeDefense: return DamageType::Strike;
    case StatType::PierceResistance:
    case StatType::PierceDefense: return DamageType::Pierce;
    case StatType::SlashResistance:
    case StatType::SlashDefense: return DamageType::Slash;
    case StatType::MagicResistance:
    case StatType::MagicDefense: return DamageType::Magic;
    default: return DamageType::None;
  }
}

}  // namespace

MergeCensus::RarityValues MergeCensus::Count(const std::vector<OwnedEquipmentData>& items, EquipmentType type) {
  std::array<std::array<int, 4>, 6> counts{};
  for (const OwnedEquipmentData& item : items) {
    const auto known = item.EquipmentType == type ? EquipmentDisplayData::Of(item) : std::nullopt;
    if (!known) continue;
    const auto rarity = static_cast<size_t>(known->Rarity);
    const DamageType kind = KindOf(item);
    // None has no column, so the kinds move down by one: a kind of value 1 is counted in column 0.
    // A rarity beyond the six rows is left out instead of being written past the end.
    if (kind != DamageType::None && rarity < counts.size()) ++counts[rarity][static_cast<size_t>(kind) - 1];
  }
  RarityValues values;
  // All six rows become text; a rarity without items reads 0 four times.
  std::ranges::transform(counts, values.begin(), [](const auto& of) {
    return Format("{0}:strike, {1}:pierce, {2}:slash, {3}:magic", of[0], of[1], of[2], of[3]);
  });
  return values;
}

void MergeCensus::Send(bool isAutoMerge) const {
  for (const EquipmentType type : {EquipmentType::Weapon, EquipmentType::Armor})
    if (std::ranges::find(made_, type, &OwnedEquipmentData::EquipmentType) != made_.end())
      TrackingService::TrackMergeRarity(isAutoMerge, type, Count(used_, type), Count(made_, type));
}

}  // namespace game
