// A whole run of the survival mode as a player sees it: from the list of modes into the hall, until he falls, and back.
#include <gmock/gmock.h>

#include "config/config_holder.h"
#include "modes/survival/survival_mode.h"
#include "player/auto_play/auto_play_manager.h"
#include "player/auto_play/player_idle_farm_controller.h"
#include "player/camera/gameplay_camera.h"
#include "player/health/player_health.h"
#include "playerdata/data_manager_progress.h"
#include "progression/tutorials/tutorial_manager.h"
#include "screens/popups/ui_auto_trigger_manager.h"
#include "tests/modes/mode_visit.h"

using namespace game;

namespace {

// Unlike the tests of the rules, these enter by the button in the list of modes. A test opens that
// list before its first Enter; after a visit the button can be pressed again without opening it
// anew.
struct SurvivalVisit : ModeVisit {
  SurvivalVisit() : ModeVisit([](PlayerData& player) { player.MapStage = 1; }) { game.Run(5); }

  static SurvivalMode& Survival() { return *SurvivalMode::Instance(); }
  // The default for place is worked out where Enter is called, so it stands for the line in the
  // test and not for the one in here. The second at the start gives the screen time to settle
  // before the tap.
  bool Enter(Finger::Place place = Finger::Place::current()) {
    game.Run(1);
    Tap(LayerManager::Instance()->GetLayer(LayerType::GameMode)->Owner().FindChild("Panel/Survive"), place);
    return game.RunUntil([] { return GameMode::IsInGameMode(); }, 20);
  }
};

}  // namespace

TEST_F(SurvivalVisit, FromTheListOfModesUntilHeFallsAndBack) {
  DataManager::RegisterBossKilled(Config().GetIdBossUnlockPet());
  LayerManager::Instance()->ShowGameModeLayer();
  game.Keep("01 modes", 1);
  ASSERT_TRUE(Enter());
  game.Keep("02 hall", 0.5);
  ASSERT_TRUE(game.RunUntil([] { return Survival().CurrentState() == SurvivalState::Active; }, 5));
  game.Keep("03 start", 0.5);
  // Protected from here until something has been found, or he might fall before there is anything
  // to show at the end.
  RunningGame::Hero().Health->BeginInvincibility();
  for (int i = 0; i < 10; ++i) game.Keep(Format("04 run {0}", i), 5);
  ASSERT_TRUE(FightUntil([] { return !Survival().AccumulatedRewards().empty(); }));
  game.Keep("05 found", 0.5);
  // The blow comes without a source and would do nothing while he is invincible.
  RunningGame::Hero().Health->EndInvincibility();
  RunningGame::Hero().Health->ObjectTakeDamage(1e9f, Ref<IDamageSource>());
  ASSERT_TRUE(game.RunUntil([] { return Survival().CurrentState() == SurvivalState::GameOver; }, 1));
  game.Keep("06 end begins", 0.4);
  game.Keep("07 end", 2);
  Touch("SurvivalHud/Result/Out");
  EXPECT_FALSE(GameMode::IsInGameMode());
  game.Keep("08 back", 2);
  ASSERT_TRUE(Enter());
  // Leaving in the middle of a run asks for confirmation first; AsOftenAsHeLikes answers it.
  Touch("SurvivalHud/Leave");
  game.Keep("09 leave", 1);
}

// He would sleep on, since enemies leave sleepers alone.
TEST_F(SurvivalVisit, WhoPlaysByHimselfRestsAfterwardsWithoutFallingAsleep) {
  AutoPlayManager::Instance()->StartAutoPlay(false);
  LayerManager::Instance()->ShowGameModeLayer();
  ASSERT_TRUE(Enter());
  Survival().RequestExitAndClaimRewards();
  PlayerInstance& hero = RunningGame::Hero();
  // Leaves him a fifth of his health, so he has a reason to rest. Twenty seconds later he must be
  // farming again.
  hero.Health->ObjectTakeDamage(0.8f * hero.Health->GetCurrentHealth(), nullptr);
  game.Run(20);
  EXPECT_TRUE(hero.IdleFarmController->IsFarming());
}

// Opens as soon as he sees the world.
struct Question final : ITriggerAction {
  std::string Name() const override { return "question"; }
  int Priority() const override { return 1; }
  // It is ready at any time, so if it does not open, it is the manager that holds it back.
  bool CanTrigger() override { return true; }
  void Execute() override { LayerManager::Instance()->ShowRatingLayer(); }
};

