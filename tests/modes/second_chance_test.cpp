// What lets a player go on in a hunt that would be over, as he sees and touches it.
#include <gmock/gmock.h>

#include "modes/essence_hunt/essence_hunt_mode.h"
#include "modes/game_mode_manager.h"
#include "player/auto_play/auto_play_manager.h"
#include "services/adverts/ad_manager.h"
#include "tests/modes/mode_visit.h"
#include "tests/support/test_services.h"

using namespace game;
using enum EssenceHuntState;
using enum AdvertManner;

namespace {

// Tests the offers at the end of a hunt with adverts that can fail, come late or be closed early.
// The services are a base of their own, listed before ModeVisit, so they exist before the game
// starts and outlast it. Begin() and RunOutOfTime() lead to the question, and Watch() takes an
// offer under a chosen manner of advert and clears up after it. The tests then compare the state
// of the hunt with what the player was promised.
struct WithAdverts {
  TestServices services;
};

struct SecondChances : WithAdverts, ModeVisit {
  SecondChances()
      : ModeVisit([this](PlayerData& player) {
          // Set before the game has settled, so that adverts can be loaded from the start. The 20
          // gems are too few for a revival.
          game.Phone().isOnline = true;
          player.Gem = 20;
        }) {
    game.Run(5);
  }
  static EssenceHuntMode& Hunt() { return *EssenceHuntMode::Instance(); }
  static bool IsAsked() { return Hunt().CurrentState() == WaitingForPlayerDecision; }
  static int Gems() { return DataManager::PlayerData->Gem; }
  static bool IsOpen(LayerType screen) { return LayerManager::Instance()->IsLayerActive(screen); }

  bool Begin() {
    return GameModeManager::Instance()->EnterMode(GameModeType::EssenceHunt, GameDifficulty::Normal) &&
           game.RunUntil([] { return GameMode::IsInGameMode() && Hunt().CurrentState() == InProgress; }, 30);
  }
  bool RunOutOfTime() {
    RunningGame::Hero().Health->IsImmortal = true;
    return game.RunUntil(&IsAsked, 400);
  }
  // Stays until the reward is earned, or closes it at once.
  void Watch(AdvertManner manner, std::string_view button, double seconds = 6) {
    // An advert has to be ready first, or the touch would test a missing one instead of the chosen
    // manner.
    ASSERT_TRUE(game.RunUntil([] { return AdmobManager::Instance().IsRewardedVideoLoaded(); }, 60));
    services.Adverts().manner = manner;
    Touch(button);
    // With some manners no card ever appears, so its absence is no failure here.
    if (game.RunUntil([this] { return services.Adverts().Card() != nullptr; }, 14)) {
      game.Run(seconds);
      Tap(services.Adverts().Card()->FindChild("Area/Cross"));
    }
    game.Run(12);
    services.Adverts().manner = Fine;
    // The message about a failed advert would cover the button for the next attempt.
    if (IsOpen(LayerType::Feedback)) LayerManager::Instance()->HideLayer(LayerType::Feedback);
  }
};

}  // namespace

TEST_F(SecondChances, AnAdvertThatWasNotSeenToItsEndChangesNothing) {
  constexpr auto ForAdvert = "HuntEnd/MoreTime/Offers/ForAdvert/Pay";
  ASSERT_TRUE(Begin() && RunOutOfTime());
  Watch(Fine, ForAdvert, 1);
  EXPECT_TRUE(IsAsked()) << "closed early";
  // The same offer is taken again each time, so a failed advert must not use it up.
  for (const AdvertManner manner : {NeverShows, Lost, Unrewarded}) {
    Watch(manner, ForAdvert);
    EXPECT_TRUE(IsAsked()) << NameOf(manner);
  }
  Watch(Late, ForAdvert);
  EXPECT_EQ(Hunt().CurrentState(), InProgress);
  // The late reward adds 30 seconds, and Watch() lets 12 of them pass after closing the card.
  EXPECT_NEAR(Hunt().TimeRemaining(), 30 - 12, 1);
}

TEST_F(SecondChances, AnAdvertThatComesAfterHeHasLeftBringsNobodyBack) {
  ASSERT_TRUE(Begin());
  FallBefore("HuntEnd/Revival");
  ASSERT_TRUE(game.RunUntil([] { return AdmobManager::Instance().IsRewardedVideoLoaded(); }, 60));
  services.Adverts().manner = Late;
  Touch("HuntEnd/Revival/Offers/ForAdvert/Pay");
  ASSERT_TRUE(game.RunUntil([] { return IsOpen(LayerType::Feedback); }, 11)) << "the game has given it up";
  LayerManager::Instance()->HideLayer(LayerType::Feedback);
  // He leaves while the advert is still on its way. It appears afterwards and is even seen to its
  // end, but its reward must not revive a finished hunt.
  Tap(Part("HuntEnd/Revival/Leave"));
  game.Frame();
  EXPECT_EQ(Hunt().CurrentState(), Finished);
  ASSERT_TRUE(game.RunUntil([this] { return services.Adverts().Card() != nullptr; }, 14));
  game.Run(6);
  Tap(services.Adverts().Card()->FindChild("Area/Cross"));
  game.Run(2);
  EXPECT_EQ(Hunt().CurrentState(), Finished);
  Touch("HuntEnd/Result/Ways/Leave");
  EXPECT_FALSE(GameMode::IsInGameMode());
}

TEST_F(SecondChances, WhoLacksGemsIsToldWhereTheyAreAndAskedStill) {
  constexpr auto ForGems = "HuntEnd/Revival/Offers/ForGems/Pay";
  ASSERT_TRUE(Begin());
  // Started before the fall, to see below that the revival lets it continue.
  AutoPlayManager::Instance()->StartAutoPlay(false);
  FallBefore("HuntEnd/Revival");
  Touch(ForGems);
  EXPECT_TRUE(IsOpen(LayerType::ResourceSource));
  game.Run(2);
  LayerManager::Instance()->HideLayer(LayerType::ResourceSource);
  EXPECT_TRUE(IsAsked() && Gems() == 20);
  DataManager::PlayerData->Gem = 60;
  Touch(ForGems);
  // The revival costs 50, so 10 of the 60 gems remain. The earlier touch with 20 took nothing.
  EXPECT_EQ(Gems(), 10);
  EXPECT_EQ(Hunt().CurrentState(), InProgress);
  EXPECT_FALSE(IsOpen(LayerType::Topbar)) << "nobody shops while he fights";
  const Vector3 place = RunningGame::Hero().Position();
  EXPECT_TRUE(game.RunUntil([&] { return Distance(RunningGame::Hero().Position(), place) > 1; }, 20))
      << "auto play goes on";
  // Being refused for lack of gems didn't count as a revival, but the paid one did, so now the
  // result follows at once.
  FallBefore("HuntEnd/Result");
}
