// How far players come in the essence hunt, each hunt fought in its glade. For players of several strengths:
//   PLAYERS="hunt_opens dunes" HUNTS="1 2" build/test_config --gtest_filter=HuntBalance.AsFar
// docs/balance.md has the table. ALONE= leaves the hero to itself, as auto play does; TIMES=10: ten players.
// PICTURES=/tmp keeps a picture every ten seconds.
#include <gtest/gtest.h>

#include <algorithm>
#include <array>
#include <cstdio>
#include <cstdlib>
#include <optional>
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

// Led by that hand; without one it is left to itself, as auto play does it.
Outcome HuntWith(const KindOfPlayer& kind, GameDifficulty difficulty, std::optional<AverageHand> hand,
                 uint64_t seed = 0) {
  const auto play = PlayAs(kind, seed);
  Outcome outcome;
  EXPECT_TRUE(GameModeManager::Instance()->EnterMode(GameModeType::EssenceHunt, difficulty));
  play->Game().RunUntil(&GameMode::IsInGameMode, 20);
  const auto hunt = EssenceHuntMode::Instance();
  constexpr float Interval = 10;
  float picturedAt = hunt->TimeRemaining();
  hunt->OnStageChanged.Add(hunt.Get(), std::function<void()>([&] { ++outcome.chests; }));
  if (!hand) AutoPlayManager::Instance()->StartAutoPlay(false);
  while (hunt->CurrentState() != EssenceHuntState::Finished) {
    hunt->GiveUp();  // nobody goes on for gems
    if (hand) hand->Lead();
    play->Game().Frame();
    if (hunt->TimeRemaining() < picturedAt - Interval) {
      picturedAt -= Interval;
      play->Game().Keep(Format("{0} {1:0} s left", kind.name, picturedAt));
    }
    outcome.lowestHealth = std::min(outcome.lowestHealth, RunningGame::Hero().Health->GetHealthPercentage());
  }
  play->Game().Keep(kind.name + " end", 3);
  outcome.score = hunt->CurrentScore(), outcome.timeLeft = hunt->TimeRemaining();
  std::printf("%s, hunt %d: %d points, %zu chests, %.0f s left, at worst with %.0f %% health\n", kind.name.c_str(),
              static_cast<int>(difficulty), outcome.score, outcome.chests, std::max(outcome.timeLeft, 0.0f),
              outcome.lowestHealth * 100);
  std::fflush(stdout);
  return outcome;
}

TEST(HuntBalance, EachAgeHasAHuntThatCareWinsAndMayTryTheNext) {
  constexpr float Heedless = 0, Careful = 1;
  const struct {
    const char* kind;
    GameDifficulty own, next;
  } ages[] = {{"hunt_opens", GameDifficulty::Normal, GameDifficulty::Hard},
              {"week", GameDifficulty::VeryHard, GameDifficulty::Nightmare},
              {"month", GameDifficulty::Nightmare, GameDifficulty::None}};
  for (const auto& age : ages) {
    SCOPED_TRACE(age.kind);
    float worst = 1;
    for (const uint64_t player : {1, 2, 3})
      worst = std::min(worst, HuntWith(KindOf(age.kind), age.own, AverageHand(Heedless), player).lowestHealth);
    EXPECT_LT(worst, 0.6f);  // one in three falls; with luck none of these
    std::array<Outcome, 3> careful;
    uint64_t player = 0;
    for (Outcome& hunt : careful) hunt = HuntWith(KindOf(age.kind), age.own, AverageHand(Careful), ++player);
    std::ranges::sort(careful, {}, &Outcome::chests);
    const Outcome& won = careful[1];  // with usual luck
    EXPECT_GE(won.chests, 5u);
    EXPECT_GT(won.lowestHealth, 0.4f);
    if (age.next != GameDifficulty::None) {
      EXPECT_GE(HuntWith(KindOf(age.kind), age.next, AverageHand(Careful)).chests, 1u);
    }
  }
}

// A lesson leads there right then.
TEST(HuntBalance, WhoHasJustOpenedItStandsToTheEnd) {
  for (const uint64_t player : {1, 2, 3}) {
    const Outcome first = HuntWith(KindOf("hunt_opens"), GameDifficulty::Normal, AverageHand(), player);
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
      for (const uint64_t player : WishedPlayers())
        HuntWith(kind, static_cast<GameDifficulty>(difficulty),
                 std::getenv("ALONE") ? std::nullopt : std::optional(AverageHand()), player);
  }
}

}  // namespace
}  // namespace game
