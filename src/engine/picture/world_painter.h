// Draws what a camera sees. Copies of a mesh go to the graphics card together, whatever their colours and changes.
#pragma once
#include "engine/picture/camera.h"

namespace engine {

class WorldPainter {
 public:
  static void Draw(Camera& camera);

 private:
  struct Scenery;
  struct Tools;
  static void Gather(Scenery& scenery, const Camera& camera, const Matrix& toShadow);
  static void DrawSolids(Scenery& scenery);
  static void DrawFading(Scenery& scenery);
  static void DrawSky(const Camera& camera);
};

}  // namespace engine
