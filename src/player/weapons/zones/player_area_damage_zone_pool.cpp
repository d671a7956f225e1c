#include "player/weapons/zones/player_area_damage_zone_pool.h"

#include "core/pool_extensions.h"
#include "engine/base/register.h"
#include "player/weapons/zones/player_area_damage_zone.h"

COMPONENT(game::PlayerAreaDamageZonePool)

namespace game {

void PlayerAreaDamageZonePool::OnCreated() {
  if (zoneTemplate) PoolExtensions::PrespawnObjectToPool(zoneTemplate, preloadCount);
}

Ref<PlayerAreaDamageZone> PlayerAreaDamageZonePool::TrySpawn() {
  return zoneTemplate ? PoolExtensions::GetFromPool(zoneTemplate, true) : nullptr;
}

}  // namespace game
