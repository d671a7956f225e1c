/*
 * Registers PlayerIdleFarmController as a component; its IsFarming answers false.
 */
#include "player/parts.h"

#include "engine/base/register.h"

COMPONENT(game::PlayerIdleFarmController)
