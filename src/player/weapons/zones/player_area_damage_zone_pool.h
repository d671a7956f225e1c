// The damage zones of one attack of one weapon, shared with all that place the same.
#pragma once
#include "engine/base/component.h"

namespace game {

class PlayerAreaDamageZonePool : public engine::Component {};

}  // namespace game
