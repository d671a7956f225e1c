// The lobby of the essence hunt, and its sweeps.
#include "playerdata/data_manager_time.h"
#include "playerdata/modes/data_manager_essence_hunt.h"
#include "playerdata/quests/data_manager_quests.h"
#include "playerdata/wallet/data_manager_tickets.h"
#include "tests/screens/screen_game.h"

using namespace game;

namespace {

// Drives the lobby of the essence hunt by touches and reads it back as text. Rules() builds a
// small configuration that the fixture gives to the game before the lobby opens, and State()
// condenses arrows, difficulty and visible chests into one string to compare. The tests page
// through difficulties and chests, sweep a finished difficulty against tickets and a daily limit,
// and try an entry that is refused. Progress and tickets are set through DataManager, so no hunt
// has to be played.
constexpr auto Lobby = LayerType::EssenceHuntLayer;

// Nine chests on the first difficulty, four on the second, and nothing beyond that.
std::string Rules() {
  // Chest i opens at i points, so its label is also its number. The first holds 2.5 gems and the
  // others 1, which lets a sweep show how halves are rounded.
  const auto chests = [](int count) {
    std::string list;
    for (int i = 1; i <= count; ++i)
      list += Format(
          R"({0}{{"Type": "Wood", "ScoreThreshold": {1}, "Rewards": [{{"RewardType": "Gem", "Quantity": {2}}}]}})",
          i > 1 ? ", " : "", i, i == 1 ? 2.5 : 1);
    return list;
  };
  return Format(
      R"({{"EssenceHuntSystemConfig": {{"DifficultyConfigs": [{{"Type": "Normal", "StatsScale": 1.5, "RewardMilestones": [{0}]}},
      {{"Type": "Hard", "StatsScale": 2, "RewardMilestones": [{1}, {{"ScoreThreshold": 99}}]}}]}}}})",
      chests(9), chests(4));
}

struct HuntLobby : ScreenGame {
  HuntLobby() : ScreenGame(Rules()) {
    OpenScreens();
    Layers().ShowEssenceHuntLayer();
  }
  // "<NORMAL> 123>": the ways to other difficulties, and to other chests.
  static std::string State() {
    const auto way = [](const char* path, const char* sign) { return std::string(IsShown(Lobby, path) ? sign : ""); };
    std::string chests;
    for (const char* const place : {"First", "Second", "Third"})
      if (IsShown(Lobby, Format("Panel/Milestones/Chests/{0}", place)))
        chests += TextAt(Lobby, Format("Panel/Milestones/Chests/{0}/Points", place));
    return way("Panel/Glade/Easier", "<") + TextAt(Lobby, "Panel/Glade/Choice/Name") + way("Panel/Glade/Harder", ">") +
           " " + way("Panel/Milestones/Left", "<") + chests + way("Panel/Milestones/Right", ">");
  }
};

}  // namespace

TEST_F(HuntLobby, ShowsEachDifficultyWithItsChests) {
  EXPECT_EQ(State(), "NORMAL> 123>");
  EXPECT_EQ(TextAt(Lobby, "Panel/Glade/Strength/Damage"), "Enemy damage x1.5");
  Touch(Lobby, "Panel/Milestones/Right");
  Touch(Lobby, "Panel/Milestones/Right");
  EXPECT_EQ(State(), "NORMAL> <789");
  Touch(Lobby, "Panel/Glade/Harder");
  // The third page was open before, but four chests fill just two pages, so the strip falls back
  // to the last one.
  EXPECT_EQ(State(), "<HARD> <4") << "one with nothing in it is no chest";
  Touch(Lobby, "Panel/Glade/Harder");
  Touch(Lobby, "Panel/Glade/Harder");
  EXPECT_EQ(State(), "<NIGHTMARE ");
  EXPECT_FALSE(IsShown(Lobby, "Panel/Glade/Strength")) << "nobody has configured it";

  Touch(Lobby, "Panel/Glade/Easier");
  Touch(Lobby, "Panel/Glade/Easier");
  Layers().HideLayer(Lobby);
  Layers().ShowEssenceHuntLayer();
  // Two steps down from Nightmare lead to Hard. The difficulty outlives the closed layer, while
  // the chests start at their first page again.
  EXPECT_EQ(State(), "<HARD> 123>") << "he goes on with what he chose last";
}

TEST_F(HuntLobby, WhatWasFinishedIsSweptForATicketTwiceADay) {
  EXPECT_FALSE(IsShown(Lobby, "Panel/Ways/Sweep"));
  DataManager::MarkEssenceHuntDifficultyCompleted(GameDifficulty::Hard);
  Layers().ShowEssenceHuntLayer();
  EXPECT_FALSE(IsShown(Lobby, "Panel/Ways/Sweep")) << "only that difficulty";
  Touch(Lobby, "Panel/Glade/Harder");
  const int gems = game.Player().Gem;
  DataManager::SetEssenceHuntTickets(1);
  // A sweep that succeeds covers the lobby with its rewards, which must go before the next touch.
  // A refused one opens no such layer, hence the condition.
  const auto sweep = [this] {
    Touch(Lobby, "Panel/Ways/Sweep");
    if (IsOpen(LayerType::Reward)) Layers().HideLayer(LayerType::Reward);
    return TextAt(Lobby, "Panel/Left");
  };
  EXPECT_EQ(sweep(), "Left: 1/2");
  // Each reward is rounded by itself: 2.5 becomes 2, and 2 + 1 + 1 + 1 = 5. Rounding the sum of
  // 5.5 to even would give 6.
  EXPECT_EQ(game.Player().Gem, gems + 5) << "halves go to the even neighbour";
  EXPECT_EQ(sweep(), "Left: 1/2");
  EXPECT_TRUE(IsOpen(LayerType::BuyTicket));
  Layers().HideLayer(LayerType::BuyTicket);
  // With tickets to spare, it is the daily limit that disables the button after the second sweep.
  DataManager::SetEssenceHuntTickets(5);
  EXPECT_EQ(sweep(), "Left: 0/2");
  EXPECT_EQ(game.Player().Gem, gems + 10);
  EXPECT_FALSE(Part(Lobby, "Panel/Ways/Sweep")->Get<Button>()->IsInteractable());

  // The layer isn't shown again after the reset, so the open lobby has to notice the new day by
  // itself.
  game.Pass(86400);
  int64_t now = 0;
  ASSERT_TRUE(DataManager::TryGetCurrentServerEpoch(now));
  DataManager::CheckAndResetDailyWeeklyQuests(now);
  EXPECT_EQ(TextAt(Lobby, "Panel/Left"), "Left: 2/2") << "another day begins while he looks";
  EXPECT_TRUE(Part(Lobby, "Panel/Ways/Sweep")->Get<Button>()->IsInteractable());
}

TEST_F(HuntLobby, ARefusedEntryCostsNoTicket) {
  const int tickets = DataManager::GetEssenceHuntTickets();
  Touch(Lobby, "Panel/Ways/Hunt");  // no hall is known to this game
  EXPECT_NE(TakeMessage(), "");
  EXPECT_EQ(DataManager::GetEssenceHuntTickets(), tickets);
  EXPECT_TRUE(IsOpen(Lobby));
}
