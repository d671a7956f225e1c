// A visit to the tower, from the lobby's call to the way home.
//   PICTURES=/tmp build/test_modes --gtest_filter=TowerRun.*      leaves pictures of a floor
#include <gmock/gmock.h>

#include "enemies/enemy_base.h"
#include "enemies/enemy_registry.h"
#include "engine/space/navigation.h"
#include "modes/game_mode_manager.h"
#include "modes/tower/tower_climbing_mode.h"
#include "modes/tower/tower_climbing_spawner.h"
#include "player/health/player_health.h"
#include "playerdata/modes/data_manager_tower.h"
#include "playerdata/wallet/data_manager_tickets.h"
#include "tests/support/play_test.h"

using namespace game;
using enum TowerClimbingState;

namespace {

struct TowerRun : PlayTest {
  TowerRun() {
    game.PlayAs(1, [](PlayerData& player) {
      player.MapStage = 3;
      for (auto& stat : player.PlayerStats)  // the tower is nothing for beginners
        if (stat->StatType == StatType::MaxHealth || stat->StatType >= StatType::StrikeAttack) stat->Value *= 50;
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
  // He walks up to the nearest enemy, and strikes by himself.
  bool FightUntil(TowerClimbingState state, double seconds) {
    const bool isSo = game.RunUntil(
        [&] {
          const auto enemy = EnemyRegistry::GetNearestEnemy(Hero().Position());
          const Vector3 way = enemy ? (enemy->Position() - Hero().Position()).Flat() : Vector3();
          Hero().MovementController->ApplyExternalMoveDirection(way.Length() > 1.6f ? way.Normalized() : Vector3());
          return Tower().CurrentState() == state;
        },
        seconds);
    Hero().MovementController->SetExternalInputPreference(false);
    return isSo;
  }
};

}  // namespace

TEST_F(TowerRun, AFloorIsFoughtAndWon) {
  const Vector3 home = Hero().Position();
  const int tickets = DataManager::GetTowerTickets();
  ASSERT_TRUE(Enter());
  EXPECT_EQ(DataManager::GetTowerTickets(), tickets - 1);
  ASSERT_TRUE(FightUntil(WaveInProgress, 20));
  game.Keep("a wave", 4);
  ASSERT_TRUE(FightUntil(Victory, 180)) << "still in state " << int(Tower().CurrentState()) << ", wave "
                                        << Tower().CurrentWaveIndex() << ", " << Tower().Spawner()->AliveEnemyCount()
                                        << " enemies";
  game.Keep("victory", 0.5);
  EXPECT_EQ(DataManager::GetTowerCurrentFloor(), 2);
  EXPECT_EQ(DataManager::GetTowerMaxRealFloorPlayed(), 1);
  Tower().RequestExitAndClaimRewards();
  EXPECT_FALSE(GameMode::IsInGameMode());
  EXPECT_LT(Distance(Hero().Position(), home), 0.1f);
}
