/*
 * Checks path queries, obstacles, areas, links and walking agents on a small field split by a
 * wall. Meadow builds the engine, the floor and the wall and then the mesh, so a test can ask for
 * paths at once. What is added later takes effect either through BuildNow or through frames run
 * until a condition holds; a query made before that may still see the old mesh. Agents take their
 * goal from SetDestination and move as frames run.
 */
#include "engine/space/navigation.h"

#include <gtest/gtest.h>

#include "engine/space/nav_agent.h"
#include "engine/space/nav_obstacle.h"
#include "tests/engine/space/space_fixture.h"

using namespace engine;

namespace {

// Two halves of a field, joined by a gap in the wall between them.
struct Meadow {
  // Declared first, so the engine exists before the floor is made and outlives the reference to
  // it.
  SteppedEngine engine;
  Ref<BoxCollider> floor = MakeBox("floor", {0, -0.5f, 0}, {40, 1, 40});

  Meadow() {
    // The two walls cover z from -20 to -3 and from 0 to 20, which leaves a gap three units wide
    // around z = -1.5.
    MakeBox("wall", {0, 1.5f, -11.5f}, {1, 3, 17}, "Scenery");
    MakeBox("wall", {0, 1.5f, 10}, {1, 3, 20}, "Scenery");
    Navigation::BuildNow();
  }
  void MakeLink(Vector3 start, Vector3 end, bool bothWays) {
    const auto link = SceneObject::Make("jump")->Add<NavLink>();
    link->SetEnabled(false);
    link->start = start, link->end = end, link->bothWays = bothWays;
    link->SetEnabled(true);
    Navigation::BuildNow();
  }
  Ref<NavAgent> MakeAgent(Vector3 at) {
    const auto object = SceneObject::Make("agent");
    object->SetPosition(at);
    return object->Add<NavAgent>();
  }
};

constexpr Vector3 West{-8, 0, 10}, East{8, 0, 10};

}  // namespace

TEST(Navigation, PathsLeadAroundWallsAndSayWhenTheyFallShort) {
  Meadow field;
  NavPath path;
  ASSERT_TRUE(Navigation::FindPath(West, East, path));
  EXPECT_EQ(path.status, PathStatus::Complete);
  EXPECT_LT(Distance(path.corners.front(), West), 0.01f);
  EXPECT_LT(Distance(path.corners.back(), East), 0.01f);
  // Each half runs 8 units across and about 12 along: the root of 208 is 14.4, so some 28.8 in
  // all, where the straight line would be 16.
  EXPECT_NEAR(path.Length(), 2 * std::sqrt(64.0f + 144.0f), 2);  // by the gap
  for (const Vector3 corner : path.corners) EXPECT_NEAR(corner.y, 0, 0.06f);

  // The island begins at x = 36 and the floor ends at 20, so a path can only come nearer to it.
  // The point at x = 60 has no ground close by, which gives no path at all and clears the corners
  // of the last one.
  MakeBox("island", {40, 0, 0}, {8, 1, 8});
  Navigation::BuildNow();
  ASSERT_TRUE(Navigation::FindPath(West, {40, 0.5f, 0}, path));
  EXPECT_EQ(path.status, PathStatus::Partial);
  EXPECT_FALSE(Navigation::FindPath(West, {60, 0, 0}, path));
  EXPECT_EQ(path.status, PathStatus::Invalid);
  EXPECT_TRUE(path.corners.empty());
}

