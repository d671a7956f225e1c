/*
 * Registers the pool as a component, with its zone type complete.
 */
#include "enemies/attacks/enemy_area_damage_zone_pool.h"

#include "enemies/attacks/enemy_area_damage_zone.h"
#include "engine/base/register.h"

COMPONENT(game::EnemyAreaDamageZonePool)
