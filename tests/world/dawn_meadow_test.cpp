// The first map can be walked through, and nothing in it hangs in the air.
#include <gtest/gtest.h>

#include <set>

#include "config/config_holder.h"
#include "engine/content/files.h"
#include "engine/content/scenes.h"
#include "engine/content/templates.h"
#include "engine/picture/renderer.h"
#include "engine/space/character_mover.h"
#include "engine/space/nav_obstacle.h"
#include "engine/space/navigation.h"
#include "engine/space/queries.h"
#include "tests/support/pack.h"
#include "tests/support/stepped_engine.h"
#include "world/culling/scene_cullable_group.h"
#include "world/ground.h"

namespace game {
namespace {

constexpr Vector3 Start{4.4f, 0, -95}, Village{4.5f, 0, -84}, Gate{0, 0, 100};
constexpr float Speed = 8;
constexpr const char* Parts[] = {"World_01_Biome_01", "World_01_Biome_01_South", "World_01_Biome_01_Middle",
                                 "World_01_Biome_01_North"};

class DawnMeadow : public testing::Test {
 protected:
  DawnMeadow() {
    Scenes::SetPriority(LoadingPriority::High);
    Enter();
  }
  void Enter() {
    std::vector<std::shared_ptr<SceneLoad>> loads;
    for (const char* part : Parts) loads.push_back(Scenes::Load(part));
    engine_.RunUntil(
        [&] { return std::ranges::all_of(loads, [](const auto& load) { return load->Progress() == 1; }); });
    Navigation::BuildNow();
  }
  void Leave() {
    for (const char* part : Parts) engine::Start(Scenes::Unload(part));
    EXPECT_TRUE(engine_.RunUntil([] { return FindAll<Collider>().empty(); }));
    Navigation::BuildNow();
  }

  static Vector3 OnGround(Vector3 point) { return {point.x, Ground::Below(point)->HeightAt(point), point.z}; }

  Ref<CharacterMover> PutWalker(Vector3 place) {
    const Ref<SceneObject> walker = SceneObject::Make("Walker");
    walker->SetLayer(Layers::Number("Player"));
    walker->SetPosition(OnGround(place) + Vector3{0, 0.1f, 0});
    return walker->Add<CharacterMover>();
  }
  // One step towards a place; false when it is there.
  static bool Step(CharacterMover& walker, Vector3 to) {
    const Vector3 way = (to - walker.Owner().Position()).Flat();
    const float step = Speed * static_cast<float>(SteppedEngine::FrameLength);
    if (way.Length() < step) return false;
    walker.Move(way.Normalized() * step - Vector3{0, 0.2f, 0});
    return true;
  }
  // Follows the way that the map shows, and gives up after twice the time that it should take.
  bool Walk(CharacterMover& walker, Vector3 to) {
    NavPath path;
    if (!Navigation::FindPath(walker.Owner().Position(), OnGround(to), path) || path.status != PathStatus::Complete)
      return false;
    int steps = static_cast<int>(2 * path.Length() / Speed / SteppedEngine::FrameLength) + 50;
    for (const Vector3 corner : path.corners)
      while (Step(walker, corner))
        if (--steps < 0) return false;
    return true;
  }

