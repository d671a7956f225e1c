#include "world/gameplay_manager.h"

#include "engine/base/register.h"

COMPONENT(game::GameplayManager)
