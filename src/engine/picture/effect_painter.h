// Draws all sprites, lines, trails and particles that a camera sees, in as few calls as they have textures.
#pragma once
#include "engine/picture/camera.h"

namespace engine {

class Shader;

class EffectPainter {
 public:
  // `shader` knows the camera and the light already.
  static void Draw(const Camera& camera, Shader& shader);
};

}  // namespace engine
