// The sample of how a screen is written, by touches. To look at it:
//   PICTURES=/tmp build/test_ui --gtest_filter=ScreenSample.*
#include <gtest/gtest.h>

#include <cstdlib>

#include "engine/content/files.h"
#include "engine/content/scenes.h"
#include "engine/picture/window.h"
#include "engine/screen/canvas.h"
#include "engine/screen/text.h"
#include "tests/support/finger.h"
#include "tests/support/stepped_game.h"
#include "ui/items/reward_item_ui.h"
#include "ui/layer_manager.h"

using namespace game;

namespace {

struct ScreenSample : testing::Test {
  ScreenSample() {
    ContentFiles::SetFolders({"content", "tests/content"});
    // Pictures need a real window, which is opened hidden. Without a folder the shape alone is
    // enough for layout and touches.
    if (folder)
      Window::Open({.width = 1080, .height = 2400, .shown = false, .samples = 1});
    else
      Window::SetShape({.size = {1080, 2400}});
    const auto load = Scenes::Load("Screen");
    // An ASSERT cannot stand in a constructor, so the test itself asks whether the layer was found
    // before it touches anything.
    EXPECT_TRUE(game.RunUntil([&] { return load->Progress() >= 1; }));
    game.Run(0.2);
    screen = LayerManager::Instance()->GetLayer(LayerType::None);
  }
  ~ScreenSample() override {
    Window::Close();
    // The folders are static and outlive the fixture, so they are set back for whichever test runs
    // next in the same program.
    ContentFiles::SetFolders({"content"});
  }
  void Touch(const Ref<LayerBase>& layer, std::string_view path) {
    Tap(layer->Owner().FindChild(path));
    game.Frame();
  }
  void Shoot(const char* name) {
    // The half second passes with or without a folder, so the test goes through the same frames
    // whether or not pictures are wanted.
    game.Run(0.5);
    if (folder) Window::SavePicture(Format("{0}/sample-{1}.png", folder, name));
  }
  size_t ItemsSeen() const { return screen->Owner().GetAllInChildren<RewardItemUI>().size(); }

  // Null when PICTURES is not set. Members are initialised before the constructor's body runs, so
  // the body can already read this and step the game.
  const char* const folder = std::getenv("PICTURES");
  SteppedGame game;
  Ref<LayerBase> screen;
};

}  // namespace

TEST_F(ScreenSample, ShowsItsPagesAndAsksBeforeItSells) {
  ASSERT_TRUE(screen);
  const size_t items = ItemsSeen();
  EXPECT_GT(items, 20u);
  Shoot("bag");
  Touch(screen, "Panel/Tabs/Second");
  game.Run(0.3);
  EXPECT_EQ(ItemsSeen(), 0u);  // the other page costs nothing
  Shoot("tasks");
  Touch(screen, "Panel/Tabs/First");
  EXPECT_EQ(ItemsSeen(), items);

  Touch(screen, "Panel/Page/Sell");
  const Ref<LayerBase> question = LayerManager::Instance()->GetLayer(LayerType::Confirmation);
  ASSERT_TRUE(question);
  Shoot("question");
  Touch(question, "Panel/Buttons/No");
  EXPECT_EQ(ItemsSeen(), items);
  Touch(screen, "Panel/Page/Sell");
  game.Run(0.5);
  // The layer found at the first question is touched again, so it must still be the one that the
  // second Sell opens.
  Touch(question, "Panel/Buttons/Yes");
  EXPECT_EQ(ItemsSeen(), 0u);
  EXPECT_EQ(screen->Owner().FindChild("Panel/Page/Count/Label")->Get<Text>()->GetText(), "0");
  Touch(screen, "Panel/CloseButton");
  EXPECT_FALSE(LayerManager::Instance()->IsLayerActive(LayerType::None));
}
