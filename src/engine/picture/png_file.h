// Reads pictures below content/.
#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "engine/base/math.h"

namespace engine {

struct PictureFile {
  Vector2Int size;
  std::vector<uint8_t> bytes;  // RGBA, colours multiplied by their alpha, rows from the top

  static PictureFile Read(const std::string& path);  // throws with the path
};

}  // namespace engine
