// The shop's gift of the day.
#include "playerdata/wallet/data_manager_chests.h"
#include "save/records/player_data.h"
#include "tests/screens/screen_game.h"

using namespace game;

namespace {

constexpr auto Shop = LayerType::Shop;

struct DailyGift : ScreenGame {
  DailyGift() { OpenScreens(); }
  static std::string On(std::string_view part) { return Format("Panel/Page/Chests/DailyGift/{0}", part); }
  static bool IsWaiting() { return IsShown(Shop, On("Claim")); }
  static std::string TimeLeft() { return TextAt(Shop, On("Next/Time")); }
  // The reward window is closed only if one has opened, so that the shop is free for the next
  // touch.
  void Take() {
    Touch(Shop, On("Claim"));
    if (IsOpen(LayerType::Reward)) Touch(LayerType::Reward, "Panel/Ok");
  }
};

}  // namespace

TEST_F(DailyGift, IsThereOnceADay) {
  Layers().ShowShopLayer();
  EXPECT_TRUE(IsWaiting());
  Take();
  EXPECT_EQ(game.Player().Gem, 20);
  EXPECT_EQ(DataManager::GetOwnedChestCount(1), 1);
  EXPECT_FALSE(IsWaiting());
  game.Run(1);
  game.Restart(PlayerGame::Ending::Killed);
  OpenScreens();
  Layers().ShowShopLayer();
  EXPECT_FALSE(IsWaiting()) << "its mark and what was in it are saved together";
  EXPECT_EQ(game.Player().Gem, 20);

  // Goes to one minute before midnight UTC. At 10:00, 36000 seconds of the day are gone, and 86400
  // - 60 - 36000 = 50340 lead to 23:59.
  game.Pass(86400 - 60 - static_cast<double>(Clock::UtcSeconds() % 86400));
  game.Run(1.5);
  EXPECT_EQ(TimeLeft(), "59s");
  game.Run(60);
  EXPECT_TRUE(IsWaiting());
  // The new day's gift is left lying for five days, and taking it still brings 20 gems, not 20 for
  // each day.
  game.Pass(5 * 86400);
  game.Run(1);
  Take();
  EXPECT_EQ(game.Player().Gem, 40) << "missed days are gone";
  EXPECT_FALSE(IsWaiting());
}

TEST_F(DailyGift, WaitsForTheTime) {
  // Set before the restart, so that the new run begins without knowing the time.
  game.knowsTime = false;
  game.Restart();
  OpenScreens();
  Layers().ShowShopLayer();
  EXPECT_FALSE(IsWaiting());
  EXPECT_EQ(TimeLeft(), "Checking...");
  game.Phone().isOnline = false;
  game.Run(1.1);
  EXPECT_EQ(TimeLeft(), "No internet connection.");
}
