/*
 * Lets a hero jump between three small maps and looks at which scenes are loaded around him. The
 * fixture writes maps and scenes to a folder of its own, loads the first map and only then sets
 * the hero on its floor. A test moves him, lets enough time pass for loading and unloading, and
 * compares the names of the loaded scenes. The other tests hold this rule back or bend it: by a
 * game mode, a broken file, land that is kept or brought, and places outside the maps.
 */
#include "world/loading/nearby_maps.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "core/game_mode.h"
#include "engine/content/templates.h"
#include "engine/motion/animator.h"
#include "player/movement/player_character_pure_movement_controller.h"
#include "player/player_instance.h"
#include "tests/support/made_object.h"
#include "tests/support/player_game.h"
#include "tests/support/shelf.h"
#include "world/loading/map_scene_load_manager.h"

using namespace game;
using testing::ElementsAre;

namespace {

// Three maps, each a floor 100 long, and a hero at the southern end.
struct NearbyMapsTest : testing::Test {
  NearbyMapsTest() {
    const std::string before = R"({"objects": [{"layer": "Map", "position": [0, -0.5, )",
                      after = R"(], "components": {"BoxCollider": {"size": [40, 1, 100]}}}]})";
    for (const char* number : {"1", "2", "3"}) {
      // Floor 1 has its middle at z = 50, floor 2 at 150, floor 3 at 250. A box 1 high at y = -0.5
      // has its top at 0, which is the height a standing hero is compared with.
      shelf.Put(std::string("scenes/Floor") + number + ".json",
                before + std::to_string(std::atoi(number) * 100 - 50) + after);
      shelf.Put(std::string("scenes/Trees") + number + ".json", R"({"objects": [{"name": "Tree"}]})");
    }
    shelf.Put("maps.json", R"([
      {"MapName": "Map1", "BiomeID": 1, "South": 0, "North": 100, "SceneNames": ["Floor1", "Trees1"]},
      {"MapName": "Map2", "BiomeID": 2, "South": 100, "North": 200, "SceneNames": ["Floor2", "Trees2"]},
      {"MapName": "Map3", "BiomeID": 3, "South": 200, "North": 300, "SceneNames": ["Floor3", "Trees3"]}])");
    // Both folders are needed: the hero comes from the game's content, the maps from the shelf.
    ContentFiles::SetFolders({"content", shelf.Folder()});
    // A map comes within 30 and goes beyond 60. Between the two it stays as it is, and the tests
    // choose their places by these numbers.
    world = engine::MakeObject(
        R"({"components": {"MapSceneLoadManager": {"mapSceneConfig": "maps"}, "NearbyMaps": {"loadDistance": 30, "unloadDistance": 60}}})");
    MapSceneLoadManager::Instance()->LoadMap("Map1");
    // Waits for the second scene of the map before the hero is made, so that he has a floor under
    // him.
    game.RunUntil([] { return MapSceneLoadManager::IsLoaded("Trees1"); }, 5);
    hero = Instantiate(Templates::Get<PlayerInstance>("characters/scarf"), Vector3{0, 0, 5}, Quaternion());
  }

  // Asks in a fixed order, by number and floor before trees, so the result does not depend on what
  // was loaded first.
  std::vector<std::string> Loaded() {
    std::vector<std::string> names;
    for (int i = 1; i <= 3; ++i)
      for (const char* part : {"Floor", "Trees"})
        if (const std::string name = Format("{0}{1}", part, i); MapSceneLoadManager::IsLoaded(name))
          names.push_back(name);
    return names;
  }
  std::vector<std::string> LoadedAt(float z) {
    hero->MovementController->TeleportTo({0, 0.1f, z});
    // Three seconds in 150 small steps. The condition is never true, so each step runs its full
    // time.
    for (int i = 0; i < 150; ++i) game.RunUntil([] { return false; }, 0.02);
    return Loaded();
  }

  // Stands before the game, so its folder is still there while the game is taken down.
  engine::Shelf shelf;
  PlayerGame game;
  Ref<SceneObject> world;
  Ref<PlayerInstance> hero;
};

}  // namespace

TEST_F(NearbyMapsTest, ComeAndGoWithThePlayer) {
  EXPECT_THAT(LoadedAt(50), ElementsAre("Floor1", "Trees1"));
  // Map 2 begins at 100: at 75 it is 25 away and comes. Back at 50 it is 50 away, too far to be
  // loaded but near enough to stay.
  EXPECT_THAT(LoadedAt(75), ElementsAre("Floor1", "Trees1", "Floor2", "Trees2"));
  EXPECT_THAT(LoadedAt(50), ElementsAre("Floor1", "Trees1", "Floor2", "Trees2")) << "nobody loads it over and over";
  EXPECT_THAT(LoadedAt(105), ElementsAre("Floor1", "Trees1", "Floor2", "Trees2"));
  EXPECT_EQ(MapSceneLoadManager::Instance()->CurrentMapName(), "Map2");
  // Map 3 is 25 away and comes, map 1 is 75 away and goes.
  EXPECT_THAT(LoadedAt(175), ElementsAre("Floor2", "Trees2", "Floor3", "Trees3"));
  EXPECT_THAT(LoadedAt(20), ElementsAre("Floor1", "Trees1"));
}

