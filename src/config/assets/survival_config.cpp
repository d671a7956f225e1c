#include "config/assets/survival_config.h"

namespace game {

std::vector<int> SurvivalConfig::GetUnlockedEnemyIds(EnemyType rarity, int currentLevel) const {
  const auto idsOf = [&]() -> std::vector<int> MapEnemyPool::* {
    switch (rarity) {
      case EnemyType::Normal: return &MapEnemyPool::CommonEnemyIds;
      case EnemyType::Elite: return &MapEnemyPool::EliteEnemyIds;
      case EnemyType::Boss: return &MapEnemyPool::BossEnemyIds;
      default: return nullptr;
    }
  }();
  std::vector<int> ids;
  for (const MapEnemyPool& pool : MapEnemyPools)
    if (idsOf && pool.MapLevel <= currentLevel) ids.insert(ids.end(), (pool.*idsOf).begin(), (pool.*idsOf).end());
  return ids;
}

}  // namespace game
