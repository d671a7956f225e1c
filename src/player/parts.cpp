#include "player/parts.h"

#include "engine/base/register.h"

COMPONENT(game::PlayerWeaponLoadoutController)
COMPONENT(game::PlayerCombatController)
COMPONENT(game::PlayerAutoAttackController)
COMPONENT(game::PlayerEffectHandler)
