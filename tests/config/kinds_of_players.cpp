/*
 * Turns a kind of player into a running game. PlayAs loads a save if the name ends in .json, and
 * else hands SelfPlay a past in which Grow takes a new player through the maps. Which kinds and
 * seeds are tried comes from the environment, and names that are not saves are looked up in the
 * table of kinds. Strength is printed only while PLAYERS is set.
 */
#include "tests/config/kinds_of_players.h"

#include <algorithm>
#include <cstdio>
#include <cstdlib>
#include <numeric>
#include <sstream>

#include "combat/hits/damage_calculator.h"
#include "player/health/player_health.h"
#include "tests/config/balance_player.h"
#include "tests/support/running_game.h"

namespace game {
namespace {

constexpr const char* Wish = "PLAYERS";
constexpr int LastMap = 3;

// The default serves only when the variable is unset; text that is no number gives 0.
uint64_t Wished(const char* name, uint64_t otherwise) {
  const char* const text = std::getenv(name);
  return text ? std::strtoull(text, nullptr, 10) : otherwise;
}

bool IsSave(const KindOfPlayer& kind) { return kind.name.ends_with(".json"); }

void Tell(const KindOfPlayer& kind, double damage, float health) {
  if (std::getenv(Wish)) std::printf("%s: %.0f damage a second, %.0f health\n", kind.name.c_str(), damage, health);
}

}  // namespace

void Grow(BalancePlayer& player, const KindOfPlayer& kind) {
  constexpr double Longest = 400;  // minutes on a map
  // For raid_opens, map 3 and boss 19, this beats maps 1 and 2, and then he plays map 3 until that
  // boss.
  for (int map = 1; map < kind.map; ++map) player.BeatMap(map, Longest);
  if (kind.boss > 0)
    player.PlayUntilBoss(kind.map, kind.boss);
  else
    player.BeatMap(kind.map, Longest);
  if (kind.hours > 0) player.Stay(kind.map, kind.hours * 60);
  player.Buy(kind.gems);
  Tell(kind, player.Power(), player.Stat(StatType::MaxHealth));
}

const KindOfPlayer& KindOf(std::string_view name) {
  const auto kind = std::ranges::find(KindsOfPlayers, name, &KindOfPlayer::name);
  if (kind == std::end(KindsOfPlayers)) throw std::invalid_argument("there is no player " + std::string(name));
  return *kind;
}

std::vector<KindOfPlayer> WishedKinds() {
  const char* const wished = std::getenv(Wish);
  std::istringstream names(wished ? wished : "");
  std::vector<KindOfPlayer> kinds;
  // A save gets a KindOfPlayer with nothing but its name; any other unknown name throws in KindOf.
  for (std::string name; names >> name;) kinds.push_back(IsSave({name}) ? KindOfPlayer{name} : KindOf(name));
  return kinds;
}

std::vector<uint64_t> WishedPlayers() {
  const uint64_t first = Wished("SEED", 1);
  std::vector<uint64_t> players(Wished("TIMES", 1));
  std::iota(players.begin(), players.end(), first);
  return players;
}

std::unique_ptr<SelfPlay> PlayAs(const KindOfPlayer& kind, uint64_t seed) {
  if (seed == 0) seed = Wished("SEED", 1);
  if (IsSave(kind)) {
    auto play = std::make_unique<SelfPlay>(SelfPlay::Wish{.seed = seed, .save = kind.name});
    Tell(kind, DamageCalculator::CalculateDps(), RunningGame::Hero().Health->GetMaxHealth());
    return play;
  }
  auto play = std::make_unique<SelfPlay>(
      SelfPlay::Wish{.map = kind.map, .seed = seed, .past = [&](BalancePlayer& player) { Grow(player, kind); }});
  // From map 1 he moves on to 2; from map 3 he stays there, as min(4, 3) is 3.
  if (kind.boss == 0)
    DataManager::PlayerData->MapStage = std::min(kind.map + 1, LastMap);  // its boss has opened the next
  play->LookAfter();
  play->Game().Run(1);
  return play;
}

}  // namespace game
