/*
 * Gives the game one clock and tells the rest of it when a day begins. RefreshServerTimeAsync asks
 * the server, stores the answer through ApplyServerTimeSnapshot and passes it to TellTime, which
 * corrects saved marks and raises the event. The first refresh also starts WatchForNewDay, which
 * looks for a change of day and refreshes again. All of them share gameTime, whose isAsking flag
 * keeps two rounds of questions from overlapping. Players with IsNative set go by the device's
 * clock instead of the stored answer.
 */
#include "playerdata/data_manager_time.h"

#include <algorithm>

#include "core/date_time_helper.h"
#include "core/game_events.h"
#include "engine/base/per_run.h"
#include "engine/base/time.h"
#include "engine/base/waiting.h"
#include "playerdata/data_manager.h"
#include "playerdata/modes/data_manager_seasons.h"
#include "save/records/player_data.h"
#include "server/request_response_handler.h"

namespace game {
namespace {

constexpr int64_t SecondsPerWeek = 7 * DataManager::SecondsPerDay;
constexpr int64_t SinceMonday = 3 * DataManager::SecondsPerDay;  // when the calendar began: on a Thursday

// What the server said, carried on by the device's own clock, which nobody can set.
struct ToldTime {
  int64_t epoch;
  // Taken when the object is made, so a ToldTime must be created as soon as its epoch arrives.
  double at = Time::RealNow();

