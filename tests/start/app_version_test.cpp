/*
 * Tests the comparison of two app versions, and the popup that tells the player about a newer one.
 * The comparison is checked as a plain table, with no game running. The popup is checked in a
 * whole run: the server's answer and the built-in version are put in place first, then the manager
 * is added, and the main scene's event comes last.
 */
#include <gmock/gmock.h>

#include "core/game_events.h"
#include "engine/content/templates.h"
#include "engine/picture/window.h"
#include "engine/screen/button.h"
#include "screens/popups/confirmation_layer.h"
#include "start/app_version_manager.h"
#include "tests/support/stepped_game.h"
#include "tests/support/test_config.h"
#include "ui/layer_manager.h"

namespace game {
namespace {

TEST(AppVersion, NewerVersions) {
  struct Case {
    const char* local;
    int localCode;
    const char* remote;
    int remoteCode;
    bool isNewer;
  };
  // Parts are compared as numbers, so 10 beats 2 in 1.4.10. The build code counts only between
  // equal versions: 1.5.0 (57) stays ahead of 1.4.9 (90). Missing or unreadable parts count as 0,
  // which makes 1.2 equal to 1.2.0.
  for (const Case& each : std::vector<Case>{{"1.4.2", 57, "1.4.10", 0, true},
                                            {"1.4.2", 57, "1.4.2", 58, true},
                                            {"1.4.2", 57, "1.4.2", 57, false},
                                            {"1.5.0", 57, "1.4.9", 90, false},
                                            {"1.2", 1, "1.2.0", 1, false},
                                            {"1.2", 1, "1..x", 2, false},
                                            {"1.0.0", 1, "1..x", 2, true},
                                            {"", 1, "0", 1, true},
                                            {"0", 1, "", 2, false}})
    EXPECT_EQ(AppVersionManager::IsRemoteVersionNewer(each.local, each.localCode, each.remote, each.remoteCode),
              each.isNewer)
        << each.local << " " << each.remote;
}

// Checks a run of version 1.4.2 (57) against what the server says, and answers the popup.
struct Update : testing::Test {
  Update() { Window::SetShape({.size = {1080, 2400}}); }
  ~Update() override { Window::Close(); }
  Ref<LayerBase> Check(const std::string& answer, bool isMainSceneReady = true) {
    // Ends the run of the call before, so that its popup can't be taken for this one's.
    game.Quit();
    Deployment::Set("ContentServer", "https://content.test");
    game.Servers().On("/1.4.2/android/GameAppVersion.txt", {.body = answer});
    MakeConfig(R"({"versionDataSO": {"BundleVersion": "1.4.2", "BundleVersionCode": 57}})");
    Instantiate(Templates::Get("managers/screens"));
    SceneObject::Make("version")->Add<AppVersionManager>();
    game.Run(0.1);
    // The answer has had time to arrive, but the popup has to wait for the main scene.
    EXPECT_FALSE(Popup());
    if (isMainSceneReady) GameEvents::OnMainSceneReady();
    game.Run(0.1);
    return Popup();
  }
  static Ref<LayerBase> Popup() { return LayerManager::Instance()->GetLayer(LayerType::Confirmation); }
  SteppedGame game;
};

TEST_F(Update, IsOfferedOnceTheMainSceneIsReady) {
  const std::string newer = R"({"latestVersion": "1.5", "latestVersionCode": 60, "forceUpdate": true})";
  EXPECT_FALSE(Check(newer, false));
  ASSERT_TRUE(Check(newer));
  EXPECT_TRUE(game.Problems().empty());

  // forceUpdate alone brings no popup: the version has to be newer too.
  EXPECT_FALSE(Check(R"({"latestVersion": "1.4.2", "latestVersionCode": 57, "forceUpdate": true})"));
  EXPECT_TRUE(game.Problems().empty());
  // An answer that isn't JSON is reported as one problem and shows nothing.
  EXPECT_FALSE(Check("<html>"));
  EXPECT_EQ(game.TakeProblems().size(), 1u);
}

}  // namespace
}  // namespace game
