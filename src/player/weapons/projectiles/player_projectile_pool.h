// The projectiles of one attack of one weapon, shared with all that fire the same.
#pragma once
#include "engine/base/component.h"

namespace game {

class PlayerProjectilePool : public engine::Component {};

}  // namespace game
