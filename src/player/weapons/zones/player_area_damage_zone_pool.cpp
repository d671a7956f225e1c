/*
 * Registers the pool of area damage zones as a component.
 */
#include "player/weapons/zones/player_area_damage_zone_pool.h"

#include "engine/base/register.h"
#include "player/weapons/zones/player_area_damage_zone.h"

COMPONENT(game::PlayerAreaDamageZonePool)