  SteppedEngine engine_;
};

TEST_F(DawnMeadow, AllOfItCanBeReachedOnFoot) {
  std::vector<std::pair<std::string, Vector3>> places = {
      {"village", Village}, {"mill", {26, 0, -80}}, {"wreck", {66, 0, -92}}, {"shrine", {-83, 0, 8}}};
  const auto config = SceneObject::Make("Config")->Add<ConfigHolder>();
  for (const SpawnPointData& region : config->GetMaps().front().SpawnRegions) {
    places.emplace_back(region.regionName, region.position);
    EXPECT_NEAR(region.position.y, OnGround(region.position).y, 0.3f) << region.regionName;
  }
  places.emplace_back("gate", Gate);

  const auto walker = PutWalker(Start);
  for (const auto& [name, place] : places) {
    EXPECT_TRUE(Walk(*walker, place)) << name << " was not reached from " << ToJson(walker->Position());
    EXPECT_NEAR(walker->Position().y, OnGround(walker->Position()).y, 0.4f) << name;
  }
  EXPECT_EQ(engine_.Problems(), std::vector<std::string>());
}

// Whoever just walks on is stopped by hills and deep water, and still stands on the ground.
// The first thing that a new player does is to push the stick upwards.
TEST_F(DawnMeadow, StraightOnFromTheStartLeadsToTheBridge) {
  for (const Vector3 start : {Start, Village})
    for (const float aside : {-1.0f, 0.0f, 1.0f}) {
      const auto walker = PutWalker(start + Vector3{aside, 0, 0});
      for (int i = 0; i < 8 / SteppedEngine::FrameLength; ++i)
        Step(*walker, walker->Owner().Position() + Vector3{0, 0, 1});
      EXPECT_GT(walker->Owner().Position().z, -40) << "from " << start.z << ", " << aside << " aside";
    }
}

TEST_F(DawnMeadow, NobodyLeavesIt) {
  for (const Vector3 start : {Start, Gate, Vector3{-46, 0, -40}, Vector3{58, 0, 12}, Vector3{-30, 0, -36}})
    for (int i = 0; i < 12; ++i) {
      const auto walker = PutWalker(start);
      const Vector3 far = start + Quaternion::Euler(0, static_cast<float>(i) * 30, 0) * Vector3{0, 0, 300};
      for (int steps = 0; steps < 1500; ++steps) Step(*walker, far);
      const Vector3 end = walker->Position();
      const Ref<Ground> ground = Ground::Below(end);
      EXPECT_TRUE(ground && end.y > ground->HeightAt(end) - 0.3f) << "from " << ToJson(start) << " to " << ToJson(end);
      Destroy(Ref<SceneObject>(walker->Owner()));
    }
}

// From the village over the river, whoever moves their bodies.
TEST_F(DawnMeadow, APackOfSixtyHuntsWithoutMeltingOrJumping) {
  for (const bool isCarriedByClips : {false, true}) {
    SCOPED_TRACE(isCarriedByClips);
    const auto prey = SceneObject::Make("Prey");
    prey->SetPosition(OnGround(Village));
    Pack pack;
    while (pack.Size() < 60) {
      const Vector3 place = Village + Vector3{Random::Between(-30.0f, 30.0f), 0, Random::Between(-15.0f, 30.0f)};
      if (const auto onMesh = Navigation::Nearest(OnGround(place), 1)) pack.Add(*onMesh, prey, isCarriedByClips);
    }
    NavPath path;
    ASSERT_TRUE(Navigation::FindPath(prey->Position(), OnGround({0, 0, 60}), path));
    auto corner = path.corners.begin();
    constexpr float Frame = 1 / 30.0f;
    for (float time = 0; time < 60; time += Frame) {
      if (corner != path.corners.end()) prey->SetPosition(MoveTowards(prey->Position(), *corner, 4 * Frame));
      if (corner != path.corners.end() && prey->Position() == *corner) ++corner;
      engine_.Frame(Frame);
      pack.Look(Frame);
    }
    EXPECT_EQ(corner, path.corners.end());
    EXPECT_LT(pack.longestTogether, 1);
    EXPECT_LT(pack.longestStep, 2);
    EXPECT_LT(pack.highestStep, 0.5f);
    EXPECT_EQ(pack.CountNear(12), 60);
    for (const auto& member : FindAll<PackMember>()) Destroy(Ref<SceneObject>(member->Owner()));
  }
}

TEST_F(DawnMeadow, CanBeLeftAndEnteredAgain) {
  const auto feel = [] {
    std::vector<float> heights;
    for (float x = -90; x < 90; x += 3)
      for (float z = -100; z < 100; z += 3)
        if (const auto hit = Space::Ray({x, 40, z}, {0, -1, 0}, 60)) heights.push_back(hit->point.y);
    return heights;
  };
  const std::vector<float> before = feel();
  EXPECT_GT(before.size(), 3000u);
  for (int round = 0; round < 2; ++round) {
    Leave();
    EXPECT_TRUE(feel().empty());
    EXPECT_FALSE(Navigation::Nearest({}, 300));
    Enter();
    EXPECT_EQ(feel(), before);
  }
}

TEST_F(DawnMeadow, NobodyWalksThroughTheGateUntilItHasSunk) {
  const auto canPass = [&] {
    NavPath path;
    EXPECT_TRUE(Navigation::FindPath(OnGround(Gate), OnGround({0, 0, 108}), path));
    return path.status == PathStatus::Complete;
  };
  EXPECT_FALSE(canPass());
  for (const auto& obstacle : FindAll<NavObstacle>())
    if (SceneObject& gate = obstacle->Owner(); gate.Name() == "Gate")
      gate.SetPosition(gate.Position() - Vector3::Up() * obstacle->size.y * gate.Scale().y);
  Navigation::BuildNow();
  EXPECT_TRUE(canPass());
}

// What is pushed over free ground meets trees and rocks, but no seam and no slope.
TEST_F(DawnMeadow, TheGroundHoldsUpNothingThatRollsOverIt) {
  constexpr float Radius = 0.475f, Way = 5;
  int heldUp = 0;
  for (int free = 0; free < 1500;) {
    const Vector3 place{Random::Between(-80.0f, 80.0f), 0, Random::Between(-95.0f, 95.0f)};
    const Vector3 way = Quaternion::Euler(0, Random::Between(0.0f, 360.0f), 0) * Vector3::Forward();
    const auto start = Navigation::Nearest(OnGround(place), 1);
    if (!start || Navigation::Blocked(*start, *start + way * Way)) continue;
    ++free;
    const auto hit = Space::SweepSphere(*start + Vector3::Up() * Radius, Radius, way, Way);
    heldUp += hit && hit->collider->Get<Ground>();
  }
  EXPECT_LT(heldUp, 5);  // by the foot of a cliff
}

TEST_F(DawnMeadow, TheGroundIsWhereItIsSeen) {
  for (float x = -60.3f; x < 60; x += 7.1f)
    for (float z = -70.7f; z < 80; z += 6.3f) {
      const auto hit = Space::Ray({x, 40, z}, {0, -1, 0}, 60, Layers::Walkable(), Triggers::Ignored);
      if (!hit || !hit->collider->Get<Ground>()) continue;
      EXPECT_NEAR(hit->point.y, OnGround({x, 0, z}).y, 0.002f) << x << ", " << z;
    }
}

// Every piece stands on its foot, with all corners of what is solid in the ground, and none has sunk into it.
TEST_F(DawnMeadow, EverythingStandsOnTheGround) {
  size_t count = 0;
  for (const auto& renderer : FindAll<MeshRenderer>(Search::WithInactive)) {
    const SceneObject& piece = renderer->Owner();
    const std::set<std::string_view> onWater = {"Boat", "Jetty", "Bridge", "Lilies", "River", "Brook", "Sea"};
    if (piece.Parent() && !piece.Parent()->Get<SceneCullableGroup>()) continue;  // a part of a piece
    if (onWater.contains(piece.Name()) || piece.Get<Ground>()) continue;
    ++count;
    const Vector3 foot = piece.Position();
    const auto where = [&] { return piece.Name() + " at " + ToJson(foot); };
    EXPECT_LT(foot.y, OnGround(foot).y + 0.05f) << where();
    const Bounds seen = renderer->WorldBounds();
    EXPECT_GT((seen.max.y - OnGround(foot).y) / seen.Size().y, 0.35f) << where();
    for (const auto& body : piece.GetAll<BoxCollider>()) {
      const Vector3 size = body->Size() * 0.45f, low = body->Center() - Vector3{0, body->Size().y / 2, 0};
      for (const Vector3 corner :
           {Vector3{-size.x, 0, -size.z}, {size.x, 0, -size.z}, {-size.x, 0, size.z}, {size.x, 0, size.z}}) {
        const Vector3 place = piece.ToWorld(low + corner);
        EXPECT_LT(place.y, OnGround(place).y + 0.15f) << where();
      }
    }
  }
  EXPECT_GT(count, 1000u);
}

}  // namespace
}  // namespace game
