// How high players climb the tower, floor by floor, each fought in its hall by a hero who goes for the nearest enemy and
// steps out of half of what the ground warns of. For players of several strengths, with a line a floor:
//   PLAYERS="tower_opens third_day week month paying" build/test_config --gtest_filter=TowerClimb.AsHighAs
// docs/balance.md has the table. FLOOR=40 begins there, MOST=5 ends after so many, SEED=2 is another player.
// How often he wins each floor when he tries it ten times, and what it costs him:
//   PLAYERS=week FLOOR=10 MOST=10 TIMES=10 build/test_config --gtest_filter=TowerClimb.Odds
#include <gtest/gtest.h>

#include <array>
#include <cstdio>
#include <cstdlib>

#include "config/records/tower.h"
#include "modes/game_mode_manager.h"
#include "modes/tower/tower_climbing_mode.h"
#include "modes/tower/tower_floors.h"
#include "player/health/player_health.h"
#include "player/weapons/loadout/player_weapon_loadout_controller.h"
#include "playerdata/modes/data_manager_tower.h"
#include "playerdata/wallet/data_manager_tickets.h"
#include "tests/config/average_hand.h"
#include "tests/config/kinds_of_players.h"

namespace game {
namespace {

class Climber {
 public:
  explicit Climber(const KindOfPlayer& kind, AverageHand hand = AverageHand()) : play_(PlayAs(kind)), hand_(hand) {}

  struct Floor {
    int number = 0;
    double seconds = 0;  // of its waves
    float lowestHealth = 1;
    bool isWon = false;
  };
  // Onto the next one, or the one that is named.
  Floor Climb(int number = 0) {
    if (number > 0) DataManager::SetTowerCurrentFloor(number), DataManager::SetTowerMaxRealFloorPlayed(number - 1);
    DataManager::AddTowerTickets(1);
    const bool goesOn = GameMode::IsInGameMode() && Mode().ContinueToNextFloor();
    if (!goesOn) {
      EXPECT_TRUE(GameModeManager::Instance()->EnterMode(GameModeType::TowerClimbing));
      play_->Game().RunUntil(&GameMode::IsInGameMode, 20);
    }
    Floor floor{.number = std::max(DataManager::GetTowerCurrentFloor(), 1)};
    constexpr double Longest = 300;
    while (floor.seconds < Longest && !IsOver()) {
      hand_.Lead();
      play_->Game().Frame();
      if (Mode().CurrentState() == TowerClimbingState::WaveInProgress) floor.seconds += SteppedGame::FrameLength;
      floor.lowestHealth = std::min(floor.lowestHealth, Hero().Health->GetHealthPercentage());
    }
    floor.isWon = Mode().CurrentState() == TowerClimbingState::Victory;
    if (!floor.isWon) {
      Mode().AbandonAndExit();
      play_->Game().Run(1);
    }
    return floor;
  }

 private:
  static TowerClimbingMode& Mode() { return *TowerClimbingMode::Instance(); }
  static PlayerInstance& Hero() { return RunningGame::Hero(); }
  static bool IsOver() {
    return Mode().CurrentState() == TowerClimbingState::Victory ||
           Mode().CurrentState() == TowerClimbingState::GameOver;
  }

  std::unique_ptr<SelfPlay> play_;
  AverageHand hand_;
};

int Wished(const char* name, int otherwise) {
  const char* const text = std::getenv(name);
  return text ? std::atoi(text) : otherwise;
}

std::vector<Climber::Floor> ClimbAsHighAs(const KindOfPlayer& kind) {
  constexpr int Tries = 3;  // the free tickets of a day
  Climber climber(kind);
  const int first = Wished("FLOOR", std::max(DataManager::GetTowerCurrentFloor(), 1)), most = Wished("MOST", 1000);
  DataManager::SetTowerCurrentFloor(first), DataManager::SetTowerMaxRealFloorPlayed(first - 1);
  std::vector<Climber::Floor> won;
  for (int floors = 0, losses = 0; floors < most && losses < Tries; ++floors) {
    const Climber::Floor floor = climber.Climb();
    losses = floor.isWon ? 0 : losses + 1;
    if (floor.isWon) won.push_back(floor);
    if (std::getenv("PLAYERS"))
      std::printf("%s: floor %d %s after %.0f s, at worst with %.0f %% health\n", kind.name.c_str(), floor.number,
                  floor.isWon ? "won" : "lost", floor.seconds, floor.lowestHealth * 100);
    std::fflush(stdout);
  }
  std::printf("%s: up to floor %d\n", kind.name.c_str(), won.empty() ? 0 : won.back().number);
  return won;
}

// Of so many tries each, by a player who stays as strong as he is: nobody pays him.
void PrintOdds(const KindOfPlayer& kind, int tries) {
  Climber climber(kind);
  for (FloorData& floor : const_cast<TowerClimbingData&>(Tower::Rules()).Floors) floor.Rewards.clear();
  const int first = Wished("FLOOR", 1), most = Wished("MOST", 10);
  for (int number = first; number < first + most; ++number) {
    std::vector<Climber::Floor> won, all;
    for (int i = 0; i < tries; ++i) {
      all.push_back(climber.Climb(number));
      if (all.back().isWon) won.push_back(all.back());
    }
    const auto middle = [](std::vector<Climber::Floor>& floors, auto value) {
      std::ranges::sort(floors, {}, value);
      return floors.empty() ? 0.0 : static_cast<double>(std::invoke(value, floors[floors.size() / 2]));
    };
    std::printf("%s: floor %d won %zu of %d in %.0f s, at worst with %.0f %% health\n", kind.name.c_str(), number,
                won.size(), tries, middle(won, &Climber::Floor::seconds),
                100 * middle(all, &Climber::Floor::lowestHealth));
    std::fflush(stdout);
  }
}

TEST(TowerClimb, BeginsWithSomeFloorsThatAreFought) {
  const auto won = ClimbAsHighAs(KindOf("tower_opens"));
  EXPECT_GE(won.size(), 4u);
  EXPECT_LE(won.size(), 14u);
  for (const Climber::Floor& floor : won) {
    EXPECT_GT(floor.seconds, 15) << floor.number;
    EXPECT_LT(floor.seconds, floor.number % 5 ? 60 : 150) << floor.number;
  }
}

// Where a player of a week stands, a boss in between.
TEST(TowerClimb, IsLostByWhoHeedsNothingAndWonByWhoHeedsAll) {
  const auto countWon = [](float heeds) {
    Climber climber(KindOf("week"), AverageHand(heeds));
    return std::ranges::count_if(std::array{12, 13, 14, 15}, [&](int floor) { return climber.Climb(floor).isWon; });
  };
  EXPECT_LE(countWon(0), 1);
  EXPECT_GE(countWon(1), 3);
}

TEST(TowerClimb, AsHighAs) {
  if (WishedKinds().empty()) GTEST_SKIP() << "it takes a minute for some of them";
  for (const KindOfPlayer& kind : WishedKinds()) ClimbAsHighAs(kind);
}

TEST(TowerClimb, Odds) {
  if (WishedKinds().empty()) GTEST_SKIP() << "it takes minutes";
  for (const KindOfPlayer& kind : WishedKinds()) PrintOdds(kind, Wished("TIMES", 10));
}

}  // namespace
}  // namespace game
