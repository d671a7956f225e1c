/*
 * Turns one death into the events and records that follow from it, in two steps. Count raises the
 * kill events and, for a boss, goes on to CountBoss; OpenItsMap acts only for a boss, whose biome
 * it unlocks. The two boss methods take a bare id, so they need no enemy in the world.
 */
#include "enemies/spawning/enemy_kill.h"

#include "config/config_holder.h"
#include "core/game_events.h"
#include "enemies/enemy_base.h"
#include "playerdata/data_manager_progress.h"
#include "progression/tutorials/tutorial_manager.h"
#include "world/biomes/biome_manager.h"

namespace game {

void EnemyKill::Count(const EnemyBase& enemy) {
  const int id = enemy.EnemyId(), region = enemy.RegionID, map = enemy.MapID;
  GameEvents::OnAnyMonsterKilled(id);
  GameEvents::OnRegionMonsterKilled(region, map);
  // Whatever IsBoss denies takes this branch; a boss raises the two general events above and then
  // its own.
  if (!IsBoss(enemy.EnemyType())) {
    GameEvents::OnNormalMonsterKilled(id);
    GameEvents::OnNormalOrEliteRegionMonsterKilled(region, map);
  } else {
    CountBoss(id);
  }
}

void EnemyKill::CountBoss(int bossId) {
  if (bossId == Config().GetIdBossUnlockTower()) GameEvents::OnDisplayTowerClimbing();
  DataManager::RegisterBossKilled(bossId);
  GameEvents::OnBossKilled();
}

void EnemyKill::OpenItsMap(const EnemyBase& enemy) {
  if (IsBoss(enemy.EnemyType())) OpenMapOfBoss(enemy.EnemyId());
}

void EnemyKill::OpenMapOfBoss(int bossId) {
  if (const auto biomes = BiomeManager::Instance()) biomes->UnlockBiomeByEnemyID(bossId);
  if (const auto tutorials = TutorialManager::Instance())
    tutorials->CheckTutorialTriggerState();  // after the gate's show
}

}  // namespace game
