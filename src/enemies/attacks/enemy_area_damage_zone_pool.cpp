#include "enemies/attacks/enemy_area_damage_zone_pool.h"

#include "core/pool_extensions.h"
#include "enemies/attacks/enemy_area_damage_zone.h"
#include "engine/base/register.h"

COMPONENT(game::EnemyAreaDamageZonePool)

namespace game {

void EnemyAreaDamageZonePool::OnCreated() {
  if (zoneTemplate) PoolExtensions::PrespawnObjectToPool(zoneTemplate, preloadCount);
}

Ref<EnemyAreaDamageZone> EnemyAreaDamageZonePool::TrySpawn() {
  return zoneTemplate ? PoolExtensions::GetFromPool(zoneTemplate, true) : nullptr;
}

}  // namespace game
