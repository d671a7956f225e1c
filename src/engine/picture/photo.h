// Pictures of things of the world, for screens. content/templates/photos/samurai.json has what is seen, and a Camera:
//
//   "Image": {"sprite": "photos/samurai 192x192"}      // without a size it has the shape of the window
//
// Each is taken once, when it is first drawn, as its objects stand right after they were made.
#pragma once
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/math.h"

namespace engine {

struct Photo {
  Vector2Int size;
  std::vector<uint8_t> bytes;  // RGBA multiplied by alpha, rows from the top

  static Photo Take(const std::string& address, Vector2Int size);
};

}  // namespace engine
