// A visit to the tower, from the lobby's call to the way home.
//   PICTURES=/tmp build/test_modes --gtest_filter=TowerRun.*      leaves pictures of a floor
#include <gtest/gtest.h>
#include <malloc.h>

#include <array>
#include <set>

#include "config/records/enemies.h"
#include "engine/space/character_mover.h"
#include "modes/game_mode_manager.h"
#include "modes/tower/tower_climbing_mode.h"
#include "modes/tower/tower_climbing_spawner.h"
#include "modes/tower/tower_floors.h"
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

// Plays whole visits in the full game, from the world into the tower's hall and back. The fixture
// makes a strong player with tickets; Enter pays one and waits for the hall, Reach lets time pass
// until the mode is in a given state, and the tests leave by giving up or by claiming rewards.
// What counts is what remains afterwards: his place, health and freedom to walk, the saved
// counters, the memory in use and the land around him. Mode() may be used only after Enter, when
// the mode has its instance.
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
  static TowerClimbingMode& Mode() { return *TowerClimbingMode::Instance(); }
  static PlayerInstance& Hero() { return RunningGame::Hero(); }
  // The ticket is spent in the callback given to EnterMode. If the manager refuses the visit, the
  // wait is skipped and the result is false.
  bool Enter() {
    return Modes().EnterMode(GameModeType::TowerClimbing, {}, [] { DataManager::ConsumeTowerTicket(1); }) &&
           game.RunUntil([] { return GameMode::IsInGameMode(); }, 20);
  }
  bool Reach(TowerClimbingState state, double seconds) {
    return game.RunUntil([state] { return Mode().CurrentState() == state; }, seconds);
  }
  // The hall is recognised by its place alone: far outside the world, or high above it.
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
  ASSERT_TRUE(Reach(Victory, 120)) << "still in state " << static_cast<int>(Mode().CurrentState()) << " with "
                                   << Mode().Spawner()->AliveEnemyCount() << " enemies";
  EXPECT_FALSE(LayerManager::Instance()->IsLayerActive(LayerType::AutoPlay)) << "it would cover what he has won";
  game.Keep("victory", 0.5);
  EXPECT_EQ(DataManager::GetTowerCurrentFloor(), 2);
  EXPECT_EQ(DataManager::GetTowerMaxRealFloorPlayed(), 1);
  AutoPlayManager::Instance()->StopAutoPlay("manual_stop");
  Mode().RequestExitAndClaimRewards();
  EXPECT_FALSE(GameMode::IsInGameMode());
  EXPECT_LT(Distance(Hero().Position(), home), 0.1f);
}

TEST_F(TowerRun, WhoeverHasJustDiedArrivesAliveAndStays) {
  Hero().Health->ObjectTakeDamage(1e9f, nullptr);
  ASSERT_TRUE(Enter());
  // Outlasts the revival that was due in the world, which must not pull him out of the hall.
  game.Run(5);  // the world would have brought him back by now
  EXPECT_TRUE(IsInHall());
  EXPECT_TRUE(Hero().IsActive());
  EXPECT_FALSE(LayerManager::Instance()->IsLayerActive(LayerType::Revive));
  // The arrival must not leave him protected for good: one point of damage has to show.
  Hero().Health->ObjectTakeDamage(1, nullptr);
  EXPECT_FALSE(Hero().Health->GetHealthPercentage() == 1) << "he can be hurt";
}

TEST_F(TowerRun, WhoeverLosesComesHomeWhole) {
  const Vector3 home = Hero().Position();
  ASSERT_TRUE(Enter());
  ASSERT_TRUE(Reach(WaveInProgress, 20));
  Hero().Health->ObjectTakeDamage(1e9f, nullptr);
  // Losing doesn't send him home by itself; the mode stays in GameOver until the exit is requested
  // below.
  game.Run(5);
  EXPECT_EQ(Mode().CurrentState(), GameOver);
  EXPECT_TRUE(IsInHall()) << "he is asked first";
  Mode().TrackingStageEndLose();
  Mode().RequestExitAndClaimRewards();
  game.Run(5);
  EXPECT_LT(Distance(Hero().Position(), home), 0.1f);
  EXPECT_TRUE(Hero().IsActive());
  EXPECT_EQ(Hero().Health->GetHealthPercentage(), 1);
  EXPECT_EQ(DataManager::PlayerData->TowerLossCount, 1);
}

