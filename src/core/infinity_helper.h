// The formulas that balance the game, and numbers as players read them. Nothing here has a state.
#pragma once
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "core/prelude.h"
#include "engine/base/math.h"
#include "engine/base/saved.h"

namespace game {

enum class ArmorType;
enum class DamageType;
enum class Rarity;
enum class RewardType;
enum class StatType;
enum class WeaponType;
class CharacterStats;
class PlayerWeaponLoadoutController;
struct ArmorConfig;
struct MapSpawnData;
struct TowerPowerMultiplierConfig;
struct WeaponConfig;
struct PetSlotData;
struct PlayerStat;
struct RelicData;
struct SlotEquipment;

class InfinityHelper {
 public:
  using Maps = std::vector<MapSpawnData>;

  // ---- growth with the map that the player has reached ----
  // baseValue * (stage / 3)^a * (1 + k * stage^c)
  static float CalculateNewAtkStat(float baseValue, int biomeOrder, float a, float k, float c);
  // The same, with a stage that the world has.
  static float CalculateNewOtherStat(float baseValue, int biomeOrder, float a, float k, float c, const Maps& maps);
  static bool IsAtkStat(RewardType type);
  // The latest stage whose map does not weaken the attack's damage: the attack grows as there.
  static int GetMapHasBoostAtkStat(RewardType atkType, int biomeOrder, const Maps& maps);
  static const std::vector<RewardType>& GetAllUnlockedRewardStatsType(const Maps& maps, int biomeOrder);

  // ---- what belongs to what ----
  static DamageType GetDamageTypeFromRewardType(RewardType attack);
  static DamageType GetDamageTypeFromResistant(StatType resistance);
  static RewardType GetRewardTypeFromDamageType(DamageType damage);
  static RewardType GetRewardTypeFromStatType(StatType stat);      // attacks and defences by kind of damage
  static RewardType GetRewardTypeFromWeaponType(WeaponType type);  // throws for a kind without an attack of its own

  // ---- equipment that the reached map has unlocked ----
  static bool IsWeaponUnlocked(WeaponType type, const Maps& maps, int biomeOrder);
  static bool IsArmorUnlocked(ArmorType type, StatType defense, const Maps& maps, int biomeOrder);
  static std::vector<int> GetListWeaponByRarity(Rarity rarity, const std::vector<WeaponConfig>& allWeapons,
                                                int biomeOrder, const Maps& maps);
  static std::vector<int> GetListArmorByRarity(Rarity rarity, const std::vector<ArmorConfig>& allArmors, int biomeOrder,
                                               const Maps& maps);

  // ---- fights ----
  static float CalculateArmorDamageReduction(float armorValue, float k);  // the share of a hit that armour takes
  static float CalculateBonusSpeed(float x, float k, float c);            // on top of the base speed

  // ---- tower ----
  using PowerMultiplierCache = std::map<int, float>;  // by floor
  // Beyond the configured floors enemies grow by the average step.
  static float GetPowerMultiplierByFloorId(int floorId, const std::vector<TowerPowerMultiplierConfig>& powerMultipliers,
                                           const PowerMultiplierCache& powerMultiplierCache, StatType statType);
  static float CalculatePowerMultiplier(float baseMultiplier, int steps, float stepSize);
  // Above the highest configured floor, those from startLoop on repeat.
  static int CalulateRealFloorConfig(int floorMax, int startLoop, int currentFloor);

  // ---- collection ----
  static int GetFragmentCountForNextLevel(int currentLevel);  // of a pet; -1 at its highest level

  // ---- characters dressed as a record says ----
  static void LoadStats(const SavedList<Saved<PlayerStat>>& playerStats, CharacterStats& characterStats);
  static void LoadWeapons(const SavedList<Saved<SlotEquipment>>& slotEquipments,
                          PlayerWeaponLoadoutController& loadout);
  static void LoadPets(const SavedList<Saved<PetSlotData>>& petSlotDatas, PlayerWeaponLoadoutController& loadout);
  static void LoadRelics(const SavedList<Saved<RelicData>>& relicDatas, PlayerWeaponLoadoutController& loadout);

  // ---- texts: 1.5K, 2.34M, 5B, 1T ----
  static std::string FormatValue(float value);                  // below 1000 one decimal, if any
  static std::string FormatValue(float value, int decimals);    // below 1000 exactly so many
  static std::string FormatValue(float value, bool isPercent);  // the value is one of 100
  static std::string FormatValueVer2(float value);              // below 1000 without decimals
  static std::string BuildStringColor(std::string_view text, Color color);
};

}  // namespace game
