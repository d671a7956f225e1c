// How far the player is in the essence hunt. Its tickets: data_manager_tickets.h.
// Nothing in the game calls GetEssenceHuntRepeatSweepDailyUsed and TryConsumeEssenceHuntRepeatSweep yet.
#pragma once
#include "core/prelude.h"

namespace game {

enum class GameDifficulty;

namespace DataManager {

bool IsEssenceHuntDifficultyCompleted(GameDifficulty difficulty);
bool MarkEssenceHuntDifficultyCompleted(GameDifficulty difficulty);  // true the first time

// ---- sweeps: all rewards of a completed difficulty without playing it, a few times a day ----
int GetEssenceHuntRepeatSweepMaxPerDay();
int GetEssenceHuntRepeatSweepDailyUsed();
int GetEssenceHuntRepeatSweepRemaining();
bool HasEssenceHuntRepeatSweepRemaining();
bool TryConsumeEssenceHuntRepeatSweep();

}  // namespace DataManager
}  // namespace game
