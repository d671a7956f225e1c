/*
 * Makes the pool of player projectiles known to the engine.
 */
#include "player/weapons/projectiles/player_projectile_pool.h"

#include "engine/base/register.h"
#include "player/weapons/projectiles/player_projectile.h"

COMPONENT(game::PlayerProjectilePool)
