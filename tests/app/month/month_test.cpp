// A month of the whole game: `tools/month FOLDER` plays it for several players, and leaves a page about each.
#include <gmock/gmock.h>

#include <cstdlib>
#include <fstream>

#include "playerdata/quests/data_manager_battle_pass.h"
#include "save/player_json.h"
#include "tests/app/month/life.h"
#include "tests/app/rich_player.h"

using namespace game;

namespace {

constexpr int FirstDay = 239;  // the 27th of August: adverts come by themselves from then on

constexpr Life::Habits Players[] = {
    {.name = "free", .visits = 2, .minutes = 15},
    {.name = "adverts", .visits = 2, .minutes = 15, .watchesAdverts = true},
    {.name = "eager", .visits = 5, .minutes = 30},
};

double Setting(const char* name, double otherwise) {
  const char* const value = std::getenv(name);
  return value ? std::atof(value) : otherwise;
}

uint64_t Seed() { return static_cast<uint64_t>(Setting("SEED", 1)); }

const Life::Habits& Wished() {
  const char* const name = std::getenv("PLAYER");
  const auto player = std::ranges::find(Players, name ? name : "free", &Life::Habits::name);
  if (player == std::end(Players)) throw std::runtime_error("there is no such PLAYER");
  return *player;
}

void Write(const Life& life, const std::string& folder) {
  life.book.Write(folder);
  std::ofstream deeds(folder + "/deeds.txt");
  for (const std::string& deed : life.player.deeds) deeds << deed << "\n";
  // With it balance is tried: tests/config/kinds_of_players.h.
  std::ofstream(Format("{0}/day{1:00}.json", folder, life.book.Today() - 1)) << ToJson(*DataManager::PlayerData);
}

void ExpectNoProblems(const Life& life) {
  EXPECT_EQ(life.book.Problems(), std::vector<std::string>());
  EXPECT_EQ(life.player.puzzles, std::vector<std::string>());
}

}  // namespace

TEST(Month, IsPlayedByAFinger) {
  if (!std::getenv("DAYS")) GTEST_SKIP() << "it takes some minutes";
  Life life(Wished(), Seed());
  if (std::getenv("COSTS")) life.game.MeasureWork();
  life.Install(FirstDay);
  for (int days = static_cast<int>(Setting("DAYS", 30)); days > 0; --days) {
    life.PlayDay(Setting("ALONE", 1));
    if (const char* const folder = std::getenv("PAGES")) Write(life, folder);
  }
  ExpectNoProblems(life);
}

// The battle pass pauses on the 25th of January. On the next day a week and all seasons begin.
TEST(Month, GoesOnWhenAllSeasonsEnd) {
  Life life({.name = "veteran", .visits = 2, .minutes = Setting("MINUTES", 0.5)}, Seed());
  life.player.isExperienced = life.player.watchesAdverts = true;
  life.GoOnWith(24, &MakeVeteran);
  const auto playDay = [&] { return life.PlayDay(0.02), DataManager::GetOrCreateBattlePassData()->SeasonStartEpoch; };
  const int64_t last = playDay(), between = playDay(), next = playDay();
  EXPECT_EQ(between, last);
  EXPECT_EQ(next, last + 28 * 86400);
  if (const char* const folder = std::getenv("PAGES")) Write(life, folder);
  ExpectNoProblems(life);
}
