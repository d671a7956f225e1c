// What only the first map has to hold, where players learn to walk. See maps_test.cpp for what all have.
#include <gtest/gtest.h>

#include <set>

#include "config/config_holder.h"
#include "culling/scene_cullable_group.h"
#include "engine/content/files.h"
#include "engine/content/scenes.h"
#include "engine/content/templates.h"
#include "engine/picture/renderer.h"
#include "engine/space/character_mover.h"
#include "engine/space/nav_obstacle.h"
#include "engine/space/navigation.h"
#include "engine/space/queries.h"
#include "tests/support/pack.h"
#include "tests/support/walked_map.h"
#include "world/ground.h"

namespace game {
namespace {

// The heights are left at 0; OnGround supplies the real one where a test needs it.
constexpr Vector3 Start{4.4f, 0, -95}, Village{4.5f, 0, -84}, Gate{0, 0, 100};

// The map is entered in the constructor, so each test begins on a newly entered one and may move
// or destroy things in it.
class DawnMeadow : public WalkedMap {
 protected:
  DawnMeadow() { Enter("World_01_Biome_01"); }
};

// The first thing that a new player does is to push the stick upwards.
TEST_F(DawnMeadow, StraightOnFromTheStartLeadsToTheBridge) {
  for (const Vector3 start : {Start, Village})
    for (const float aside : {-1.0f, 0.0f, 1.0f}) {
      // Two starts with three offsets make six walks. The goal is renewed to one unit ahead in
      // every step, so nobody arrives and nobody looks for a path: what stands in the way has to
      // be slid past.
      const auto walker = PutWalker(start + Vector3{aside, 0, 0});
      for (int i = 0; i < 8 / SteppedEngine::FrameLength; ++i)
        Step(*walker, walker->Owner().Position() + Vector3{0, 0, 1});
      // From z -95 this asks for more than 55 units in 8 seconds, so a walker that gets caught for
      // long fails as well as one that is stuck.
      EXPECT_GT(walker->Owner().Position().z, -40) << "from " << start.z << ", " << aside << " aside";
    }
}

// From the village over the river, whoever moves their bodies.
TEST_F(DawnMeadow, APackOfSixtyHuntsWithoutMeltingOrJumping) {
  for (const bool isCarriedByClips : {false, true}) {
    SCOPED_TRACE(isCarriedByClips);
    const auto prey = SceneObject::Make("Prey");
    prey->SetPosition(OnGround(Village));
    Pack pack;
    // Places without walkable mesh within 1 are dropped and drawn again, so the loop counts
    // members and not attempts.
    while (pack.Size() < 60) {
      const Vector3 place = Village + Vector3{Random::Between(-30.0f, 30.0f), 0, Random::Between(-15.0f, 30.0f)};
      if (const auto onMesh = Navigation::Nearest(OnGround(place), 1)) pack.Add(*onMesh, prey, isCarriedByClips);
    }
    NavPath path;
    ASSERT_TRUE(Navigation::FindPath(prey->Position(), OnGround({0, 0, 60}), path));
    auto corner = path.corners.begin();
    constexpr float Frame = 1 / 30.0f;
    for (float time = 0; time < 60; time += Frame) {
      // MoveTowards ends exactly on the corner, which is why the next line may compare with ==. At
      // most one corner is passed per frame, and both lines check for the end before they read the
      // corner.
      if (corner != path.corners.end()) prey->SetPosition(MoveTowards(prey->Position(), *corner, 4 * Frame));
      if (corner != path.corners.end() && prey->Position() == *corner) ++corner;
      engine_.Frame(Frame);
      // Looking comes after the frame, when the bodies have moved, and with the same time step.
      pack.Look(Frame);
    }
    // If the prey had not reached its goal, the limits below would speak of a shorter hunt than
    // intended.
    EXPECT_EQ(corner, path.corners.end());
    EXPECT_LT(pack.longestTogether, 1);
    EXPECT_LT(pack.longestStep, 2.5f);
    EXPECT_LT(pack.highestStep, 0.5f);
    EXPECT_EQ(pack.CountNear(12), 60);
    // Without this the first sixty would still be on the map in the second round.
    for (const auto& member : FindAll<PackMember>()) Destroy(Ref<SceneObject>(member->Owner()));
  }
}

TEST_F(DawnMeadow, CanBeLeftAndEnteredAgain) {
  // Rays fall from height 40 to -20 on a grid of 3 units, 60 by 67 or 4020 in all. Misses leave no
  // entry, so a hole in the ground changes the length of the list too.
  const auto feel = [] {
    std::vector<float> heights;
    for (float x = -90; x < 90; x += 3)
      for (float z = -100; z < 100; z += 3)
        if (const auto hit = Space::Ray({x, 40, z}, {0, -1, 0}, 60)) heights.push_back(hit->point.y);
    return heights;
  };
  const std::vector<float> before = feel();
  // Makes sure that the comparisons below don't hold merely because both lists are empty.
  EXPECT_GT(before.size(), 3000u);
  // The second round finds what leaving and entering once has left behind. Between the two, no
  // collider may answer and no mesh may lie within 300 of the origin.
  for (int round = 0; round < 2; ++round) {
    Leave();
    EXPECT_TRUE(feel().empty());
    EXPECT_FALSE(Navigation::Nearest({}, 300));
    Enter("World_01_Biome_01");
    EXPECT_EQ(feel(), before);
  }
}

TEST_F(DawnMeadow, NobodyWalksThroughTheGateUntilItHasSunk) {
  const auto canPass = [&] {
    NavPath path;
    // A path is found even while the gate is shut, since it may end in front of it; only the
    // status tells whether it gets through.
    EXPECT_TRUE(Navigation::FindPath(OnGround(Gate), OnGround({0, 0, 108}), path));
    return path.status == PathStatus::Complete;
  };
  EXPECT_FALSE(canPass());
  // Each gate goes down by its full height, the obstacle's size times the owner's scale: 4 high at
  // scale 1.5 sinks by 6.
  for (const auto& obstacle : FindAll<NavObstacle>())
    if (SceneObject& gate = obstacle->Owner(); gate.Name() == "Gate")
      gate.SetPosition(gate.Position() - Vector3::Up() * obstacle->size.y * gate.Scale().y);
  // No frame runs in this test, so the mesh has to be rebuilt by hand before the second question.
  Navigation::BuildNow();
  EXPECT_TRUE(canPass());
}

// What is pushed over free ground meets trees and rocks, but no seam and no slope.
TEST_F(DawnMeadow, TheGroundHoldsUpNothingThatRollsOverIt) {
  constexpr float Radius = 0.475f, Way = 5;
  int heldUp = 0;
  // The count grows only for lanes that navigation finds free, so 1500 real sweeps are made
  // however many places are thrown away.
  for (int free = 0; free < 1500;) {
    const Vector3 place{Random::Between(-80.0f, 80.0f), 0, Random::Between(-95.0f, 95.0f)};
    const Vector3 way = Quaternion::Euler(0, Random::Between(0.0f, 360.0f), 0) * Vector3::Forward();
    const auto start = Navigation::Nearest(OnGround(place), 1);
    if (!start || Navigation::Blocked(*start, *start + way * Way)) continue;
    ++free;
    // Raised by its radius, the sphere just rests on the ground at its start. A hit counts if its
    // collider belongs to a Ground, so trees and rocks don't.
    const auto hit = Space::SweepSphere(*start + Vector3::Up() * Radius, Radius, way, Way);
    heldUp += hit && hit->collider->Get<Ground>();
  }
  // At most 4 in 1500 may be held up.
  EXPECT_LT(heldUp, 5);  // by the foot of a cliff
}

TEST_F(DawnMeadow, TheGroundIsWhereItIsSeen) {
  // The crooked starts and steps spread the samples over changing spots instead of whole units,
  // where errors between grid points could hide.
  for (float x = -60.3f; x < 60; x += 7.1f)
    for (float z = -70.7f; z < 80; z += 6.3f) {
      const auto hit = Space::Ray({x, 40, z}, {0, -1, 0}, 60, Layers::Walkable(), Triggers::Ignored);
      // Where something else lies on top, such as a bridge, the ray says nothing about the ground
      // and the point is skipped.
      if (!hit || !hit->collider->Get<Ground>()) continue;
      EXPECT_NEAR(hit->point.y, OnGround({x, 0, z}).y, 0.002f) << x << ", " << z;
    }
}

}  // namespace
}  // namespace game
