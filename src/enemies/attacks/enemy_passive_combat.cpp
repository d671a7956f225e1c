/*
 * Registers the component for enemies that have no attacks; its header holds the behaviour.
 */
#include "enemies/attacks/enemy_passive_combat.h"

#include "enemies/enemy_animation_handler.h"
#include "enemies/enemy_base.h"
#include "enemies/movement/enemy_movement.h"
#include "engine/base/register.h"
#include "engine/picture/particle_effect.h"

COMPONENT(game::EnemyPassiveCombat)
