// Whom the player can challenge in the arena: five players of about his points, and made-up ones where there are too
// few.
#pragma once
#include <vector>

#include "core/prelude.h"
#include "engine/base/task.h"
#include "modes/boards/standings.h"
#include "save/records/arena_opponent_data.h"

namespace game {

struct ArenaOpponents {
  struct Choice {
    std::vector<ArenaOpponentData> Opponents;  // whoever has the most points first
    float PlayerPower = 0;
  };
  static Task<Choice> GetChallengeOpponentsAsync();
  static float GetCurrentPlayerCP();

  // What a victory brings and a defeat costs, by their powers.
  static void SetPoints(std::vector<ArenaOpponentData>& opponents, float playerPower);

  // ---- made-up ones: like a real opponent, or like the player ----
  static ArenaOpponentData CreateFakeOpponentFromReal(const ArenaOpponentData& real, const PlayerData* player,
                                                      UsedNames& usedNames);
  static ArenaOpponentData CreateFakeOpponentFromPlayer(const PlayerData* player, UsedNames& usedNames);
};

}  // namespace game
