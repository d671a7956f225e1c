// What a hero who plays by itself does with its time in the real scenes, and whether it earns what the balance counts on:
// some minutes on each map, or any time on one, with a line a minute. A weak hero who is led to one region again and again
// dies often; BOSSES=1 lets it go for them, too:
//   MAP=2 MINUTES=300 STRENGTH=0.5 REGION=9 build/test_config --gtest_filter=SelfPlay.ADay
// PICTURES=/tmp/film leaves a picture of each second there.
// The quests of a map one after the other, by as many players:
//   MAP=1 PLAYERS=8 build/test_config --gtest_filter=SelfPlay.AMap
#include "tests/config/self_play.h"

#include <gtest/gtest.h>

#include <cstdio>
#include <cstdlib>

#include "engine/base/random.h"
#include "playerdata/data_manager_stats.h"
#include "tests/config/balance_player.h"

namespace game {
namespace {

double Wished(const char* name, double otherwise) {
  const char* const text = std::getenv(name);
  return text ? std::atof(text) : otherwise;
}
int WishedMap() { return static_cast<int>(Wished("MAP", 1)); }

// The player of the balance, as it comes to that map.
BalancePlayer Newcomer(int map) {
  BalancePlayer player(Config());
  for (int before = 1; before < map; ++before) player.BeatMap(before, 400);
  player.Stay(map, 0);
  return player;
}

std::vector<int> WishedMaps() {
  if (std::getenv("MAP")) return {WishedMap()};
  return {1, 2, 3};
}

void PlayADay(int map, double minutes) {
  SCOPED_TRACE(map);
  const int region = static_cast<int>(Wished("REGION", -1));
  SelfPlay play({.map = map,
                 .strength = static_cast<float>(Wished("STRENGTH", 1)),
                 .region = region,
                 .bosses = Wished("BOSSES", 0) > 0,
                 .prints = std::getenv("MINUTES") != nullptr,
                 .seed = static_cast<uint64_t>(Wished("SEED", 1))});
  const float healthBefore = DataManager::GetPlayerStat(StatType::MaxHealth);
  play.Run(minutes * 60);
  EXPECT_LT(play.Books().longestIdle, 10) << play.Books().idleAt.x << " " << play.Books().idleAt.z;

  Random::Seed(1);
  BalancePlayer promised = Newcomer(map);
  const int kills = promised.Kills();
  const float health = promised.BareStats().at(StatType::MaxHealth);
  promised.Stay(map, minutes);
  const float gain = DataManager::GetPlayerStat(StatType::MaxHealth) - healthBefore;
  const float promisedGain = promised.BareStats().at(StatType::MaxHealth) - health;
  std::printf("%d kills, promised %d; %.0f more health, promised %.0f\n", play.Books().Kills(),
              promised.Kills() - kills, gain, promisedGain);
  if (region >= 0) return;                             // one region pays one stat
  const float least = minutes < 60 ? 0.5f : 2.0f / 3;  // one long rest is much of a short day
  EXPECT_GT(play.Books().Kills(), static_cast<float>(promised.Kills() - kills) * least);
  EXPECT_GT(gain, promisedGain * least);
  if (minutes < 300) return;
  EXPECT_LT(gain, promisedGain * 4 / 3);
}

TEST(SelfPlay, ADay) {
  for (const int map : WishedMaps()) PlayADay(map, Wished("MINUTES", 3));
}

// Its player leads it to the king of the slimes again and again.
TEST(SelfPlay, AWeakHeroDiesAndGoesOn) {
  SelfPlay play({.map = 1, .strength = 0.1f, .region = 6});
  play.Run(180);
  EXPECT_GT(play.Books().deaths, 1);
  EXPECT_LT(play.Books().longestIdle, 10);
}

TEST(SelfPlay, AMap) {
  const int players = static_cast<int>(Wished("PLAYERS", 0));
  if (players == 0) GTEST_SKIP() << "it takes some seconds for each player";
  double minutes = 0, promised = 0;
  for (int seed = 1; seed <= players; ++seed) {
    SelfPlay play({.map = WishedMap(), .seed = static_cast<uint64_t>(seed)});
    BalancePlayer other = Newcomer(WishedMap());
    const double before = other.Minutes();
    for (const QuestData* quest : Config().GetSortedQuestsForGroup(WishedMap())) {
      const double began = play.Books().seconds, otherBegan = other.Minutes();
      play.Follow(*quest, 3600);
      other.Follow(*quest);
      std::printf("quest %d: %.1f minutes, promised %.1f\n", quest->ID, (play.Books().seconds - began) / 60,
                  other.Minutes() - otherBegan);
    }
    std::printf("player %d: %.1f minutes, promised %.1f; %d deaths\n", seed, play.Books().seconds / 60,
                other.Minutes() - before, play.Books().deaths);
    minutes += play.Books().seconds / 60 / players, promised += (other.Minutes() - before) / players;
  }
  std::printf("on average %.1f minutes, promised %.1f\n", minutes, promised);
  EXPECT_NEAR(minutes, promised, promised / 3);
}

}  // namespace
}  // namespace game
