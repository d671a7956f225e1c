#include "enemies/spawning/enemy_kill.h"

#include "core/game_events.h"
#include "enemies/enemy_base.h"
#include "playerdata/data_manager_progress.h"
#include "world/biomes/biome_manager.h"

namespace game {
namespace {

constexpr int TowerGuardian = 25;

// One listener that fails costs nobody else the kill.
template <class... Arguments>
void Tell(EnemyBase& enemy, const GameEvent<Arguments...>& event, Arguments... arguments) {
  Guarded(enemy, "being counted", [&] { event(arguments...); });
}

}  // namespace

bool EnemyKill::IsBoss(const EnemyBase& enemy) {
  return enemy.EnemyType() == EnemyType::MiniBoss || enemy.EnemyType() == EnemyType::Boss;
}

void EnemyKill::Count(EnemyBase& enemy) {
  const int id = enemy.EnemyId(), region = enemy.RegionID, map = enemy.MapID;
  Tell(enemy, GameEvents::OnAnyMonsterKilled, id);
  Tell(enemy, GameEvents::OnRegionMonsterKilled, region, map);
  if (!IsBoss(enemy)) {
    Tell(enemy, GameEvents::OnNormalMonsterKilled, id);
    Tell(enemy, GameEvents::OnNormalOrEliteRegionMonsterKilled, region, map);
    return;
  }
  if (id == TowerGuardian) Tell(enemy, GameEvents::OnDisplayTowerClimbing);
  Guarded(enemy, "being remembered", [&] { DataManager::RegisterBossKilled(id); });
  Tell(enemy, GameEvents::OnBossKilled);
}

void EnemyKill::OpenItsMap(const EnemyBase& enemy) {
  if (!IsBoss(enemy)) return;
  if (const auto biomes = BiomeManager::Instance()) biomes->UnlockBiomeByEnemyID(enemy.EnemyId());
}

}  // namespace game
