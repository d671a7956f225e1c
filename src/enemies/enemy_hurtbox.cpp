#include "enemies/enemy_hurtbox.h"

#include "engine/base/register.h"

COMPONENT(game::EnemyHurtbox)
