// How a hit hurts. Saves and configuration carry the numbers: they never change. There is no 0.
#pragma once
#include "engine/base/describe.h"

namespace game {

enum class DamageType { None = -1, Strike = 1, Pierce = 2, Slash = 3, Magic = 4 };
DESCRIBE_ENUM(DamageType, None, Strike, Pierce, Slash, Magic)

}  // namespace game
