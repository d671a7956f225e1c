/*
 * Registers EnemyStats as a component; it has no behaviour of its own.
 */
#include "enemies/enemy_stats.h"

#include "engine/base/register.h"

COMPONENT(game::EnemyStats)
