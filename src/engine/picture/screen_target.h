// Between the window and the graphics card: what "the window" is when something draws to it.
#pragma once
#include "engine/picture/gpu.h"

namespace engine {

// A hidden window draws into a target of its own, which can take any shape; none for one that is shown.
RenderTarget* ScreenTarget();
Vector2Int ScreenSize();

}  // namespace engine
