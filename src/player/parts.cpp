#include "player/parts.h"

#include "engine/base/register.h"

COMPONENT(game::PlayerAttackRangeVisualizer)
COMPONENT(game::CuttableObject)
COMPONENT(game::PlayerIdleFarmController)
COMPONENT(game::PlayerCameraOcclusion)
COMPONENT(game::PlayerEffectHandler)
