// Players of average skill, from the first who sees a mode open to one who has played and paid for a month. All that a mode
// is balanced by is tried with them.
//
//   const auto play = PlayAs(KindOf("tower_opens"));              // through the real scenes, with what he has by then
//   for (const KindOfPlayer& kind : WishedKinds()) ...            // PLAYERS="week month"; SEED=2 are others of each kind
//     for (const uint64_t player : WishedPlayers()) ...           // TIMES=10: ten of them
//
// They hunt on the maps and nowhere else. Who also has pets, relics and what all modes pay is found in the saves that
// tools/month leaves of each day: PLAYERS=/tmp/month/free/day07.json
#pragma once
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "tests/config/self_play.h"

namespace game {

struct KindOfPlayer {
  std::string name;  // or a save
  int map = 1;       // that he plays on; those before it are behind him
  int boss = 0;      // to whom he comes there; 0: he has beaten them all
  double hours = 0;  // that he has stayed since then: one a day
  int gems = 0;      // paid for
};

inline const KindOfPlayer KindsOfPlayers[] = {
    {"hunt_opens", 1}, {"antlion", 2, 11},     {"dunes", 2},      {"raid_opens", 3, 19}, {"tower_opens", 3, 25},
    {"all_maps", 3},   {"third_day", 3, 0, 3}, {"week", 3, 0, 7}, {"month", 3, 0, 30},   {"paying", 3, 0, 30, 20000}};

const KindOfPlayer& KindOf(std::string_view name);
std::vector<KindOfPlayer> WishedKinds();  // none: nobody asked for them
std::vector<uint64_t> WishedPlayers();    // of each kind

void Grow(BalancePlayer& player, const KindOfPlayer& kind);                     // a new one, until he is of that kind
std::unique_ptr<SelfPlay> PlayAs(const KindOfPlayer& kind, uint64_t seed = 0);  // 0: as SEED says, else the first

}  // namespace game
