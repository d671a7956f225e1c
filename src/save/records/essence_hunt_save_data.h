#pragma once
#include "core/prelude.h"
#include "engine/base/describe.h"
#include "engine/base/saved.h"
#include "kinds/game_difficulty.h"

namespace game {

struct EssenceHuntSaveData {
  int Tickets = 0;
  int64_t LastTicketResetDayIndex = 0;
  SavedList<GameDifficulty> GameDifficultiesCompleted;  // in the order of their first completion
  int RepeatSweepDailyUsed = 0;                         // on the day of the last refill
  DESCRIBE(EssenceHuntSaveData, Tickets, LastTicketResetDayIndex, GameDifficultiesCompleted, RepeatSweepDailyUsed)

  // The game server knows the difficulties first.
  static constexpr auto JsonFields() {
    const auto [tickets, day, difficulties, sweeps] = Fields();
    return std::tuple{difficulties, tickets, day, sweeps};
  }
};

}  // namespace game
