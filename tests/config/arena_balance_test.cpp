// Whether equal power is an equal fight in the arena, and what the cards of its opponents are worth.
//   FIGHTS=200 build/test_config --gtest_filter=ArenaBalance.OfAThumb    who wins, by the opponent's power
//   SEASONS=20 build/test_config --gtest_filter=ArenaBalance.OfASeason   by those odds: how far one comes in two weeks, who
//     hunts for an hour a day meanwhile, and who doesn't
// either with PLAYERS="dunes month", else for a week's player; SEED=2 is another one.
#include <gmock/gmock.h>

#include <cmath>

#include "combat/records/weapon_runtime_data.h"
#include "modes/arena/arena_opponents.h"
#include "modes/game_mode_manager.h"
#include "player/auto_play/auto_play_manager.h"
#include "player/dressing.h"
#include "tests/config/kinds_of_players.h"
#include "tests/modes/arena_rival.h"
#include "tests/modes/duellist.h"
#include "tests/support/results.h"
#include "ui/layer_manager.h"

namespace game {
namespace {

class Contender {
 public:
  explicit Contender(const KindOfPlayer& kind) : play_(PlayAs(kind)) {
    AutoPlayManager::Instance()->StopAutoPlay("manual_stop");
    JoinTheArena(play_->Game());
    play_->Game().Run(3);
  }

  ArenaOpponents::Choice Offer() { return ResultOf(play_->Game(), ArenaOpponents::GetChallengeOpponentsAsync(), 60); }

  Duellist::Result Fight(const ArenaOpponentData& opponent) {
    RunningGame& game = play_->Game();
    const int points = DataManager::GetArenaPoints();
    const auto hasBegun = [] {
      return ArenaMode::HasInstance() && ArenaMode::Instance()->CurrentState() == ArenaState::InProgress;
    };
    if (!GameModeManager::Instance()->EnterMode(GameModeType::Arena, opponent) || !game.RunUntil(hasBegun, 20))
      throw std::runtime_error("the fight does not begin");
    const Duellist::Result fought = Duellist(game, Duellist::Draw()).FightToTheEnd();
    ArenaMode::Instance()->RequestExit();
    game.Run(1);
    for (const LayerType page : {LayerType::Reward, LayerType::ArenaLayer}) LayerManager::Instance()->HideLayer(page);
    DataManager::SetArenaPoints(points);
    return fought;
  }

  // Until his power is that.
  void GrowTo(float power) {
    constexpr int Steps = 4;
    for (int step = 0; step < Steps; ++step) {
      const float growth = std::pow(power / ArenaOpponents::GetCurrentPlayerCP(), 0.7f);
      for (const auto& stat : DataManager::PlayerData->PlayerStats)
        if (stat->StatType == StatType::MaxHealth || stat->StatType >= StatType::StrikeAttack) stat->Value *= growth;
    }
  }
  static void BeginSeason() {
    ++DataManager::PlayerData->ArenaSaveData->CurrentSeason;
    DataManager::SetArenaPoints(1000);
  }

  // As good as the one that he holds, and of the same element.
  void HoldAnotherWeapon(size_t number) {
    const auto& slots = DataManager::PlayerData->SlotEquipments;
    const auto held = std::ranges::find_if(slots, [](const auto& slot) { return slot->SlotID == 1; });
    const WeaponConfig& own = *Config().GetWeaponConfig((*held)->EquipmentId);
    std::vector<int> alike;
    for (const WeaponConfig& weapon : Config().GetWeaponConfigs())
      if (weapon.Rarity == own.Rarity && weapon.DamageType == own.DamageType) alike.push_back(weapon.Id);
    PlayerWeaponLoadoutController& loadout = *RunningGame::Hero().Loadout;
    loadout.RemoveEquippedWeapon(loadout.CurrentMainWeapon->RuntimeData);
    (*held)->EquipmentId = alike[number % alike.size()];
    InfinityHelper::LoadWeapons({*held}, loadout);
  }