TEST(Navigation, NearestPointsAndStraightWalksKeepOffWallsAndEdges) {
  Meadow field;
  const auto besideWall = Navigation::Nearest({-0.6f, 0, 10}, 1);
  ASSERT_TRUE(besideWall);
  // The wall's face is at -0.5 and a body keeps 0.4 away from it, so the nearest standing place is
  // about -0.9.
  EXPECT_NEAR(besideWall->x, -0.5f - 0.4f, 0.25f);
  EXPECT_FALSE(Navigation::Nearest({30, 0, 0}, 5));
  EXPECT_TRUE(Navigation::Nearest({30, 0, 0}, 50));
  MakeBox("island", {26, 0, 0}, {8, 1, 8});
  Navigation::BuildNow();
  const Vector3 onIsland{25, 0.5f, 0};
  EXPECT_LT(Distance(*Navigation::Nearest(onIsland, 9), onIsland), 0.1f);
  // From x = 25 the floor's edge is still within 9 units, so NearestWay can pass over the nearer
  // island.
  EXPECT_NEAR(Navigation::NearestWay(onIsland, 9)->x, 20 - 0.4f, 0.25f) << "no way leads on from the island";
  const auto blocked = Navigation::Blocked(West, East);
  ASSERT_TRUE(blocked);
  EXPECT_NEAR(blocked->x, -0.9f, 0.25f);
  EXPECT_FALSE(Navigation::Blocked(West, {-8, 0, -10}));
  const Vector3 high{0, 3, 0};  // from the breast of a giant
  EXPECT_FALSE(Navigation::Blocked(West + high, Vector3{-8, 0, -10} + high));
  EXPECT_EQ(*Navigation::Blocked(West + high, East + high), *blocked + high);
}

TEST(Navigation, TheMeshFollowsGroundGatesAndAreas) {
  Meadow field;
  NavPath path;
  const auto gate = SceneObject::Make("gate");
  gate->SetPosition({0, 1, -3});
  const auto bars = gate->Add<NavObstacle>();
  // Centred on z = -3 and six long, it covers -6 to 0 and so the whole gap; raised to height 9 its
  // underside is at 8, clear above the walkers.
  bars->size = {1, 2, 6};
  // Waits for the mesh before asking, and leaves the result in path. A partial path also counts as
  // closed, since FindPath returns true for it too.
  const auto isOpen = [&] {
    EXPECT_TRUE(field.engine.RunUntil(&Navigation::IsUpToDate));
    return Navigation::FindPath(West, East, path) && path.status == PathStatus::Complete;
  };
  EXPECT_FALSE(isOpen());
  gate->SetPosition({0, 9, -3});
  EXPECT_TRUE(isOpen());
  gate->SetPosition({0, 1, -3});
  EXPECT_FALSE(isOpen());
  gate->SetActive(false);
  EXPECT_TRUE(isOpen());

  const auto water = MakeBox("water", {0, 0.05f, -3}, {2, 0.1f, 6});
  water->Owner().Add<NavArea>()->area = 3;
  water->SetEnabled(false), water->SetEnabled(true);
  EXPECT_TRUE(isOpen());
  // The mask has one bit per area; without bit 3 the water, which fills the gap, can't be crossed.
  ASSERT_TRUE(Navigation::FindPath(West, East, path, ~(1u << 3)));
  EXPECT_EQ(path.status, PathStatus::Partial);
  field.floor->Owner().SetActive(false);
  EXPECT_FALSE(isOpen());
}

TEST(Navigation, NobodyStandsInsideAHouse) {
  Meadow field;
  MakeBox("house", {10, 3, 0}, {8, 6, 8}, "Scenery");
  Navigation::BuildNow();
  // The nearest outer wall is 3.5 units away, at z = 4, so a radius of 3 reaches nothing but the
  // inside.
  const auto nearest = Navigation::Nearest({10, 0, 0.5f}, 3);
  EXPECT_FALSE(nearest) << nearest->x << " " << nearest->y << " " << nearest->z;
}

TEST(NavAgents, WalkToTheirDestinationAroundTheWall) {
  Meadow field;
  const auto agent = field.MakeAgent(West);
  agent->stoppingDistance = 0.5f;
  ASSERT_TRUE(agent->IsOnMesh());
  EXPECT_EQ(agent->RemainingDistance(), std::numeric_limits<float>::infinity());
  ASSERT_TRUE(agent->SetDestination(East));
  field.engine.Run(1);
  EXPECT_EQ(agent->GetPathStatus(), PathStatus::Complete);
  EXPECT_NEAR(agent->Velocity().Length(), agent->speed, 0.01f);
  EXPECT_GT(Dot(agent->Owner().Forward(), agent->Velocity()), 0);
  const float before = agent->RemainingDistance();
  field.engine.Run(1);
  EXPECT_NEAR(agent->RemainingDistance(), before - agent->speed, 0.1f);
  for (int i = 0; i < 500; ++i) {
    field.engine.Frame();
    // Anyone within 0.7 of the wall's middle plane must have z between -3 and 0, which means in
    // the gap.
    ASSERT_TRUE(std::abs(agent->Position().x) > 0.7f || std::abs(agent->Position().z + 1.5f) < 1.5f)
        << agent->Position().x;
  }
  EXPECT_NEAR(Distance(agent->Position(), East), 0.5f, 0.1f);
  EXPECT_NEAR(agent->Velocity().Length(), 0, 0.1f);
}

