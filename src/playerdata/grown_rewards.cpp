#include "playerdata/grown_rewards.h"

#include "config/attack_families.h"
#include "config/config_holder.h"
#include "config/map_growth.h"
#include "config/records/combat.h"
#include "playerdata/data_manager_progress.h"

namespace game {

static float GrownTo(int stage, const RewardItem& boost) {
  const CombatGlobalAttribute* const rules = Config().GetCombatGlobalAttribute();
  if (!rules || stage <= 1) return boost.Quantity;
  const float value = InfinityHelper::CalculateNewOtherStat(boost.Quantity, stage, rules->ShopStatA, rules->ShopStatK,
                                                            rules->ShopStatC, Config().GetMaps());
  return boost.RewardType == RewardType::UpgradeStone ? value * rules->ShopUpgradeScrollMultiplier : value;
}

float ValueOnMap(const RewardItem& boost, int mapId, bool isBehindAll) {
  // Heroes grow on when no map is left, and so do their boosts: as much as one more map would make of them. No map
  // weakens an attack there.
  constexpr float BehindTheLastMap = 2.8f;
  if (isBehindAll) return BehindTheLastMap * GrownTo(mapId, boost);
  const RewardType type = boost.RewardType;
  const bool isAttack = InfinityHelper::IsAtkStat(type);
  return GrownTo(isAttack ? InfinityHelper::GetMapHasBoostAtkStat(type, mapId, Config().GetMaps()) : mapId, boost);
}

float ValueNow(const RewardItem& boost) {
  return ValueOnMap(boost, DataManager::GetCurrentLevel(), DataManager::HasBeatenAllMaps());
}

}  // namespace game
