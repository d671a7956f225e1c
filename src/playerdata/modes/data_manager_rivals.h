// A leaderboard of the tower against a hundred made-up rivals, who climb a little every day. It stays on this device.
// Nothing in the game calls InitFakeLeaderboard and GetLeaderboardList yet.
#pragma once
#include <cstdint>
#include <vector>

#include "core/prelude.h"
#include "engine/base/saved.h"

namespace game {

struct FakeBotData;

namespace DataManager {

void InitFakeLeaderboard();                            // loads the rivals or makes them, and lets them climb once a day
void CheckAndUpdateDailyBots(int64_t dayIndex);        // lets them climb once
std::vector<Saved<FakeBotData>> GetLeaderboardList();  // with the player among them, the highest first
SavedList<Saved<FakeBotData>> GenerateInitialBots();

}  // namespace DataManager
}  // namespace game
