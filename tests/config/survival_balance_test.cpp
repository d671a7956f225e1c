// How long players of several strengths last in the survival mode, each run fought in its hall:
//   PLAYERS="hunt_opens dunes week month" build/test_config --gtest_filter=SurvivalBalance.AsLong    docs/balance.md has the table
// ALONE= leaves the hero to itself, as auto play does. SEED=2 is another player.
#include <gtest/gtest.h>

#include <cstdio>
#include <cstdlib>

#include "config/records/maps.h"
#include "modes/survival/survival_mode.h"
#include "player/auto_play/auto_play_manager.h"
#include "playerdata/data_manager_progress.h"
#include "tests/config/average_hand.h"
#include "tests/config/kinds_of_players.h"

namespace game {
namespace {

// Seconds. Led by somebody of average skill, or left to himself.
float LastAs(const KindOfPlayer& kind, bool isAlone, uint64_t seed = 0) {
  constexpr float Longest = 1800;
  const auto play = PlayAs(kind, seed);
  if (kind.boss == 0 && kind.map < std::ssize(Config().GetMaps())) DataManager::UnlockMap(kind.map + 1);
  EXPECT_TRUE(GameModeManager::Instance()->EnterMode(GameModeType::Survival));
  play->Game().RunUntil(&GameMode::IsInGameMode, 20);
  const auto run = SurvivalMode::Instance();
  const int kills = play->Books().Kills();
  AverageHand hand;
  if (isAlone) AutoPlayManager::Instance()->StartAutoPlay(false);
  while (run->CurrentState() != SurvivalState::GameOver && run->TimeSurvived() < Longest) {
    if (!isAlone) hand.Lead();
    play->Game().Frame();
  }
  EXPECT_EQ(play->Problems(), std::vector<std::string>());
  std::printf("%s: %.0f s, %d kills\n", kind.name, run->TimeSurvived(), play->Books().Kills() - kills);
  std::fflush(stdout);
  return run->TimeSurvived();
}

TEST(SurvivalBalance, BeginnersLastSomeMinutesAndNobodyForEver) {
  float opening = 0;  // of three: some have better luck than others
  for (const uint64_t seed : {1, 2, 3}) opening += LastAs(KindOf("hunt_opens"), false, seed) / 3;
  EXPECT_GT(opening, 80);
  EXPECT_LT(opening, 240);
  const float month = LastAs(KindOf("month"), false);
  EXPECT_GT(month, 600);
  EXPECT_LT(month, 1200);
}

TEST(SurvivalBalance, AsLong) {
  if (WishedKinds().empty()) GTEST_SKIP() << "it takes a while";
  for (const KindOfPlayer& kind : WishedKinds()) LastAs(kind, std::getenv("ALONE") != nullptr);
}

}  // namespace
}  // namespace game
