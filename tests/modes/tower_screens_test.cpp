// What the player sees and touches in the tower. Nobody fights here: its waves are empty, and are won at once.
#include <gmock/gmock.h>

#include <atomic>
#include <set>

#include "core/game_events.h"
#include "engine/base/time.h"
#include "modes/game_mode_manager.h"
#include "modes/tower/tower_climbing_mode.h"
#include "playerdata/modes/data_manager_tower.h"
#include "playerdata/wallet/data_manager_currencies.h"
#include "playerdata/wallet/data_manager_tickets.h"
#include "services/adverts/ad_manager.h"
#include "tests/screens/screen_game.h"
#include "tests/support/made_object.h"
#include "tests/support/test_services.h"

using namespace game;
using enum TowerClimbingState;

namespace {

// Checks the tower's screens against the mode's state: what is shown, what a touch does, and what
// is paid. The fixture enters the tower at once, and its empty waves carry a run from start to
// victory by time alone. Defeats are made by raising OnPlayerDied, without harming the hero. The
// tests then touch buttons by their path in a layer and compare gems, tickets and open layers. The
// second fixture adds adverts whose behaviour can be chosen, for the buttons that pay by advert.
constexpr auto Hud = LayerType::HUD, Lobby = LayerType::TowerClimbingMode, Question = LayerType::Confirmation;

// Floor 1 pays 12 gems and 5 more for an advert; floor 2 pays 100 and has no advert reward. A
// revival costs 10 gems. The sums in the tests are built from these.
struct TowerScreens : ScreenGame {
  TowerScreens()
      : ScreenGame(R"({"TowerClimbingConfig": {
    "StartDelay": 1, "FloorTransitionDelay": 3, "WaveTransitionDelay": 2, "TicketConfig": {"GemCostPerRevive": 10},
    "Floors": [
      {"FloorNumber": 1, "Waves": [{}], "Rewards": [{"RewardType": "Gem", "Quantity": 12}],
       "AdsRewards": [{"RewardType": "Gem", "Quantity": 5}]},
      {"FloorNumber": 2, "Waves": [{}], "Rewards": [{"RewardType": "Gem", "Quantity": 100}]}]}})") {
    Begin();
  }
  // Kept apart from the constructor because ASSERT returns from its function, which a constructor
  // doesn't allow, and because a restarted game has to go through it again.
  void Begin() {
    OpenScreens();
    MakeObject(R"({"components": {"GameModeManager": {
      "modeSceneMapping": [{"ModeType": "TowerClimbing", "SceneName": "Mode_Tower"}]}}})");
    GameModeManager::Instance()->EnterMode(GameModeType::TowerClimbing);
    ASSERT_TRUE(game.RunUntil([] { return GameMode::IsInGameMode(); }, 10));
  }
  static TowerClimbingMode& Tower() { return *TowerClimbingMode::Instance(); }
  bool RunUntil(TowerClimbingState state) {
    return game.RunUntil([&] { return Tower().CurrentState() == state; }, 20);
  }
  int Gems() { return static_cast<int>(game.Player().Gem); }
  static bool IsWon() { return IsShown(Hud, "TowerEnd/Victory"); }
  static bool IsLost() { return IsShown(Hud, "TowerEnd/Defeat"); }
};

}  // namespace