TEST(NavAgents, ABodyOfItsOwnOnlyTakesWhatItWants) {
  Meadow field;
  const auto agent = field.MakeAgent(West);
  // With both switched off the agent only plans: NextPosition runs ahead while the object stays
  // where it was put.
  agent->updatePosition = agent->updateRotation = false;
  agent->SetDestination({-8, 0, -10});
  field.engine.Run(1);
  EXPECT_EQ(agent->Position(), West);
  EXPECT_LT(agent->NextPosition().z, 8);
  EXPECT_NEAR(AngleBetween(agent->DesiredVelocity(), {0, 0, -1}), 0, 1);
  agent->SetNextPosition(West);
  EXPECT_EQ(agent->NextPosition(), West);
  EXPECT_TRUE(agent->HasPath());
  agent->SetNextPosition({8, 0, -10});  // to the other side of the wall: the way is planned anew
  field.engine.Frame();
  EXPECT_NEAR(agent->NextPosition().x, 8, 0.2f);
  EXPECT_LT(agent->DesiredVelocity().x, 0);

  agent->SetStopped(true);
  field.engine.Run(1);
  EXPECT_EQ(agent->DesiredVelocity(), Vector3());
  EXPECT_TRUE(agent->HasPath());
  // Warp drops the path and moves only the agent's own place; the object stays in the west because
  // updatePosition is off.
  EXPECT_TRUE(agent->Warp(East));
  EXPECT_FALSE(agent->HasPath());
  EXPECT_EQ(agent->Position(), West);
  agent->Move({1, 0, 0});
  EXPECT_NEAR(agent->NextPosition().x, 9, 1e-3f);
}

TEST(NavAgents, OffTheMeshEverythingIsHarmlessAndTheWayBackIsFound) {
  Meadow field;
  const auto agent = field.MakeAgent({0, 0, 50});
  // Run twice, for an enabled agent with no ground under it and for a disabled one: the same
  // answers must come from both.
  const auto useAll = [&] {
    EXPECT_FALSE(agent->IsOnMesh());
    EXPECT_FALSE(agent->SetDestination(East));
    EXPECT_FALSE(agent->HasPath());
    agent->SetStopped(true), agent->ClearPath(), agent->SetVelocity({}), agent->SetNextPosition(West),
        agent->Move({1, 0, 0});
    agent->CompleteLink(), agent->SetStopped(false);
    agent->NextPosition(), agent->SteeringTarget(), agent->Nearest(West, 1);
    EXPECT_TRUE(agent->Blocked(East));
    EXPECT_EQ(agent->Carry({1, 0, 0}), agent->Position() + Vector3::Right());
    NavPath path;
    EXPECT_FALSE(agent->FindPath(East, path));
    EXPECT_FALSE(agent->Warp({0, 0, 70}));
    EXPECT_EQ(agent->DesiredVelocity(), Vector3());
    field.engine.Frame();
  };
  useAll();
  agent->SetEnabled(false);
  useAll();
  // A disabled agent can be warped, but it joins the mesh only when enabled, from where its object
  // then stands.
  EXPECT_TRUE(agent->Warp(West));
  EXPECT_FALSE(agent->IsOnMesh());
  agent->Owner().SetPosition(West);
  agent->SetEnabled(true);
  EXPECT_TRUE(agent->IsOnMesh());
  agent->SetEnabled(false), agent->Owner().SetPosition({0, 0, 50}), agent->SetEnabled(true);
  EXPECT_FALSE(agent->IsOnMesh());
  MakeBox("new land", {0, -0.5f, 50}, {10, 1, 10});
  EXPECT_TRUE(field.engine.RunUntil([&] { return agent->IsOnMesh(); }));
}

