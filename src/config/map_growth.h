// What grows with the map that the player has reached, and what each map unlocks.
#pragma once
#include <vector>

namespace game {

enum class ArmorType;
enum class Rarity;
enum class RewardType;
enum class StatType;
enum class WeaponType;
struct ArmorConfig;
struct MapSpawnData;
struct WeaponConfig;

namespace InfinityHelper {

using Maps = std::vector<MapSpawnData>;

// baseValue * (stage / 3)^a * (1 + k * stage^c)
float CalculateNewAtkStat(float baseValue, int biomeOrder, float a, float k, float c);
// The same, with a stage that the world has.
float CalculateNewOtherStat(float baseValue, int biomeOrder, float a, float k, float c, const Maps& maps);
// The latest stage whose map does not weaken the attack's damage: the attack grows as there.
int GetMapHasBoostAtkStat(RewardType atkType, int biomeOrder, const Maps& maps);
const std::vector<RewardType>& GetAllUnlockedRewardStatsType(const Maps& maps, int biomeOrder);

// ---- equipment that the reached map has unlocked ----
bool IsWeaponUnlocked(WeaponType type, const Maps& maps, int biomeOrder);
bool IsArmorUnlocked(ArmorType type, StatType defense, const Maps& maps, int biomeOrder);
std::vector<int> GetListWeaponByRarity(Rarity rarity, const std::vector<WeaponConfig>& allWeapons, int biomeOrder,
                                       const Maps& maps);
std::vector<int> GetListArmorByRarity(Rarity rarity, const std::vector<ArmorConfig>& allArmors, int biomeOrder,
                                      const Maps& maps);

}  // namespace InfinityHelper
}  // namespace game
