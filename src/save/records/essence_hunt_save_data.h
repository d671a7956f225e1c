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
  template <class Self = EssenceHuntSaveData>
  static constexpr auto JsonFields() {
    return Pick<2, 0, 1, 3>(Self::Fields());
  }
};

}  // namespace game