TEST_F(NearbyMapsTest, WaitWhileThePlayerIsInAGameMode) {
  // Makes SetActive callable from the test, so a mode can be set without playing one.
  struct Visit : GameMode {
    using GameMode::SetActive;
  };
  // From 150 both neighbours are 50 away: map 1 stays from before, map 3 does not come.
  const auto home = LoadedAt(150);
  Visit::SetActive(GameModeType::Arena);
  for (const float place : {5.0f, -900.0f}) {
    EXPECT_EQ(LoadedAt(place), home);
    EXPECT_EQ(MapSceneLoadManager::Instance()->CurrentMapName(), "Map2");
  }
  // He has to be home before the mode ends. Otherwise the maps would be chosen by the far place he
  // was left at.
  hero->MovementController->TeleportTo({0, 0.1f, 150});
  Visit::SetActive(GameModeType::None);
  game.Run(1);
  EXPECT_EQ(Loaded(), home);
  EXPECT_NEAR(hero->Position().y, 0, 0.1f);
}

TEST_F(NearbyMapsTest, NobodyFallsWhereTheGroundIsStillToCome) {
  hero->MovementController->TeleportTo({0, 1, 250});
  float lowest = 1;
  // The comma notes the lowest height at each look and then returns false, so the full three
  // seconds are watched and not just the end.
  game.RunUntil([&] { return lowest = std::min(lowest, hero->Position().y), false; }, 3);
  EXPECT_GT(lowest, -0.1f);
  EXPECT_NEAR(hero->Position().y, 0, 0.1f) << "it stands again";
  EXPECT_TRUE(MapSceneLoadManager::IsLoaded("Floor3"));
}

TEST_F(NearbyMapsTest, AMapThatCouldNotBeReadIsTriedAgain) {
  // The whole text is kept before the file is spoilt, to be put back below.
  const std::string file = "scenes/Floor3.json", whole = ContentFiles::Read(file);
  shelf.Put(file, "{");
  hero->MovementController->TeleportTo({0, 1, 250});
  game.Run(8);
  EXPECT_FALSE(MapSceneLoadManager::IsLoaded("Floor3"));
  EXPECT_THAT(game.TakeProblems(), testing::Each(testing::HasSubstr("scenes/Floor3.json: not readable")));
  shelf.Put(file, whole);
  // Nobody asks for the map again: the hero just stays there, and the next try has to come by
  // itself within 15 seconds.
  EXPECT_TRUE(game.RunUntil([&] { return MapSceneLoadManager::IsLoaded("Floor3"); }, 15));
  game.Run(1);
  EXPECT_NEAR(hero->Position().y, 0, 0.1f);
}

TEST_F(NearbyMapsTest, LandStaysForAsLongAsSomebodyKeepsIt) {
  // Two handles for the same land. Map 3 has to stay when the first is dropped and may go with the
  // second.
  KeptLand far = NearbyMaps::Instance()->Keep({0, 0, 260}), same = far;
  KeptLand home = NearbyMaps::Instance()->Keep({0, 0, 10});
  EXPECT_THAT(LoadedAt(10), ElementsAre("Floor1", "Trees1", "Floor3", "Trees3"));
  far = nullptr;
  EXPECT_THAT(LoadedAt(10), testing::Contains("Floor3"));
  same = nullptr;
  EXPECT_THAT(LoadedAt(10), ElementsAre("Floor1", "Trees1"));
  // Map 1 is 150 away and stays because home still holds it. Map 2 is 50 away, which is not near
  // enough to load it.
  EXPECT_THAT(LoadedAt(250), ElementsAre("Floor1", "Trees1", "Floor3", "Trees3"));
}

// Beside, above or far from the maps are the halls of game modes.
TEST_F(NearbyMapsTest, WhoIsInAHallIsOnlyAway) {
  EXPECT_THAT(LoadedAt(175), ElementsAre("Floor2", "Trees2", "Floor3", "Trees3"));
  for (const Vector3 hall : {Vector3{1000, 0, 0}, {0, 500, 10}, {0, 0, -2000}}) {
    // The movement is switched off and the place set directly, so that he stays in the hall, where
    // there is no floor.
    hero->MovementController->SetActiveMovement(false);
    hero->Owner().SetPosition(hall);
    game.Run(3);
    EXPECT_THAT(Loaded(), ElementsAre("Floor2", "Trees2", "Floor3", "Trees3"));
    // The last biome he stood in still counts, even above map 1 at a height of 500.
    EXPECT_EQ(NearbyMaps::Instance()->BiomeOfPlayer(), 2);
  }
}

TEST_F(NearbyMapsTest, AFarMapCanBeBroughtBeforeSomebodyGoesThere) {
  Task<> arrival = NearbyMaps::Instance()->Bring(3);
  EXPECT_TRUE(game.RunUntil([&] { return arrival.IsDone(); }, 5));
  EXPECT_THAT(Loaded(), testing::Contains("Floor3"));
  EXPECT_THAT(LoadedAt(10), testing::Contains("Floor3")) << "it waits for him";
  Task<> nowhere = NearbyMaps::Instance()->Bring(9);
  // There is no map 9, so there is nothing to wait for and the task is done at once.
  EXPECT_TRUE(nowhere.IsDone());
  // Land that was brought is not held for good: when nobody has come after this time, it goes.
  game.Run(40);
  EXPECT_THAT(Loaded(), ElementsAre("Floor1", "Trees1"));
}