 private:
  std::unique_ptr<SelfPlay> play_;
};

constexpr const char* Visitors[] = {"dunes", "week", "month"};  // the first has just opened the arena

std::vector<KindOfPlayer> Asked() {
  const std::vector<KindOfPlayer> wished = WishedKinds();
  return wished.empty() ? std::vector{KindOf("week")} : wished;
}
int Wanted(const char* name) {
  const char* const text = std::getenv(name);
  return text ? std::atoi(text) : 0;
}

// As 300 fights showed: who has nine tenths of his power is beaten four times of five, who has a tenth more once in six.
double ChanceAgainst(const ArenaOpponentData& opponent, float playerPower) {
  constexpr double Spread = 0.11;
  return std::erfc(std::log(opponent.CombatPower / playerPower) / Spread / std::sqrt(2.0)) / 2;
}
double WorthOf(const ArenaOpponentData& opponent, float playerPower) {
  const double chance = ChanceAgainst(opponent, playerPower);
  return chance * opponent.WinPoint - (1 - chance) * opponent.LosePoint;
}

TEST(ArenaBalance, EqualPowerIsAnEqualFight) {
  constexpr int Fights = 8;
  constexpr float Equal = 0.05f;
  int wonByAll = 0;
  for (const char* name : Visitors) {
    SCOPED_TRACE(name);
    Contender player(KindOf(name));
    int won = 0;
    double together = 0;
    for (int fight = 0; fight < Fights;) {
      player.HoldAnotherWeapon(static_cast<size_t>(fight));
      const auto choice = player.Offer();
      const auto apart = [&](const ArenaOpponentData& each) {
        return std::abs(each.CombatPower / choice.PlayerPower - 1);
      };
      const auto opponent = std::ranges::min_element(choice.Opponents, {}, apart);
      if (apart(*opponent) > Equal) continue;
      const Duellist::Result fought = player.Fight(*opponent);
      won += fought.dealt >= fought.taken, ++fight;
      together += std::log(fought.dealt / fought.taken) / Fights;
    }
    EXPECT_NEAR(std::exp(together), 1, 0.2);
    EXPECT_GT(won, 0);
    EXPECT_LT(won, Fights);
    wonByAll += won;
  }
  EXPECT_NEAR(wonByAll, Fights * std::ssize(Visitors) / 2.0, 6);
}

// Some are weaker and some stronger, nobody is out of reach or a walk; and none of the five is a trap.
TEST(ArenaBalance, AnOfferIsFiveFights) {
  constexpr int Offers = 300;  // with 40, chance moves what a card is worth by two points
  for (const char* name : Visitors) {
    SCOPED_TRACE(name);
    Contender player(KindOf(name));
    std::array<double, 5> points{};
    int mixed = 0;
    const float power = ArenaOpponents::GetCurrentPlayerCP();
    for (int i = 0; i < Offers; ++i) {
      player.GrowTo(power);  // he hunts while he waits
      const auto choice = player.Offer();
      const auto powerOf = [&](const ArenaOpponentData& each) { return each.CombatPower / choice.PlayerPower; };
      const auto [weakest, strongest] = std::ranges::minmax(choice.Opponents, {}, powerOf);
      EXPECT_GT(powerOf(weakest), 0.75f);
      EXPECT_LT(powerOf(strongest), 1.3f);
      mixed += powerOf(weakest) < 1 && powerOf(strongest) > 1;
      for (size_t place = 0; place < points.size(); ++place)
        points[place] += WorthOf(choice.Opponents[place], choice.PlayerPower) / Offers;
    }
    EXPECT_GT(mixed, Offers * 3 / 4);
    EXPECT_THAT(points, testing::Each(testing::AllOf(testing::Gt(3), testing::Lt(15))))
        << testing::PrintToString(points);
  }
}

// Who grows gets ahead of those who began the season with him, but not out of sight, and climbs to his equals.
TEST(ArenaBalance, GrowingPaysWithinASeason) {
  Contender player(KindOf("week"));
  const auto strengthOfOthers = [&](int points) {
    DataManager::SetArenaPoints(points);
    double power = 0;
    constexpr int Offers = 8;
    for (int i = 0; i < Offers; ++i) {
      const auto choice = player.Offer();
      for (const ArenaOpponentData& each : choice.Opponents)
        power += each.CombatPower / choice.PlayerPower / static_cast<double>(Offers * choice.Opponents.size());
    }
    return power;
  };
  const float beginning = ArenaOpponents::GetCurrentPlayerCP();
  EXPECT_NEAR(strengthOfOthers(1000), 1, 0.05);
  player.GrowTo(beginning * 1.1f);
  EXPECT_NEAR(strengthOfOthers(1000), 1 / 1.1, 0.05);
  EXPECT_NEAR(strengthOfOthers(1140), 1, 0.05);
  player.GrowTo(beginning * 10);
  EXPECT_NEAR(strengthOfOthers(1000), 0.87, 0.05);
  EXPECT_NEAR(strengthOfOthers(1420), 1, 0.05);
  player.BeginSeason();
  EXPECT_NEAR(strengthOfOthers(1000), 1, 0.05);
  player.GrowTo(beginning * 7);
  EXPECT_NEAR(strengthOfOthers(1000), 1.15, 0.05) << "he wears what he needs elsewhere";
}

TEST(ArenaBalance, OfAThumb) {
  const int fights = Wanted("FIGHTS");
  if (!fights) GTEST_SKIP() << "it takes a while";
  for (const KindOfPlayer& kind : Asked()) {
    Contender player(kind);
    std::map<int, std::pair<int, int>> byPower;  // in tenths of the player's: won, of
    for (int fight = 0; fight < fights; ++fight) {
      player.HoldAnotherWeapon(static_cast<size_t>(fight / 4));
      const auto choice = player.Offer();
      const ArenaOpponentData opponent = Random::Pick(choice.Opponents);
      const Duellist::Result fought = player.Fight(opponent);
      auto& [won, all] = byPower[static_cast<int>(std::lround(10 * opponent.CombatPower / choice.PlayerPower))];
      won += fought.dealt >= fought.taken, ++all;
    }
    for (const auto& [power, fought] : byPower)
      std::printf("%s, %.1f times the power: won %d of %d\n", kind.name.c_str(), power / 10.0, fought.first,
                  fought.second);
  }
}

// His power on each of its days: always the same for who doesn't hunt.
std::vector<float> PowersOfASeason(KindOfPlayer kind, bool hunts) {
  constexpr int Days = 14;
  std::vector<float> powers;
  for (int day = 0; day < Days; ++day, kind.hours += hunts) {
    const auto play = PlayAs(kind);
    powers.push_back(ArenaOpponents::GetCurrentPlayerCP());
  }
  return powers;
}

struct Habit {
  int fights = 0;  // a day
  bool choosesWell = false;
};

// The answer is how many he wins; his points tell the rest.
int PlayASeason(Contender& player, const std::vector<float>& powers, const Habit& habit) {
  int won = 0;
  player.GrowTo(powers.front());
  player.BeginSeason();
  for (const float power : powers) {
    player.GrowTo(power);
    for (int fight = 0; fight < habit.fights; ++fight) {
      const auto choice = player.Offer();
      const auto worth = [&](const ArenaOpponentData& each) { return WorthOf(each, choice.PlayerPower); };
      const ArenaOpponentData opponent =
          habit.choosesWell ? *std::ranges::max_element(choice.Opponents, {}, worth) : Random::Pick(choice.Opponents);
      const bool isWon = Random::Value() < ChanceAgainst(opponent, choice.PlayerPower);
      won += isWon;
      DataManager::AddArenaPoints(isWon ? opponent.WinPoint : -opponent.LosePoint);
    }
  }
  return won;
}

TEST(ArenaBalance, OfASeason) {
  const int seasons = Wanted("SEASONS");
  if (!seasons) GTEST_SKIP() << "it takes a while";
  for (const KindOfPlayer& kind : Asked())
    for (const bool hunts : {false, true}) {
      const std::vector<float> powers = PowersOfASeason(kind, hunts);
      Contender player(kind);
      for (const Habit& habit : {Habit{2, false}, {5, false}, {2, true}, {5, true}}) {
        int points = 0, won = 0;
        for (int season = 0; season < seasons; ++season) {
          won += PlayASeason(player, powers, habit);
          points += DataManager::GetArenaPoints();
        }
        std::printf("%s, %s, %d a day, %s: %d points, %d %% won\n", kind.name.c_str(), hunts ? "hunts" : "rests",
                    habit.fights, habit.choosesWell ? "well chosen" : "whoever comes", points / seasons,
                    100 * won / seasons / habit.fights / static_cast<int>(powers.size()));
      }
    }
}

}  // namespace
}  // namespace game