// A question, an opened gate and a tutorial are all made due while the list still covers the
// world. None may show in the hall, and the question and the look at something other than the hero
// must come once he is back.
TEST_F(SurvivalVisit, WhatWaitsToBeSeenWaitsForHisReturn) {
  const auto layers = LayerManager::Instance();
  const auto isAsked = [&] { return layers->IsLayerActive(LayerType::Rating); };
  const auto looksAtHero = [] {
    return Distance(GameplayCamera::Instance()->target->Position(), RunningGame::Hero().Position()) < 3;
  };
  const auto popups = UIAutoTriggerManager::Instance();
  layers->ShowGameModeLayer();
  popups->RegisterTrigger(std::make_shared<Question>());
  popups->CheckAndTriggerAll();
  GameEvents::OnBiomeUnlocked(1);  // behind the screen a boss has fallen: a gate opens, and so does the arena
  // Without its last entry the progress has a tutorial open again, which the check below may then
  // start.
  DataManager::PlayerData->TutorialProgresses.pop_back();
  DataManager::RegisterBossKilled(Config().GetIdBossUnlockArena());
  TutorialManager::Instance()->CheckTutorialTriggerState();
  ASSERT_TRUE(Enter()) << "the first time, when the hall takes a moment";
  game.Run(1);
  EXPECT_FALSE(isAsked());
  EXPECT_FALSE(TutorialManager::Instance()->IsTutorialActive());
  // The camera has not been taken away from him to show what was opened.
  EXPECT_TRUE(looksAtHero());
  GameModeManager::Instance()->ExitCurrentMode();
  // The list is open again after the visit and has to go, since what waits needs a free view of
  // the world.
  layers->HideLayer(LayerType::GameMode);
  game.Run(1);
  EXPECT_TRUE(isAsked());
  EXPECT_FALSE(looksAtHero());
}

// Between the tap and the opened hall there is a gap in which he still stands in the world. A page
// opened then would lie above the fight, so its buttons must be out of reach.
TEST_F(SurvivalVisit, NothingCanBeOpenedOnTheWayThatWouldCoverTheFight) {
  const auto layers = LayerManager::Instance();
  layers->ShowGameModeLayer();
  game.Run(1);
  Tap(layers->GetLayer(LayerType::GameMode)->Owner().FindChild("Panel/Survive"));
  // If the hall were open at once, there would be no gap to look into and the next check would say
  // nothing.
  ASSERT_FALSE(GameMode::IsInGameMode()) << "the first time, when the hall takes a moment";
  game.Frame();
  // The answer is the reason why a finger cannot reach it, and empty if it can.
  EXPECT_NE(Finger::WhyOutOfReach(Part("Area/Profile")), "");
  ASSERT_TRUE(game.RunUntil([] { return GameMode::IsInGameMode(); }, 20));
  game.Run(1);
  EXPECT_EQ(Finger::WhyOutOfReach(Part("SurvivalHud/Leave")), "");
}

// Goes the long way: from the pets to the page that sells their stones, from there by its link to
// the list of modes, and into the hall. Of all these pages only the HUD may be left.
TEST_F(SurvivalVisit, ThePagesThatLedHimThereDontCoverTheFight) {
  const auto layers = LayerManager::Instance();
  DataManager::RegisterBossKilled(Config().GetIdBossUnlockPet());
  layers->ShowPetLayer();
  layers->ShowBuyTicketLayer(RewardType::PetStone);
  game.Run(1);
  Tap(layers->GetLayer(LayerType::ResourceSource)->Owner().FindChild("Panel/Source/Go"));
  ASSERT_TRUE(Enter());
  game.Run(1);
  EXPECT_THAT(layers->GetActiveLayers(), testing::ElementsAre(LayerType::HUD));
  EXPECT_EQ(Finger::WhyOutOfReach(Part("SurvivalHud/Leave")), "");
}

TEST_F(SurvivalVisit, AsOftenAsHeLikes) {
  const Vector3 home = RunningGame::Hero().Position();
  LayerManager::Instance()->ShowGameModeLayer();
  // Counted before the first visit, so a single enemy left behind by any of the ten would show.
  const size_t enemies = EnemyRegistry::AllEnemies().size();
  for (int visit = 0; visit < 10; ++visit) {
    SCOPED_TRACE(visit);
    ASSERT_TRUE(Enter());
    RunningGame::Hero().Health->BeginInvincibility();
    // Long enough for the start and several batches, so there is somebody to clear away.
    game.Run(15);
    Touch("SurvivalHud/Leave");
    game.Run(1);
    Tap(LayerManager::Instance()->GetLayer(LayerType::Confirmation)->Owner().FindChild("Panel/Buttons/Yes"));
    game.Run(1);
    ASSERT_FALSE(GameMode::IsInGameMode());
    // He is put back to where he stood, not just somewhere in the world.
    EXPECT_LT(Distance(RunningGame::Hero().Position(), home), 0.1f);
    EXPECT_EQ(EnemyRegistry::AllEnemies().size(), enemies) << "nobody follows him";
  }
}
