/*
 * Checks how spawn points are looked up by id, and how a random place near one is chosen. A floor
 * is laid and navigation built from it, then one object with five named children is made and asked
 * for fixed and random places.
 */
#include <gtest/gtest.h>

#include "engine/space/navigation.h"
#include "modes/match/spawn_point_manager.h"
#include "tests/engine/space/space_fixture.h"
#include "tests/support/made_object.h"
#include "tests/support/stepped_engine.h"

using namespace game;

TEST(SpawnPoints, EnemiesAppearAroundThemOnFirmGround) {
  SteppedEngine engine;
  // The floor's top lies at height 0 and it reaches from -20 to 20 along x and z.
  MakeBox("floor", {0, -0.5f, 0}, {40, 1, 40});
  Navigation::BuildNow();
  // Children are placed relative to their parent at z 9, so A at z -9 stands at z 0 in the world.
  const auto points = MakeObject(R"({"position": [0, 0, 9], "components": {"SpawnPointManager": {
      "spawnPoints": ["#A", "#B", "#Again", "#FarOff", "#Edge"]}}, "children": [
      {"name": "A", "position": [5, 0, -9], "components": {"TowerSpawnPoint": {"PointId": 1}}},
      {"name": "B", "position": [-5, 0, -9], "components": {"TowerSpawnPoint": {"PointId": 2}}},
      {"name": "Again", "position": [7, 0, -9], "components": {"TowerSpawnPoint": {"PointId": 1}}},
      {"name": "FarOff", "position": [90, 0, -9], "components": {"TowerSpawnPoint": {"PointId": 3}}},
      {"name": "Edge", "position": [19, 0, -9], "components": {"TowerSpawnPoint": {"PointId": 4}}}]})")
                          ->Get<SpawnPointManager>();
  EXPECT_TRUE(points->HasSpawnPoint(2));
  EXPECT_FALSE(points->HasSpawnPoint(7));
  EXPECT_EQ(points->GetSpawnPosition(1), (Vector3{5, 0, 0})) << "the first of two";
  EXPECT_EQ(points->GetSpawnPosition(7), (Vector3{0, 0, 9})) << "unknown: in the middle";
  // FarOff lies 70 beyond the floor, so the point itself is the answer.
  EXPECT_EQ(points->GetRandomizedSpawnPosition(3, 1, 3), (Vector3{90, 0, 0})) << "no ground anywhere";
  for (int i = 0; i < 50; ++i) {
    EXPECT_NEAR(Distance(points->GetRandomizedSpawnPosition(2, 3, 3).Flat(), {-5, 0, 0}), 3, 0.05f);
    const float distance = Distance(points->GetRandomizedSpawnPosition(7, 1, 3).Flat(), {0, 0, 9});
    EXPECT_GE(distance, 0.95f);
    EXPECT_LE(distance, 3.05f);
    // Edge stands at x 19, so 3 further out would be 22, past the floor's end at 20.
    EXPECT_LT(points->GetRandomizedSpawnPosition(4, 3, 3).x, 20) << "not beside the floor";
  }
}
