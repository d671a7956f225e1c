#include "player/weapons/projectiles/player_projectile_pool.h"

#include "core/pool_extensions.h"
#include "engine/base/register.h"
#include "player/weapons/projectiles/player_projectile.h"

COMPONENT(game::PlayerProjectilePool)

namespace game {

void PlayerProjectilePool::OnCreated() {
  if (projectileTemplate) PoolExtensions::PrespawnObjectToPool(projectileTemplate, preloadCount);
}

Ref<PlayerProjectile> PlayerProjectilePool::TrySpawn() {
  return projectileTemplate ? PoolExtensions::GetFromPool(projectileTemplate, true) : nullptr;
}

}  // namespace game
