/*
 * Drives two tools for trying out scenes, one that loads and unloads them by name and one that
 * brings a land at the press of a key, and checks the text of the data version as well. Loading
 * takes several frames, so a test starts it, runs the engine until the effect shows, and then
 * looks at the loaded scenes or at the tool's status message.
 */
#include <gmock/gmock.h>

#include "devtools/loading/scene_test_loader_ui.h"
#include "devtools/yards/content_scene_tester.h"
#include "engine/content/files.h"
#include "engine/picture/window.h"
#include "services/remote_config.h"
#include "tests/support/made_object.h"
#include "tests/support/stepped_engine.h"
#include "world/loading/scene_loader.h"

using namespace game;
using engine::MakeObject;

namespace {

// Has scenes looked for among the tests' own content as well. The folders are shared by the whole
// process, so they are set back at the end, or later tests would search them too.
class SceneToolsTest : public testing::Test {
 protected:
  SceneToolsTest() { ContentFiles::SetFolders({"content", "tests/content"}); }
  ~SceneToolsTest() override { ContentFiles::SetFolders({"content"}); }
  engine::SteppedEngine engine;
};

TEST_F(SceneToolsTest, ScenesAreLoadedOneByOneAndInARow) {
  const auto tool = MakeObject(R"({"components": {"SceneTestLoaderUI": {
    "sceneNamesToTest": ["Lists", "Popup", "Nowhere", "S_Main"], "showOnGuiOverlay": false}}})")
                        ->Get<SceneTestLoaderUI>();
  tool->ToggleScene("Popup");
  // Popup is still on its way, so this request is dropped, not queued: Lists is not there later
  // either.
  tool->ToggleScene("Lists");  // one at a time
  ASSERT_TRUE(engine.RunUntil([&] { return tool->IsSceneLoaded("Popup"); }));
  engine.Run(0.1);
  EXPECT_FALSE(tool->IsSceneLoaded("Lists"));
  EXPECT_THAT(tool->StatusMessage(), testing::HasSubstr("[SceneMgr] Loaded Popup in "));
  tool->ToggleScene("Popup");
  ASSERT_TRUE(engine.RunUntil([&] { return !tool->IsSceneLoaded("Popup"); }));

  // The interval stops at zero, however much is taken away.
  tool->AdjustInterval(-1.2f);
  tool->AdjustInterval(-0.5f);
  EXPECT_EQ(tool->StatusMessage(), "Interval set to: 0.0s");
  tool->ToggleLoadMode();
  // Begins at index 1, which is Popup. Nowhere cannot be loaded, but the row goes on past it to
  // S_Main and still reports that it is complete.
  tool->StartSequentialLoadFromIndex1();
  ASSERT_TRUE(engine.RunUntil([&] { return tool->StatusMessage() == "Sequential load completed!"; }));
  EXPECT_TRUE(tool->IsSceneLoaded("Popup"));
  EXPECT_TRUE(tool->IsSceneLoaded("S_Main"));
  EXPECT_FALSE(tool->IsSceneLoaded("Lists"));  // the first is left out
  EXPECT_FALSE(tool->IsSceneLoaded("Nowhere"));
}

TEST_F(SceneToolsTest, WhatTheGameIsLoadingIsLeftToIt) {
  const auto tool =
      MakeObject(R"({"components": {"SceneTestLoaderUI": {"showOnGuiOverlay": false}}})")->Get<SceneTestLoaderUI>();
  SceneLoadConfig land("World_01_Biome_01");
  land.DontUnloadCurrentScene = land.DontActiveNewScene = land.LoadInBackGround = true;
  Scenes::SetPriority(LoadingPriority::Low);
  Task<> loading = SceneLoader::LoadSceneAsync(land);
  ASSERT_TRUE(engine.RunUntil([] { return Scene::Find("World_01_Biome_01") != nullptr; }));
  // Toggling a loaded scene unloads it. This one is already in the list while SceneLoader may
  // still be busy with it, so the tool has to keep its hands off.
  tool->ToggleScene("World_01_Biome_01");
  engine.RunUntil([&] { return loading.IsDone(); });
  EXPECT_TRUE(Scene::Find("World_01_Biome_01"));
}

TEST_F(SceneToolsTest, ThePriorityGoesRound) {
  const auto tool =
      MakeObject(R"({"components": {"SceneTestLoaderUI": {"showOnGuiOverlay": false}}})")->Get<SceneTestLoaderUI>();
  // Four steps make a full round, and after High it goes back to Low.
  for (const auto wanted :
       {LoadingPriority::BelowNormal, LoadingPriority::Normal, LoadingPriority::High, LoadingPriority::Low}) {
    tool->CycleThreadPriority();
    EXPECT_EQ(Scenes::Priority(), wanted);
  }
  // The tool was given no scene names, so there is nothing at index 1 and it says so instead of
  // starting.
  tool->StartSequentialLoadFromIndex1();
  EXPECT_EQ(tool->StatusMessage(), "No scenes to load from Index 1!");
}

TEST_F(SceneToolsTest, KeysBringLandsOnce) {
  MakeObject(R"({"components": {"ContentSceneTester": {"defaultScene": ""}}})");
  // Gives the component a frame to start before the first key comes.
  engine.Frame();
  const auto press = [&] {
    // Down and up get a frame each, so that they are seen as two separate changes.
    for (const bool isDown : {true, false}) Window::KeyChanged()({"1", isDown}), engine.Frame();
  };
  press();
  press();
  ASSERT_TRUE(engine.RunUntil([] { return Scene::Find("World_01_Biome_01") != nullptr; }));
  // Two presses came before the land was there and one comes after. None of them may load it a
  // second time, so it is counted once at the end.
  press();
  engine.Run(1);
  EXPECT_EQ(
      std::ranges::count_if(Scene::Loaded(), [](const Scene* scene) { return scene->Name() == "World_01_Biome_01"; }),
      1);
}

// The dots are dropped and the build number is filled up to three digits: 7 becomes 007, while
// 1234 is not cut. A version without dots is taken as it is.
TEST(DataVersion, NamesTheBuild) {
  EXPECT_EQ(RemoteConfig::GetDataVersion({"1.4.2", 7}), "142-007");
  EXPECT_EQ(RemoteConfig::GetDataVersion({"1.4.2", 1234}), "142-1234");
  EXPECT_EQ(RemoteConfig::GetDataVersion({"beta", 1}), "beta-001");
}

}  // namespace