// The device gives up at one change of its files after the other: whatever was stored by then belongs together.
TEST_F(TowerScreens, AFloorIsPaidInTheSaveThatHasItCleared) {
  std::set<std::string> stored;
  // Each round lets one more change through before the device fails, until a round gets as far as
  // storing the ticket for floor 2. The limit of 60 ends the search if that never happens.
  for (int lastChange = 0; !stored.contains("floor 2: 12 gems, 4 tickets"); ++lastChange) {
    ASSERT_LT(lastChange, 60);
    game.Player().Gem = 0;
    DataManager::SetTowerCurrentFloor(1);
    DataManager::SetTowerMaxRealFloorPlayed(0);
    DataManager::SetTowerTickets(5);
    // Lets the values set above be stored before the changes are counted; the delays keep the
    // victory further off than this second.
    game.Run(1);
    const auto changes = std::make_shared<std::atomic<int>>(0);
    // The counter is shared because the disk keeps this function beyond the round's own scope.
    game.Disk().onChange = [=](std::string_view, const std::string&) {
      if (++*changes > lastChange) throw std::runtime_error("the device is off");
    };
    ASSERT_TRUE(RunUntil(Victory));
    EXPECT_EQ(Gems(), 12) << "before anything appears";
    game.Run(1);
    Tower().ContinueToNextFloor();
    game.Run(1);
    game.Restart(PlayerGame::Ending::Killed);
    // The device works again for the restarted game, and the write errors provoked here are
    // dropped.
    game.Disk().onChange = {};
    game.TakeProblems();
    stored.insert(Format("floor {0}: {1} gems, {2} tickets", DataManager::GetTowerCurrentFloor(), Gems(),
                         DataManager::GetTowerTickets()));
    Begin();
  }
  // The set is sorted, hence this order. Gems and floor change together: floor 1 with 12 gems, or
  // floor 2 with none, would be a torn save. The ticket for the next floor may follow later.
  EXPECT_THAT(stored, testing::ElementsAre("floor 1: 0 gems, 5 tickets", "floor 2: 12 gems, 4 tickets",
                                           "floor 2: 12 gems, 5 tickets"));
}

TEST_F(TowerScreens, ATicketLeadsOnAndAnAdvertPaysOnceAndLeadsOut) {
  DataManager::SetTowerTickets(1);
  game.Player().SkipAdsTicketCount = 5;
  const int gems = Gems();
  ASSERT_TRUE(RunUntil(Victory));
  EXPECT_EQ(TextAt(Hud, "TowerEnd/Victory/Ways/Next/Label"), "Floor 2");
  // Gives the buttons time to fade in; before that they don't react.
  game.Run(1.3);
  // Late news after the victory: a death and a second victory. Neither may show the defeat or pay
  // again, as the sum of 12 + 100 below confirms.
  Tower().OnPlayerDied();
  Tower().OnVictory();
  EXPECT_TRUE(IsWon() && !IsLost()) << "what was won stays won";
  Touch(Hud, "TowerEnd/Victory/Ways/Next");
  EXPECT_FALSE(IsWon());
  EXPECT_EQ(DataManager::GetTowerTickets(), 0);

  ASSERT_TRUE(RunUntil(Victory));
  EXPECT_EQ(Gems(), gems + 112);
  EXPECT_FALSE(IsShown(Hud, "TowerEnd/Victory/Panel/Bonus/Watch")) << "this floor has nothing for an advert";
  game.Run(1.3);
  Touch(Hud, "TowerEnd/Victory/Ways/Next");
  EXPECT_TRUE(IsWon() && IsOpen(LayerType::BuyTicket)) << "no ticket: he can get one, and go on";
  Touch(LayerType::BuyTicket, "Panel/CloseButton");
  DataManager::AddTowerTickets(1);
  EXPECT_EQ(TextAt(Hud, "TowerEnd/Victory/Ways/Tickets/Label"), Format("1/{0}", DataManager::GetDailyTowerTicketMax()));
  // Sends him back to floor 1, the only one with something for an advert.
  DataManager::SetTowerCurrentFloor(1);
  DataManager::SetTowerMaxRealFloorPlayed(0);
  Touch(Hud, "TowerEnd/Victory/Ways/Next");

  ASSERT_TRUE(RunUntil(Victory));
  game.Run(1.3);
  // A skip ticket takes the place of the advert, so the count goes from 5 to 4 and the 5 gems come
  // at once.
  Touch(Hud, "TowerEnd/Victory/Panel/Bonus/Watch");
  EXPECT_EQ(Gems(), gems + 112 + 12 + 5);
  EXPECT_EQ(game.Player().SkipAdsTicketCount, 4);
  EXPECT_TRUE(!GameMode::IsInGameMode() && IsOpen(Lobby));
}

