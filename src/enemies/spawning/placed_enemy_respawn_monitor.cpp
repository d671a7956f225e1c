/*
 * Gives the enemies registered with it a cycle of death and return, and leaves the others to
 * EnemiesMonitor. RegisterEnemy makes this monitor the enemy's spawner; HandleEnemyDeath counts
 * the kill, and DespawnEnemy later hides the enemy and starts BringBack, which waits and sets up
 * the same object again.
 */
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
  for (const Ref<EnemyBase>& enemy : Owner().GetAllInChildren<EnemyBase>(search))
    RegisterEnemy(enemy, defaultDelayRespawm);
}

void PlacedEnemyRespawnMonitor::RegisterEnemy(const Ref<EnemyBase>& enemy, float respawnDelay, int maxRespawns) {
  if (enemy->ignoreMonitor) return;
  // Registering again replaces the earlier entry with its delay and count, so placed_ holds an
  // enemy once at most.
  UnregisterEnemy(enemy);
  placed_.push_back({enemy, respawnDelay, maxRespawns});
  enemy->AssignSpawner(this);
}
bool PlacedEnemyRespawnMonitor::UnregisterEnemy(const Ref<EnemyBase>& enemy) {
  return std::erase_if(placed_, [&](const Placed& placed) { return placed.enemy == enemy; }) > 0;
}

void PlacedEnemyRespawnMonitor::HandleEnemyDeath(Ref<EnemyBase> enemy) {
  if (!std::ranges::count(placed_, enemy, &Placed::enemy)) return EnemiesMonitor::HandleEnemyDeath(enemy);
  EnemyKill::Count(*enemy);
}

void PlacedEnemyRespawnMonitor::DespawnEnemy(Ref<EnemyBase> enemy) {
  const auto placed = std::ranges::find(placed_, enemy, &Placed::enemy);
  if (placed == placed_.end()) return EnemiesMonitor::DespawnEnemy(enemy);
  // An enemy that escaped comes here too, alive, and must not open a map.
  if (enemy->IsDead()) EnemyKill::OpenItsMap(*enemy);
  enemy->Owner().SetActive(false);
  if (placed->respawnsLeft == 0) return;
  // A negative count, such as Endlessly, is never lowered. With 2 the enemy returns twice; the
  // third time the count is 0 and it stays away.
  if (placed->respawnsLeft > 0) --placed->respawnsLeft;
  StartRoutine(BringBack(enemy, placed->respawnDelay));
}

Task<> PlacedEnemyRespawnMonitor::BringBack(Ref<EnemyBase> enemy, float delay) {
  co_await Seconds(IsRespawnDelayOverridden() ? OverriddenDelay : delay);
  if (!enemy) co_return;
  enemy->PrepareForSpawn(this, enemy->SpawnPosition(), enemy->SpawnRotation());
  enemy->InitData(nullptr, RewardItems(enemy->RewardItems()));
}

}  // namespace game
