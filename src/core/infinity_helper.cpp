/*
 * Computes balance values from the config tables that callers pass in, and shortens numbers for
 * display. Functions that depend on the reached map clamp the stage to the number of maps, then
 * search for the map with that id; a map that is not found leads to a default, an empty list or
 * "locked". Conversions between rewards, stats and damage are arithmetic on enum numbers, so
 * renumbering one of these enums breaks them.
 */
#include "core/infinity_helper.h"

#include <algorithm>
#include <cmath>
#include <stdexcept>

#include "config/config_holder.h"
#include "engine/base/format.h"
#include "engine/base/numbers.h"
#include "engine/text/local_format.h"

namespace game {
namespace {

using Maps = InfinityHelper::Maps;

// With 12 maps, 0 becomes 1 and 15 becomes 12. This assumes that map ids run from 1 to the number
// of maps.
int ClampStage(int stage, const Maps& maps) { return stage < 1 ? 1 : std::min(stage, static_cast<int>(maps.size())); }

// Searches by id, not by position. The pointer leads into the caller's vector and is valid only as
// long as that stays unchanged.
const MapSpawnData* FindMap(const Maps& maps, int mapId) {
  const auto found = std::ranges::find(maps, mapId, &MapSpawnData::MapId);
  return found == maps.end() ? nullptr : &*found;
}

const EquipmentUnlockData* FindUnlocks(const Maps& maps, int stage) {
  const MapSpawnData* const map = FindMap(maps, ClampStage(stage, maps));
  return map && map->EquipmentUnlockData ? &*map->EquipmentUnlockData : nullptr;
}

bool IsBetween(int value, int first, int last) { return first <= value && value <= last; }

}  // namespace

// ---- growth ----

float InfinityHelper::CalculateNewAtkStat(float baseValue, int biomeOrder, float a, float k, float c) {
  const auto stage = static_cast<float>(biomeOrder);
  // At stage 3 the first factor is 1 whatever a is: base 100, k 0.1 and c 1 give 130. At stage 6
  // with a = 1 it is 100 * 2 * 1.6 = 320.
  return baseValue * std::pow(stage / 3.0f, a) * (1 + k * std::pow(stage, c));
}

float InfinityHelper::CalculateNewOtherStat(float baseValue, int biomeOrder, float a, float k, float c,
                                            const Maps& maps) {
  return CalculateNewAtkStat(baseValue, ClampStage(biomeOrder, maps), a, k, c);
}

bool InfinityHelper::IsAtkStat(RewardType type) { return IsBetween(static_cast<int>(type), 200, 204); }

// Walks down from the reached stage. If maps 5 and 4 weaken the damage and map 3 lists only other
// kinds, the answer for stage 5 is 3.
int InfinityHelper::GetMapHasBoostAtkStat(RewardType atkType, int biomeOrder, const Maps& maps) {
  const DamageType damage = GetDamageTypeFromRewardType(atkType);
  for (int stage = ClampStage(biomeOrder, maps); stage >= 1; --stage) {
    const MapSpawnData* const map = FindMap(maps, stage);
    // A map without a list of weakened damage is passed over; it does not count as one that spares
    // the attack.
    if (!map || !map->WeakenDamageType) continue;
    if (std::ranges::find(*map->WeakenDamageType, damage) == map->WeakenDamageType->end()) return stage;
  }
  return 1;
}

const std::vector<RewardType>& InfinityHelper::GetAllUnlockedRewardStatsType(const Maps& maps, int biomeOrder) {
  // Static because the function returns a reference, which must outlive the call.
  static const std::vector<RewardType> none;
  const MapSpawnData* const map = FindMap(maps, ClampStage(biomeOrder, maps));
  return map ? map->StatsUnlocked : none;
}

// ---- what belongs to what: the numbers of the families line up ----

static DamageType DamageAt(int number) {
  // Numbers outside 1 to 4 are not cast, so subtracting a family's base from an unrelated type
  // ends at None.
  return IsBetween(number, 1, 4) ? static_cast<DamageType>(number) : DamageType::None;
}

DamageType InfinityHelper::GetDamageTypeFromRewardType(RewardType attack) {
  return DamageAt(static_cast<int>(attack) - 200);
}
DamageType InfinityHelper::GetDamageTypeFromResistant(StatType resistance) {
  return DamageAt(static_cast<int>(resistance) - 300);
}
RewardType InfinityHelper::GetRewardTypeFromDamageType(DamageType damage) {
  // The way back from GetDamageTypeFromRewardType: 3 gives 203. Negative numbers count as 0 and
  // give 200.
  return static_cast<RewardType>(200 + std::max(static_cast<int>(damage), 0));
}
RewardType InfinityHelper::GetRewardTypeFromStatType(StatType stat) {
  const int number = static_cast<int>(stat);
  // The number is carried over unchanged, so both enums must agree on these eight values. Any
  // other stat falls back to Attack.
  return IsBetween(number, 201, 204) || IsBetween(number, 305, 308) ? static_cast<RewardType>(number)
                                                                    : RewardType::Attack;
}

RewardType InfinityHelper::GetRewardTypeFromWeaponType(WeaponType type) {
  switch (type) {
    case WeaponType::Sword:
    case WeaponType::DualBlades: return RewardType::SlashAttack;
    case WeaponType::Bow:
    case WeaponType::Gun: return RewardType::PierceAttack;
    case WeaponType::Axe:
    case WeaponType::Hammer: return RewardType::StrikeAttack;
    case WeaponType::Staff:
    case WeaponType::Book: return RewardType::MagicAttack;
    // A new weapon type ends up here until it gets a case above.
    default: throw std::out_of_range(Format("weaponType: {0} has no attack of its own", type));
  }
}

// ---- unlocked equipment ----

bool InfinityHelper::IsWeaponUnlocked(WeaponType type, const Maps& maps, int biomeOrder) {
  // Looks at the reached map alone, not at earlier ones: each map has to list everything that is
  // unlocked by then. Without unlock data everything is locked.
  const EquipmentUnlockData* const unlocks = FindUnlocks(maps, biomeOrder);
  return unlocks && std::ranges::find(unlocks->UnlockedWeaponTypes, type) != unlocks->UnlockedWeaponTypes.end();
}

bool InfinityHelper::IsArmorUnlocked(ArmorType type, StatType defense, const Maps& maps, int biomeOrder) {
  const EquipmentUnlockData* const unlocks = FindUnlocks(maps, biomeOrder);
  // Type and defence must match in the same entry; a match spread over two entries does not count.
  return unlocks && std::ranges::any_of(unlocks->UnlockedArmorTypes, [&](const ArmorUnlockData& unlocked) {
           return unlocked.Type == type && unlocked.DefenseDamageType == defense;
         });
}

// The ids keep the order of the config. Rarity is compared first, which spares the map lookup for
// the other weapons.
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

// ---- fights ----

float InfinityHelper::CalculateArmorDamageReduction(float armorValue, float k) {
  // k is the armour that takes half of a hit: with k = 100, armour 100 gives 0.5 and 300 gives
  // 0.75.
  return DivideOrZero(armorValue, armorValue + k);
}

float InfinityHelper::CalculateBonusSpeed(float x, float k, float c) {
  // The first part levels off at k while the second keeps growing. For x = 50, k = 30 and c = 100
  // it is about 18.96 + 5 = 23.96.
  return k * (1 - std::exp(-0.02f * x)) + c * x / 1000;
}

// ---- tower ----

float InfinityHelper::GetPowerMultiplierByFloorId(int floorId,
                                                  const std::vector<TowerPowerMultiplierConfig>& powerMultipliers,
                                                  const PowerMultiplierCache& powerMultiplierCache, StatType statType) {
  // The first cached floor that is not below floorId. It serves twice: as the exact hit, and
  // further down to reach the nearest cached floor below.
  const auto next = powerMultiplierCache.lower_bound(floorId);
  if (next != powerMultiplierCache.end() && next->first == floorId) return next->second;

  const bool isHealth = statType == StatType::MaxHealth;
  const TowerPowerMultiplierConfig* last = nullptr;
  float stepSum = 0;
  int passed = 0;
  for (const TowerPowerMultiplierConfig& row : powerMultipliers) {
    // Finds the highest row that ends at or below the floor, so the rows may come in any order.
    if (row.EndFloor <= floorId && (!last || row.EndFloor > last->EndFloor)) last = &row;
    // A row that ends exactly on this floor can supply the base, but its step stays out of the
    // average.
    if (row.EndFloor >= floorId) continue;
    stepSum += isHealth ? row.HpMultiplierStep : row.DamageMultiplierStep;
    ++passed;
  }
  const float base = !last ? 1 : isHealth ? last->HpMultiplier : last->DamageMultiplier;
  const float step = passed ? stepSum / static_cast<float>(passed) : 0;
  // Nothing cached below means a distance of 1, and also that there is no previous entry to step
  // back to. Example: rows ending at 10 (step 0.1) and 20 (multiplier 3, step 0.3), cached up to
  // 20: floor 25 gets 3 + 5 * 0.2 = 4.
  const int distance = next == powerMultiplierCache.begin() ? 1 : floorId - std::prev(next)->first;
  return CalculatePowerMultiplier(base, distance, step);
}

float InfinityHelper::CalculatePowerMultiplier(float baseMultiplier, int steps, float stepSize) {
  // Never less than 1, even with a negative step.
  return std::max(baseMultiplier + static_cast<float>(steps) * stepSize, 1.0f);
}

int InfinityHelper::CalulateRealFloorConfig(int floorMax, int startLoop, int currentFloor) {
  if (currentFloor <= floorMax) return currentFloor;
  const int loopLength = std::abs(floorMax - startLoop + 1);
  // With floorMax 100 and startLoop 91 the loop has 10 floors: 101 becomes 91, 110 becomes 100,
  // 111 is 91 again. A startLoop of floorMax + 1 makes the length 0; the test then avoids a modulo
  // by zero.
  return loopLength ? startLoop + (currentFloor - floorMax - 1) % loopLength : currentFloor;
}

// ---- collection ----

int InfinityHelper::GetFragmentCountForNextLevel(int currentLevel) {
  const LevelUpgrade* const upgrade = Config().GetPetLevelUpgrade(currentLevel);
  return upgrade ? upgrade->FragmentCount : -1;
}

// ---- texts ----

// Empty below 1000. A quotient that rounds up to 1000 keeps its letter.
static std::string Shorten(float value) {
  // The rows must rise, as the first one whose bound lies above the value wins: 1500 gives 1.5K,
  // while 2340000 passes the first row and gives 2.34M.
  constexpr struct {
    float below, unit;
    char letter;
  } Ladder[] = {
      {1e6f, 1e3f, 'K'}, {1e9f, 1e6f, 'M'}, {1e12f, 1e9f, 'B'}, {std::numeric_limits<float>::infinity(), 1e12f, 'T'}};
  // Negative values leave here too, so -5000 is written out in full.
  if (value < 1000) return {};
  for (const auto& [below, unit, letter] : Ladder)
    if (value < below) return FormatLocal("{0:0.##}", value / unit) + letter;
  // Infinity and NaN get here, as they are below none of the bounds.
  return {};
}

// 12 stays 12, and 12.04 becomes 12.0. The int as second argument selects the overload for
// decimals; a bool would select the one for percent.
std::string InfinityHelper::FormatValue(float value) { return FormatValue(value, value == std::trunc(value) ? 0 : 1); }
std::string InfinityHelper::FormatValue(float value, int decimals) {
  const std::string text = Shorten(value);
  return text.empty() ? FormatLocal("{0:F" + std::to_string(decimals) + "}", value) : text;
}
std::string InfinityHelper::FormatValue(float value, bool isPercent) {
  return FormatValue(value) + (isPercent ? "%" : "");
}
std::string InfinityHelper::FormatValueVer2(float value) { return FormatValue(value, 0); }

std::string InfinityHelper::BuildStringColor(std::string_view text, Color color) {
  // Clamped because a component above 1 would need more than two hex digits. 0.5 gives 127.5,
  // rounded to 128, written as 80. Alpha is left out.
  const auto channel = [](float value) { return std::clamp(RoundHalfToEven(value * 255), 0, 255); };
  return Format("<color=#{0:X2}{1:X2}{2:X2}>{3}</color>", channel(color.r), channel(color.g), channel(color.b), text);
}

}  // namespace game