TEST(NavAgents, AClosedGateMakesThePathStaleAndThenANewOneComes) {
  Meadow field;
  const auto agent = field.MakeAgent(West);
  agent->SetDestination(East);
  field.engine.Run(0.5);
  EXPECT_EQ(agent->GetPathStatus(), PathStatus::Complete);
  const auto gate = SceneObject::Make("gate")->Add<NavObstacle>();
  // Forty units is the full depth of the field, so no gap is left beside this gate.
  gate->size = {1, 4, 40};
  EXPECT_TRUE(field.engine.RunUntil([&] { return agent->GetPathStatus() == PathStatus::Partial; }));
  field.engine.Run(8);
  EXPECT_LT(agent->Position().x, 0);
  // No new destination is given: the agent must still know the old one and plan again once the
  // gate is gone.
  Destroy(Ref<SceneObject>(gate->Owner()));
  EXPECT_TRUE(field.engine.RunUntil([&] { return Distance(agent->Position(), East) < 0.2f; }));
}

TEST(NavAgents, LinksJoinWhatNoGroundJoins) {
  enum class Crossing { ByItself, Carried, AfterAWait };
  for (const Crossing crossing : {Crossing::ByItself, Crossing::Carried, Crossing::AfterAWait}) {
    SCOPED_TRACE(static_cast<int>(crossing));
    Meadow field;
    MakeBox("island", {26, 0, 0}, {8, 1, 8});
    field.MakeLink({19, 0, 0}, {23, 0.5f, 0}, true);
    const auto agent = field.MakeAgent({15, 0, 0});
    agent->autoTraverseLinks = crossing == Crossing::ByItself;
    ASSERT_TRUE(agent->SetDestination({27, 0.5f, 0}));
    EXPECT_EQ(agent->GetPathStatus(), PathStatus::Complete);
    if (crossing != Crossing::ByItself) {
      EXPECT_TRUE(field.engine.RunUntil([&] { return agent->IsOnLink(); }, 5));
      field.engine.Run(1);
      EXPECT_NEAR(agent->NextPosition().x, 19, 0.5f);
      EXPECT_NEAR(agent->LinkEnd().x, 23, 0.5f);
      // Its body goes the straight way, and takes it along.
      for (int frames = 0; crossing == Crossing::Carried && agent->NextPosition() != agent->LinkEnd(); ++frames) {
        ASSERT_LT(frames, 50);
        agent->SetNextPosition(MoveTowards(agent->NextPosition(), agent->LinkEnd(), 0.1f));
        field.engine.Frame();
        // Even at the far end it stays on the link until CompleteLink is called.
        ASSERT_TRUE(agent->IsOnLink());
      }
      agent->CompleteLink();
    }
    EXPECT_TRUE(field.engine.RunUntil([&] { return Distance(agent->Position(), {27, 0.5f, 0}) < 0.3f; }, 10));
  }
}

// Who can't get there goes as near as possible, at once, also where only a drop leads the other way.
TEST(NavAgents, GatherBelowALedge) {
  Meadow field;
  MakeBox("ledge", {12, 1.5f, 0}, {6, 3, 6});
  Navigation::BuildNow();
  // The round without a drop has to come first, as the link stays in the field once it's made.
  for (const bool isADropThere : {false, true}) {
    if (isADropThere) field.MakeLink({9.5f, 3, 0}, {7, 0, 0}, false);
    const auto hunter = field.MakeAgent({15, 0, 15}), jumper = field.MakeAgent({12, 3, 0});
    ASSERT_TRUE(hunter->SetDestination({9.4f, 3, 0.3f}));
    EXPECT_EQ(hunter->GetPathStatus(), PathStatus::Partial);
    EXPECT_NEAR(hunter->Destination().y, 3, 0.2f);
    ASSERT_TRUE(jumper->SetDestination({0, 0, -3}));
    EXPECT_EQ(jumper->GetPathStatus(), isADropThere ? PathStatus::Complete : PathStatus::Partial);
    field.engine.Run(12);
    // The ledge's face is at x = 9; less 0.4 for the body, the hunter ends at 8.6, right below its
    // goal.
    EXPECT_LT(Distance(hunter->Position(), {8.6f, 0, 0.3f}), 0.5f);
    EXPECT_NEAR(jumper->Position().y, isADropThere ? 0 : 3, 0.1f);
    Destroy(Ref<SceneObject>(hunter->Owner())), Destroy(Ref<SceneObject>(jumper->Owner()));
  }
}

