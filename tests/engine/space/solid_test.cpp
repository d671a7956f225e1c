// The exact tests against slow ones that share nothing with them.
#include "engine/space/solid.h"

#include <gtest/gtest.h>

#include <random>

using namespace engine;

namespace {

// Throws random shapes from a fixed seed. Each test makes its own Dice, so it meets the same
// shapes on each run and doesn't depend on the tests before it.
class Dice {
 public:
  float Number(float low, float high) { return std::uniform_real_distribution<float>(low, high)(engine_); }
  Vector3 Point(float size) { return {Number(-size, size), Number(-size, size), Number(-size, size)}; }
  Quaternion Turn() {
    // Half of all things in a game stand upright or square: the cases in which faces and edges are parallel.
    switch (engine_() % 4) {
      case 0: return {};
      case 1: return Quaternion::Euler(0, Number(0, 360), 0);
      default: return Quaternion::Euler(Point(180));
    }
  }
  Solid Shape(float reach) {
    const Quaternion turn = Turn();
    const Vector3 half{Number(0.05f, 2), Number(0.05f, 2), Number(0.05f, 2)};
    switch (engine_() % 5) {
      case 0: return Solid::Sphere(Point(reach), half.x);
      case 1: return Solid::Capsule(Point(reach), Point(reach), half.x * 0.3f);
      case 2: return Solid::Triangle(Point(reach), Point(reach), Point(reach));
      case 3: {  // a floor or a wall
        const Vector3 at = Point(reach);
        return Solid::Box(at, turn * Vector3{100, 0, 0}, turn * Vector3{0, 0.1f, 0}, turn * Vector3{0, 0, 100});
      }
      default:
        return Solid::Box(Point(reach), turn * Vector3{half.x, 0, 0}, turn * Vector3{0, half.y, 0},
                          turn * Vector3{0, 0, half.z});
    }
  }

 private:
  std::mt19937 engine_{7};
};

// The point of a core nearest to another, by the simplest means for each.
Vector3 Project(const Solid& core, Vector3 point) {
  switch (core.core) {
    case Solid::Core::Point: return core.center;
    case Solid::Core::Line:
    case Solid::Core::Box: {
      Vector3 result = core.center;
      for (int i = 0; i < core.EdgeCount(); ++i) {
        const Vector3 edge = core.edges[static_cast<size_t>(i)];
        // Edges reach from the centre to a face and stand at right angles, so each can be clamped
        // by itself. With an edge of length 2 and a point 3 along it, 6 / 4 = 1.5 is cut to 1,
        // which is the face.
        result += edge * std::clamp(Dot(point - core.center, edge) / edge.SquaredLength(), -1.0f, 1.0f);
      }
      return result;
    }
    case Solid::Core::Triangle: break;
  }
  const Vector3 a = core.center, b = a + core.edges[0], c = a + core.edges[1];
  const Vector3 normal = Cross(b - a, c - a).Normalized();
  const Vector3 flat = point - normal * Dot(point - a, normal);
  // Tells whether the point, dropped onto the plane, is on the inner side of an edge. If it is for
  // all three, the dropped point is the answer; otherwise the nearest point lies on one of the
  // sides.
  const auto isLeftOf = [&](Vector3 from, Vector3 to) { return Dot(Cross(to - from, flat - from), normal) >= 0; };
  if (isLeftOf(a, b) && isLeftOf(b, c) && isLeftOf(c, a)) return flat;
  Vector3 best = a;
  for (const auto& [from, to] : {std::pair{a, b}, {b, c}, {c, a}}) {
    const Vector3 side = to - from;
    const Vector3 near = from + side * std::clamp(Dot(point - from, side) / side.SquaredLength(), 0.0f, 1.0f);
    if (Distance(near, point) < Distance(best, point)) best = near;
  }
  return best;
}

// From one core to the other and back comes ever nearer to the shortest line between them.
double SlowDistance(const Solid& a, const Solid& b, bool& isSure) {
  Vector3 onB = b.center;
  float distance = 0, before = 0;
  for (int i = 0; i < 20000; ++i) {
    const Vector3 onA = Project(a, onB);
    onB = Project(b, onA);
    before = distance, distance = Distance(onA, onB);
    // The first rounds don't end the search, even if one barely moves; later it ends once a round
    // changes less than 1e-7.
    if (i > 50 && std::abs(before - distance) < 1e-7f) break;
  }
  // If the rounds run out while the distance still changes, the result isn't reliable and the
  // caller has to drop the pair.
  isSure = std::abs(before - distance) < 1e-7f;
  // The search sees only the cores, and the radii come off at the end. Cores that cross give about
  // 0, so two crossing boxes without radius end up near 0, not at their depth, and fall into the
  // band the test leaves undecided.
  return distance - a.radius - b.radius;
}

}  // namespace