  double Age() const { return std::max(Time::RealNow() - at, 0.0); }
  // Fractions are cut off: an epoch of 1000 that is 2.9 seconds old gives 1002.
  int64_t Now() const { return epoch + static_cast<int64_t>(Age()); }
};

struct GameTime {
  std::optional<ToldTime> known;
  bool isAsking = false, isLoginTold = false;
  // The day that TellTime last announced. -1 matches no real day, so the first known day counts as
  // new.
  int64_t toldDay = -1;
};
PerRun<GameTime> gameTime;

// A wrong time that was believed may have left marks of days that are yet to come, which would lock things until then.
// But a phone that ran for days may be seconds ahead of the server: what it gave in them isn't given again.
void ForgetDaysToCome(PlayerData& player, int64_t now) {
  constexpr int64_t MostAhead = 60;
  // Both are the same day except in the last minute before midnight. At 30 seconds before the end
  // of day 100, soon is 101: a mark of 101 stays, while 102 becomes 100. At noon, 101 becomes 100
  // too.
  const int64_t today = DataManager::GetDayIndex(now), soon = DataManager::GetDayIndex(now + MostAhead);
  const auto limit = [](int64_t& mark, int64_t latest) { mark = std::min(mark, latest); };
  // A mark pulled back to today still counts as claimed today, and opens again tomorrow.
  const auto limitDay = [&](int64_t& mark) { mark = mark > soon ? today : mark; };
  limitDay(player.DailyFreeRewardClaimDay);
  limit(player.LastDailyResetDayIndex, today);
  limit(player.LastWeeklyResetWeekIndex, DataManager::GetWeekIndex(now));
  if (player.BattlePassData) {
    limitDay(player.BattlePassData->FreeRenewClaimDay);
    for (const Saved<BattlePassTaskSaveData>& task : player.BattlePassData->ActiveTasks)
      if (task) limit(task->ClaimedTimestamp, now);
  }
  if (!player.ArenaSaveData) return;
  limitDay(player.ArenaSaveData->LastDailyRewardClaimDayIndex);
  int& claimedSeason = player.ArenaSaveData->LastSeasonRewardClaimedSeasonNumber;
  const int season = DataManager::GetCurrentArenaSeasonNumber();
  // Set to one below the current season, so that the current one doesn't count as claimed: with
  // season 5, a mark of 9 becomes 4. Without a season above 0 there is nothing to compare with,
  // and the mark stays.
  if (season > 0 && claimedSeason > season) claimedSeason = season - 1;
}

void TellTime(int64_t epoch) {
  gameTime->toldDay = DataManager::GetDayIndex(epoch);
  // The marks are corrected before the event, so that its listeners already see the corrected
  // ones.
  if (DataManager::PlayerData) ForgetDaysToCome(*DataManager::PlayerData, epoch);
  GameEvents::OnServerTimeSynced(epoch);
}

// ---- asking ----

Task<bool> AskForServerTime() {
  constexpr double Patience = 10;
  const std::optional<Saved<ServerTimeResponse>> answer =
      co_await Within(RequestResponseHandler::GetServerTimeAsync(), Patience);
  constexpr int64_t LastSecond = 253'402'300'799;  // of the year 9999
  // No answer in time, an empty response and an epoch out of range all count as a failure, and the
  // time known before stays in use.
  if (!answer || !*answer || (*answer)->Epoch < 1 || (*answer)->Epoch > LastSecond) co_return false;
  DataManager::ApplyServerTimeSnapshot((*answer)->Epoch);
  co_return true;
}

void TellLoginOnce() {
  // The flag is set before the event goes out, so a refresh begun by a listener can't tell the
  // login twice.
  if (!std::exchange(gameTime->isLoginTold, true)) GameEvents::OnPlayerLogin();
}

// What begins anew with a day does so in a running game as well. Should the server not answer, the day begins by the
// time that the game goes by.
Task<> WatchForNewDay() {
  constexpr double Interval = 5;
  for (;;) {
    co_await RealSeconds(Interval);
    int64_t now, today;
    // False while the time is unknown, so the loop then only waits.
    const bool isNewDay = DataManager::TryGetToday(today) && today != gameTime->toldDay;
    if (gameTime->isAsking || !isNewDay) continue;
    const bool isAnswered = co_await DataManager::RefreshServerTimeAsync(false);
    // An answered refresh has called TellTime itself. If it failed, this moves toldDay on;
    // otherwise the loop would ask again every five seconds all day.
    if (!isAnswered && DataManager::TryGetCurrentServerEpoch(now)) TellTime(now);
  }
}
PerRun<Task<>> newDay;

// Unix seconds; none for an account that doesn't know when it was made.
std::optional<int64_t> CreationTime() {
  const Saved<PlayerData>& player = DataManager::PlayerData;
  if (!player || player->CreateTimeString.empty()) return {};
  const Moment created = DateTimeHelper::ToDefaultDateTime(player->CreateTimeString);
  // A creation time at or below MinDateTime counts as unknown, not as a very old account.
  if (created.ticks <= DateTimeHelper::MinDateTime.ticks) return {};
  return (created.ticks - UnixEpochTicks) / TicksPerSecond;
}

}  // namespace

bool DataManager::TryGetCurrentServerEpoch(int64_t& currentEpoch) {
  const bool isDeviceTime = PlayerData && PlayerData->IsNative;
  currentEpoch = 0;
  if (isDeviceTime) {
    currentEpoch = Clock::UtcSeconds();
  } else if (gameTime->known) {
    currentEpoch = gameTime->known->Now();
  }
  return isDeviceTime || gameTime->known;
}

bool DataManager::TryGetToday(int64_t& dayIndex) {
  int64_t now;
  const bool isKnown = TryGetCurrentServerEpoch(now);
  // An unknown time gives day 0, so callers must look at the result before using the index.
  dayIndex = GetDayIndex(now);
  return isKnown;
}

bool DataManager::HasServerTimeSnapshot() { return gameTime->known.has_value(); }

// Only stores the time: the marks and listeners are left to TellTime.
void DataManager::ApplyServerTimeSnapshot(int64_t epoch) { gameTime->known = ToldTime{epoch}; }

Task<bool> DataManager::RefreshServerTimeAsync(bool) {
  constexpr int Attempts = 3;
  if (gameTime->isAsking) co_return false;
  // The watch never ends by itself, so it is started once; refreshes that it makes find it
  // running.
  if (newDay->IsDone()) *newDay = WatchForNewDay();
  // The destructor clears the flag on every way out of the coroutine. If it stayed set, each later
  // refresh would return false.
  struct Asking {
    Asking() { gameTime->isAsking = true; }
    ~Asking() { gameTime->isAsking = false; }
  } asking;
  for (int attempt = 1; attempt <= Attempts; ++attempt) {
    const bool isAnswered = co_await AskForServerTime();
    if (isAnswered) {
      TellTime(gameTime->known->epoch);
      TellLoginOnce();
      co_return true;
    }
    // Waits 2 seconds after the first failure and 4 after the second, and not at all after the
    // last.
    if (attempt < Attempts) co_await RealSeconds(2 * attempt);
  }
  // The login is told even without an answer, so what depends on it isn't held up for good.
  TellLoginOnce();
  co_return false;
}

int64_t DataManager::GetDayIndex(int64_t serverEpoch) { return serverEpoch / SecondsPerDay; }
// Day 0 was a Thursday, so days are shifted by 3: Sunday, day 3, gives 6 / 7 = week 0, and Monday,
// day 4, gives 7 / 7 = week 1.
int64_t DataManager::GetWeekIndex(int64_t serverEpoch) { return (serverEpoch + SinceMonday) / SecondsPerWeek; }

static bool TellRemaining(int64_t& seconds, int64_t length, int64_t begunBefore = 0) {
  int64_t now;
  const bool isKnown = DataManager::TryGetCurrentServerEpoch(now);
  // The result runs from length down to 1 and is 0 only for an unknown time. At 100 seconds into a
  // day it is 86300, and exactly at midnight the full 86400.
  seconds = isKnown ? length - (now + begunBefore) % length : 0;
  return isKnown;
}
bool DataManager::GetRemainingSecondsUntilNewDay(int64_t& remainingSeconds) {
  return TellRemaining(remainingSeconds, SecondsPerDay);
}
bool DataManager::GetRemainingSecondsUntilNewWeek(int64_t& remainingSeconds) {
  return TellRemaining(remainingSeconds, SecondsPerWeek, SinceMonday);
}

int DataManager::GetDaysPlayedSinceCreation() {
  int64_t now;
  const std::optional<int64_t> created = CreationTime();
  if (!created || !TryGetCurrentServerEpoch(now)) return 0;
  // Counts full 24 hours since creation: an account made at 23:00 still has 0 at 01:00 the next
  // day, where GetDayPlay gives 2. A creation time ahead of now gives 0.
  return static_cast<int>(std::max<int64_t>((now - *created) / SecondsPerDay, 0));
}

int DataManager::GetDayPlay() {
  int64_t now;
  const std::optional<int64_t> created = CreationTime();
  if (!created || !TryGetCurrentServerEpoch(now)) return 1;
  return static_cast<int>(std::max<int64_t>(GetDayIndex(now) - GetDayIndex(*created) + 1, 1));
}

}  // namespace game
