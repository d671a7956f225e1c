#include "world/teleports/teleport_manager.h"

#include "engine/base/register.h"

COMPONENT(game::TeleportManager)