TEST_F(TowerScreens, ANewDayBringsTicketsToWhoHasJustWon) {
  const int most = DataManager::GetDailyTowerTicketMax();
  ASSERT_GT(most, 0);
  DataManager::SetTowerTickets(0);
  ASSERT_TRUE(RunUntil(Victory));
  game.Pass(86'400);
  // The open screen has to renew its label when the server's time arrives, without being shown
  // again.
  GameEvents::OnServerTimeSynced(Clock::UtcSeconds());
  EXPECT_EQ(TextAt(Hud, "TowerEnd/Victory/Ways/Tickets/Label"), Format("{0}/{0}", most));
}

TEST_F(TowerScreens, AFloorHasOneRevival) {
  ASSERT_TRUE(RunUntil(WaveTransition));
  // Less than the price of 10, so the touch must open the way to more gems and take nothing.
  game.Player().Gem = 3;
  Tower().OnPlayerDied();
  EXPECT_TRUE(IsLost());
  game.Run(1);
  Touch(Hud, "TowerEnd/Defeat/Offers/ForGems/Pay");
  EXPECT_TRUE(IsOpen(LayerType::ResourceSource)) << "seven gems are missing";
  EXPECT_TRUE(IsLost());
  EXPECT_EQ(Gems(), 3);
  Touch(LayerType::ResourceSource, "Panel/CloseButton");
  game.Player().Gem = 23;
  Touch(Hud, "TowerEnd/Defeat/Offers/ForGems/Pay");
  EXPECT_EQ(Gems(), 13);
  EXPECT_FALSE(IsLost());
  EXPECT_EQ(Tower().CurrentState(), WaveTransition);
  EXPECT_FALSE(IsOpen(LayerType::Topbar)) << "from there he would get into the shop, with his enemies around him";

  // The second death on the same floor: no offers any more, only the way out, and the 13 gems
  // stay.
  Tower().OnPlayerDied();
  game.Run(1);
  EXPECT_TRUE(IsLost() && !IsShown(Hud, "TowerEnd/Defeat/Offers"));
  Touch(Hud, "TowerEnd/Defeat/Leave");
  EXPECT_TRUE(!GameMode::IsInGameMode() && !IsLost() && IsOpen(Lobby) && IsOpen(LayerType::Topbar));
  EXPECT_EQ(Gems(), 13);
}

TEST_F(TowerScreens, TheWayOutAsksAndTheQuestionGoesWithTheRun) {
  ASSERT_TRUE(RunUntil(WaveTransition));
  EXPECT_FALSE(IsShown(Hud, "Area"));
  // An empty answer means that nothing covers the joystick or blocks it.
  EXPECT_EQ(Finger::WhyOutOfReach(Part(Hud, "Joystick")), "") << "he can still walk";

  Layers().GoBack();
  game.Frame();
  EXPECT_TRUE(IsOpen(Question));
  Tower().OnPlayerDied();
  EXPECT_FALSE(IsOpen(Question)) << "there is nothing left to give up";
  // Long enough for a belated answer to the closed question to end the run, which must not happen.
  game.Run(3);
  EXPECT_TRUE(GameMode::IsInGameMode());
  Tower().ReviveAndContinue(1);

  Tap(Part(Hud, "TowerHud/Leave"));
  EXPECT_TRUE(IsOpen(Question));
  game.Run(0.5);
  // Going back while the question is open means no: it closes and the run continues.
  Layers().GoBack();
  game.Frame();
  EXPECT_FALSE(IsOpen(Question));
  EXPECT_TRUE(GameMode::IsInGameMode()) << "he stays";
}

TEST_F(TowerScreens, WhoGivesUpIsBackWhereTheRegularHudIs) {
  ASSERT_TRUE(RunUntil(FloorTransition));
  Touch(Hud, "TowerHud/Leave");
  Touch(Question, "Panel/Buttons/Yes");
  game.Frame();
  EXPECT_FALSE(GameMode::IsInGameMode());
  EXPECT_TRUE(IsShown(Hud, "Area") && !IsShown(Hud, "TowerHud/Leave"));
}

TEST_F(TowerScreens, AnEndAppearsOnRealTime) {
  ASSERT_TRUE(RunUntil(WaveTransition));
  // Game time stands still, so only an animation that runs on real time can get any further.
  Time::SetScale(0);
  Tower().OnPlayerDied();
  const auto alpha = [](std::string_view part) { return Part(Hud, part)->Get<CanvasGroup>()->Alpha(); };
  // The parts appear in turn: at 0.35 s the news is half-way in, while the offers haven't begun
  // and the button can't be pressed yet.
  game.Run(0.35);
  EXPECT_GT(alpha("TowerEnd/Defeat/News"), 0);
  EXPECT_LT(alpha("TowerEnd/Defeat/News"), 1);
  EXPECT_EQ(alpha("TowerEnd/Defeat/Offers"), 0);
  EXPECT_FALSE(Part(Hud, "TowerEnd/Defeat/Leave")->Get<CanvasGroup>()->IsInteractable());
  game.Run(1.5);
  EXPECT_EQ(alpha("TowerEnd/Defeat/Offers"), 1);
  EXPECT_TRUE(Part(Hud, "TowerEnd/Defeat/Leave")->Get<CanvasGroup>()->IsInteractable());
  // The scale is shared by the whole process and would stay at 0 for the tests that follow.
  Time::SetScale(1);
}

// ---- adverts that misbehave ----

namespace {

struct AdvertsInTheTower : TowerScreens {
  // Touches it, and stays until the end.
  void Watch(AdvertManner manner, std::string_view button) {
    ASSERT_TRUE(game.RunUntil([] { return AdmobManager::Instance().IsRewardedVideoLoaded(); }, 30));
    adverts.manner = manner;
    Touch(Hud, button);
    // Not every manner brings up a card. Where one appears, it is watched for 6 s and closed by
    // its cross.
    if (game.RunUntil([this] { return adverts.Card() != nullptr; }, 1)) {
      game.Run(6);
      Tap(adverts.Card()->FindChild("Area/Cross"));
    }
    // Leaves room for answers that come late, or not at all, before the result is judged.
    game.Run(12);
    adverts.manner = AdvertManner::Fine;
    TakeMessage();
  }
  TestServices services;
  // Refers into `services` and so has to be declared after it.
  TestAdverts& adverts = services.Adverts();
};

}  // namespace

TEST_F(AdvertsInTheTower, PayAFloorsBonusOnceOrLeaveItThere) {
  constexpr auto Bonus = "TowerEnd/Victory/Panel/Bonus/Watch";
  ASSERT_TRUE(RunUntil(Victory));
  // After each failure the victory still stands and the offer can be touched again, with only the
  // floor's 12 gems paid.
  for (const AdvertManner manner : {AdvertManner::NeverShows, AdvertManner::Lost, AdvertManner::Unrewarded}) {
    Watch(manner, Bonus);
    EXPECT_TRUE(IsWon() && Gems() == 12) << NameOf(manner);
  }
  Watch(AdvertManner::RewardsTwice, Bonus);
  // 12 + 5: the second reward for the same advert is ignored, otherwise it would be 22.
  EXPECT_EQ(Gems(), 17);
  EXPECT_FALSE(GameMode::IsInGameMode());
}

TEST_F(AdvertsInTheTower, PayForOneRevival) {
  constexpr auto ForAdvert = "TowerEnd/Defeat/Offers/ForAdvert/Pay";
  ASSERT_TRUE(RunUntil(WaveTransition));
  Tower().OnPlayerDied();
  // A failed advert doesn't use up the floor's one revival; after three of them the fourth still
  // brings him back.
  for (const AdvertManner manner : {AdvertManner::NeverShows, AdvertManner::Lost, AdvertManner::Unrewarded}) {
    Watch(manner, ForAdvert);
    EXPECT_TRUE(IsLost()) << NameOf(manner);
  }
  Watch(AdvertManner::RewardsLast, ForAdvert);
  EXPECT_FALSE(IsLost());
}
