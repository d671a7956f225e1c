// What the cards of the arena's opponents are worth, for a player who is as strong as others of his points.
//   FIGHTS=200 build/test_modes --gtest_filter=ArenaOdds.*       by his thumb: who wins, by the opponent's power
//   SEASONS=20 build/test_modes --gtest_filter=ArenaOdds.*       by those odds: how far he comes in two weeks
//   either with POINTS=1200                                      for whoever is as strong as the rival of so many
#include <gmock/gmock.h>

#include <cmath>

#include "devserver/rivals.h"
#include "modes/arena/arena_opponents.h"
#include "modes/game_mode_manager.h"
#include "save/player_json.h"
#include "tests/modes/arena_rival.h"
#include "tests/modes/duellist.h"
#include "tests/support/play_test.h"
#include "tests/support/results.h"
#include "ui/layer_manager.h"

using namespace game;

namespace {

struct ArenaOdds : PlayTest {
  ArenaOdds() {
    game.PlayAs(1, [](PlayerData& player) {
      const Saved<PlayerData> rival = RivalNear(std::max(Wanted("POINTS"), 1000));
      player.MapStage = rival->MapStage;
      player.PlayerStats = rival->PlayerStats, player.SlotEquipments = rival->SlotEquipments;
      player.PetSaveData = rival->PetSaveData, player.RelicSaveData = rival->RelicSaveData;
    });
    JoinTheArena(game);
    game.Run(3);
  }
  static Saved<PlayerData> RivalNear(int points) {
    std::vector<Saved<PlayerData>> rivals;
    for (const auto& [device, json] : MakeRivals()) rivals.push_back(PlayerFromJson(json));
    return *std::ranges::min_element(
        rivals, {}, [points](const auto& each) { return std::abs(each->ArenaSaveData->ArenaPoint - points); });
  }
  ArenaOpponents::Choice Offer() { return ResultOf(game, ArenaOpponents::GetChallengeOpponentsAsync(), 60); }
  static int Wanted(const char* name) {
    const char* const text = std::getenv(name);
    return text ? std::atoi(text) : 0;
  }
};

// As 600 fights of six players showed: somebody with three quarters of his power is nearly always beaten, one who is a
// quarter stronger once in ten fights.
double ChanceAgainst(const ArenaOpponentData& opponent, float playerPower) {
  constexpr double Even = 0.95, Spread = 0.17;
  return std::erfc(std::log(opponent.CombatPower / playerPower / Even) / Spread / std::sqrt(2.0)) / 2;
}
double WorthOf(const ArenaOpponentData& opponent, float playerPower) {
  const double chance = ChanceAgainst(opponent, playerPower);
  return chance * opponent.WinPoint - (1 - chance) * opponent.LosePoint;
}

}  // namespace

// Somebody as strong, somebody weaker and the sure victory are worth about the same, and nobody is a trap.
TEST_F(ArenaOdds, CardsPayByThem) {
  std::array<double, 5> points{};
  constexpr int Offers = 60;
  for (int i = 0; i < Offers; ++i) {
    const auto choice = Offer();
    for (size_t place = 0; place < points.size(); ++place)
      points[place] += WorthOf(choice.Opponents[place], choice.PlayerPower) / Offers;
  }
  EXPECT_THAT(points, testing::Each(testing::AllOf(testing::Gt(-1), testing::Lt(12))))
      << testing::PrintToString(points);
  EXPECT_NEAR(points[2], points[4], 3) << testing::PrintToString(points);
}

TEST_F(ArenaOdds, OfAThumbThatMoves) {
  const int fights = Wanted("FIGHTS");
  if (!fights) GTEST_SKIP();
  std::map<int, std::pair<int, int>> byPower;  // in tenths of the player's: won, of
  const float own = ArenaOpponents::GetCurrentPlayerCP();
  UsedNames names;
  for (int fight = 0; fight < fights; ++fight) {
    const auto opponent = ArenaOpponents::CreateFakeOpponentFromPlayer(DataManager::PlayerData.get(), names);
    ASSERT_TRUE(GameModeManager::Instance()->EnterMode(GameModeType::Arena, opponent));
    const auto hasBegun = [] {
      return ArenaMode::HasInstance() && ArenaMode::Instance()->CurrentState() == ArenaState::InProgress;
    };
    ASSERT_TRUE(game.RunUntil(hasBegun, 20));
    const Duellist::Result fought = Duellist(game, Duellist::Draw()).FightToTheEnd();
    auto& [won, all] = byPower[static_cast<int>(10 * opponent.CombatPower / own)];
    won += fought.dealt >= fought.taken, ++all;
    ArenaMode::Instance()->RequestExit();
    game.Run(1);
    for (const LayerType page : {LayerType::Reward, LayerType::ArenaLayer}) LayerManager::Instance()->HideLayer(page);
  }
  for (const auto& [power, fought] : byPower)
    std::printf("%.1f times the power: won %d of %d\n", power / 10.0, fought.first, fought.second);
}

TEST_F(ArenaOdds, OfASeason) {
  const int seasons = Wanted("SEASONS");
  if (!seasons) GTEST_SKIP();
  constexpr int Days = 14;
  for (const bool choosesWell : {false, true})
    for (const int aDay : {2, 5}) {
      double points = 0;
      for (int season = 0; season < seasons; ++season) {
        DataManager::SetArenaPoints(1000);
        for (int fight = 0; fight < Days * aDay; ++fight) {
          const auto choice = Offer();
          const auto worth = [&](const ArenaOpponentData& each) { return WorthOf(each, choice.PlayerPower); };
          const ArenaOpponentData& opponent =
              choosesWell ? *std::ranges::max_element(choice.Opponents, {}, worth) : Random::Pick(choice.Opponents);
          const bool isWon = Random::Value() < ChanceAgainst(opponent, choice.PlayerPower);
          DataManager::AddArenaPoints(isWon ? opponent.WinPoint : -opponent.LosePoint);
        }
        points += static_cast<double>(DataManager::GetArenaPoints()) / seasons;
      }
      std::printf("%d a day, %s: %.0f points\n", aDay, choosesWell ? "well chosen" : "whoever comes", points);
    }
}
