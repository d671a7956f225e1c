/*
 * Reads named shapes from a JSON file at the first Find and paints them to any size in pixels. An
 * entry may start as a copy of an earlier one, so the order of the file counts. Paint lays the
 * layers over one another on one canvas; how much a layer covers a pixel comes from the pixel's
 * distance to its outline, a rounded box or a polygon. The canvas holds premultiplied floats and
 * becomes bytes at the end.
 */
#include "engine/picture/shape_picture.h"

#include <algorithm>
#include <map>
#include <string>

#include "engine/base/per_run.h"
#include "engine/content/files.h"

namespace engine {
namespace {

constexpr char File[] = "shapes.json";

struct Shapes {
  std::map<std::string, ShapePicture, std::less<>> byName;
  bool loaded = false;
};
PerRun<Shapes> shapes;

// Distances to an outline, negative inside.
float ToBox(Vector2 point, Vector2 half, float corner) {
  const Vector2 q{std::abs(point.x) - half.x + corner, std::abs(point.y) - half.y + corner};
  // The first term counts inside, the second outside. With half {10, 10} and corner 4 the point
  // {10, 0} gives q {4, -6}, so 0 + 4 - 4 = 0: on the edge.
  return std::min(std::max(q.x, q.y), 0.0f) + Vector2{std::max(q.x, 0.0f), std::max(q.y, 0.0f)}.Length() - corner;
}

// Of a polygon, from a corner to the one before.
struct Edge {
  Vector2 corner, way;
  float perLength;  // one, divided by the square of its length
};

std::vector<Edge> EdgesOf(const std::vector<Vector2>& points, Vector2 size) {
  std::vector<Edge> edges;
  // before starts at the last point, which closes the outline. Without points it wraps round, but
  // then the loop doesn't run.
  for (size_t i = 0, before = points.size() - 1; i < points.size(); before = i++) {
    const Vector2 corner = (points[i] - Vector2{0.5f, 0.5f}) * size, way = (points[before] - points[i]) * size;
    // The lower bound keeps two equal points in a row from dividing by zero.
    edges.push_back({corner, way, 1 / std::max(way.SquaredLength(), 1e-6f)});
  }
  return edges;
}

// Compares squared distances and takes one root at the end. side changes sign at each edge crossed
// to the right of the point, so an odd number means inside, whichever way the outline runs.
float ToPolygon(Vector2 point, const std::vector<Edge>& edges) {
  float nearest = 1e12f, side = 1;
  for (const auto& [corner, way, perLength] : edges) {
    const Vector2 to = point - corner;
    const Vector2 away = to - way * std::clamp(Dot(to, way) * perLength, 0.0f, 1.0f);
    nearest = std::min(nearest, away.SquaredLength());
    const bool above = to.y >= 0, belowOther = to.y<way.y, left = way.x * to.y> way.y * to.x;
    // All three true is an edge rising past the point's height, all three false a falling one. A
    // corner at exactly that height isn't counted twice, since one test includes it and the other
    // doesn't.
    if (above == belowOther && above == left) side = -side;
  }
  return side * std::sqrt(nearest);
}

// What a layer's file may say, except for its inset.
struct PlainLayer {
  std::optional<Color> color, top, bottom;
  Vector2 offset, span{0, 1};
  float blur = 0, ring = 0;
  bool tinted = true;
  DESCRIBE(PlainLayer, color, top, bottom, offset, span, blur, ring, tinted)
};

}  // namespace

void ShapeLayer::ReadJson(const JsonValue& value, JsonReading& how) {
  PlainLayer plain;
  JsonReading others = how;
  // inset isn't part of PlainLayer, as it may be one number or four. It would be refused here if
  // unknown members weren't skipped; it is read below.
  others.unknownMembers = JsonReading::Unknown::Skipped;
  engine::ReadJson(value, plain, others);
  color = plain.color, offset = plain.offset, span = plain.span, blur = plain.blur, ring = plain.ring;
  tinted = plain.tinted;
  // Top alone fills the whole layer evenly, because bottom falls back to it.
  top = plain.top.value_or(plain.color.value_or(Color{})), bottom = plain.bottom.value_or(top);
  if (const JsonValue all = value["inset"]; all.IsNumber()) {
    const auto same = static_cast<float>(all.AsDouble());
    inset = {same, same, same, same};
  } else if (all) {
    engine::ReadJson(all, inset, how);
  }
}

const ShapePicture* ShapePicture::Find(std::string_view name) {
  // Marked as loaded before reading, so the file is asked for once, also when there is none.
  if (!std::exchange(shapes->loaded, true) && ContentFiles::Has(File)) {
    const JsonDocument document = ContentFiles::ReadJson(File);
    JsonReading how{.unknownMembers = JsonReading::Unknown::Refused, .shortForms = true};
    for (const auto& [key, value] : document.Root().AllMembers()) {
      try {
        ShapePicture shape;
        if (const JsonValue like = value["like"]) {
          const auto earlier = shapes->byName.find(like.AsText());
          if (earlier == shapes->byName.end())
            throw JsonError(": there is no earlier shape \"" + std::string(like.AsText()) + "\"");
          // Copied before the entry itself is read, so that its own members replace those of the
          // earlier shape.
          shape = earlier->second;
        }
        ReadJson(value, shape, how);
        shapes->byName[std::string(key)] = std::move(shape);
      } catch (const JsonError& error) {
        throw error.Inside(std::string(File) + ": " + std::string(key));
      }
    }
  }
  const auto found = shapes->byName.find(name);
  return found == shapes->byName.end() ? nullptr : &found->second;
}

// For size {88, 96}, corner 30 and insets up to 12, needed is 32 and wins on all sides. half is
// {43, 47} there, so at least 2 pixels remain between opposite borders.
Vector4 ShapePicture::BorderOrCorner() const {
  if (border) return *border;
  if (!points.empty()) return {};
  Vector4 most;  // the innermost layer's corners begin behind its inset
  for (const ShapeLayer& layer : layers)
    most = {std::max(most.x, layer.inset.x), std::max(most.y, layer.inset.y), std::max(most.z, layer.inset.z),
            std::max(most.w, layer.inset.w)};
  const Vector2 half{static_cast<float>(size.x) / 2 - 1, static_cast<float>(size.y) / 2 - 1};
  const float needed = corner + 2;
  return {std::min(std::max(most.x, needed), half.x), std::min(std::max(most.y, needed), half.y),
          std::min(std::max(most.z, needed), half.x), std::min(std::max(most.w, needed), half.y)};
}

Color ShapePicture::TintAt(float down) const { return tintBelow ? Lerp(tint, *tintBelow, down) : tint; }

// also multiplies layers that aren't tinted, too. size must not be 0 either way, as the scale
// divides by it.
std::vector<uint8_t> ShapePicture::Paint(Vector2Int pixels, Color also) const {
  const Vector2 scale{static_cast<float>(pixels.x) / static_cast<float>(size.x),
                      static_cast<float>(pixels.y) / static_cast<float>(size.y)};
  const float lengths = std::min(scale.x, scale.y);
  const Vector2 all{static_cast<float>(pixels.x), static_cast<float>(pixels.y)};
  std::vector<Color> canvas(static_cast<size_t>(pixels.x * pixels.y), Color{0, 0, 0, 0});

  for (const ShapeLayer& layer : layers) {
    const Vector4 inset = layer.inset * lengths;
    const Vector2 low{inset.x, inset.w}, high = all - Vector2{inset.z, inset.y}, half = (high - low) / 2;
    const Vector2 center = (low + high) / 2 + layer.offset * lengths;
    const float smaller = (layer.inset.x + layer.inset.z) / 2;
    // Corners shrink with the inset so that the layers' curves stay parallel, but not below 0.35
    // of the whole: corner 30 with inset 4 gives 26, with inset 25 it gives 10.5.
    const float round = std::min({std::max(corner - smaller, corner * 0.35f) * lengths, half.x, half.y});
    // The polygon is made smaller by round, which is taken off its distance again below: that
    // rounds its corners.
    const std::vector<Edge> outline =
        points.empty() ? std::vector<Edge>() : EdgesOf(points, (half - Vector2{round, round}) * 2);
    const float soft = std::max(layer.blur * lengths, 1.0f);

    for (int row = 0; row < pixels.y; ++row) {
      // Rows count from the top while y grows upwards; the half aims at the pixel's middle.
      const float y = all.y - static_cast<float>(row) - 0.5f;
      const float down = half.y > 0 ? (high.y + layer.offset.y * lengths - y) / (half.y * 2) : 0;
      const float part = std::clamp((down - layer.span.x) / std::max(layer.span.y - layer.span.x, 0.001f), 0.0f, 1.0f);
      const Color fill = (layer.color ? *layer.color : Lerp(layer.top, layer.bottom, part)) *
                         (layer.tinted ? TintAt(down) : Color{}) * also;
      for (int x = 0; x < pixels.x; ++x) {
        const Vector2 at = Vector2{static_cast<float>(x) + 0.5f, y} - center;
        const float toBox = ToBox(at, half, round);
        // Beyond half the soft edge nothing is covered, so the slower polygon test is spared.
        if (toBox >= soft / 2) continue;  // an outline lies within its box
        const float distance = outline.empty() ? toBox : ToPolygon(at, outline) - round;
        float covered = std::clamp(0.5f - distance / soft, 0.0f, 1.0f);
        if (layer.blur > 0) covered = covered * covered * (3 - 2 * covered);
        // Cuts away what lies deeper than the ring: with a width of 3, a pixel 4 inside gets 0 and
        // one 2 inside stays whole.
        if (layer.ring > 0) covered *= std::clamp(distance + layer.ring * lengths + 0.5f, 0.0f, 1.0f);
        // The usual "over" for premultiplied colours; the layer's own is multiplied by alpha here.
        const float alpha = covered * fill.a, rest = 1 - alpha;
        Color& under = canvas[static_cast<size_t>(row * pixels.x + x)];
        under.r = fill.r * alpha + under.r * rest, under.g = fill.g * alpha + under.g * rest;
        under.b = fill.b * alpha + under.b * rest, under.a = alpha + under.a * rest;
      }
    }
  }
  std::vector<uint8_t> bytes(canvas.size() * 4);
  uint8_t* to = bytes.data();
  for (const Color& pixel : canvas)
    for (const float part : {pixel.r, pixel.g, pixel.b, pixel.a})
      *to++ = static_cast<uint8_t>(std::clamp(part, 0.0f, 1.0f) * 255 + 0.5f);
  return bytes;
}

}  // namespace engine
