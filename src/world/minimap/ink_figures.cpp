/*
 * Draws shaded solid shapes into a grid of specks finer than the picture, and reads them back as
 * outlined spots. Draw projects a shape and hands the triangles that face the viewer to Fill,
 * which keeps the nearest surface within one figure. Between figures the order of the Draw calls
 * decides, not the depth, so those behind must be drawn first. At gathers the specks of one spot
 * and adds outline and shadow.
 */
#include "world/minimap/ink_figures.h"

#include <cmath>

#include "engine/base/numbers.h"
#include "engine/picture/mesh.h"

namespace game {
namespace {

constexpr Color Ink{0.29f, 0.19f, 0.14f};
constexpr Vector3 Light{-0.5f, 0.7f, -0.5f};
// Seen from the south and from above: how much of the depth and of the height is left.
constexpr float Depth = 0.72f, Height = 0.7f;
// Small trees and houses are drawn larger than they are, and giants smaller: they would hide the ways between them.
float DrawnHeight(float height) {
  // A height of 4 becomes 5.2, and one of 10 becomes 5 * 1.3 + 5 * 0.3 = 8.
  constexpr float Usual = 5, Exaggeration = 1.3f, OfTheRest = 0.3f;
  return std::min(height, Usual) * Exaggeration + std::max(height - Usual, 0.0f) * OfTheRest;
}

constexpr float FineNearness = 16;  // steps a dot

uint8_t Byte(float part) { return RoundHalfToEven<uint8_t>(std::clamp(part, 0.0f, 1.0f) * 255); }

}  // namespace

void InkFigures::Draw(const MeshShape& shape, Vector2 foot, Vector3 turn, float size) {
  // The numbers are used up: one more would wrap to 0, which marks an empty speck.
  if (figure_ == UINT16_MAX) return;
  ++figure_;
  // The shape needs at least one point.
  Bounds bounds{shape.points.front(), shape.points.front()};
  for (const Vector3 p : shape.points) {
    bounds.min = {std::min(bounds.min.x, p.x), std::min(bounds.min.y, p.y), std::min(bounds.min.z, p.z)};
    bounds.max = {std::max(bounds.max.x, p.x), std::max(bounds.max.y, p.y), std::max(bounds.max.z, p.z)};
  }
  const Vector3 extent = bounds.Size();
  const bool isTall = extent.y > 0.8f * std::max(extent.x, extent.z);
  // A tall shape 5 high at size 2 would stand 10 high; it is drawn 8 high, so the factor before
  // scale_ and Fine is 1.6. Being tall implies a height above 0, so the division holds.
  const float factor = scale_ * Fine * (isTall ? DrawnHeight(extent.y * size) / extent.y : size);
  const Quaternion rotation = Quaternion::Euler(turn);
  const auto onPaper = [&](Vector3 p) {
    const Vector3 q = rotation * p * factor;
    // The paper's y grows downwards, so height and distance to the north both move a point up. The
    // third value grows towards the viewer.
    return Vector3{foot.x * Fine + q.x, foot.y * Fine - q.z * Depth - q.y * Height,
                   (q.y * Depth - q.z * Height) * FineNearness};
  };
  for (size_t i = 0; i + 2 < shape.triangles.size(); i += 3) {
    const uint32_t* const corner = &shape.triangles[i];
    const Vector3 a = shape.points[corner[0]], b = shape.points[corner[1]], c = shape.points[corner[2]];
    const Vector3 normal = rotation * Cross(b - a, c - a).Normalized();
    if (normal.y * Depth - normal.z * Height < 0) continue;  // turned away
    // A face that looks straight up gets 0.82 + 0.32 * 0.7 = 1.044.
    const float light = std::clamp(0.82f + 0.32f * Dot(normal, Light), 0.6f, 1.12f);
    Fill({onPaper(a), onPaper(b), onPaper(c)},
         (shape.colors[corner[0]] + shape.colors[corner[1]] + shape.colors[corner[2]]) * (light / 3));
  }
}

void InkFigures::Fill(const Vector3 (&corners)[3], Color color) {
  const auto [a, b, c] = corners;
  // Twice the area, with a sign that depends on the order of the corners. The sign cancels in toB
  // and toC, so either order is filled.
  const float area = (b.x - a.x) * (c.y - a.y) - (c.x - a.x) * (b.y - a.y);
  if (area == 0) return;
  const int width = size_.x * Fine, height = size_.y * Fine;
  // The ranges are cut to the grid, so a figure may reach over the edge of the paper.
  const auto first = [](float value) { return std::max(static_cast<int>(std::ceil(value)), 0); };
  const int right = std::min(static_cast<int>(std::max({a.x, b.x, c.x})), width - 1),
            bottom = std::min(static_cast<int>(std::max({a.y, b.y, c.y})), height - 1);
  for (int y = first(std::min({a.y, b.y, c.y})); y <= bottom; ++y)
    for (int x = first(std::min({a.x, b.x, c.x})); x <= right; ++x) {
      const float px = static_cast<float>(x) - a.x, py = static_cast<float>(y) - a.y;
      // The weights of b and c; that of a is what they leave of 1. A negative weight means that
      // the speck lies outside.
      const float toB = (px * (c.y - a.y) - (c.x - a.x) * py) / area,
                  toC = ((b.x - a.x) * py - px * (b.y - a.y)) / area;
      if (toB < 0 || toC < 0 || toB + toC > 1) continue;
      Speck& dot = dots_[static_cast<size_t>(y) * static_cast<size_t>(width) + static_cast<size_t>(x)];
      const auto nearness = static_cast<int16_t>(a.z + toB * (b.z - a.z) + toC * (c.z - a.z));
      // Nearness is compared within one figure only; a speck of an earlier figure is overwritten
      // whatever its nearness.
      if (dot.figure == figure_ && dot.nearness >= nearness) continue;
      dot = {figure_, Byte(color.r), Byte(color.g), Byte(color.b), nearness};
    }
}

const InkFigures::Speck& InkFigures::SpeckAt(int x, int y) const {
  static constexpr Speck nothing;
  const int width = size_.x * Fine, height = size_.y * Fine;
  // Beyond the edge all counts as empty, so IsInked and At may ask for neighbours without
  // checking.
  if (x < 0 || y < 0 || x >= width || y >= height) return nothing;
  return dots_[static_cast<size_t>(y) * static_cast<size_t>(width) + static_cast<size_t>(x)];
}

// The line runs around each figure, over what lies behind it.
bool InkFigures::IsInked(int x, int y) const {
  // Later figures have higher numbers, so the line falls on the specks just outside a figure and
  // takes nothing from its own surface.
  const uint16_t own = SpeckAt(x, y).figure;
  return SpeckAt(x - 1, y).figure > own || SpeckAt(x + 1, y).figure > own || SpeckAt(x, y - 1).figure > own ||
         SpeckAt(x, y + 1).figure > own;
}

InkFigures::Spot InkFigures::At(int x, int y) const {
  Color sum{0, 0, 0, 0};
  float shade = 0;
  for (int row = y * Fine; row < (y + 1) * Fine; ++row)
    for (int column = x * Fine; column < (x + 1) * Fine; ++column) {
      // A speck counts once: as ink, else as figure, else as shadow if a figure lies five specks
      // to its left and one above. Shadows thus fall to the right on empty paper only.
      const Speck& dot = SpeckAt(column, row);
      if (IsInked(column, row))
        sum = sum + Ink;
      else if (dot.figure > 0)
        sum = sum + Color{static_cast<float>(dot.r), static_cast<float>(dot.g), static_cast<float>(dot.b), 255} *
                        (1 / 255.0f);
      else if (SpeckAt(column - 5, row - 1).figure > 0)
        shade += 1;
    }
  // If a quarter of the specks show a figure and the rest are empty, alpha is 0.25, and the colour
  // is already multiplied by that share.
  constexpr float Share = 1.0f / (Fine * Fine);
  return {sum * Share, shade * Share};
}

}  // namespace game
