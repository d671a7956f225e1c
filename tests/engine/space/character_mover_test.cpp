/*
 * Moves a hero frame by frame through small yards of boxes, balls and rough ground, and checks
 * where it ends and whether it stands on something. Walk plays the part of a game: it steps the
 * engine, works out the falling speed and hands the mover one displacement a frame. The mover
 * keeps a place of its own while it is on. Tests that set the hero down elsewhere after it has
 * moved therefore switch it off, place it and switch it on again.
 */
#include "engine/space/character_mover.h"

#include <gtest/gtest.h>

#include "engine/base/register.h"
#include "engine/space/queries.h"
#include "tests/engine/space/space_fixture.h"

using namespace engine;

namespace {

// Keeps what its mover ran into.
class Bumps : public Component {
 public:
  // Called for a hit while moving, so the same name can stand here many times; tests count names
  // and do not compare lists.
  void Note(const MoverHit& hit) { names.push_back(hit.collider->Owner().Name()); }
  std::vector<std::string> names;
};

// A hero on a wide floor, steered as a game would: gravity of its own, and no move at all while it stands still.
struct Yard {
  // Must stay the first member: members are made in this order, and the hero needs an engine.
  SteppedEngine engine;
  Ref<CharacterMover> hero = SceneObject::Make("hero")->Add<CharacterMover>();
  // Upward speed, negative while falling, kept from one Walk to the next.
  float fall = 0;

  explicit Yard(bool withFloor = true) {
    hero->Owner().SetLayer(Layers::Number("Player"));
    if (withFloor) MakeBox("floor", {0, -0.5f, 0}, {100, 1, 100});
  }
  void Walk(Vector3 speed, double seconds) {
    // Rounded, as a quotient such as 0.6 / 0.02 may come out just below the whole number and lose
    // a frame.
    for (int i = 0; i < std::lround(seconds / 0.02); ++i) {
      engine.Frame();
      // On the ground the speed is held at -2, which presses the hero down by 0.04 in a frame of
      // 0.02 seconds. In the air it grows by 0.4 a frame. Without the hold it would go on growing
      // while the hero stands, and the next ledge would drop it at full speed.
      fall = hero->IsGrounded() && fall < 0 ? -2 : fall - 20 * Time::Delta();
      hero->Move((speed + Vector3::Up() * fall) * Time::Delta());
    }
  }
  Vector3 At() const { return hero->Position(); }
};

}  // namespace
COMPONENT(Bumps)

TEST(CharacterMover, FallsLandsAndStaysGroundedWhileItIsMovedByNothing) {
  Yard yard;
  yard.hero->Owner().SetPosition({0, 3, 0});
  // Ten frames of falling cover about 0.44 of the 3 units; the ground is reached after a little
  // more than half a second.
  yard.Walk({}, 0.2);
  EXPECT_FALSE(yard.hero->IsGrounded());
  yard.Walk({}, 1);
  EXPECT_TRUE(yard.hero->IsGrounded());
  EXPECT_NEAR(yard.At().y, 0, 0.01f);
  for (int i = 0; i < 50; ++i) {
    yard.hero->Move({});
    ASSERT_TRUE(yard.hero->IsGrounded());
  }
  yard.hero->Move({0, 0.1f, 0});
  EXPECT_FALSE(yard.hero->IsGrounded());
}

TEST(CharacterMover, SlidesAlongWallsAndStopsInCorners) {
  Yard yard;
  MakeBox("wall", {5, 1, 0}, {1, 3, 40}, "Scenery");
  // Unhindered this would lead to x = 8. The near face of the wall is at 4.5, which leaves 4 for
  // the middle of the hero, while z still gets its full 3 * 2 = 6.
  yard.Walk({4, 0, 3}, 2);
  EXPECT_NEAR(yard.At().x, 4, 0.02f);  // the wall less its own radius
  EXPECT_NEAR(yard.At().z, 6, 0.1f);
  MakeBox("end", {0, 1, 9}, {40, 3, 1}, "Scenery");
  yard.Walk({4, 0, 3}, 2);
  EXPECT_NEAR(yard.At().x, 4, 0.02f);
  EXPECT_NEAR(yard.At().z, 8, 0.02f);
  EXPECT_NEAR(yard.At().y, 0, 0.02f);
}

TEST(CharacterMover, ClimbsSlopesUpToItsLimitAndFollowsThemDown) {
  for (const float slope : {30.0f, 60.0f}) {
    Yard yard;
    MakeBox("slope", {4, 0, 0}, {20, 0.2f, 10}, "Map", {0, 0, slope});
    yard.Walk({4, 0, 0}, 2);
    const Vector3 top = yard.At();
    if (slope > 45) {
      EXPECT_LT(top.y, 0.3f);
      continue;
    }
    EXPECT_GT(top.y, 1);
    for (int i = 0; i < 20; ++i) {
      // A stride of 0.08 down a slope of 30 degrees drops by 0.046, more than the 0.04 that Walk
      // presses down. The mover itself has to keep to the ground here.
      yard.Walk({-4, 0, 0}, 0.02);
      ASSERT_TRUE(yard.hero->IsGrounded()) << i;
    }
    EXPECT_LT(yard.At().y, top.y - 0.5f);
  }
}

