// How equipment grows, what stats a saved fighter would have, and the numbers that rank fighters: damage, health,
// power. What a blow deals isn't worked out here, but by CombatSharedAttributes::EvaluateDamage.
// Nothing in the game calls CalculateAvgDamageResistant, CalculateDamageByPlayerData and CalculateDamageByOpponentData yet.
#pragma once
#include <memory>
#include <span>
#include <vector>

#include "combat/stats/character_stats.h"
#include "combat/stats/stat_definition.h"
#include "config/records/equipment.h"
#include "config/records/maps.h"
#include "config/records/pets.h"

namespace game {

struct ArenaOpponentData;
struct EquippedWeaponRuntime;
struct PlayerData;
struct RelicConfig;

class DamageCalculator {
 public:
  using Database = Ref<StatDefinitionDatabase>;
  static constexpr float BalanceParam = 0.5f;  // where no global attributes are set

  // ---- growth ----
  // (balance / base * level + 1) * (1 + scalePercent)^level * base; 0 stays 0.
  static double CalculateDamageFast(int level, double baseDamage, double balanceParam, double scalePercent);
  static float GetWeaponDamage(const WeaponConfig& weapon, int level);
  static float GetArmorDefense(const ArmorConfig& armor, int level);
  static float CalculateFinalPetStatBonus(StatType stat, float value, const PetConfig& pet, int level);
  static float CalculateFinalRelicStatBonus(StatType stat, float value, const RelicConfig& relic, int level);
  // What a weapon's own bonuses make of one of its owner's stats.
  static float ApplyWeaponStatBonuses(float baseValue, const WeaponConfig& config, StatType targetStatType);
  // The same for any list: the last override wins; else products and flat amounts in their order, then all percentages.
  static float ApplyBonuses(float value, std::span<const EquipmentStatBonus> bonuses, StatType stat);

  // ---- the live player: set by the character and its loadout when they are created ----
  static Ref<game::CharacterStats>& CharacterStats();
  static const std::vector<std::shared_ptr<EquippedWeaponRuntime>>*& EquippedWeaponRuntimes();
  static Ref<SceneObject>& PlayerTransform();  // rewards fly there

  static float CalculateDamage();  // of all worn weapons together
  static float CalculateAvgDamageResistant(const MapConfigData& maps);
  static float CalculateEffectiveHealth(const MapConfigData& maps);
  static float CalculateCombatPower(const MapConfigData& maps, float combatPowerC);
  static float CalculateDps();  // what they deal a second

  // ---- the same from saved records; 0 for none ----
  static float GetStatFromPlayerData(const PlayerData* player, StatType type);  // the saved base value
  static float GetStatFromOpponentData(const ArenaOpponentData* opponent, StatType type);
  static float CalculateFinalStat(const PlayerData* player, StatType stat, Database definitions);
  static float CalculateFinalStat(const ArenaOpponentData* opponent, StatType stat, Database definitions);
  static float CalculateDamageByPlayerData(const PlayerData* player, Database definitions);
  static float CalculateDamageByOpponentData(const ArenaOpponentData* opponent, Database definitions);
  static float CalculateAvgDamageResistantByPlayerData(const PlayerData* player, const MapConfigData& maps,
                                                       Database definitions);
  static float CalculateAvgDamageResistantByOpponentData(const ArenaOpponentData* opponent, const MapConfigData& maps,
                                                         Database definitions);
  static float CalculateEffectiveHealthByPlayerData(const PlayerData* player, const MapConfigData& maps,
                                                    Database definitions);
  static float CalculateEffectiveHealthByOpponentData(const ArenaOpponentData* opponent, const MapConfigData& maps,
                                                      Database definitions);
  static float CalculateCombatPowerByPlayerData(const PlayerData* player, const MapConfigData* maps, float combatPowerC,
                                                Database definitions);
  static float CalculateCombatPowerByOpponentData(const ArenaOpponentData* opponent, const MapConfigData* maps,
                                                  float combatPowerC, Database definitions);
  static float CalculateDpsByPlayerData(const PlayerData* player);

  static StatType GetStatDamageType(DamageType type);  // the attack that the estimate of damage a second counts with
  static bool IsPercent(StatType stat, Database definitions);
};

}  // namespace game
