// How high players climb the tower, floor by floor, each fought in its hall by a hero who goes for the nearest enemy and
// steps out of half of what the ground warns of. For players of several strengths, with a line a floor:
//   PLAYERS="opening third_day week month paying" build/test_config --gtest_filter=TowerClimb.AsHighAs    docs/balance.md has the table
// FLOOR=40 begins there, MOST=5 ends after so many, SEED=2 is another player.
#include <gtest/gtest.h>

#include <cstdio>
#include <cstdlib>
#include <sstream>

#include "modes/game_mode_manager.h"
#include "modes/tower/tower_climbing_mode.h"
#include "player/health/player_health.h"
#include "player/weapons/loadout/player_weapon_loadout_controller.h"
#include "playerdata/modes/data_manager_tower.h"
#include "playerdata/wallet/data_manager_tickets.h"
#include "tests/config/mode_player.h"

namespace game {
namespace {

class Climber {
 public:
  Climber(const ModePlayer::Kind& kind, uint64_t seed) : player_(kind, seed) {}

  struct Floor {
    int number = 0;
    double seconds = 0;  // of its waves
    float lowestHealth = 1;
    bool isWon = false;
  };
  Floor Climb() {
    DataManager::AddTowerTickets(1);
    const bool goesOn = GameMode::IsInGameMode() && Mode().ContinueToNextFloor();
    if (!goesOn) {
      EXPECT_TRUE(GameModeManager::Instance()->EnterMode(GameModeType::TowerClimbing));
      player_.Play().Game().RunUntil(&GameMode::IsInGameMode, 20);
    }
    Floor floor{.number = std::max(DataManager::GetTowerCurrentFloor(), 1)};
    constexpr double Longest = 300;
    while (floor.seconds < Longest && !IsOver()) {
      player_.Lead();
      player_.Play().Game().Frame();
      if (Mode().CurrentState() == TowerClimbingState::WaveInProgress) floor.seconds += SteppedGame::FrameLength;
      floor.lowestHealth = std::min(floor.lowestHealth, ModePlayer::Hero().Health->GetHealthPercentage());
    }
    floor.isWon = Mode().CurrentState() == TowerClimbingState::Victory;
    if (!floor.isWon) {
      Mode().AbandonAndExit();
      player_.Play().Game().Run(1);
    }
    return floor;
  }

  std::vector<std::string> Problems() { return player_.Play().Problems(); }

 private:
  static TowerClimbingMode& Mode() { return *TowerClimbingMode::Instance(); }
  static bool IsOver() {
    return Mode().CurrentState() == TowerClimbingState::Victory ||
           Mode().CurrentState() == TowerClimbingState::GameOver;
  }

  ModePlayer player_;
};

std::vector<Climber::Floor> ClimbAsHighAs(const ModePlayer::Kind& kind) {
  constexpr int Tries = 3;  // the free tickets of a day
  Climber climber(kind, static_cast<uint64_t>(Wished("SEED", 1)));
  const int first = Wished("FLOOR", 1), most = Wished("MOST", 1000);
  DataManager::SetTowerCurrentFloor(first), DataManager::SetTowerMaxRealFloorPlayed(first - 1);
  std::vector<Climber::Floor> won;
  for (int floors = 0, losses = 0; floors < most && losses < Tries; ++floors) {
    const Climber::Floor floor = climber.Climb();
    losses = floor.isWon ? 0 : losses + 1;
    if (floor.isWon) won.push_back(floor);
    if (std::getenv("PLAYERS"))
      std::printf("%s: floor %d %s after %.0f s, at worst with %.0f %% health\n", kind.name, floor.number,
                  floor.isWon ? "won" : "lost", floor.seconds, floor.lowestHealth * 100);
    std::fflush(stdout);
  }
  EXPECT_EQ(climber.Problems(), std::vector<std::string>());
  std::printf("%s: up to floor %d\n", kind.name, won.empty() ? 0 : won.back().number);
  return won;
}

TEST(TowerClimb, BeginsWithSomeFloorsThatAreFought) {
  const auto won = ClimbAsHighAs(ModePlayer::Find("opening"));
  EXPECT_GE(won.size(), 5u);
  EXPECT_LE(won.size(), 14u);
  for (const Climber::Floor& floor : won) {
    EXPECT_GT(floor.seconds, 15) << floor.number;
    EXPECT_LT(floor.seconds, floor.number % 5 ? 60 : 150) << floor.number;
  }
}

TEST(TowerClimb, AsHighAs) {
  const char* const wished = std::getenv("PLAYERS");
  if (!wished) GTEST_SKIP() << "it takes a minute for some of them";
  std::istringstream names(wished);
  for (std::string name; names >> name;) ClimbAsHighAs(ModePlayer::Find(name));
}

}  // namespace
}  // namespace game
