// Draws the sprites, lines, trails and particles of the world, in as few calls as they have textures. Those that stand
// on or below a screen's rectangle are drawn with that screen.
#pragma once
#include "engine/picture/camera.h"

namespace engine {

class Shader;

class EffectPainter {
 public:
  static Shader& GetShader();  // wants to know the camera and the light

  enum class Share { All, OnGround, Others };
  static void Draw(const Camera& camera, Share share = Share::All);  // of what it sees
};

}  // namespace engine
