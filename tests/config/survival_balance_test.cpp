// How long players of several strengths last in the survival mode, each run fought in its hall:
//   PLAYERS="hunt_opens dunes week month" TIMES=10 build/test_config --gtest_filter=SurvivalBalance.AsLong
// docs/balance.md has the table. ALONE= leaves the hero to itself, as auto play does; PICTURES=/tmp keeps a picture
// every ten seconds.
#include <gtest/gtest.h>

#include <algorithm>
#include <array>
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

// Led by somebody of average skill, or left to himself. The line tells his health every ten seconds, at its worst.
Outcome LastAs(const KindOfPlayer& kind, uint64_t player, bool isAlone = false) {
  constexpr float Longest = 1800, Interval = 10;
  const auto play = PlayAs(kind, player);
  EXPECT_TRUE(GameModeManager::Instance()->EnterMode(GameModeType::Survival));
  play->Game().RunUntil(&GameMode::IsInGameMode, 20);
  const auto run = SurvivalMode::Instance();
  const int kills = play->Books().Kills();
  AverageHand hand;
  Outcome outcome;
  float worst = 1, toldAt = 0;
  bool isHurt = false;
  std::string course;
  if (isAlone) AutoPlayManager::Instance()->StartAutoPlay(false);
  while (run->CurrentState() != SurvivalState::GameOver && run->TimeSurvived() < Longest) {
    if (!isAlone) hand.Lead();
    play->Game().Frame();
    const float health = RunningGame::Hero().Health->GetHealthPercentage();
    worst = std::min(worst, health);
    if (health < 0.9f) isHurt = true;
    if (!isHurt) outcome.unhurtFor = run->TimeSurvived();
    if (run->TimeSurvived() < toldAt + Interval) continue;
    toldAt += Interval;
    play->Game().Keep(Format("{0} {1:0} s", kind.name, toldAt));
    course += Format(" {0:0}", std::exchange(worst, 1.0f) * 100);
  }
  play->Game().Keep(kind.name + " end", 3);
  outcome.seconds = run->TimeSurvived();
  std::printf("%s: %.0f s, hurt after %.0f s, %d kills; %% of health:%s\n", kind.name.c_str(), outcome.seconds,
              outcome.unhurtFor, play->Books().Kills() - kills, course.c_str());
  std::fflush(stdout);
  return outcome;
}

TEST(SurvivalBalance, EverybodyIsSoonInDangerAndLastsSomeMinutes) {
  for (const char* const kind : {"hunt_opens", "week", "month"}) {
    SCOPED_TRACE(kind);
    std::array<Outcome, 5> runs;  // with three, luck decides
    for (size_t i = 0; i < runs.size(); ++i) runs[i] = LastAs(KindOf(kind), i + 1);
    const auto usual = [&](float Outcome::*value) {
      std::ranges::sort(runs, {}, value);
      return runs[runs.size() / 2].*value;
    };
    EXPECT_LT(usual(&Outcome::unhurtFor), 75);
    EXPECT_GT(usual(&Outcome::seconds), 110);
    EXPECT_LT(usual(&Outcome::seconds), 480);
  }
}

TEST(SurvivalBalance, AsLong) {
  if (WishedKinds().empty()) GTEST_SKIP() << "it takes a while";
  for (const KindOfPlayer& kind : WishedKinds())
    for (const uint64_t player : WishedPlayers()) LastAs(kind, player, std::getenv("ALONE") != nullptr);
}

}  // namespace
}  // namespace game
