/*
 * Scales a reward's configured quantity by a stage through InfinityHelper's growth formula.
 * ValueNow passes the player's current level to ValueOnMap, which picks the stage and leaves the
 * arithmetic to GrownTo.
 */
#include "playerdata/grown_rewards.h"

#include "config/attack_families.h"
#include "config/config_holder.h"
#include "config/map_growth.h"
#include "config/records/combat.h"
#include "playerdata/data_manager_progress.h"

namespace game {

static float GrownTo(int stage, const RewardItem& boost) {
  const CombatGlobalAttribute* const rules = Config().GetCombatGlobalAttribute();
  // Stage 1 and below, or missing rules, give the plain quantity, so the stone multiplier is
  // skipped there too.
  if (!rules || stage <= 1) return boost.Quantity;
  const float value = InfinityHelper::CalculateNewOtherStat(boost.Quantity, stage, rules->ShopStatA, rules->ShopStatK,
                                                            rules->ShopStatC, Config().GetMaps());
  return boost.RewardType == RewardType::UpgradeStone ? value * rules->ShopUpgradeScrollMultiplier : value;
}

float ValueOnMap(const RewardItem& boost, int mapId) {
  const RewardType type = boost.RewardType;
  const bool isAttack = InfinityHelper::IsAtkStat(type);
  return GrownTo(isAttack ? InfinityHelper::GetMapHasBoostAtkStat(type, mapId, Config().GetMaps()) : mapId, boost);
}

float ValueNow(const RewardItem& boost) { return ValueOnMap(boost, DataManager::GetCurrentLevel()); }

}  // namespace game
