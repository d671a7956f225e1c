// How long players of several strengths last in the survival mode, each run fought in its hall:
//   PLAYERS="hunt_opens dunes week month" build/test_config --gtest_filter=SurvivalBalance.AsLong    docs/balance.md has the table
// ALONE= leaves the hero to itself, as auto play does. SEED=2 is another player.
#include <gtest/gtest.h>

#include <cstdio>
#include <cstdlib>

#include "modes/survival/survival_mode.h"
#include "player/auto_play/auto_play_manager.h"
#include "player/health/player_health.h"
#include "tests/config/average_hand.h"
#include "tests/config/kinds_of_players.h"

namespace game {
namespace {

struct Outcome {
  float seconds = 0, unhurtFor = 0;  // until he lost a tenth of his health
};

// Led by somebody of average skill, or left to himself.
Outcome LastAs(const KindOfPlayer& kind, bool isAlone) {
  constexpr float Longest = 1800;
  const auto play = PlayAs(kind);
  EXPECT_TRUE(GameModeManager::Instance()->EnterMode(GameModeType::Survival));
  play->Game().RunUntil(&GameMode::IsInGameMode, 20);
  const auto run = SurvivalMode::Instance();
  const int kills = play->Books().Kills();
  AverageHand hand;
  bool isHurt = false;
  float unhurtFor = 0;
  if (isAlone) AutoPlayManager::Instance()->StartAutoPlay(false);
  while (run->CurrentState() != SurvivalState::GameOver && run->TimeSurvived() < Longest) {
    if (!isAlone) hand.Lead();
    play->Game().Frame();
    if (RunningGame::Hero().Health->GetHealthPercentage() > 0.9f && !isHurt)
      unhurtFor = run->TimeSurvived();
    else
      isHurt = true;
  }
  std::printf("%s: %.0f s, hurt after %.0f s, %d kills\n", kind.name.c_str(), run->TimeSurvived(), unhurtFor,
              play->Books().Kills() - kills);
  std::fflush(stdout);
  return {run->TimeSurvived(), unhurtFor};
}

TEST(SurvivalBalance, BeginnersLastSomeMinutesAndNobodyForEver) {
  const Outcome opening = LastAs(KindOf("hunt_opens"), false);
  EXPECT_GT(opening.seconds, 75);
  EXPECT_LT(opening.seconds, 180);
  const Outcome month = LastAs(KindOf("month"), false);
  EXPECT_GT(month.seconds, 300);
  EXPECT_LT(month.seconds, 660);
}

TEST(SurvivalBalance, AsLong) {
  if (WishedKinds().empty()) GTEST_SKIP() << "it takes a while";
  for (const KindOfPlayer& kind : WishedKinds()) LastAs(kind, std::getenv("ALONE") != nullptr);
}

}  // namespace
}  // namespace game
