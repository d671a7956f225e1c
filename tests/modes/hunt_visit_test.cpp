// A whole essence hunt as a player sees it: the lobby, packs, chests, the boss, the end, and the way home.
#include <gmock/gmock.h>

#include "enemies/enemy_base.h"
#include "enemies/enemy_registry.h"
#include "engine/screen/text.h"
#include "modes/essence_hunt/essence_hunt_mode.h"
#include "modes/essence_hunt/essence_hunt_spawner.h"
#include "player/health/player_health.h"
#include "playerdata/modes/data_manager_essence_hunt.h"
#include "playerdata/wallet/data_manager_tickets.h"
#include "tests/modes/mode_visit.h"

using namespace game;
using enum EssenceHuntState;

namespace {

// Walks through two hunts by touching the lobby, the HUD and the end screens, keeping a picture at
// each station. The first hunt is fought to its last chest and unlocks the sweep in the lobby. The
// second uses both chances to go on, a revival for gems and more time for an advert, until another
// fall ends it. The gems, advert tickets and hunt tickets for this are granted before the lobby
// opens. The order of steps matters, since each screen is reached from the one before.
struct HuntVisit : ModeVisit {
  HuntVisit()
      : ModeVisit([](PlayerData& player) {
          player.Gem = 500;
          player.SkipAdsTicketCount = 3;
        }) {
    DataManager::AddEssenceHuntTickets(3);
    game.Run(5);
  }

  static EssenceHuntMode& Hunt() { return *EssenceHuntMode::Instance(); }
  static Ref<SceneObject> InLobby(std::string_view path) {
    return LayerManager::Instance()->GetLayer(LayerType::EssenceHuntLayer)->Owner().FindChild(path);
  }
  void TouchInLobby(std::string_view path, Finger::Place place = Finger::Place::current()) {
    game.Run(2);
    Tap(InLobby(path), place);
    game.Frame();
  }
  bool RunUntil(EssenceHuntState state, double seconds = 20) {
    return game.RunUntil([&] { return Hunt().CurrentState() == state; }, seconds);
  }
};

}  // namespace

TEST_F(HuntVisit, FromTheLobbyToTheLastChestAndHome) {
  LayerManager::Instance()->ShowEssenceHuntLayer();
  game.Keep("01 lobby", 1);
  EXPECT_FALSE(InLobby("Panel/Ways/Sweep")->IsActive()) << "nothing was finished yet";
  for (const char* const difficulty : {"02 hard", "03 very hard", "04 nightmare"}) {
    TouchInLobby("Panel/Glade/Harder");
    game.Keep(difficulty, 1);
  }
  // Three steps back undo the three above, so the hunt starts on Normal again.
  for (int i = 0; i < 3; ++i) TouchInLobby("Panel/Glade/Easier");
  TouchInLobby("Panel/Milestones/Chests/Second");
  game.Keep("05 chest", 1);
  TouchInLobby("Panel/Ways/Hunt");
  ASSERT_TRUE(game.RunUntil([] { return GameMode::IsInGameMode(); }, 20));
  game.Keep("06 title", 1);
  game.Keep("07 countdown", 1.7);
  ASSERT_TRUE(RunUntil(InProgress));
  // The fights below last long, and the hero doesn't defend himself.
  RunningGame::Hero().Health->BeginInvincibility();
  game.Keep("08 start", 0.5);
  EXPECT_EQ(Finger::WhyOutOfReach(Part("HuntHud/AutoPlay/Button")), "");
  game.Keep("09 pack", 8);
  // Stops at the first chest, so that the pictures catch its opening in short steps.
  ASSERT_TRUE(FightUntil([] { return Hunt().GetAccumulatedRewards().size() == 1; }));
  for (int i = 0; i < 4; ++i) game.Keep(Format("10 first chest {0}", i), 0.08);
  Touch("HuntHud/Info/Milestone");
  game.Keep("11 next chest", 0.5);
  ASSERT_TRUE(FightUntil([] { return Hunt().CurrentState() == BossFight; }));
  game.Keep("12 boss warning", 0.8);
  game.Keep("13 boss", 6);
  ASSERT_TRUE(FightUntil([] { return Hunt().CurrentState() == Finished; }));
  game.Keep("14 end begins", 0.4);
  game.Keep("15 end", 2);
  const RewardItems earned = Hunt().GetAccumulatedRewards();
  EXPECT_FALSE(earned.empty());
  EXPECT_TRUE(DataManager::IsEssenceHuntDifficultyCompleted(GameDifficulty::Normal));
  Touch("HuntEnd/Result/Ways/Leave");
  EXPECT_FALSE(GameMode::IsInGameMode());
  game.Keep("16 rewards", 2);
  LayerManager::Instance()->HideLayer(LayerType::Reward);
  // The sweep was hidden at the start. It must be there now, because the hunt has just completed
  // this difficulty.
  EXPECT_TRUE(InLobby("Panel/Ways/Sweep")->IsActive());
  game.Keep("17 lobby with sweeps", 3);

  TouchInLobby("Panel/Ways/Hunt");
  ASSERT_TRUE(RunUntil(InProgress));
  // The last hunt ended with its clock partly run down. This one has to show its full three
  // minutes.
  EXPECT_EQ(Part("HuntHud/Info/Time")->Get<Text>()->GetText(), "03:00") << "not that of the last hunt";
  game.Run(5);
  FallBefore("HuntEnd/Revival");
  game.Keep("18 fallen", 2);
  // Pays from the 500 gems of the fixture, and the revival takes effect within the frame that
  // follows the touch.
  Touch("HuntEnd/Revival/Offers/ForGems/Pay");
  EXPECT_EQ(Hunt().CurrentState(), InProgress);
  EXPECT_FALSE(RunningGame::Hero().IsDead());
  // An empty reason means that the button can be touched, so the end screen no longer lies over
  // it.
  EXPECT_EQ(Finger::WhyOutOfReach(Part("HuntHud/AutoPlay/Button")), "");
  game.Keep("19 up again", 0.5);
  RunningGame::Hero().Health->BeginInvincibility();
  // The clock shows three minutes, so 400 seconds are enough for it to run out.
  ASSERT_TRUE(RunUntil(WaitingForPlayerDecision, 400));
  game.Keep("20 time is up", 2);
  Touch("HuntEnd/MoreTime/Offers/ForAdvert/Pay");
  EXPECT_EQ(Hunt().CurrentState(), InProgress);
  // The offer adds 30 seconds, of which the frame after the touch has used a little.
  EXPECT_GT(Hunt().TimeRemaining(), 29);
  game.Keep("21 more time", 0.5);
  // The revival is spent, so this fall leads to the result and not to the offer.
  FallBefore("HuntEnd/Result");
  EXPECT_EQ(Hunt().CurrentState(), Finished);
  game.Keep("22 over", 2);
  Touch("HuntEnd/Result/Ways/Leave");
  // Whether this short hunt earned anything is left open; the reward screen must appear exactly
  // when it did.
  EXPECT_EQ(LayerManager::Instance()->IsLayerActive(LayerType::Reward), !Hunt().GetAccumulatedRewards().empty());
}
