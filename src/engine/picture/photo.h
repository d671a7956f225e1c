// Pictures of things of the world, for screens. content/templates/photos/samurai.json has what is seen, and a Camera:
//
//   "Image": {"sprite": "photos/samurai 192x192"}      // without a size it has the shape of the window
//
// Each is taken once, when it is first drawn, as its objects stand right after they were made.
#pragma once
#include <string>

#include "engine/base/math.h"

namespace engine {

class CameraPicture;
class RenderTarget;

struct Photo {
  // What the camera of that template sees, on nothing; colours are multiplied by their alpha.
  static RenderTarget& Take(const std::string& address, CameraPicture& film);
  // On a film that serves until the next one is taken.
  static RenderTarget& Take(const std::string& address, Vector2Int size);
};

}  // namespace engine
