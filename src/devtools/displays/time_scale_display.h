// Keeps a place in a scene for the scale of time. It draws nothing itself: the debug overlay shows and sets the scale.
#pragma once
#include "core/prelude.h"
#include "engine/base/component.h"

namespace game {

class TimeScaleDisplay final : public Component {};

}  // namespace game