TEST(CharacterMover, StepsOverWhatIsLowAndFallsFromWhatIsHigh) {
  Yard yard;
  MakeBox("stair", {5, 0, 0}, {4, 0.5f, 10});
  yard.Walk({5, 0, 0}, 1);
  EXPECT_NEAR(yard.At().y, 0.25f, 0.02f);
  yard.Walk({-5, 0, 0}, 0.6);
  yard.Walk({1, 0, 0}, 1.5);  // with short strides, as quick frames make them
  EXPECT_NEAR(yard.At().y, 0.25f, 0.02f);
  // Its top is at 0.7, too high for a step. The near face is at 7, so the hero stops at 6.5.
  MakeBox("block", {9, 0, 0}, {4, 1.4f, 10});
  yard.Walk({5, 0, 0}, 1);
  EXPECT_NEAR(yard.At().x, 6.5f, 0.05f);
  yard.hero->SetEnabled(false);
  yard.hero->Owner().SetPosition({9, 0.71f, 0});
  yard.hero->SetEnabled(true);
  // The block ends at z = 5, which is reached after one second. At 1.1 the hero has just left the
  // edge and has not yet landed.
  yard.Walk({0, 0, 5}, 1.1);
  EXPECT_FALSE(yard.hero->IsGrounded());
}

TEST(CharacterMover, AlwaysMovesOnOverUnevenGround) {
  Yard yard(false);
  const auto ground = SceneObject::Make("ground");
  ground->SetLayer(Layers::Number("Map"));
  ground->Add<MeshCollider>()->SetSurface(MakeTerrain(60, [] { return Random::Between(0.0f, 0.35f); }));
  for (int turn = 0; turn < 8; ++turn) {
    yard.hero->SetEnabled(false);
    yard.hero->Owner().SetPosition({0, 0.5f, 0});
    yard.hero->SetEnabled(true);
    // The ten extra degrees keep the eight paths off the axes and diagonals of the ground.
    const Vector3 direction = Quaternion::Euler(0, 45.0f * static_cast<float>(turn) + 10, 0) * Vector3::Forward();
    yard.Walk(direction * 5, 5);
    // Five seconds at speed 5 would make 25; the bumps may cost 3 of it.
    EXPECT_GT(Dot(yard.At(), direction), 22) << turn;
    EXPECT_NEAR(yard.At().y, 0.2f, 0.3f) << turn;
  }
}

TEST(CharacterMover, PassesThroughWhatItIgnoresAndTellsWhatItRanInto) {
  Yard yard;
  const auto wolf = MakeBall("wolf", {3, 0.5f, 0}, 0.5f, false, "Enemy");
  MakeBall("mist", {1, 0.5f, 0}, 0.5f, true);
  // Overlaps the hero from the start. As a child of the hero it must not hold it back.
  const auto shield = MakeBall("shield", {0.4f, 1, 0}, 0.3f, false);
  shield->Owner().SetParent(yard.hero->Owner());
  const auto bumps = yard.hero->Owner().Add<Bumps>();
  yard.hero->Touched.Add(bumps.Get(), &Bumps::Note);
  const auto walk = [&] {
    yard.hero->SetEnabled(false);
    yard.hero->Owner().SetPosition({});
    yard.hero->SetEnabled(true);
    yard.Walk({5, 0, 0}, 1);
    return yard.At().x;
  };
  // The wolf's near side is at 2.5, less the hero's own half unit.
  EXPECT_NEAR(walk(), 2, 0.05f);
  EXPECT_EQ(std::ranges::count(bumps->names, "mist"), 0);
  EXPECT_GT(std::ranges::count(bumps->names, "wolf"), 0);
  yard.hero->SetIgnored(wolf, true);
  EXPECT_NEAR(walk(), 5, 0.05f);
  yard.hero->SetIgnored(wolf, false);
  EXPECT_NEAR(walk(), 2, 0.05f);
  yard.hero->SetIgnoredLayers(LayerMask::Of("Enemy"));
  EXPECT_NEAR(walk(), 5, 0.05f);
}

TEST(CharacterMover, IsPlacedOnlyWhileItIsOff) {
  Yard yard;
  yard.Walk({}, 0.1);
  // Set while the mover is on, this place is lost: the next moves go on from the old one.
  yard.hero->Owner().SetPosition({7, 0, 7});
  yard.Walk({}, 0.1);
  EXPECT_NEAR(yard.At().x, 0, 1e-3f);
  yard.hero->SetEnabled(false);
  yard.hero->Owner().SetPosition({7, -0.3f, 7});  // a little into the ground
  yard.hero->SetEnabled(true);
  yard.Walk({}, 0.1);
  EXPECT_NEAR(yard.At().x, 7, 1e-3f);
  EXPECT_NEAR(yard.At().y, 0, 0.02f);
}
