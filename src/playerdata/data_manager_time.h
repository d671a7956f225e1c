// Game time: the server's clock, carried on by this device's. Everything that happens once a day or week follows it.
//
//   int64_t now;
//   if (!DataManager::TryGetCurrentServerEpoch(now)) return;      // not known yet: nothing is refilled or claimed
//   const int64_t today = DataManager::GetDayIndex(now);
//
// Nothing in the game calls GetDayPlay yet.
#pragma once
#include <cstdint>

#include "core/prelude.h"
#include "engine/base/task.h"

namespace game::DataManager {

inline constexpr int64_t SecondsPerDay = 86400;

// Unix seconds. False, and 0, until the server has told its time.
bool TryGetCurrentServerEpoch(int64_t& currentEpoch);
bool TryGetToday(int64_t& dayIndex);
bool HasServerTimeSnapshot();
void ApplyServerTimeSnapshot(int64_t epoch);
// Asks the server, up to three times; false when it never answers, or is being asked already. From then on it is asked
// again whenever a day begins, and when the network is back.
Task<bool> RefreshServerTimeAsync(bool saveData);

// Days begin at 00:00 UTC, weeks on Monday.
int64_t GetDayIndex(int64_t serverEpoch);
int64_t GetWeekIndex(int64_t serverEpoch);
bool GetRemainingSecondsUntilNewDay(int64_t& remainingSeconds);  // false, and 0, while the time is unknown
bool GetRemainingSecondsUntilNewWeek(int64_t& remainingSeconds);

int GetDaysPlayedSinceCreation();  // whole days
int GetDayPlay();                  // 1 on the day on which the account was made, 2 on the next

}  // namespace game::DataManager
