/*
 * Scales base stats by map stage and finds what the map at a stage unlocks. The lookups first
 * clamp the stage to the list's size, then search by MapId, so they expect ids that run from 1 to
 * that size. CalculateNewAtkStat alone takes its stage unclamped. Returned references point into
 * the caller's maps or at a shared empty list.
 */
#include "config/map_growth.h"

#include <algorithm>
#include <cmath>

#include "config/attack_families.h"
#include "config/config_holder.h"
#include "config/records/equipment.h"
#include "config/records/maps.h"

namespace game {
namespace {

using InfinityHelper::Maps;

// With 5 maps, stage 9 becomes 5 and -2 becomes 1. With no maps, a positive stage becomes 0.
int ClampStage(int stage, const Maps& maps) { return stage < 1 ? 1 : std::min(stage, static_cast<int>(maps.size())); }

const MapSpawnData* FindMap(const Maps& maps, int mapId) {
  const auto found = std::ranges::find(maps, mapId, &MapSpawnData::MapId);
  return found == maps.end() ? nullptr : &*found;
}

// Null covers both a missing map and a map without unlock data, so callers need one test.
const EquipmentUnlockData* FindUnlocks(const Maps& maps, int stage) {
  const MapSpawnData* const map = FindMap(maps, ClampStage(stage, maps));
  return map && map->EquipmentUnlockData ? &*map->EquipmentUnlockData : nullptr;
}

}  // namespace

float InfinityHelper::CalculateNewAtkStat(float baseValue, int biomeOrder, float a, float k, float c) {
  const auto stage = static_cast<float>(biomeOrder);
  // At stage 3 the first power is 1. Base 10, stage 6, a 2, k 0.5, c 1: 10 * 4 * (1 + 3) = 160.
  return baseValue * std::pow(stage / 3.0f, a) * (1 + k * std::pow(stage, c));
}

float InfinityHelper::CalculateNewOtherStat(float baseValue, int biomeOrder, float a, float k, float c,
                                            const Maps& maps) {
  return CalculateNewAtkStat(baseValue, ClampStage(biomeOrder, maps), a, k, c);
}

int InfinityHelper::GetMapHasBoostAtkStat(RewardType atkType, int biomeOrder, const Maps& maps) {
  const DamageType damage = GetDamageTypeFromRewardType(atkType);
  for (int stage = ClampStage(biomeOrder, maps); stage >= 1; --stage) {
    const MapSpawnData* const map = FindMap(maps, stage);
    // A map without the list can't settle the question, so the search goes on to an earlier one; a
    // list that is present but empty does settle it.
    if (!map || !map->WeakenDamageType) continue;
    if (std::ranges::find(*map->WeakenDamageType, damage) == map->WeakenDamageType->end()) return stage;
  }
  return 1;
}

const std::vector<RewardType>& InfinityHelper::GetAllUnlockedRewardStatsType(const Maps& maps, int biomeOrder) {
  // Static, so that the reference outlives the call.
  static const std::vector<RewardType> none;
  const MapSpawnData* const map = FindMap(maps, ClampStage(biomeOrder, maps));
  return map ? map->StatsUnlocked : none;
}

// ---- unlocked equipment ----

bool InfinityHelper::IsWeaponUnlocked(WeaponType type, const Maps& maps, int biomeOrder) {
  // Only the clamped stage's own map counts: unlocks of earlier maps don't add up.
  const EquipmentUnlockData* const unlocks = FindUnlocks(maps, biomeOrder);
  return unlocks && std::ranges::find(unlocks->UnlockedWeaponTypes, type) != unlocks->UnlockedWeaponTypes.end();
}

bool InfinityHelper::IsArmorUnlocked(ArmorType type, StatType defense, const Maps& maps, int biomeOrder) {
  const EquipmentUnlockData* const unlocks = FindUnlocks(maps, biomeOrder);
  // Type and defense must match within the same entry.
  return unlocks && std::ranges::any_of(unlocks->UnlockedArmorTypes, [&](const ArmorUnlockData& unlocked) {
           return unlocked.Type == type && unlocked.DefenseDamageType == defense;
         });
}

// Ids keep the order of allWeapons.
std::vector<int> InfinityHelper::GetListWeaponByRarity(Rarity rarity, const std::vector<WeaponConfig>& allWeapons,
                                                       int biomeOrder, const Maps& maps) {
  std::vector<int> ids;
  for (const WeaponConfig& weapon : allWeapons)
    if (weapon.Rarity == rarity && IsWeaponUnlocked(weapon.WeaponType, maps, biomeOrder)) ids.push_back(weapon.Id);
  return ids;
}

std::vector<int> InfinityHelper::GetListArmorByRarity(Rarity rarity, const std::vector<ArmorConfig>& allArmors,
                                                      int biomeOrder, const Maps& maps) {
  std::vector<int> ids;
  for (const ArmorConfig& armor : allArmors)
    if (armor.Rarity == rarity && IsArmorUnlocked(armor.ArmorType, armor.DefenseBonus.StatType, maps, biomeOrder))
      ids.push_back(armor.Id);
  return ids;
}

}  // namespace game
