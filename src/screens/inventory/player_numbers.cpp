/*
 * Answers what a player's stats and combat power are, from one of two sources. If the record is
 * the one DataManager holds and the hero's live stats exist, those are read; otherwise the numbers
 * are worked out from the record alone. CombatPower also needs the map and combat configs and
 * gives 0 without them.
 */
#include "screens/inventory/player_numbers.h"

#include "combat/hits/damage_calculator.h"
#include "config/config_holder.h"
#include "config/records/combat.h"
#include "playerdata/data_manager.h"
#include "save/records/player_data.h"

namespace game {

// The hero of that record, if it is here.
static Ref<CharacterStats> HeroOf(const PlayerData& player) {
  // Compares addresses, not contents: a copy of the own record counts as another player's. The
  // result may be null even for the own record, and callers then calculate from the record.
  return &player == DataManager::PlayerData.get() ? DamageCalculator::CharacterStats() : nullptr;
}
static Ref<StatDefinitionDatabase> Definitions() { return StatDefinitionDatabase::Load("player"); }

float PlayerNumbers::CombatPower(const PlayerData& player) {
  const MapConfigData* const maps = Config().GetMapConfigData();
  const CombatGlobalAttribute* const combat = Config().GetCombatGlobalAttribute();
  if (!maps || !combat) return 0;
  return HeroOf(player)
             ? DamageCalculator::CalculateCombatPower(*maps, combat->CombatPowerC)
             : DamageCalculator::CalculateCombatPowerByPlayerData(&player, maps, combat->CombatPowerC, Definitions());
}
float PlayerNumbers::BaseStat(const PlayerData& player, StatType stat) {
  const auto hero = HeroOf(player);
  return hero ? hero->GetBaseValue(stat) : DamageCalculator::GetStatFromPlayerData(&player, stat);
}
float PlayerNumbers::FinalStat(const PlayerData& player, StatType stat) {
  const auto hero = HeroOf(player);
  return hero ? hero->GetStat(stat) : DamageCalculator::CalculateFinalStat(&player, stat, Definitions());
}
bool PlayerNumbers::IsPercent(StatType stat) { return DamageCalculator::IsPercent(stat, Definitions()); }

}  // namespace game
