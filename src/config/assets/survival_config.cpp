/*
 * Turns a percentage into an enemy kind by weight, and gives that kind's spawn setting and the
 * enemy ids open at a level.
 */
#include "config/assets/survival_config.h"

namespace game {

EnemyType SurvivalConfig::RarityAt(float percent) const {
  const float common = CommonSetting.Weight, elite = EliteSetting.Weight, all = common + elite + BossSetting.Weight;
  // Scaled to the sum of the weights, which need not be 100: with weights 2, 1 and 1, 60 percent
  // draws 2.4, which is past 2 but within 3, so Elite.
  const float drawn = percent / 100 * (all > 0 ? all : 100);
  return drawn <= common ? EnemyType::Normal : drawn <= common + elite ? EnemyType::Elite : EnemyType::Boss;
}

const RaritySpawnSetting& SurvivalConfig::SettingOf(EnemyType rarity) const {
  return rarity == EnemyType::Normal ? CommonSetting : rarity == EnemyType::Elite ? EliteSetting : BossSetting;
}

std::vector<int> SurvivalConfig::GetUnlockedEnemyIds(EnemyType rarity, int currentLevel) const {
  const auto idsOf = [&]() -> std::vector<int> MapEnemyPool::* {
    switch (rarity) {
      case EnemyType::Normal: return &MapEnemyPool::CommonEnemyIds;
      case EnemyType::Elite: return &MapEnemyPool::EliteEnemyIds;
      case EnemyType::Boss: return &MapEnemyPool::BossEnemyIds;
      // Other kinds get a null member pointer and so an empty list.
      default: return nullptr;
    }
  }();
  std::vector<int> ids;
  for (const MapEnemyPool& pool : MapEnemyPools)
    if (idsOf && pool.MapLevel <= currentLevel) ids.insert(ids.end(), (pool.*idsOf).begin(), (pool.*idsOf).end());
  return ids;
}

}  // namespace game
