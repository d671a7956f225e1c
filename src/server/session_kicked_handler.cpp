#include "server/session_kicked_handler.h"

#include "engine/base/register.h"

COMPONENT(game::SessionKickedHandler)
