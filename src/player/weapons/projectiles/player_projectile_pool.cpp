#include "player/weapons/projectiles/player_projectile_pool.h"

#include "engine/base/register.h"

COMPONENT(game::PlayerProjectilePool)
