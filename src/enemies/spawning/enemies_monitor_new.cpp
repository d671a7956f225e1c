/*
 * Looks over the regions around the camera and the player, empties those left behind and wakes
 * those in view, a limited number at a time. It leans on the base class for spawning and
 * despawning and decides only which region is due.
 */
#include "enemies/spawning/enemies_monitor_new.h"

#include <algorithm>

#include "culling/distance_culling_manager.h"
#include "enemies/enemy_base.h"
#include "enemies/spawning/region_state.h"
#include "engine/base/register.h"
#include "player/camera/gameplay_camera.h"
#include "player/player_instance.h"

COMPONENT(game::EnemiesMonitorNew)

namespace game {

// Somebody took its enemies out of the world, and nobody will bring them back.
static bool IsForsaken(const SpawnRegion& region) {
  const int64_t now = RegionState::GetCurrentTicks();
  return region.enemyTemplate && std::ranges::none_of(region.entries, [now](const EnemyRespawnEntry& entry) {
           return entry.IsAway(now) || (entry.enemy && entry.enemy->Owner().IsActiveInScene());
         });
}

void EnemiesMonitorNew::TickDeferredSpawns() {
  const auto player = PlayerInstance::Instance();
  if (!player) return;
  const auto camera = GameplayCamera::Instance();
  const auto culling = DistanceCullingManager::Instance();
  const Vector3 seen = camera ? camera->SeenPlace() : player->Position();
  const float radius = culling ? culling->CullingDistance() : spawnActivationRadius;
  int left = regionsPerFrame;
  for (const auto& region : GetRegions()) {
    if (left < 1) return;
    const float toSeen = Distance(region->point.position, seen);
    const float toPlayer = Distance(region->point.position, player->Position());
    // The buffer is this class's own field, which hides the base's of the same name. Both
    // distances must exceed the sum, so a region near the player stays even when the camera looks
    // elsewhere.
    const bool isFar = std::min(toSeen, toPlayer) > radius + despawnDeactivationRadiusBuffer;
    const bool isToCome = toSeen <= radius && (!region->isActive || IsForsaken(*region));
    if (region->isActive && (isFar || isToCome)) DespawnRegionEnemies(*region);
    // A region whose ground is not there yet costs nothing of the budget.
    if (isToCome && SpawnEnemyRegion(*region)) --left;
  }
}

}  // namespace game