TEST(NavAgents, WideOnesKeepFartherFromWallsAndOutOfNarrowGapsAndLowGates) {
  Meadow field;
  const auto ogre = field.MakeAgent({0, 0, 50});
  ogre->SetEnabled(false);
  ogre->radius = 1.2f;
  ogre->Owner().SetPosition(West);
  ogre->SetEnabled(true);
  EXPECT_TRUE(field.engine.RunUntil([&] { return ogre->IsOnMesh(); }));
  Navigation::BuildNow();
  EXPECT_NEAR(ogre->Nearest({-0.6f, 0, 10}, 2)->x, -0.5f - 1.2f, 0.25f);
  EXPECT_NEAR(ogre->Blocked(East)->x, -0.5f - 1.2f, 0.25f);
  ogre->SetDestination(East);  // the gap is three units wide
  field.engine.Run(1);
  EXPECT_EQ(ogre->GetPathStatus(), PathStatus::Complete);
  // Its underside is at 2.5, too low for this body; moved up by one it leaves 3.5, which is
  // enough.
  const auto lintel = MakeBox("lintel", {0, 3, 0}, {1, 1, 6}, "Scenery");
  EXPECT_TRUE(field.engine.RunUntil([&] { return ogre->GetPathStatus() == PathStatus::Partial; }, 5));
  lintel->Owner().SetPosition({0, 4, 0});
  EXPECT_TRUE(field.engine.RunUntil([&] { return ogre->GetPathStatus() == PathStatus::Complete; }, 5));
  // The rock takes z from -1 to 0 and leaves two units of the gap: less than the ogre's 2.4, more
  // than a thinner body needs.
  MakeBox("rock", {0, 1, -0.5f}, {1, 2, 1}, "Scenery");
  EXPECT_TRUE(field.engine.RunUntil([&] { return ogre->GetPathStatus() == PathStatus::Partial; }, 5));
  NavPath path;
  ASSERT_TRUE(Navigation::FindPath(West, East, path));
  EXPECT_EQ(path.status, PathStatus::Complete);  // for people
}

TEST(NavAgents, ManyPlansAreSpreadOverFrames) {
  Meadow field;
  std::vector<Ref<NavAgent>> pack;
  for (int i = 0; i < 400; ++i) {
    // Twenty rows of twenty, x from -18 to -2.8, all west of the wall so that each needs a way
    // through the gap.
    pack.push_back(field.MakeAgent({-18 + 0.8f * static_cast<float>(i % 20), 0, 0.9f * static_cast<float>(i / 20)}));
    EXPECT_TRUE(pack.back()->SetDestination(East));
  }
  const auto countPending = [&] {
    return std::ranges::count_if(pack, [](const auto& agent) { return agent->IsPathPending(); });
  };
  const auto first = countPending();
  EXPECT_GT(first, 0);
  EXPECT_LT(first, 400);
  field.engine.Run(0.1);
  EXPECT_EQ(countPending(), 0);
}

// The ground is built in squares of 16 units. Where four of them meet, the planned one is missed by a hair.
TEST(NavAgents, ABodyWalksStraightAlongTheBorderOfTwoTiles) {
  Meadow field;
  for (const float x : {-16.0f, 16.0f})
    for (const float side : {-1.0f, 1.0f}) {
      const Vector3 goal{x, 0, 19 * side};
      const auto agent = field.MakeAgent({x, 0, -18 * side});
      agent->updatePosition = agent->updateRotation = false;
      // The way is 37 units and each step 0.08, so toGo matches the distance left only if the body
      // goes straight; detours may add up to no more than 0.1. Planning afresh in each step also
      // tries many starting points along the border.
      for (float toGo = 37; toGo > 1; toGo -= 0.08f) {
        agent->SetNextPosition(agent->Position());
        ASSERT_TRUE(agent->SetDestination(goal));
        ASSERT_NEAR(Distance(agent->Position(), goal), toGo, 0.1f);
        agent->Owner().SetPosition(agent->Position() + agent->DesiredVelocity().Normalized() * 0.08f);
        field.engine.Frame();
      }
      Destroy(Ref<SceneObject>(agent->Owner()));
    }
}
