// How far players come in the essence hunt, each hunt fought in its glade. For players of several strengths:
//   PLAYERS="opening dunes" HUNTS="1 2" build/test_config --gtest_filter=HuntBalance.AsFar    docs/balance.md has the table
// ALONE= leaves the hero to itself, as auto play does. SEED=2 is another player.
#include <gtest/gtest.h>

#include <cstdio>
#include <cstdlib>
#include <sstream>

#include "modes/essence_hunt/essence_hunt_mode.h"
#include "player/auto_play/auto_play_manager.h"
#include "player/health/player_health.h"
#include "tests/config/average_hand.h"
#include "tests/config/player_kinds.h"
#include "tests/config/self_play.h"

namespace game {
namespace {

struct Outcome {
  int score = 0;
  size_t chests = 0;
  float timeLeft = 0, lowestHealth = 1;
};

// Left to itself, as auto play does it, or led by somebody of average skill.
Outcome HuntWith(const PlayerKind& kind, GameDifficulty difficulty, uint64_t seed, bool isAlone) {
  double damage = 0, health = 0;
  SelfPlay play({.map = kind.map, .seed = seed, .past = [&](BalancePlayer& player) {
                   kind.Grow(player);
                   damage = player.Power(), health = player.Stat(StatType::MaxHealth);
                 }});
  play.LookAfter();
  play.Game().Run(1);
  Outcome outcome;
  EXPECT_TRUE(GameModeManager::Instance()->EnterMode(GameModeType::EssenceHunt, difficulty));
  play.Game().RunUntil(&GameMode::IsInGameMode, 20);
  const auto hunt = EssenceHuntMode::Instance();
  AverageHand hand;
  hunt->OnStageChanged.Add(hunt.Get(), std::function<void()>([&] { ++outcome.chests; }));
  if (isAlone) AutoPlayManager::Instance()->StartAutoPlay(false);
  while (hunt->CurrentState() != EssenceHuntState::Finished) {
    if (!isAlone) hand.Lead();
    play.Game().Frame();
    outcome.lowestHealth = std::min(outcome.lowestHealth, RunningGame::Hero().Health->GetHealthPercentage());
  }
  outcome.score = hunt->CurrentScore(), outcome.timeLeft = hunt->TimeRemaining();
  EXPECT_EQ(play.Problems(), std::vector<std::string>());
  std::printf(
      "%s (%.0f damage, %.0f health), hunt %d: %d points, %zu chests, %.0f s left, at worst with %.0f %% health\n",
      kind.name, damage, health, static_cast<int>(difficulty), outcome.score, outcome.chests,
      std::max(outcome.timeLeft, 0.0f), outcome.lowestHealth * 100);
  std::fflush(stdout);
  return outcome;
}

TEST(HuntBalance, AHeroByItselfBringsHalfOfTheFirstChestsAndTwiceAsStrongAllOfThem) {
  constexpr uint64_t Player = 2;
  const Outcome first = HuntWith(PlayerKind::Of("opening"), GameDifficulty::Normal, Player, true);
  EXPECT_GE(first.chests, 2u);
  EXPECT_LE(first.chests, 4u);
  const Outcome later = HuntWith(PlayerKind::Of("antlion"), GameDifficulty::Normal, Player, true);
  EXPECT_EQ(later.chests, 6u);
  EXPECT_LT(later.timeLeft, 60) << "it is a hunt, not a walk";
}

TEST(HuntBalance, AsFar) {
  const char *const players = std::getenv("PLAYERS"), *const hunts = std::getenv("HUNTS");
  if (!players) GTEST_SKIP() << "it takes a while";
  const char* const seed = std::getenv("SEED");
  std::istringstream names(players);
  for (std::string name; names >> name;) {
    std::istringstream difficulties(hunts ? hunts : "1 2 3 4");
    for (int difficulty; difficulties >> difficulty;)
      HuntWith(PlayerKind::Of(name), static_cast<GameDifficulty>(difficulty),
               seed ? static_cast<uint64_t>(std::atoi(seed)) : 1, std::getenv("ALONE") != nullptr);
  }
}

}  // namespace
}  // namespace game
