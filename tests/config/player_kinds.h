// Players of several strengths, for those who measure game modes: each has followed the quests of its maps.
//
//   const PlayerKind& kind = PlayerKind::Of("dunes");
//   SelfPlay play({.map = kind.map, .past = [&](BalancePlayer& player) { kind.Grow(player); }});
#pragma once
#include <algorithm>
#include <string_view>

#include "tests/config/balance_player.h"

namespace game {

struct PlayerKind {
  const char* name;
  int map;      // that he plays on
  int boss;     // whom he comes to there; 0: all are beaten
  double more;  // hours that he stays

  static const PlayerKind& Of(std::string_view name) {
    static constexpr PlayerKind Kinds[] = {{"opening", 1, 0, 0},   {"antlion", 2, 11, 0}, {"dunes", 2, 0, 0},
                                           {"sentinel", 3, 19, 0}, {"woods", 3, 0, 0},    {"third_day", 3, 0, 3},
                                           {"week", 3, 0, 7},      {"month", 3, 0, 30}};
    return *std::ranges::find(Kinds, name, &PlayerKind::name);
  }
  void Grow(BalancePlayer& player) const {
    for (int before = 1; before < map; ++before) player.BeatMap(before, 400);
    if (boss > 0)
      player.PlayUntilBoss(map, boss);
    else
      player.BeatMap(map, 400);
    if (more > 0) player.Stay(map, more * 60);
  }
};

}  // namespace game
