// Out of the world into the hall of a game mode, and back.
//   PICTURES=/tmp build/test_app --gtest_filter=Halls.*      leaves pictures of both ends
#include <gtest/gtest.h>

#include "core/game_events.h"
#include "engine/picture/atmosphere.h"
#include "engine/space/character_mover.h"
#include "player/gameplay_event_manager.h"
#include "player/health/player_health.h"
#include "tests/support/play_test.h"
#include "tests/support/shelf.h"
#include "world/biomes/biome_manager.h"
#include "world/loading/map_scene_load_manager.h"
#include "world/loading/outing.h"
#include "world/loading/scene_loader.h"

using namespace game;

namespace {

// A hero with the first three maps open to him, who is sent from each of them into halls. The
// fixture notes which biomes were announced, so a test can show that a hall was never taken for a
// change of land.
struct Halls : PlayTest {
  Halls() {
    game.PlayAs(1, [](PlayerData& player) { player.MapStage = 3; });
    shelf.emplace();
    ContentFiles::SetFolders({"content", shelf->Folder()});
    GameEvents::OnBiomeChanged.Add(
        &Hero(), [this](int biome) { biomes.push_back(biome); }, 1);
  }

  static PlayerInstance& Hero() { return RunningGame::Hero(); }
  // The numbers of the loaded maps in one string, such as "12" while the first two are there, so
  // that two moments can be compared at once.
  static std::string LoadedMaps() {
    std::string numbers;
    for (const char* number : {"1", "2", "3"})
      if (MapSceneLoadManager::IsLoaded(std::string("World_01_Biome_0") + number)) numbers += number;
    return numbers;
  }
  // Compares just the colour at the top of the sky, so two atmospheres that share it would look
  // the same here.
  static bool IsLitAs(const char* atmosphere) {
    return Sky::Now().skyTop == Atmosphere::Load(atmosphere)->light.skyTop;
  }
  // As a mode does: the first time its scene comes, and from then on it is switched on and off.
  void OpenHall(const std::string& name, Vector3 place) {
    if (!Scene::Find(name)) {
      // Doubled braces come out of Format as single ones; {0} to {2} are the place. The floor's
      // box is 1 high with its centre at -0.5, so its upper side lies exactly at the height of the
      // place, and a hero put there stands on it.
      shelf->Put("scenes/" + name + ".json", Format(R"({{"objects": [
        {{"name": "Mood", "components": {{"BiomeMood": {{"atmosphere": "snow"}}}}}},
        {{"name": "Floor", "layer": "Map", "position": [{0}, {1}, {2}], "components": {{
          "BoxCollider": {{"center": [0, -0.5, 0], "size": [40, 1, 40]}},
          "MeshRenderer": {{"mesh": "box", "material": "solid #a07050", "center": [0, -0.5, 0], "size": [40, 1, 40]}}}}}}]}})",
                                                    place.x, place.y, place.z));
      SceneLoadConfig config(name);
      // The land stays loaded and active beside the hall, which is what the checks on the loaded
      // maps rely on.
      config.DontUnloadCurrentScene = config.DontActiveNewScene = config.LoadInBackGround = true;
      Task<> load = SceneLoader::LoadSceneAsync(std::move(config));
      ASSERT_TRUE(game.RunUntil([&] { return load.IsDone(); }, 5));
    }
    for (SceneObject* const root : Scene::Find(name)->Roots()) root->SetActive(true);
  }

  std::optional<engine::Shelf> shelf;  // with the halls
  std::vector<int> biomes;             // as they were told
};

}  // namespace

TEST_F(Halls, WhoeverComesBackFindsAllAsHeLeftIt) {
  const struct {
    int map;
    Vector3 place;
    const char* atmosphere;
  } lands[] = {{1, {4, 0, -60}, "dawn_meadow"}, {2, {12, 0, 222}, "amber_dunes"}, {3, {4, 0, 470}, "whispering_woods"}};
  // One far to the side, one far behind, and one whose z of 480 is nearly that of the third land
  // at 470, only 500 higher.
  const std::pair<const char*, Vector3> halls[] = {
      {"Beside", {1000, 0, 0}}, {"FarSouth", {0, 0, -2000}}, {"HighAbove", {0, 500, 480}}};
  for (const auto& land : lands) {
    Hero().Health->BeginInvincibility();  // a respawn ends it
    // Sends him again at each check until there is walkable ground within 1 of him, as the land
    // may still be loading when he first arrives.
    game.RunUntil([&] { return RunningGame::GoTo(land.place), Navigation::Nearest(Hero().Position(), 1).has_value(); },
                  20);
    game.Run(12);  // those behind go
    const Vector3 home = Hero().Position();
    const std::string maps = LoadedMaps();
    ASSERT_EQ(BiomeManager::Instance()->CurrentBiomeID(), land.map);
    // Drops what the way here announced, so that whatever is noted from now on comes from the
    // halls.
    biomes.clear();
    for (const auto& [name, hall] : halls) {
      SCOPED_TRACE(Format("from map {0} into the hall {1}", land.map, name));
      // Made while he still stands at home, before the hall opens and he is moved.
      const Outing outing;
      OpenHall(name, hall);
      Hero().MovementController->TeleportTo(hall);
      game.Run(6);
      EXPECT_LT(Distance(Hero().Position(), hall), 0.1f);
      // However far the hall is, the maps he came from stay loaded and no others join them.
      EXPECT_EQ(LoadedMaps(), maps);
      EXPECT_TRUE(IsLitAs("snow"));
      game.Keep(Format("{0} from {1}", name, land.map));

      // The hall is switched off but stays loaded, so for the next land OpenHall merely switches
      // it on again.
      for (SceneObject* const root : Scene::Find(name)->Roots()) root->SetActive(false);
      GameplayEventManager::RespawnPlayer();
      outing.BringBack();
      // So short a time leaves no room for loading the land anew.
      game.Run(0.1);
      EXPECT_LT(Distance(Hero().Position(), home), 0.1f);
      EXPECT_TRUE(Hero().Get<CharacterMover>()->IsEnabled()) << "nobody waits for his land";
      EXPECT_EQ(LoadedMaps(), maps);
      EXPECT_TRUE(IsLitAs(land.atmosphere));
      EXPECT_EQ(biomes, std::vector<int>()) << "he never was in another";
      game.Keep(Format("back on {0} from {1}", land.map, name));
    }
  }
}
