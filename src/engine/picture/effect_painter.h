// Draws sprites, lines, trails and particles, in as few calls as they have textures.
#pragma once
#include <span>

#include "engine/picture/camera.h"

namespace engine {

class Shader;
class Translucent;

class EffectPainter {
 public:
  static Shader& GetShader();              // wants to know the camera and the light
  static void Draw(const Camera& camera);  // all in the world that the camera sees

  // Some of them on a screen: x to the right, y up, seen straight from the front.
  static void DrawFlat(std::span<Translucent* const> effects, const Matrix& toClip);

 private:
  static void Begin(Vector3 eye, Quaternion turn);
  static void Add(Translucent& effect);
  static void DrawParts(bool testsDepth);
};

}  // namespace engine