TEST(Solids, DistancesAreThoseOfASlowSearch) {
  Dice dice;
  int touching = 0, apart = 0;
  for (int i = 0; i < 20000; ++i) {
    const Solid a = dice.Shape(2.5f), b = dice.Shape(2.5f);
    bool isSure;
    const double expected = SlowDistance(a, b, isSure);
    if (!isSure) continue;
    constexpr double Unsure = 2e-3;
    if (expected > Unsure) {
      ++apart;
      ASSERT_FALSE(Touch(a, b)) << i << " " << expected;
      ASSERT_NEAR(Between(a, b).distance, expected, Unsure) << i;
    } else if (expected < -Unsure) {
      ++touching;
      ASSERT_TRUE(Touch(a, b)) << i << " " << expected;
      ASSERT_LT(Between(a, b).distance, 0) << i;
    }
  }
  EXPECT_GT(touching, 2000);
  EXPECT_GT(apart, 2000);
}

TEST(Solids, TheWayOutPartsThemAndNoneIsShorter) {
  Dice dice;
  int checked = 0;
  for (int i = 0; i < 20000; ++i) {
    const Solid a = dice.Shape(1.5f), b = dice.Shape(1.5f);
    const Gap gap = Between(a, b);
    // Depths under 0.01 are left out, which keeps the 0.002 taken off below well smaller than the
    // depth.
    if (gap.distance > -0.01) continue;
    ++checked;
    const auto depth = static_cast<float>(-gap.distance);
    ASSERT_FALSE(Touch(a, b, gap.normal * (depth + 0.002f))) << i;
    // A slightly shorter push in a random direction must leave them touching; one that parts them
    // would prove a shorter way out.
    for (int attempt = 0; attempt < 20; ++attempt)
      ASSERT_TRUE(Touch(a, b, dice.Point(1).Normalized() * (depth - 0.002f))) << i << " " << depth;
  }
  EXPECT_GT(checked, 3000);
}

TEST(Solids, ASweepStopsWhereTheyFirstTouch) {
  Dice dice;
  int hits = 0;
  for (int i = 0; i < 4000; ++i) {
    const Solid a = dice.Shape(4), b = dice.Shape(4);
    if (Touch(a, b)) continue;
    const Vector3 way = dice.Point(8);
    Stop stop;
    const bool isHit = Sweep(a, way, b, stop);
    const float free = isHit ? stop.part : 1;
    // Walks the free part in steps of a hundredth and ends just short of the stop, where touching
    // is due.
    for (float part = 0; part < free - 1e-3f; part += 0.01f) ASSERT_FALSE(Touch(a, b, way * part)) << i << " " << part;
    if (!isHit) continue;
    ++hits;
    ASSERT_NEAR(Between(a, b, way * stop.part).distance, 0, 1e-3) << i;
    ASSERT_LT(Dot(stop.normal, way), 0) << i;
    ASSERT_NEAR(Between(Solid::Sphere(stop.point, 0), b).distance, 0, 2e-3) << i;
  }
  EXPECT_GT(hits, 300);
}

TEST(Solids, ARayMeetsWhatATinyBallMeets) {
  Dice dice;
  int hits = 0, grazes = 0;
  for (int i = 0; i < 40000; ++i) {
    const Solid b = dice.Shape(3);
    if (b.radius > 0) continue;
    const Vector3 from = dice.Point(4), way = dice.Point(8);
    constexpr float Tiny = 1e-4f;
    // Starts too close to the shape are skipped, so that neither the ray nor the ball begins in
    // contact.
    if (Touch(Solid::Sphere(from, 3 * Tiny), b)) continue;
    Stop ray, ball;
    const bool rayMeets = Sweep(Solid::Sphere(from, 0), way, b, ray),
               ballMeets = Sweep(Solid::Sphere(from, Tiny), way, b, ball);
    // Adding bools counts them: a graze is a way on which only one of the two meets the shape.
    hits += rayMeets, grazes += rayMeets != ballMeets;
    // Shallow meetings are left out, since the ball's radius shifts them most. At the limit of
    // 0.05 the shift is 1e-4 / 0.05 = 0.002 units, well under the 0.01 allowed below.
    if (!rayMeets || !ballMeets || std::abs(Dot(ray.normal, way.Normalized())) < 0.05f) continue;
    ASSERT_FALSE(ray.atOnce) << i;
    ASSERT_NEAR(ray.part * way.Length(), ball.part * way.Length(), 0.01) << i;
    ASSERT_LT(Dot(ray.normal, way), 0) << i;
    ASSERT_LT(Distance(ray.point, ball.point), 0.01) << i;
  }
  EXPECT_GT(hits, 3000);
  EXPECT_LT(grazes, hits / 500);
}
