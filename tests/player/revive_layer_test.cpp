// What the player is asked after a death in the world. To look at it:
//   PICTURES=/tmp build/test_player --gtest_filter=Revive.*
#include "player/health/revive_layer.h"

#include <gtest/gtest.h>

#include <cstdlib>

#include "engine/content/templates.h"
#include "engine/picture/window.h"
#include "engine/screen/canvas.h"
#include "modes/game_mode_manager.h"
#include "player/gameplay_event_manager.h"
#include "player/health/eyelids.h"
#include "player/health/player_health.h"
#include "player/health/player_respawn_monitor.h"
#include "player/player_instance.h"
#include "playerdata/data_manager.h"
#include "save/records/player_data.h"
#include "tests/support/finger.h"
#include "tests/support/stepped_game.h"
#include "tests/support/test_config.h"
#include "ui/layer_manager.h"

using namespace game;

namespace {

// The members are built before the constructor's body runs, so player and monitor already exist
// when the screens are made and the two are joined. The single frame at the end lets it all start
// before a test begins.
struct Revive : testing::Test {
  Revive() {
    // A window is opened, unseen, only when pictures are wanted. The shape is set either way, so
    // layout and taps are the same in both cases.
    if (std::getenv("PICTURES")) Window::Open({.width = 1080, .height = 2400, .shown = false, .samples = 1});
    Window::SetShape({.size = {1080, 2400}});
    // Enough for one revival, as 60 gems become 10, but not for a second.
    DataManager::PlayerData = PlayerData{.Gem = 60};
    MakeConfig(R"({"PlayerRespawnConfig": {"delayRespawn": 5}})");
    Instantiate(Templates::Get("managers/screens"));
    SceneObject::Make("modes")->Add<GameModeManager>();
    player->Health = player->Owner().Add<PlayerHealth>();
    monitor->SetPlayerInstance(player);
    game.Frame();
  }
  ~Revive() override { Window::Close(); }
  // The damage is far beyond any health, and the short run gives the layer time to open. Every
  // time measured after a fall therefore starts at 0.1 seconds.
  void Fall() {
    player->Health->ObjectTakeDamage(1e9f, nullptr);
    game.Run(0.1);
  }
  static bool IsOpen() { return LayerManager::Instance()->IsLayerActive(LayerType::Revive); }
  static Ref<SceneObject> Part(const char* path) {
    return LayerManager::Instance()->GetLayer(LayerType::Revive)->Owner().FindChild(path);
  }

  // Declared first, so it is there before the objects below are made and is destroyed after them.
  SteppedGame game;
  Ref<PlayerInstance> player = SceneObject::Make("player")->Add<PlayerInstance>();
  Ref<PlayerRespawnMonitor> monitor = SceneObject::Make("monitor")->Add<PlayerRespawnMonitor>();
};

}  // namespace

TEST_F(Revive, CountsDownUntilTheRespawn) {
  Fall();
  EXPECT_TRUE(IsOpen());
  EXPECT_EQ(Part("Panel/Wait/Countdown")->Get<Text>()->GetText(), "5");
  EXPECT_FALSE(Part("Panel/Wait/Skip")->IsActive());
  // Now 2.2 of the 5 seconds are gone. The 2.8 left are shown as 3, rounded up, just as 4.9 was
  // shown as 5 before. About 2.8 seconds also remain until the respawn, within the 3 allowed
  // below.
  game.Run(2.1);
  EXPECT_EQ(Part("Panel/Wait/Countdown")->Get<Text>()->GetText(), "3");
  EXPECT_TRUE(Part("Panel/Wait/Skip")->IsActive());
  if (const char* const folder = std::getenv("PICTURES")) Window::SavePicture(Format("{0}/revive.png", folder));
  const auto eyelids = FindFirst<Eyelids>()->Get<CanvasGroup>();
  EXPECT_LT(eyelids->Get<Canvas>()->SortingOrder(),
            LayerManager::Instance()->GetLayer(LayerType::Revive)->Get<Canvas>()->SortingOrder())
      << "whoever reads a screen reads on";
  EXPECT_EQ(eyelids->Alpha(), 0);
  EXPECT_TRUE(game.RunUntil([this] { return player->IsActive(); }, 3));
  EXPECT_FALSE(IsOpen());
  EXPECT_GT(eyelids->Alpha(), 0.9f) << "he is carried home in the dark";
  game.Run(1);
  EXPECT_EQ(eyelids->Alpha(), 0);
}

TEST_F(Revive, GemsAndPatienceCanBeSpared) {
  Fall();
  game.Run(0.5);
  Tap(Part("Panel/Buttons/Gem"));  // meant for what lay below: it came unasked
  EXPECT_TRUE(player->IsDead());
  // A tap 0.6 seconds after the fall did nothing; at 1.1 seconds the same button works. Taps in
  // the other tests wait a full second for this reason.
  game.Run(0.5);
  Tap(Part("Panel/Buttons/Gem"));
  EXPECT_TRUE(player->IsActive());
  EXPECT_FALSE(IsOpen());
  EXPECT_EQ(DataManager::PlayerData->Gem, 10);
  Fall();
  game.Run(1);
  Tap(Part("Panel/Buttons/Gem"));  // too few are left
  EXPECT_TRUE(player->IsDead());
  EXPECT_EQ(DataManager::PlayerData->Gem, 10);
  game.Run(0.5);
  // Too few gems bring up the layer that shows where to get more. It has to be closed before the
  // buttons beneath it can be tapped.
  Tap(LayerManager::Instance()->GetLayer(LayerType::ResourceSource)->Owner().FindChild("Panel/CloseButton"));
  // The countdown is at about 2.6 seconds by now: late enough for the skip button to be shown, and
  // early enough that it is the tap and not the respawn at 5 that revives him.
  game.Run(1);
  Tap(Part("Panel/Wait/Skip"));
  EXPECT_TRUE(player->IsActive());
  EXPECT_FALSE(IsOpen());
}

TEST_F(Revive, WatchingAnAdvertPaysForALife) {
  Fall();
  EXPECT_FALSE(Part("Panel/Buttons/Ad")->Get<Button>()->IsInteractable()) << "there is no ticket for it";
  // Longer than the delay of 5, so he is alive again and can fall a second time. The ticket is
  // given before that fall, so the layer opens with it.
  game.Run(6);
  DataManager::PlayerData->SkipAdsTicketCount = 1;
  Fall();
  game.Run(1);
  Tap(Part("Panel/Buttons/Ad"));
  EXPECT_TRUE(player->IsActive());
  EXPECT_FALSE(IsOpen());
  EXPECT_EQ(DataManager::PlayerData->Gem, 60);
}
