#include "enemies/spawning/placed_enemy_respawn_monitor.h"

#include <algorithm>

#include "enemies/enemy_base.h"
#include "enemies/spawning/enemy_kill.h"
#include "engine/base/register.h"

COMPONENT(game::PlacedEnemyRespawnMonitor)

namespace game {

void PlacedEnemyRespawnMonitor::OnStarted() {
  EnemiesMonitor::OnStarted();
  if (!autoRegisterChildren) return;
  const Search search = includeInactiveChildren ? Search::WithInactive : Search::Active;
  for (const Ref<EnemyBase>& enemy : Owner().GetAllInChildren<EnemyBase>(search)) {
    if (enemy->ignoreMonitor) continue;
    placed_.push_back(enemy);
    enemy->AssignSpawner(this);
  }
}

void PlacedEnemyRespawnMonitor::HandleEnemyDeath(Ref<EnemyBase> enemy) {
  if (!std::ranges::count(placed_, enemy)) return EnemiesMonitor::HandleEnemyDeath(enemy);
  EnemyKill::Count(*enemy);
}

void PlacedEnemyRespawnMonitor::DespawnEnemy(Ref<EnemyBase> enemy) {
  if (!std::ranges::count(placed_, enemy)) return EnemiesMonitor::DespawnEnemy(enemy);
  if (enemy->IsDead()) EnemyKill::OpenItsMap(*enemy);
  enemy->Owner().SetActive(false);
  StartRoutine(BringBack(enemy));
}

Task<> PlacedEnemyRespawnMonitor::BringBack(Ref<EnemyBase> enemy) {
  co_await Seconds(IsRespawnDelayOverridden() ? OverriddenDelay : defaultDelayRespawm);
  if (!enemy) co_return;
  enemy->PrepareForSpawn(this, enemy->SpawnPosition(), enemy->SpawnRotation());
  enemy->InitData(nullptr, RewardItems(enemy->RewardItems()));
}

}  // namespace game
