/*
 * Registers the TeleportLayer component and holds no other logic.
 */
#include "world/layers.h"

#include "engine/base/register.h"

COMPONENT(game::TeleportLayer)
