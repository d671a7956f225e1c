// Pictures that are drawn from a few numbers: panels, buttons, bars, arrows. content/shapes.json has one a name:
//
//   "button": {"size": [88, 96], "corner": 30, "layers": [
//       {"color": "#00000050", "offset": [0, -6], "blur": 8},       // a shadow
//       {"color": "#b06a10", "inset": 4},                           // its lower lip
//       {"top": "#ffd56a", "bottom": "#f2a52c", "inset": [4, 4, 4, 12]}]}
//
// Each layer is the same outline, made smaller by `inset` and filled from top to bottom. It is painted in order.
// {"like": "button", "tint": "#70c040"} is an earlier one in another colour; what else it has replaces the other's.
#pragma once
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/math.h"
#include "engine/base/records.h"

namespace engine {

struct ShapeLayer {
  std::optional<Color> color;  // else from `top` to `bottom`
  Color top, bottom;
  Vector4 inset;       // left, top, right, bottom; a single number for all four
  Vector2 offset;      // y grows upwards
  float blur = 0;      // how many pixels its edge takes
  float ring = 0;      // only a band of that width along the edge
  bool tinted = true;  // takes part in the shape's tint; highlights don't
  Vector2 span{0, 1};  // where between top and bottom the colours lie

  void ReadJson(const JsonValue& value, JsonReading& how);
};

struct ShapePicture {
  std::string like;
  Vector2Int size{64, 64};
  float corner = 0;             // half the size or more: a disc
  std::vector<Vector2> points;  // another outline than a rectangle: 0 to 1 from the lower left
  std::vector<ShapeLayer> layers;
  Color tint;
  std::optional<Color> tintBelow;  // at the lower edge, if it is another there
  std::optional<Vector4> border;   // left, top, right, bottom; by default what the corners need
  DESCRIBE(ShapePicture, like, size, corner, points, layers, tint, tintBelow, border)

  Vector4 BorderOrCorner() const;
  // Premultiplied RGBA, rows from the top.
  std::vector<uint8_t> Paint(Vector2Int pixels, Color also = {}) const;

  static const ShapePicture* Find(std::string_view name);  // null when there is none

 private:
  Color TintAt(float down) const;
};

}  // namespace engine
