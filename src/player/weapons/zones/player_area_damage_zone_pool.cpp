#include "player/weapons/zones/player_area_damage_zone_pool.h"

#include "engine/base/register.h"

COMPONENT(game::PlayerAreaDamageZonePool)