// He may be hooked, stunned or in the air at that moment.
TEST_F(TowerRun, WhateverABossDoesToHimEndsWithTheVisit) {
  // Tries one direction after another for a second each and stops at the first that moves him half
  // a metre, so a wall on one side doesn't matter.
  const auto canWalk = [this] {
    const Vector3 before = Hero().Position();
    return std::ranges::any_of(std::array{"Down", "Up", "Left", "Right"}, [&](const char* key) {
      return game.Walk(
          key, [&] { return Distance(Hero().Position(), before) > 0.5f; }, 1);
    });
  };
  // A set, because a boss may stand on several floors and one visit for each is enough.
  std::set<int> bosses;
  for (const FloorData& floor : Tower::Rules().Floors)
    for (const WaveData& wave : floor.Waves)
      for (const WaveEnemyEntry& entry : wave.Enemies)
        if (IsBoss(Config().GetConfig(entry.EnemyId)->EnemyType)) bosses.insert(entry.EnemyId);
  EXPECT_GT(bosses.size(), 20u);
  double seconds = 3;
  for (const int boss : bosses) {
    SCOPED_TRACE(Format("boss {0} for {1} s", boss, seconds));
    ASSERT_TRUE(Enter());
    ASSERT_TRUE(Reach(WaveInProgress, 20));
    // Replaces the floor's own wave with the boss alone, whichever floor it belongs to.
    Mode().Spawner()->DespawnAllActiveEnemies();
    Mode().Spawner()->StartWave({.Enemies = {{.EnemyId = boss}}}, 1);
    // He can still be hit, thrown or stunned, but doesn't die, so the visit ends in mid-fight and
    // not in GameOver.
    Hero().Health->IsImmortal = true;
    game.Run(seconds);
    Mode().AbandonAndExit();
    EXPECT_TRUE(Hero().IsActive());
    EXPECT_EQ(Hero().Health->GetHealthPercentage(), 1);
    game.Run(0.5);
    EXPECT_TRUE(canWalk());
    // Each boss is left at another moment of its attacks: after 3 s, 3.7 s, 4.4 s and so on,
    // starting over once 10 s are passed.
    seconds = seconds > 10 ? 3 : seconds + 0.7;
  }
}

TEST_F(TowerRun, AKilledAppCostsTheFloorAndNothingElse) {
  ASSERT_TRUE(Enter());
  ASSERT_TRUE(Reach(WaveInProgress, 20));
  game.Run(3);
  // Read after entering, so this visit's ticket is already gone; the restart must neither return
  // it nor take another.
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
  // Adds the bytes in use on the heap to those in blocks mapped on their own, so large allocations
  // are counted too.
  const auto megabytes = [] { return static_cast<double>(mallinfo2().uordblks + mallinfo2().hblkhd) / 1e6; };
  double before = 0;
  for (int visit = 0; visit < 25; ++visit) {
    // The first five visits may fill caches that stay. The other twenty together may add less than
    // 0.1 MB, about 5 kB each.
    if (visit == 5) before = megabytes();
    ASSERT_TRUE(Enter());
    ASSERT_TRUE(Reach(WaveInProgress, 20));
    game.Run(1);
    Mode().AbandonAndExit();
    game.Run(1);
  }
  EXPECT_LT(megabytes() - before, 0.1);
}

TEST_F(TowerRun, ALandThatIsStillOnItsWayIsThereWhenHeIsBack) {
  // How far north he is put, and how many frames the land gets to load before he leaves it. With 0
  // he goes at once.
  constexpr std::pair<float, int> Arrivals[] = {{112, 1}, {368, 4}, {-60, 13}, {500, 0}, {240, 28}, {5, 2}};
  for (const auto& [north, frames] : Arrivals) {
    SCOPED_TRACE(Format("{0} frames after he came to {1}", frames, north));
    RunningGame::GoTo({0, 1, north});
    for (int i = 0; i < frames; ++i) game.Frame();
    const Vector3 before = Hero().Position();
    ASSERT_TRUE(Enter());
    // Odd frame counts make a short visit and even ones a long one, so loading is met both soon
    // after the exit and long after its start.
    game.Run(frames % 2 ? 0.2 : 6);
    Mode().AbandonAndExit();
    EXPECT_LT(Distance(Hero().Position().Flat(), before.Flat()), 3) << "he walks on while the hall opens";
    game.Run(8);
    // There must be ground to walk on within 2 of him, so the land has arrived, and his mover has
    // to be switched on again.
    EXPECT_TRUE(Navigation::Nearest(Hero().Position(), 2).has_value());
    EXPECT_TRUE(Hero().Get<CharacterMover>()->IsEnabled());
  }
}
