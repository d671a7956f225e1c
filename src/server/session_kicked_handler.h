// Hears when another device took over the session of the player's account.
#pragma once
#include "core/prelude.h"
#include "engine/base/component.h"

namespace game {

class SessionKickedHandler : public Component {};

}  // namespace game
