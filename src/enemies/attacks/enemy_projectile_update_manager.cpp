/*
 * Keeps one list per run of the projectiles that share an update, and ticks them in one pass in
 * the Update stage. They may leave the list while the pass is under way.
 */
#include "enemies/attacks/enemy_projectile_update_manager.h"

#include <algorithm>
#include <vector>

#include "enemies/attacks/enemy_projectile.h"
#include "engine/base/loop.h"
#include "engine/base/per_run.h"

namespace game {

static PerRun<std::vector<Ref<EnemyProjectile>>> registeredProjectiles;

bool EnemyProjectileUpdateManager::Register(Ref<EnemyProjectile> projectile) {
  if (!projectile) return false;
  if (std::ranges::find(*registeredProjectiles, projectile) == registeredProjectiles->end())
    registeredProjectiles->push_back(projectile);
  return true;
}
void EnemyProjectileUpdateManager::Unregister(Ref<EnemyProjectile> projectile) {
  std::erase(*registeredProjectiles, projectile);
}

// From the last to the first: one that ends leaves the list meanwhile.
static void TickAll() {
  // With three in the list i runs 2, 1, 0. If the tick of 2 removes both 2 and 1, the size is 1:
  // index 1 is skipped, and 0 still flies.
  for (size_t i = registeredProjectiles->size(); i-- > 0;)
    if (i < registeredProjectiles->size())
      if (const Ref<EnemyProjectile> projectile = (*registeredProjectiles)[i])
        Guarded(*projectile, "shared update", [&] { projectile->TickProjectile(); });
}
static const Loop::Joined ticking(Stage::Update, 10, &TickAll);  // after those that fly by themselves

}  // namespace game
