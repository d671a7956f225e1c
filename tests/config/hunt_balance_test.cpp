// How far players come in the essence hunt, each hunt fought in its glade. For players of several strengths:
//   PLAYERS="hunt_opens dunes" HUNTS="1 2" build/test_config --gtest_filter=HuntBalance.AsFar
// docs/balance.md has the table. ALONE= leaves the hero to itself, as auto play does. SEED=2 is another player.
#include <gtest/gtest.h>

#include <cstdio>
#include <cstdlib>
#include <sstream>

#include "modes/essence_hunt/essence_hunt_mode.h"
#include "player/auto_play/auto_play_manager.h"
#include "player/health/player_health.h"
#include "tests/config/average_hand.h"
#include "tests/config/kinds_of_players.h"

namespace game {
namespace {

struct Outcome {
  int score = 0;
  size_t chests = 0;
  float timeLeft = 0, lowestHealth = 1;
};

// Left to itself, as auto play does it, or led by somebody of average skill.
Outcome HuntWith(const KindOfPlayer& kind, GameDifficulty difficulty, bool isAlone, uint64_t seed = 0) {
  const auto play = PlayAs(kind, seed);
  Outcome outcome;
  EXPECT_TRUE(GameModeManager::Instance()->EnterMode(GameModeType::EssenceHunt, difficulty));
  play->Game().RunUntil(&GameMode::IsInGameMode, 20);
  const auto hunt = EssenceHuntMode::Instance();
  AverageHand hand;
  hunt->OnStageChanged.Add(hunt.Get(), std::function<void()>([&] { ++outcome.chests; }));
  if (isAlone) AutoPlayManager::Instance()->StartAutoPlay(false);
  while (hunt->CurrentState() != EssenceHuntState::Finished) {
    if (!isAlone) hand.Lead();
    play->Game().Frame();
    outcome.lowestHealth = std::min(outcome.lowestHealth, RunningGame::Hero().Health->GetHealthPercentage());
  }
  outcome.score = hunt->CurrentScore(), outcome.timeLeft = hunt->TimeRemaining();
  std::printf("%s, hunt %d: %d points, %zu chests, %.0f s left, at worst with %.0f %% health\n", kind.name.c_str(),
              static_cast<int>(difficulty), outcome.score, outcome.chests, std::max(outcome.timeLeft, 0.0f),
              outcome.lowestHealth * 100);
  std::fflush(stdout);
  return outcome;
}

TEST(HuntBalance, AHeroByItselfBringsHalfOfTheFirstChestsAndTwiceAsStrongAllOfThem) {
  constexpr uint64_t Player = 2;
  const Outcome first = HuntWith(KindOf("hunt_opens"), GameDifficulty::Normal, true, Player);
  EXPECT_GE(first.chests, 2u);
  EXPECT_LE(first.chests, 4u);
  const Outcome later = HuntWith(KindOf("antlion"), GameDifficulty::Normal, true, Player);
  EXPECT_EQ(later.chests, 6u);
  EXPECT_LT(later.timeLeft, 60) << "it is a hunt, not a walk";
}

// A lesson leads there right then.
TEST(HuntBalance, WhoHasJustOpenedItStandsToTheEnd) {
  for (const uint64_t player : {1, 2, 3}) {
    const Outcome first = HuntWith(KindOf("hunt_opens"), GameDifficulty::Normal, false, player);
    EXPECT_GT(first.lowestHealth, 0);
    EXPECT_LT(first.lowestHealth, 0.95f) << "it is a fight";
    EXPECT_GE(first.chests, 4u);
  }
}

TEST(HuntBalance, AsFar) {
  if (WishedKinds().empty()) GTEST_SKIP() << "it takes a while";
  const char* const hunts = std::getenv("HUNTS");
  for (const KindOfPlayer& kind : WishedKinds()) {
    std::istringstream difficulties(hunts ? hunts : "1 2 3 4");
    for (int difficulty; difficulties >> difficulty;)
      HuntWith(kind, static_cast<GameDifficulty>(difficulty), std::getenv("ALONE") != nullptr);
  }
}

}  // namespace
}  // namespace game
