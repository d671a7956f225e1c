#include "player/auto_play/auto_play_manager.h"

#include "engine/base/register.h"

COMPONENT(game::AutoPlayManager)
