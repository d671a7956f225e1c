/*
 * Checks the cards on which a player picks one of two saves: first on the screen that puts the
 * choice into force at once, then on the one for a conflict, which asks again before it does
 * anything. Both tests set up a stepped game and a phone's screen, make a far advanced save the
 * live one and let some time pass in Show before they touch a card. What the touch did is then
 * read from DataManager::PlayerData.
 */
#include <gmock/gmock.h>

#include <cstdlib>

#include "engine/content/templates.h"
#include "engine/picture/window.h"
#include "playerdata/data_manager.h"
#include "save/records/player_data.h"
#include "screens/account/session_conflict_layer_data.h"
#include "screens/account/ui_select_account_layer.h"
#include "tests/support/finger.h"
#include "tests/support/made_object.h"
#include "tests/support/stepped_game.h"
#include "ui/layer_manager.h"

using namespace game;

namespace {

// The fractions are there to be dropped: 90,065.9 seconds are 25 hours, 1 minute and 5 seconds,
// and 1500.4 health reads "1,500". Health stands second among the stats, so it can't be taken by
// position.
const PlayerData Veteran{.MapStage = 1234,
                         .Gem = 5678,
                         .PlayerStats = {PlayerStat{StatType::MoveSpeed, 9}, PlayerStat{StatType::MaxHealth, 1500.4f}},
                         .LifetimePlaytimeSeconds = 90'065.9f,
                         .SelectedCharacterId = 2};

// A phone's screen, which draws only for pictures.
struct PhoneScreen {
  // Both ways give the same size, so the layout and the points that are touched agree with and
  // without pictures.
  PhoneScreen() {
    if (std::getenv("PICTURES"))
      Window::Open({.width = 1080, .height = 2400, .shown = false, .samples = 1});
    else
      Window::SetShape({.size = {1080, 2400}});
  }
  ~PhoneScreen() { Window::Close(); }
};

// PICTURES=/tmp build/test_screens --gtest_filter=Cards.* leaves pictures of the screens.
void Show(SteppedGame& game, const std::string& name) {
  // The time passes whether or not a picture is wanted, so both kinds of run go through the same
  // states.
  game.Run(0.6);
  if (const char* folder = std::getenv("PICTURES")) Window::SavePicture(std::string(folder) + "/" + name + ".png");
}

std::string TextOf(const Ref<SelectAccountItem>& card, const char* path) {
  return card->Owner().FindChild(path)->Get<Text>()->GetText();
}

}  // namespace

TEST(Cards, ShowASaveAndMakeTheChosenOneLive) {
  SteppedGame game;
  const PhoneScreen phone;
  DataManager::PlayerData = Veteran;
  const auto canvas =
      MakeObject(R"({"components": {"RectTransform": {"place": "fill"}, "Canvas": {}, "CustomCanvasScaler": {}}})");
  const auto screen = Instantiate(Templates::Get<UISelectAccountLayer>("screens/SelectAccount"), canvas);
  int continued = 0;
  // Without a second save the other card stands for a new player. The callback notes the stage
  // that is live when it is called, which shows whether the data was exchanged before the game
  // went on.
  screen->InitData(nullptr, [&] { continued = DataManager::PlayerData->MapStage; });
  Show(game, "select_account");
  const auto cards = screen->Owner().GetAllInChildren<SelectAccountItem>();
  ASSERT_EQ(cards.size(), 2u);
  EXPECT_EQ(TextOf(cards[0], "Level"), "Region: 1,234");
  EXPECT_EQ(TextOf(cards[0], "Gems/Value"), "5,678");
  EXPECT_EQ(TextOf(cards[0], "Health/Value"), "1,500");
  EXPECT_EQ(TextOf(cards[0], "Playtime/Value"), "25h 1m 5s");
  EXPECT_EQ(TextOf(cards[1], "Level"), "Region: 1") << "what a new player has";

  Tap(Ref<SceneObject>(cards[1]->Owner()));
  EXPECT_EQ(DataManager::PlayerData->MapStage, 1);
  // The save is exchanged within the touch, but the game goes on only a moment later. The 1 that
  // follows is the new player's stage, not a count of calls.
  EXPECT_EQ(continued, 0);
  game.Run(0.1);
  EXPECT_EQ(continued, 1);
  EXPECT_FALSE(screen->Owner().IsActive());
}

TEST(Cards, OfAConflictOnlyAsk) {
  SteppedGame game;
  const PhoneScreen phone;
  Instantiate(Templates::Get("managers/screens"));
  DataManager::PlayerData = Veteran;
  LayerManager& screens = *LayerManager::Instance();
  screens.ShowSettingLayer();
  Show(game, "settings");
  screens.HideLayer(LayerType::Setting);
  screens.ShowSessionConflictLayer({.Content = "This account already has a save. Which one do you want to keep?",
                                    .LocalPlayerData = DataManager::PlayerData,
                                    .ServerPlayerData = PlayerData{.MapStage = 7, .SelectedCharacterId = 99}});
  Show(game, "session_conflict");
  Tap(screens.GetLayer(LayerType::SessionConflict)->Owner().FindChild("Panel/Server"));
  Show(game, "session_conflict_asks");
  // The touch on the server's card has led to a question. Until that is answered the local save
  // stays live, at 1234 and not 7.
  EXPECT_TRUE(screens.IsLayerActive(LayerType::Confirmation));
  EXPECT_EQ(DataManager::PlayerData->MapStage, 1234);
}
