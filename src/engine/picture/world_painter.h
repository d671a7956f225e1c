// Draws what a camera sees. Copies of a mesh go to the graphics card together, whatever their colours and changes.
#pragma once
#include "engine/picture/camera.h"

namespace engine {

class WorldPainter {
 public:
  static void Draw(Camera& camera);

 private:
  struct Tools;
  static void DrawSolids(Tools& tools);
  static void DrawSky(Tools& tools, const Camera& camera);
  static void DrawFading(Tools& tools);
  static void DrawWindowed(Tools& tools, const Camera& camera);
};

}  // namespace engine
