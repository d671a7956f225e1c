#include "player/parts.h"

#include "engine/base/register.h"

COMPONENT(game::PlayerWeaponLoadoutController)
COMPONENT(game::PlayerCombatController)
COMPONENT(game::PlayerAutoAttackController)
COMPONENT(game::PlayerTargetingSystem)
COMPONENT(game::PlayerAttackRangeVisualizer)
COMPONENT(game::PlayerIdleFarmController)
COMPONENT(game::PlayerCameraOcclusion)
COMPONENT(game::PlayerEffectHandler)
