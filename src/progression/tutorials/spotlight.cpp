/*
 * Draws a darkness with a rounded hole in it, the size of the component's own rect. RoundEdgeOf
 * walks once around the hole and gives points with their outward directions; BuildMesh pushes
 * these outwards to form the rings.
 */
#include "progression/tutorials/spotlight.h"

#include <array>
#include <cmath>

#include "engine/base/numbers.h"
#include "engine/base/register.h"

COMPONENT(game::Spotlight)

namespace game {
namespace {

constexpr int Steps = 6;  // of a round corner
struct EdgePoint {
  Vector2 place, outwards;
};
using Edge = std::array<EdgePoint, 4 * (Steps + 1) + 1>;  // the last one is the first

// Goes clockwise from the top: corner 0 is the upper right with angles from 0 to 90 degrees,
// corner 1 the lower right. Straight sides arise between the last point of one corner and the
// first of the next.
Edge RoundEdgeOf(const Rect& hole, float radius) {
  Edge edge;
  size_t count = 0;
  const Vector2 middle = hole.Center(), inner = hole.Size() / 2 - Vector2{radius, radius};
  for (int corner = 0; corner < 4; ++corner) {
    const bool isRight = corner < 2, isHigh = corner == 0 || corner == 3;
    const Vector2 center = middle + Vector2{isRight ? inner.x : -inner.x, isHigh ? inner.y : -inner.y};
    for (int step = 0; step <= Steps; ++step) {
      const float angle = (static_cast<float>(corner) + static_cast<float>(step) / Steps) * Pi / 2;
      const Vector2 outwards{std::sin(angle), std::cos(angle)};
      edge[count++] = {center + outwards * radius, outwards};
    }
  }
  edge.back() = edge.front();
  return edge;
}

}  // namespace

// Two rings: a narrow one in which the darkness begins, and the rest. Neighbours share their corners, so no seam is seen.
void Spotlight::BuildMesh(ScreenMesh& mesh) {
  constexpr float Softness = 3, EndOfTheWorld = 6000;
  const Rect hole = GetRect().LocalRect();
  // The cap keeps the corner centres from crossing: a hole of 100 by 40 with radius 30 gets 20.
  const Edge edge = RoundEdgeOf(hole, std::min({cornerRadius, hole.width / 2, hole.height / 2}));
  const Sprite::Place white = Sprite::White()->Find();
  const Rect pixel{white.part.Center().x, white.part.Center().y, 0, 0};
  const uint8_t source = mesh.SourceOf(white.texture);
  const auto addPoint = [&](const EdgePoint& at, float away, float alpha) {
    const Vector2 place = at.place + at.outwards * away;
    mesh.AddPiece({place.x, place.y, 0, 0}, pixel, color.WithAlpha(color.a * alpha), source);
    // A piece of no size has its four corners in one place. Three are dropped, so four calls
    // together make one quad.
    mesh.corners.resize(mesh.corners.size() - 3);
  };
  // Starts at 1 to pair each point with the one before; the repeated first point closes the ring.
  for (size_t i = 1; i < edge.size(); ++i)
    for (const auto& [near, nearAlpha, far] : {std::tuple{0.0f, 0.0f, Softness}, {Softness, 1.0f, EndOfTheWorld}}) {
      addPoint(edge[i - 1], near, nearAlpha);
      addPoint(edge[i - 1], far, 1);
      addPoint(edge[i], far, 1);
      addPoint(edge[i], near, nearAlpha);
    }
}

}  // namespace game
