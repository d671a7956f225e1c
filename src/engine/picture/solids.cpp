// The simple solids of which everything in the world is built. A name, and up to three numbers that change its form.
#include <map>
#include <numeric>

#include "engine/base/format.h"
#include "engine/base/read_float.h"
#include "engine/picture/mesh.h"

namespace engine {
namespace {

using Numbers = std::array<float, 3>;

// ---- tools ----

// Makes triangles share the points that lie at the same place, so that the solid looks round there.
void Weld(MeshShape& shape) {
  // Places are rounded to steps of 1/4096 and the first point of a step stays. place leads from an
  // old index to the new one.
  std::map<std::array<int, 3>, uint32_t> known;
  std::vector<uint32_t> place(shape.points.size());
  std::vector<Vector3> kept;
  for (size_t i = 0; i < place.size(); ++i) {
    const Vector3 p = shape.points[i] * 4096;
    const auto [found, isNew] =
        known.emplace(std::array{static_cast<int>(std::lround(p.x)), static_cast<int>(std::lround(p.y)),
                                 static_cast<int>(std::lround(p.z))},
                      static_cast<uint32_t>(kept.size()));
    if (isNew) kept.push_back(shape.points[i]);
    place[i] = found->second;
  }
  shape.points = std::move(kept);
  std::vector<uint32_t> triangles;
  for (size_t i = 0; i + 2 < shape.triangles.size(); i += 3) {
    const uint32_t a = place[shape.triangles[i]], b = place[shape.triangles[i + 1]], c = place[shape.triangles[i + 2]];
    // A triangle whose corners have become the same point has no area left, and so no direction to
    // face.
    if (a != b && b != c && c != a) triangles.insert(triangles.end(), {a, b, c});
  }
  shape.triangles = std::move(triangles);
}

// Each axis is stretched by itself to reach from -0.5 to 0.5, so proportions are lost: a copy's
// scale alone decides how big it is. The lower bound on size keeps a flat axis from dividing by
// zero.
void FitCube(MeshShape& shape) {
  Vector3 min = Vector3::One() * 1e9f, max = -min;
  for (const Vector3 p : shape.points) {
    min = {std::min(min.x, p.x), std::min(min.y, p.y), std::min(min.z, p.z)};
    max = {std::max(max.x, p.x), std::max(max.y, p.y), std::max(max.z, p.z)};
  }
  const Vector3 size = max - min, center = (min + max) * 0.5f;
  for (Vector3& p : shape.points)
    p = {(p.x - center.x) / std::max(size.x, 1e-6f), (p.y - center.y) / std::max(size.y, 1e-6f),
         (p.z - center.z) / std::max(size.z, 1e-6f)};
}

void AddQuad(MeshShape& shape, uint32_t a, uint32_t b, uint32_t c, uint32_t d) {
  shape.triangles.insert(shape.triangles.end(), {a, b, c, a, c, d});
}
void AddQuad(MeshShape& shape, Vector3 a, Vector3 b, Vector3 c, Vector3 d) {
  const auto first = static_cast<uint32_t>(shape.points.size());
  shape.points.insert(shape.points.end(), {a, b, c, d});
  AddQuad(shape, first, first + 1, first + 2, first + 3);
}
void AddTriangle(MeshShape& shape, Vector3 a, Vector3 b, Vector3 c) {
  const auto first = static_cast<uint32_t>(shape.points.size());
  shape.points.insert(shape.points.end(), {a, b, c});
  shape.triangles.insert(shape.triangles.end(), {first, first + 1, first + 2});
}

// A profile turned about the upright axis, from its foot to its top: {distance from the axis, height}.
// A place that stands twice in a row makes a sharp edge.
MeshShape Turn(std::span<const Vector2> profile, int sides) {
  // Each place of the profile makes a ring of points, also on the axis. Going from foot to top
  // makes the triangles face outward; Disc and Ring go inward at one height instead, and so face
  // up.
  MeshShape shape;
  const auto around = static_cast<uint32_t>(sides);
  for (const Vector2 ring : profile)
    for (uint32_t i = 0; i < around; ++i) {
      const float angle = 2 * Pi * static_cast<float>(i) / static_cast<float>(around);
      shape.points.push_back({ring.x * std::sin(angle), ring.y, ring.x * std::cos(angle)});
    }
  for (uint32_t row = 0; row + 1 < profile.size(); ++row) {
    // Equal places have nothing between them. Their two rings stay apart, so the surfaces below
    // and above share no points, which is what keeps the edge sharp.
    if (profile[row] == profile[row + 1]) continue;
    for (uint32_t i = 0; i < around; ++i) {
      const uint32_t low = row * around, high = low + around, next = (i + 1) % around;
      // On the axis a ring is a single spot, so one of the two triangles would have no area and is
      // left out.
      if (profile[row].x > 0) shape.triangles.insert(shape.triangles.end(), {low + i, low + next, high + next});
      if (profile[row + 1].x > 0) shape.triangles.insert(shape.triangles.end(), {low + i, high + next, high + i});
    }
  }
  if (sides < 8) shape.MakeSharp();  // so few sides are meant to be seen
  return shape;
}

// Chance that only depends on its numbers: a rock looks the same each time.
float Scatter(int seed, int which) {
  // Unsigned numbers wrap round by rule, so any seed will do, even a negative one. The result lies
  // between 0 and 1.
  uint32_t x = static_cast<uint32_t>(seed) * 747796405u + static_cast<uint32_t>(which) * 2891336453u + 1;
  x = ((x >> ((x >> 28) + 4)) ^ x) * 277803737u;
  return static_cast<float>((x >> 22) ^ x) / 4294967296.0f;
}

// A ball of even triangles: 20, or 80 or 320 when split once or twice.
MeshShape EvenBall(int splits) {
  // The golden ratio: with it the twelve points below are the corners of a regular solid with 20
  // faces.
  const float g = (1 + std::sqrt(5.0f)) / 2;
  MeshShape shape;
  shape.points = {{-1, g, 0},  {1, g, 0},  {-1, -g, 0}, {1, -g, 0}, {0, -1, g},  {0, 1, g},
                  {0, -1, -g}, {0, 1, -g}, {g, 0, -1},  {g, 0, 1},  {-g, 0, -1}, {-g, 0, 1}};
  shape.triangles = {0, 11, 5,  0, 5,  1, 0, 1, 7, 0, 7,  10, 0, 10, 11, 1, 5, 9, 5, 11,
                     4, 11, 10, 2, 10, 7, 6, 7, 1, 8, 3,  9,  4, 3,  4,  2, 3, 2, 6, 3,
                     6, 8,  3,  8, 9,  4, 9, 5, 2, 4, 11, 6,  2, 10, 8,  6, 7, 9, 8, 1};
  for (Vector3& p : shape.points) p = p.Normalized() * 0.5f;
  // Each triangle becomes four: one at each corner and one between the middles of its sides. The
  // middles are pushed out to radius 0.5, or the ball would keep its flat faces.
  for (; splits > 0; --splits) {
    const MeshShape old = std::exchange(shape, {});
    for (size_t i = 0; i < old.triangles.size(); i += 3) {
      const Vector3 a = old.points[old.triangles[i]], b = old.points[old.triangles[i + 1]],
                    c = old.points[old.triangles[i + 2]];
      const Vector3 ab = (a + b).Normalized() * 0.5f, bc = (b + c).Normalized() * 0.5f,
                    ca = (c + a).Normalized() * 0.5f;
      AddTriangle(shape, a, ab, ca), AddTriangle(shape, ab, b, bc), AddTriangle(shape, ca, bc, c),
          AddTriangle(shape, ab, bc, ca);
    }
    // AddTriangle gives every triangle its own points; this joins the 240 of the first split to
    // 42. Rock and Crown rely on it: they move points by their index, and unjoined ones would tear
    // the surface open.
    Weld(shape);
  }
  return shape;
}

// ---- the solids ----

MeshShape Box(const Numbers&) {
  MeshShape shape;
  for (const Vector3 normal : {Vector3{1, 0, 0}, {-1, 0, 0}, {0, 1, 0}, {0, -1, 0}, {0, 0, 1}, {0, 0, -1}}) {
    // Moving the normal's coordinates round by one gives a direction at right angles to it, and
    // the cross product gives the third. Each face has four points of its own, which keeps the
    // box's edges hard.
    const Vector3 side{normal.y, normal.z, normal.x}, up = Cross(normal, side), n = normal * 0.5f, s = side * 0.5f,
                                                      u = up * 0.5f;
    AddQuad(shape, n - s - u, n + s - u, n + s + u, n - s + u);
  }
  return shape;
}

MeshShape RoundBox(const Numbers& n) {
  // The limits keep the four lines apart: at 0 the outer pairs would fall together, at 0.5 the
  // inner one.
  const float round = std::clamp(n[0], 0.01f, 0.49f), inner = 0.5f - round;
  // Cuts each face into 3 by 3 parts where the rounding begins, so that its middle stays flat.
  const float lines[] = {-0.5f, -inner, inner, 0.5f};
  MeshShape shape;
  for (const Vector3 normal : {Vector3{1, 0, 0}, {-1, 0, 0}, {0, 1, 0}, {0, -1, 0}, {0, 0, 1}, {0, 0, -1}}) {
    const Vector3 side{normal.y, normal.z, normal.x}, up = Cross(normal, side);
    const auto at = [&](int i, int j) { return normal * 0.5f + side * lines[i] + up * lines[j]; };
    for (int i = 0; i < 3; ++i)
      for (int j = 0; j < 3; ++j) AddQuad(shape, at(i, j), at(i + 1, j), at(i + 1, j + 1), at(i, j + 1));
  }
  for (Vector3& p : shape.points) {
    const auto clamp = [&](float x) { return std::clamp(x, -inner, inner); };
    const Vector3 core{clamp(p.x), clamp(p.y), clamp(p.z)};
    // core is the nearest place in the smaller box, and the point is set at distance round from
    // it. With 0.15 a corner goes from 0.5 to 0.35 + 0.15 * 0.577 = 0.437 on each axis. p and core
    // can't be equal, since one coordinate of p is 0.5 or -0.5.
    p = core + (p - core).Normalized() * round;
  }
  // Joins neighbouring parts and faces, so that light runs smoothly over the rounding.
  Weld(shape);
  return shape;
}

// How much higher than wide it will be drawn, so that its ends are round; and how many sides it has.
MeshShape Capsule(const Numbers& n) {
  // A height below 1 counts as 1, which has no straight part. For 2, straight is 0.5: the half
  // balls move apart by 1.
  const float height = std::max(n[0], 1.0f), straight = (height - 1) / 2;
  std::vector<Vector2> profile;
  // Rows come out even, so there is a ring exactly in the middle: 12 sides give 6 rows. That ring
  // is added twice below, once for each half, and the straight part lies between.
  const int sides = std::clamp(static_cast<int>(n[1]), 4, 48), rows = sides / 4 * 2;
  for (int i = 0; i <= rows; ++i) {
    const float angle = Pi * (static_cast<float>(i) / static_cast<float>(rows) - 0.5f);
    const auto add = [&](float shift) {
      // Dividing by the height brings the whole into -0.5 to 0.5. A copy drawn that much higher
      // than wide has round ends again. std::abs is for the poles, where the cosine can come out
      // slightly below 0.
      profile.push_back({std::abs(std::cos(angle)) * 0.5f, (std::sin(angle) * 0.5f + shift) / height});
    };
    if (i * 2 <= rows) add(-straight);
    if (i * 2 >= rows) add(straight);
  }
  // Exactly 0, so that Turn sees the poles as lying on the axis.
  profile.front().x = profile.back().x = 0;
  return Turn(profile, sides);
}

MeshShape Sphere(const Numbers& n) {
  const int sides = std::clamp(static_cast<int>(n[0]), 4, 48), rows = std::max(sides / 2, 3);
  std::vector<Vector2> profile;
  for (int i = 0; i <= rows; ++i) {
    const float angle = Pi * (static_cast<float>(i) / static_cast<float>(rows) - 0.5f);
    // i % rows is 0 at both ends, where the radius has to be exactly 0 for Turn.
    profile.push_back({i % rows ? std::cos(angle) * 0.5f : 0, std::sin(angle) * 0.5f});
  }
  return Turn(profile, sides);
}

MeshShape Cylinder(const Numbers& n) {  // sides, and how wide its top is
  const float top = std::max(n[1], 0.0f) * 0.5f;
  // The places at both rims stand twice, for sharp edges around foot and top. With a top of 0 the
  // last three are equal, Turn skips them and a cone is left.
  const Vector2 profile[] = {{0, -0.5f}, {0.5f, -0.5f}, {0.5f, -0.5f}, {top, 0.5f}, {top, 0.5f}, {0, 0.5f}};
  return Turn(profile, std::clamp(static_cast<int>(n[0]), 3, 64));
}

MeshShape Cone(const Numbers& n) { return Cylinder({n[0], 0}); }

MeshShape Egg(const Numbers& n) {  // how narrow it is above: 0 a ball, 1 pointed like a drop; and its sides
  std::vector<Vector2> profile;
  // More rows for its sides than a sphere has, 8 for 12, as the curve is less even.
  const int sides = std::clamp(static_cast<int>(n[1]), 4, 48), rows = sides * 2 / 3;
  for (int i = 0; i <= rows; ++i) {
    const float angle = Pi * (static_cast<float>(i) / static_cast<float>(rows) - 0.5f), height = std::sin(angle) * 0.5f;
    // The narrowing grows with height, from nothing at the foot to n[0] at the top. At 0.35 the
    // middle is 0.5 * (1 - 0.35 * 0.5) = 0.41 wide, and so FitCube has to widen the egg again.
    profile.push_back({i % rows ? std::cos(angle) * 0.5f * (1 - n[0] * (height + 0.5f)) : 0, height});
  }
  MeshShape shape = Turn(profile, sides);
  FitCube(shape);
  return shape;
}

MeshShape Wedge(const Numbers&) {  // rises along z
  const Vector3 a{-0.5f, -0.5f, -0.5f}, b{0.5f, -0.5f, -0.5f}, c{0.5f, -0.5f, 0.5f}, d{-0.5f, -0.5f, 0.5f},
      e{-0.5f, 0.5f, 0.5f}, f{0.5f, 0.5f, 0.5f};
  MeshShape shape;
  // Foot, upright side and slope. Corners run anticlockwise seen from outside, as in the other
  // solids.
  AddQuad(shape, a, b, c, d), AddQuad(shape, d, c, f, e), AddQuad(shape, a, e, f, b);
  AddTriangle(shape, b, f, c), AddTriangle(shape, a, d, e);
  return shape;
}

MeshShape Roof(const Numbers& n) {  // its ridge runs along z; the number draws the ridge in, as on a tent
  // Half the ridge's length: at 0 the gables stand upright, at 0.5 the ridge shrinks to a point
  // and the roof is a pyramid.
  const float ridge = 0.5f - std::clamp(n[0], 0.0f, 0.5f);
  const Vector3 a{-0.5f, -0.5f, -0.5f}, b{0.5f, -0.5f, -0.5f}, c{0.5f, -0.5f, 0.5f}, d{-0.5f, -0.5f, 0.5f},
      e{0, 0.5f, -ridge}, f{0, 0.5f, ridge};
  MeshShape shape;
  AddQuad(shape, a, b, c, d), AddQuad(shape, a, d, f, e), AddQuad(shape, b, e, f, c);
  AddTriangle(shape, a, e, b), AddTriangle(shape, d, c, f);
  return shape;
}

MeshShape Disc(const Numbers& n) {  // flat, seen from above
  // From the rim to the middle, which makes it face up. It has no lower side.
  const Vector2 profile[] = {{0.5f, 0}, {0, 0}};
  MeshShape shape = Turn(profile, std::clamp(static_cast<int>(n[0]), 8, 64));
  return shape;
}

MeshShape Ring(const Numbers& n) {  // flat; how wide its hole is
  // Inward as in Disc, so it faces up. The limits leave both a hole and a band around it.
  const Vector2 profile[] = {{0.5f, 0}, {std::clamp(n[0], 0.01f, 0.99f) * 0.5f, 0}};
  return Turn(profile, 32);
}

// A round rod bent to a part of a circle in the xy plane.
MeshShape Bend(float degrees, float thick, float tip, int steps) {
  // The rod's middle line has radius 1, so the result is larger than the unit cube and its callers
  // shrink it. Its ends are open. The thickness runs evenly from thick at the start to thick *
  // tip.
  MeshShape shape;
  constexpr uint32_t Sides = 8;
  for (int i = 0; i <= steps; ++i) {
    const float part = static_cast<float>(i) / static_cast<float>(steps), angle = degrees * DegreesToRadians * part;
    const Vector3 out{std::cos(angle), std::sin(angle), 0};
    const float radius = thick * LerpUnclamped(1.0f, tip, part);
    for (uint32_t j = 0; j < Sides; ++j) {
      const float around = 2 * Pi * static_cast<float>(j) / Sides;
      shape.points.push_back(out * (1 + radius * std::cos(around)) + Vector3{0, 0, radius * std::sin(around)});
    }
  }
  for (uint32_t i = 0; i < static_cast<uint32_t>(steps); ++i)
    for (uint32_t j = 0; j < Sides; ++j) {
      const uint32_t a = i * Sides + j, b = i * Sides + (j + 1) % Sides;
      // The quads use the rings' points together, so the rod looks round although it has eight
      // sides.
      AddQuad(shape, a, a + Sides, b + Sides, b);
    }
  return shape;
}

MeshShape Hoop(const Numbers& n) {  // a ring with a body; how thick it is
  MeshShape shape = Bend(360, std::clamp(n[0], 0.01f, 0.9f), 1, 20);
  // After 360 degrees the last ring lies on the first. Joining them closes the hoop without a
  // seam, and must come before the scaling, while the distances fit Weld's steps.
  Weld(shape);
  // The outer width, so that the hoop is 1 across: with 0.2 that is 2.4. Its height is then 0.4 /
  // 2.4, about 0.17.
  const float size = 2 * (1 + std::clamp(n[0], 0.01f, 0.9f));
  // The minus makes this a turn and not a mirror image, which would leave the triangles facing
  // inward.
  for (Vector3& p : shape.points) p = Vector3{p.x, p.z, -p.y} / size;  // lies flat, as rings do
  return shape;
}

MeshShape Horn(const Numbers& n) {  // how far it bends, how thick its foot and how thick its tip is
  MeshShape shape =
      Bend(std::clamp(n[0], 5.0f, 340.0f), std::clamp(n[1], 0.01f, 0.9f), std::clamp(n[2], 0.0f, 3.0f), 10);
  // Taken before the ends are closed, as that adds points: last - 8 must be the first point of the
  // last ring.
  const auto last = static_cast<uint32_t>(shape.points.size());
  for (const uint32_t first : {0u, last - 8}) {  // both ends are closed
    Vector3 middle;
    for (uint32_t i = 0; i < 8; ++i) middle += shape.points[first + i] / 8;
    for (uint32_t i = 0; i < 8; ++i) {
      const Vector3 a = shape.points[first + i], b = shape.points[first + (i + 1) % 8];
      // The two ends face opposite ways, so their corners run in opposite order.
      first == 0 ? AddTriangle(shape, middle, a, b) : AddTriangle(shape, middle, b, a);
    }
  }
  FitCube(shape);
  return shape;
}

MeshShape Rock(const Numbers& n) {  // the number picks one of many
  MeshShape shape = EvenBall(1);
  // What follows the point is dropped: 1.9 picks the same rock as 1.
  const int seed = static_cast<int>(n[0]);
  for (size_t i = 0; i < shape.points.size(); ++i) {
    Vector3& p = shape.points[i];
    // Between 0.72 and 1.28 of the radius. The points are shared here, so the faces around one
    // move together and the rock stays closed.
    p *= 0.72f + 0.56f * Scatter(seed, static_cast<int>(i));
    p.y = std::max(p.y, -0.3f);  // lies on a flat side
  }
  // Comes after the points have moved, while FitCube afterwards makes the flat side the cube's
  // floor.
  shape.MakeSharp();
  FitCube(shape);
  return shape;
}

MeshShape Crown(const Numbers& n) {  // a cloud of leaves; the number picks one of many
  MeshShape shape;
  const int seed = static_cast<int>(n[0]);
  for (int ball = 0; ball < 5; ++ball) {
    // Ball 0 is the large one in the middle; 1 to 4 stand a quarter turn apart, each shifted by up
    // to a tenth of a turn, so that the crown isn't regular.
    const float turn = 2 * Pi * (static_cast<float>(ball) / 4 + 0.1f * Scatter(seed, ball)),
                size = ball ? 0.62f + 0.2f * Scatter(seed, ball + 9) : 0.85f;
    const Vector3 place =
        ball ? Vector3{std::sin(turn) * 0.26f, -0.1f + 0.16f * Scatter(seed, ball + 20), std::cos(turn) * 0.26f}
             : Vector3{0, 0.12f, 0};
    MeshShape part = EvenBall(1);
    for (size_t i = 0; i < part.points.size(); ++i)
      part.points[i] *= 0.9f + 0.2f * Scatter(seed + ball, static_cast<int>(i));
    // Each ball is turned as well as moved, so its bumps don't all face the same way.
    shape.Add(part, Matrix::Placement(place, Quaternion::Euler(0, turn * RadiansToDegrees, 0), Vector3::One() * size));
  }
  // Leaves the shape without colours of its own, whatever Add has put there.
  shape.colors.clear();
  FitCube(shape);
  return shape;
}

MeshShape Tuft(const Numbers& n) {  // blades of grass, seen from both sides; how many
  MeshShape shape;
  const int blades = std::clamp(static_cast<int>(n[0]), 1, 40);
  for (int i = 0; i < blades; ++i) {
    // Each blade stands somewhere in its own share of the circle, about 51 degrees for 7 blades,
    // so they are uneven but don't crowd on one side.
    const float turn = 2 * Pi * (static_cast<float>(i) + Scatter(i, 1)) / static_cast<float>(blades),
                far = 0.1f + 0.3f * Scatter(i, 2);
    const Vector3 out{std::sin(turn), 0, std::cos(turn)}, side{out.z, 0, -out.x};
    // The tip is farther out than the foot by 0.12 to 0.42, so blades lean outward. They differ in
    // height, and FitCube makes the highest reach the top.
    const Vector3 foot = out * far - Vector3{0, 0.5f, 0},
                  tip = out * (far + 0.12f + 0.3f * Scatter(i, 3)) + Vector3{0, 0.5f * Scatter(i, 4), 0};
    const Vector3 wide = side * 0.07f;
    // The same triangle in both orders, as one faces a single way.
    AddTriangle(shape, foot - wide, tip, foot + wide), AddTriangle(shape, foot + wide, tip, foot - wide);
  }
  FitCube(shape);
  return shape;
}

MeshShape Star(const Numbers& n) {  // rays, and how deep the notches between them are; upright, seen along z
  const int rays = std::clamp(static_cast<int>(n[0]), 3, 16);
  MeshShape shape;
  const auto corner = [&](int i) {
    // Even corners are the rays' tips, odd ones the notches. With 5 rays they are 36 degrees
    // apart, and the first tip points straight up. A depth of 0 makes all corners equally far.
    const float angle = Pi * static_cast<float>(i) / static_cast<float>(rays), far = i % 2 ? 0.5f * (1 - n[1]) : 0.5f;
    return Vector3{std::sin(angle) * far, std::cos(angle) * far, 0};
  };
  for (int i = 0; i < rays * 2; ++i) {
    const Vector3 a = corner(i), b = corner(i + 1);
    // Rises to a peak on either side of the rim, which gives each ray a ridge to catch the light.
    AddTriangle(shape, {0, 0, -0.5f}, a, b), AddTriangle(shape, {0, 0, 0.5f}, b, a);
  }
  return shape;
}

MeshShape Blade(const Numbers& n) {  // of a sword, along y; how long its tip is
  // The height at which the point begins: a tip of 0.2 starts at 0.3 and ends at 0.5.
  const float tip = 0.5f - std::clamp(n[0], 0.02f, 0.98f);
  // A diamond, so the blade has four edges along it.
  const Vector3 foot[] = {{0.5f, -0.5f, 0}, {0, -0.5f, -0.5f}, {-0.5f, -0.5f, 0}, {0, -0.5f, 0.5f}};
  MeshShape shape;
  AddQuad(shape, foot[3], foot[2], foot[1], foot[0]);
  for (int i = 0; i < 4; ++i) {
    // Lifts a corner from the foot at -0.5 exactly to the height of tip.
    const Vector3 a = foot[i], b = foot[(i + 1) % 4], rise{0, tip + 0.5f, 0};
    AddQuad(shape, a, b, b + rise, a + rise), AddTriangle(shape, a + rise, b + rise, {0, 0.5f, 0});
  }
  return shape;
}

// usual holds the numbers for an address that doesn't give them. fromAfar is a complete address
// for a coarser form, empty when there is none.
struct SolidKind {
  std::string_view name;
  MeshShape (*make)(const Numbers&);
  Numbers usual;
  std::string_view fromAfar = {};
};
// Numbers left out here are 0, as the cone's second. Names can't have spaces, because Find cuts
// the address at the first one.
constexpr SolidKind Kinds[] = {
    {"box", &Box, {}},
    {"roundBox", &RoundBox, {0.15f}},
    {"sphere", &Sphere, {12}, "sphere 8"},
    {"capsule", &Capsule, {2, 12}, "capsule 1.6 8"},
    {"cylinder", &Cylinder, {12, 1}},
    {"cone", &Cone, {12}},
    {"egg", &Egg, {0.35f, 12}, "egg 0.35 8"},
    {"wedge", &Wedge, {}},
    {"roof", &Roof, {0}},
    {"disc", &Disc, {24}},
    {"ring", &Ring, {0.8f}},
    {"hoop", &Hoop, {0.2f}},
    {"horn", &Horn, {90, 0.2f, 0}},
    {"rock", &Rock, {1}},
    {"crown", &Crown, {1}},
    {"tuft", &Tuft, {7}},
    {"star", &Star, {5, 0.5f}},
    {"blade", &Blade, {0.2f}},
};

const SolidKind* Find(std::string_view address) {
  // Without a space find gives npos, and substr then takes the whole address.
  const std::string_view name = address.substr(0, address.find(' '));
  const auto found = std::ranges::find(Kinds, name, &SolidKind::name);
  return found == std::end(Kinds) ? nullptr : found;
}

}  // namespace

bool MeshShape::IsSolid(std::string_view address) { return Find(address) != nullptr; }

std::string_view MeshShape::FromAfar(std::string_view address) {
  const SolidKind* const kind = Find(address);
  // The same answer whatever numbers the address has: "sphere" and "sphere 24" both give "sphere
  // 8".
  return kind ? kind->fromAfar : "";
}

MeshShape MeshShape::Solid(std::string_view address) {
  const SolidKind* kind = Find(address);
  if (!kind) throw JsonError(Format(": there is no solid \"{0}\"", address));
  // Starts from the usual ones and replaces them from the left: "horn 45" bends less but keeps 0.2
  // and 0.
  Numbers numbers = kind->usual;
  const char *next = address.data() + kind->name.size(), *const end = address.data() + address.size();
  for (size_t i = 0; next != end; ++i) {
    // next stands on the separator, so reading starts one later. In "egg 0.5 8" the first length
    // is 3 and next moves on by 4. A fourth number has no place, gets length 0 and is refused.
    const size_t length = i < numbers.size() ? ReadFloat({next + 1, end}, numbers[i]) : 0;
    if (length == 0) throw JsonError(Format(": \"{0}\" should be a solid's name and up to three numbers", address));
    next += 1 + length;
  }
  return kind->make(numbers);
}

}  // namespace engine
