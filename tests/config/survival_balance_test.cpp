// How long players of several strengths last in the survival mode, each run fought in its hall:
//   PLAYERS="opening dunes week month" build/test_config --gtest_filter=SurvivalBalance.AsLong    docs/balance.md has the table
// ALONE= leaves the hero to itself, as auto play does. SEED=2 is another player.
#include <gtest/gtest.h>

#include <cstdio>
#include <cstdlib>
#include <sstream>

#include "modes/survival/survival_mode.h"
#include "player/auto_play/auto_play_manager.h"
#include "playerdata/data_manager_progress.h"
#include "tests/config/average_hand.h"
#include "tests/config/player_kinds.h"
#include "tests/config/self_play.h"

namespace game {
namespace {

// Seconds. Led by somebody of average skill, or left to himself.
float LastAs(const PlayerKind& kind, uint64_t seed, bool isAlone) {
  constexpr float Longest = 1800;
  double damage = 0, health = 0;
  SelfPlay play({.map = kind.map, .seed = seed, .past = [&](BalancePlayer& player) {
                   kind.Grow(player);
                   damage = player.Power(), health = player.Stat(StatType::MaxHealth);
                 }});
  play.LookAfter();
  play.Game().Run(1);
  if (kind.boss == 0 && kind.map < std::ssize(Config().GetMaps())) DataManager::UnlockMap(kind.map + 1);
  EXPECT_TRUE(GameModeManager::Instance()->EnterMode(GameModeType::Survival));
  play.Game().RunUntil(&GameMode::IsInGameMode, 20);
  const auto run = SurvivalMode::Instance();
  const int kills = play.Books().Kills();
  AverageHand hand;
  if (isAlone) AutoPlayManager::Instance()->StartAutoPlay(false);
  while (run->CurrentState() != SurvivalState::GameOver && run->TimeSurvived() < Longest) {
    if (!isAlone) hand.Lead();
    play.Game().Frame();
  }
  EXPECT_EQ(play.Problems(), std::vector<std::string>());
  std::printf("%s (%.0f damage, %.0f health): %.0f s, %d kills\n", kind.name, damage, health, run->TimeSurvived(),
              play.Books().Kills() - kills);
  std::fflush(stdout);
  return run->TimeSurvived();
}

TEST(SurvivalBalance, BeginnersLastSomeMinutesAndNobodyForEver) {
  const float opening = LastAs(PlayerKind::Of("opening"), 1, false);
  EXPECT_GT(opening, 90);
  EXPECT_LT(opening, 240);
  const float month = LastAs(PlayerKind::Of("month"), 1, false);
  EXPECT_GT(month, 600);
  EXPECT_LT(month, 1200);
}

TEST(SurvivalBalance, AsLong) {
  const char* const players = std::getenv("PLAYERS");
  if (!players) GTEST_SKIP() << "it takes a while";
  const char* const seed = std::getenv("SEED");
  std::istringstream names(players);
  for (std::string name; names >> name;)
    LastAs(PlayerKind::Of(name), seed ? static_cast<uint64_t>(std::atoi(seed)) : 1, std::getenv("ALONE") != nullptr);
}

}  // namespace
}  // namespace game
