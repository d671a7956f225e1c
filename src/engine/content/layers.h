// The 32 layers of scene objects, named in content/layers.json, with the table of who meets whom in space.
#pragma once
#include <cstdint>
#include <string_view>

#include "engine/base/records.h"

namespace engine {

struct LayerMask;

class Layers {
 public:
  static int Number(std::string_view name);  // throws when there is none
  static std::string_view Name(int number);
  static bool Meet(int a, int b);
  static uint32_t MetBy(int layer);  // as a mask
  static LayerMask Static();         // solid things on these never move
  static LayerMask Walkable();       // those of them that ways lead over
};

// A set of layers. In content: a list of names, "Everything", or the bits as a number.
struct LayerMask {
  uint32_t bits = 0;
  static constexpr LayerMask All() { return {~0u}; }
  template <class... Names>
  static LayerMask Of(Names... names) {
    return {(... | (1u << Layers::Number(names)))};
  }

  bool Has(int layer) const { return bits >> layer & 1; }
  bool operator==(const LayerMask&) const = default;
  void ReadJson(const JsonValue& value, JsonReading& how);
};

}  // namespace engine
