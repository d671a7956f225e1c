/*
 * Loads small made-up scenes singly, as maps and as an ordered list, and checks how each load
 * ends. The fixture writes scene and map files to a shelf, and a stepped engine moves time on
 * while a test runs it. Callbacks add their steps to a shared list of notes; many tests wait for
 * the expected number of notes and then compare them. Refusals and failures also turn up as
 * problems collected by the engine.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/base/register.h"
#include "engine/content/scenes.h"
#include "tests/support/made_object.h"
#include "tests/support/shelf.h"
#include "tests/support/stepped_engine.h"
#include "world/loading/map_scene_load_manager.h"
#include "world/loading/scene_loader.h"

using namespace game;

namespace {

class SceneLoading : public testing::Test {
 protected:
  SceneLoading() {
    for (const char* name : {"Beach", "Wood", "Cave", "Peak"})
      shelf.Put(Format("scenes/{0}.json", name), R"({"objects": [{"name": "Rock"}]})");
    // The file is there, but building it fails, since its object asks for a template that doesn't
    // exist.
    shelf.Put("scenes/Broken.json", R"({"objects": [{"name": "A", "from": "nowhere"}]})");
    // Isle holds a blank and a repeated name and is listed twice; four scenes are expected of it:
    // Beach, Wood, Cave and Peak.
    shelf.Put("maps.json", R"([{"MapName": "Isle", "SceneNames": ["Beach", " ", "Wood", "Beach", "Cave", "Peak"]},
                               {"MapName": "Ruin", "SceneNames": ["Broken"]}, {"MapName": "Isle", "SceneNames": ["Peak"]}])");
  }
  SceneLoadConfig Noted(const char* name) {
    SceneLoadConfig config{std::string(name)};
    const auto note = [this, name](const char* step) {
      // Without a co_await this is no coroutine: the note is written at the call itself, and the
      // captures are not needed afterwards.
      return [this, name, step]() -> Task<> { return notes.push_back(std::string(name) + " " + step), Task<>(); };
    };
    config.LoadInBackGround = config.DontUnloadCurrentScene = true;
    config.OnSceneLoaded = [this](const std::string& scene) { return notes.push_back(scene + " loaded"), Task<>(); };
    config.OnLoadFinished = note("finished"), config.OnLoadCancelled = note("cancelled");
    config.OnLoadFailed = [this, name](const std::string&) { notes.push_back(std::string(name) + " failed"); };
    return config;
  }
  engine::SteppedEngine engine;
  engine::Shelf shelf;
  std::vector<std::string> notes;
};

}  // namespace

TEST_F(SceneLoading, EveryAcceptedLoadEndsInOneWay) {
  EXPECT_TRUE(SceneLoader::LoadScene(Noted("Beach")));
  EXPECT_TRUE(SceneLoader::LoadScene(Noted("Broken")));
  SceneLoadConfig rude = Noted("Wood");
  // A load that isn't in the background is refused while Beach and Broken are under way. Refused
  // loads leave no note.
  rude.LoadInBackGround = false;
  EXPECT_FALSE(SceneLoader::LoadScene(std::move(rude)));
  EXPECT_FALSE(SceneLoader::LoadScene(Noted("")));
  // Two notes come from Beach and one from Broken. The loads overlap, so the notes are sorted
  // before they are compared.
  EXPECT_TRUE(engine.RunUntil([&] { return notes.size() == 3; }, 5));
  std::ranges::sort(notes);
  EXPECT_EQ(notes, (std::vector<std::string>{"Beach finished", "Beach loaded", "Broken failed"}));
  EXPECT_EQ(SceneLoader::GetCurrentActiveScene(), "Beach");
  EXPECT_FALSE(SceneLoader::IsSceneLoading("Broken"));
  EXPECT_THAT(engine.TakeProblems(), testing::UnorderedElementsAre(testing::HasSubstr("another scene is on its way"),
                                                                   testing::HasSubstr("it has no name"),
                                                                   testing::HasSubstr("there is no template nowhere")));
  notes.clear();

  SceneLoadConfig calm = Noted("Cave");
  // Cave alone agrees to be cancelled, so CancelAllLoadings() lets Peak finish.
  calm.CanBeCancelled = true;
  SceneLoader::LoadScene(std::move(calm));
  SceneLoader::LoadScene(Noted("Peak"));
  SceneLoader::CancelAllLoadings();
  EXPECT_TRUE(engine.RunUntil([&] { return notes.size() == 3; }, 5));
  std::ranges::sort(notes);
  EXPECT_EQ(notes, (std::vector<std::string>{"Cave cancelled", "Peak finished", "Peak loaded"}));
  EXPECT_FALSE(Scene::Find("Cave"));
}

TEST_F(SceneLoading, AScreenMayCoverTheGameMeanwhile) {
  ContentFiles::SetFolders({"content", shelf.Folder()});
  SceneLoadConfig config = Noted("Beach");
  config.ShowLoadingScreen = true;
  bool isCovered = false;
  // Replaces the callback that writes the loaded note, so the finished note is the one left to
  // wait for.
  config.OnSceneLoaded = [&](const std::string&) {
    return isCovered = Scene::Find("LoadingScene") != nullptr, Task<>();
  };
  EXPECT_TRUE(SceneLoader::LoadScene(std::move(config)));
  EXPECT_TRUE(engine.RunUntil([&] { return notes.size() == 1; }, 5));
  EXPECT_EQ(notes.back(), "Beach finished");
  EXPECT_TRUE(isCovered);
  EXPECT_FALSE(Scene::Find("LoadingScene"));
}

// Holds the loader up for 2 s at the last report, which has to be exactly 1; earlier parts return
// at once.
static Task<> LingerAtTheEnd(float part) {
  if (part == 1) co_await Seconds(2);
}

TEST_F(SceneLoading, ItWaitsForWhoShowsItsProgress) {
  SceneLoadConfig config = Noted("Beach");
  config.OnLoadingProgress = LingerAtTheEnd;
  SceneLoader::LoadScene(std::move(config));
  // 1.5 s is less than the pause of 2 s, so the scene is loaded but the load isn't finished; that
  // follows about half a second later.
  engine.Run(1.5);
  EXPECT_EQ(notes, std::vector<std::string>{"Beach loaded"});
  EXPECT_TRUE(engine.RunUntil([&] { return notes.size() == 2; }, 2));
}

// The coroutine keeps its own copies of maps and name, while progress and end belong to the test
// and must outlive it. Success and failure both fill end, which is how the test sees that it is
// over.
static Task<> LoadMap(Ref<MapSceneLoadManager> maps, std::string name, std::vector<float>& progress, std::string& end) {
  const auto report = [&progress](float part) { progress.push_back(part); };
  try {
    Task<> load = maps->LoadMapAsync(name, report);
    co_await load;
    end = "ready";
  } catch (const std::exception& error) {
    end = error.what();
  }
}

TEST_F(SceneLoading, AMapsFirstScenesAreAwaitedAndTheOthersFollow) {
  const auto maps =
      engine::MakeObject(
          R"({"components": {"MapSceneLoadManager": {"mapSceneConfig": "maps", "initialSceneLoadCount": 2, "backgroundSceneLoadIntervalSeconds": 0.5}}})")
          ->Get<MapSceneLoadManager>();
  std::vector<float> progress;
  std::string end;
  Start(LoadMap(maps, "Isle", progress, end));
  EXPECT_TRUE(engine.RunUntil([&] { return !end.empty(); }, 5));
  EXPECT_EQ(end, "ready");
  EXPECT_TRUE(std::ranges::is_sorted(progress));
  EXPECT_EQ(progress.back(), 1);
  // Each of the two awaited scenes has half of the progress, and 0.45 is nine tenths of the first
  // half.
  EXPECT_THAT(progress, testing::Contains(0.45f)) << "the first of two is built, but doesn't live yet";
  EXPECT_EQ(maps->GetCurrentMapSceneNames(), (std::vector<std::string>{"Beach", "Wood"}));
  EXPECT_FALSE(Scene::Find("Cave"));
  EXPECT_TRUE(engine.RunUntil([&] { return maps->GetCurrentMapSceneNames().size() == 4; }, 5));

  // A map that fails is reported once, hands its error to the awaiting caller and leaves Isle as
  // the current map.
  end.clear();
  Start(LoadMap(maps, "Ruin", progress, end));
  EXPECT_TRUE(engine.RunUntil([&] { return !end.empty(); }, 5));
  EXPECT_NE(end.find("nowhere"), std::string::npos) << end;
  EXPECT_EQ(engine.TakeProblems().size(), 1u);
  EXPECT_FALSE(maps->IsLoadingMap());
  EXPECT_EQ(maps->CurrentMapName(), "Isle");
}

TEST_F(SceneLoading, APieceThatIsMissingComesLaterAndHoldsUpNoOther) {
  shelf.Put("maps.json", R"([{"MapName": "Isle", "SceneNames": ["Beach", "Broken", "Cave"]}])");
  const auto maps = engine::MakeObject(R"({"components": {"MapSceneLoadManager": {"mapSceneConfig": "maps"}}})")
                        ->Get<MapSceneLoadManager>();
  maps->LoadMap("Isle");
  EXPECT_TRUE(engine.RunUntil([] { return Scene::Find("Cave") != nullptr; }, 10));
  EXPECT_FALSE(Scene::Find("Broken"));
  EXPECT_THAT(engine.TakeProblems(), testing::Contains(testing::HasSubstr("Broken of Isle is missing")));
  // Once the file is mended the manager fetches the scene by itself; LoadMap() isn't called again.
  shelf.Put("scenes/Broken.json", R"({"objects": [{"name": "Rock"}]})");
  EXPECT_TRUE(engine.RunUntil([] { return Scene::Find("Broken") != nullptr; }, 20));
  EXPECT_TRUE(engine.RunUntil([&] { return maps->IsSceneManagedByCurrentMap("Broken"); }, 1));
}

// Blank, unknown, padded and repeated names stand in the list, and none of them keeps Beach from
// coming. Cave, the last entry, is the active scene although it was also listed before Beach.
TEST_F(SceneLoading, AListOfScenesComesInItsOrderAndTheLastBecomesActive) {
  engine::MakeObject(R"({"components": {"OrderedAdditiveSceneLoader": {
    "setLastLoadedSceneActive": true, "scenesInOrder": ["Wood", " ", "Nowhere", " Cave ", "Beach", "Cave"]}}})");
  EXPECT_TRUE(engine.RunUntil([] { return Scene::Find("Beach") && Scene::Find("Beach")->IsAwake(); }, 5));
  EXPECT_EQ(Scene::Active()->Name(), "Cave");
}

TEST_F(SceneLoading, AFailureOnTheWayLeavesNothingHalfBuilt) {
  SceneLoadConfig config = Noted("Beach");
  // This throws at the call itself, not from an awaited task, as it has no co_await.
  config.OnLoadingProgress = [](float) -> Task<> { throw std::runtime_error("no bar"); };
  SceneLoader::LoadScene(std::move(config));
  EXPECT_TRUE(engine.RunUntil([&] { return notes.size() == 1; }, 5));
  engine.Run(0.1);
  EXPECT_THAT(engine.TakeProblems(), testing::ElementsAre(testing::HasSubstr("no bar")));
  EXPECT_FALSE(Scene::Find("Beach"));
  notes.clear();
  SceneLoader::LoadScene(Noted("Beach"));
  EXPECT_TRUE(engine.RunUntil([&] { return notes.size() == 2; }, 5));
  EXPECT_EQ(notes.back(), "Beach finished");
}
