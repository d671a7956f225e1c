// A visit to the tower, from the lobby's call to the way home.
//   PICTURES=/tmp build/test_modes --gtest_filter=TowerRun.*      leaves pictures of a floor
#include <gtest/gtest.h>
#include <malloc.h>

#include "modes/game_mode_manager.h"
#include "modes/tower/tower_climbing_mode.h"
#include "modes/tower/tower_climbing_spawner.h"
#include "player/auto_play/auto_play_manager.h"
#include "player/health/player_health.h"
#include "playerdata/modes/data_manager_tower.h"
#include "playerdata/wallet/data_manager_tickets.h"
#include "tests/support/finger.h"
#include "tests/support/play_test.h"
#include "ui/layer_manager.h"

using namespace game;
using enum TowerClimbingState;

namespace {

struct TowerRun : PlayTest {
  TowerRun() {
    game.PlayAs(1, [](PlayerData& player) {
      player.MapStage = 3;
      for (auto& stat : player.PlayerStats)  // the tower is nothing for beginners
        if (stat->StatType == StatType::MaxHealth || stat->StatType >= StatType::StrikeAttack) stat->Value *= 300;
    });
    DataManager::AddTowerTickets(5);
    game.Run(3);
  }

  static GameModeManager& Modes() { return *GameModeManager::Instance(); }
  static TowerClimbingMode& Tower() { return *TowerClimbingMode::Instance(); }
  static PlayerInstance& Hero() { return RunningGame::Hero(); }
  bool Enter() {
    return Modes().EnterMode(GameModeType::TowerClimbing, {}, [] { DataManager::ConsumeTowerTicket(1); }) &&
           game.RunUntil([] { return GameMode::IsInGameMode(); }, 20);
  }
  bool Reach(TowerClimbingState state, double seconds) {
    return game.RunUntil([state] { return Tower().CurrentState() == state; }, seconds);
  }
  static bool IsInHall() {
    constexpr float WidthOfWorld = 1000;
    return Hero().Position().Length() > WidthOfWorld || Hero().Position().y > 200;
  }
};

}  // namespace

TEST_F(TowerRun, AHeroWhoPlaysByHimselfWinsAFloor) {
  const Vector3 home = Hero().Position();
  const int tickets = DataManager::GetTowerTickets();
  ASSERT_TRUE(Enter());
  EXPECT_EQ(DataManager::GetTowerTickets(), tickets - 1);
  game.Phone().isOnline = true;
  game.Run(1);
  Tap(LayerManager::Instance()->GetLayer(LayerType::HUD)->Owner().FindChild("TowerHud/AutoPlay/Button"));
  game.Run(1);
  Tap(LayerManager::Instance()->GetLayer(LayerType::AutoPlay)->Owner().FindChild("Panel/Start"));
  ASSERT_TRUE(AutoPlayManager::Instance()->IsAutoPlaying());
  ASSERT_TRUE(Reach(WaveInProgress, 20));
  game.Keep("a wave", 4);
  ASSERT_TRUE(Reach(Victory, 120)) << "still in state " << static_cast<int>(Tower().CurrentState()) << " with "
                                   << Tower().Spawner()->AliveEnemyCount() << " enemies";
  EXPECT_FALSE(LayerManager::Instance()->IsLayerActive(LayerType::AutoPlay)) << "it would cover what he has won";
  game.Keep("victory", 0.5);
  EXPECT_EQ(DataManager::GetTowerCurrentFloor(), 2);
  EXPECT_EQ(DataManager::GetTowerMaxRealFloorPlayed(), 1);
  AutoPlayManager::Instance()->StopAutoPlay("manual_stop");
  Tower().RequestExitAndClaimRewards();
  EXPECT_FALSE(GameMode::IsInGameMode());
  EXPECT_LT(Distance(Hero().Position(), home), 0.1f);
}

TEST_F(TowerRun, WhoeverHasJustDiedArrivesAliveAndStays) {
  Hero().Health->ObjectTakeDamage(1e9f, nullptr);
  ASSERT_TRUE(Enter());
  game.Run(5);  // the world would have brought him back by now
  EXPECT_TRUE(IsInHall());
  EXPECT_TRUE(Hero().IsActive());
  EXPECT_FALSE(LayerManager::Instance()->IsLayerActive(LayerType::Revive));
  Hero().Health->ObjectTakeDamage(1, nullptr);
  EXPECT_FALSE(Hero().Health->GetHealthPercentage() == 1) << "he can be hurt";
}

TEST_F(TowerRun, WhoeverLosesComesHomeWhole) {
  const Vector3 home = Hero().Position();
  ASSERT_TRUE(Enter());
  ASSERT_TRUE(Reach(WaveInProgress, 20));
  Hero().Health->ObjectTakeDamage(1e9f, nullptr);
  game.Run(5);
  EXPECT_EQ(Tower().CurrentState(), GameOver);
  EXPECT_TRUE(IsInHall()) << "he is asked first";
  Tower().TrackingStageEndLose();
  Tower().RequestExitAndClaimRewards();
  game.Run(5);
  EXPECT_LT(Distance(Hero().Position(), home), 0.1f);
  EXPECT_TRUE(Hero().IsActive());
  EXPECT_EQ(Hero().Health->GetHealthPercentage(), 1);
  EXPECT_EQ(DataManager::PlayerData->TowerLossCount, 1);
}

TEST_F(TowerRun, AKilledAppCostsTheFloorAndNothingElse) {
  ASSERT_TRUE(Enter());
  ASSERT_TRUE(Reach(WaveInProgress, 20));
  game.Run(3);
  const int tickets = DataManager::GetTowerTickets();
  game.Kill();
  game.Start();
  game.EnterWorld();
  EXPECT_FALSE(GameMode::IsInGameMode());
  EXPECT_FALSE(IsInHall());
  EXPECT_EQ(DataManager::GetTowerTickets(), tickets);
  EXPECT_EQ(DataManager::GetTowerCurrentFloor(), 1);
  ASSERT_TRUE(Enter());
}

TEST_F(TowerRun, ManyVisitsCostNoMemory) {
  const auto megabytes = [] { return static_cast<double>(mallinfo2().uordblks + mallinfo2().hblkhd) / 1e6; };
  double before = 0;
  for (int visit = 0; visit < 25; ++visit) {
    if (visit == 5) before = megabytes();
    ASSERT_TRUE(Enter());
    ASSERT_TRUE(Reach(WaveInProgress, 20));
    game.Run(1);
    Tower().AbandonAndExit();
    game.Run(1);
  }
  EXPECT_LT(megabytes() - before, 0.1);
}
