#include "modes/game_mode_manager.h"

#include "engine/base/register.h"

COMPONENT(game::GameModeManager)
