#include "playerdata/data_manager_time.h"

#include <algorithm>

#include "core/date_time_helper.h"
#include "core/game_config.h"
#include "core/game_events.h"
#include "engine/base/per_run.h"
#include "engine/base/time.h"
#include "engine/base/waiting.h"
#include "playerdata/data_manager.h"
#include "save/records/player_data.h"
#include "server/request_response_handler.h"

namespace game {
namespace {

constexpr int64_t SecondsPerWeek = 7 * DataManager::SecondsPerDay;
constexpr int64_t FirstMonday = 3 * DataManager::SecondsPerDay;  // the calendar began on a Thursday

struct GameTime {
  bool isKnown = false;
  int64_t epoch = 0;   // the server's time
  double takenAt = 0;  // on the device's own clock, which nobody can set
  bool isAsking = false, isLoginTold = false;
  int64_t toldDay = -1;
};
PerRun<GameTime> gameTime;

void TellTime(int64_t epoch) {
  gameTime->toldDay = DataManager::GetDayIndex(epoch);
  GameEvents::OnServerTimeSynced(epoch);
}

Task<bool> AskForServerTime() {
  constexpr double Patience = 10;
  const std::optional<Saved<ServerTimeResponse>> answer =
      co_await Within(RequestResponseHandler::GetServerTimeAsync(), Patience);
  if (!answer || !*answer || (*answer)->Epoch < 1) co_return false;
  DataManager::ApplyServerTimeSnapshot((*answer)->Epoch);
  co_return true;
}

void TellLoginOnce() {
  if (!std::exchange(gameTime->isLoginTold, true)) GameEvents::OnPlayerLogin();
}

// What begins anew with a day does so in a running game as well. Should the server not answer, the day begins by the
// time that the game goes by.
Task<> WatchForNewDay() {
  constexpr double Interval = 5;
  for (;;) {
    co_await RealSeconds(Interval);
    int64_t now, today;
    if (gameTime->isAsking || !DataManager::TryGetToday(today) || today == gameTime->toldDay) continue;
    const bool isAnswered = co_await DataManager::RefreshServerTimeAsync(false);
    if (!isAnswered && DataManager::TryGetCurrentServerEpoch(now)) TellTime(now);
  }
}
PerRun<Task<>> newDay;

// Unix seconds; none for an account that doesn't know when it was made.
std::optional<int64_t> CreationTime() {
  const Saved<PlayerData>& player = DataManager::PlayerData;
  if (!player || player->CreateTimeString.empty()) return {};
  const Moment created = DateTimeHelper::ToDefaultDateTime(player->CreateTimeString);
  if (created.ticks <= DateTimeHelper::MinDateTime.ticks) return {};
  return (created.ticks - UnixEpochTicks) / TicksPerSecond;
}

}  // namespace

bool DataManager::TryGetCurrentServerEpoch(int64_t& currentEpoch) {
  const bool isDeviceTime = PlayerData && PlayerData->IsNative;
  currentEpoch = 0;
  if (isDeviceTime) {
    currentEpoch = Clock::UtcSeconds();
  } else if (gameTime->isKnown) {
    currentEpoch = gameTime->epoch + static_cast<int64_t>(std::max(Time::RealNow() - gameTime->takenAt, 0.0));
  }
  return isDeviceTime || gameTime->isKnown;
}

bool DataManager::TryGetToday(int64_t& dayIndex) {
  int64_t now;
  const bool isKnown = TryGetCurrentServerEpoch(now);
  dayIndex = GetDayIndex(now);
  return isKnown;
}

bool DataManager::HasServerTimeSnapshot() { return gameTime->isKnown; }

void DataManager::ApplyServerTimeSnapshot(int64_t epoch) {
  gameTime->epoch = epoch;
  gameTime->takenAt = Time::RealNow();
  gameTime->isKnown = true;
}

Task<bool> DataManager::RefreshServerTimeAsync(bool) {
  constexpr int Attempts = 3;
  if (gameTime->isAsking) co_return false;
  if (newDay->IsDone()) *newDay = WatchForNewDay();
  struct Asking {
    Asking() { gameTime->isAsking = true; }
    ~Asking() { gameTime->isAsking = false; }
  } asking;
  for (int attempt = 1; attempt <= Attempts; ++attempt) {
    const bool isAnswered = co_await AskForServerTime();
    if (isAnswered) {
      TellTime(gameTime->epoch);
      TellLoginOnce();
      co_return true;
    }
    if (attempt < Attempts) co_await RealSeconds(2 * attempt);
  }
  TellLoginOnce();
  co_return false;
}

int64_t DataManager::GetDayIndex(int64_t serverEpoch) { return serverEpoch / SecondsPerDay; }
int64_t DataManager::GetWeekIndex(int64_t serverEpoch) { return (serverEpoch + FirstMonday) / SecondsPerWeek; }

bool DataManager::GetRemainingSecondsUntilNewDay(int64_t& remainingSeconds) {
  int64_t now;
  const bool isKnown = TryGetCurrentServerEpoch(now);
  remainingSeconds = isKnown ? SecondsPerDay - now % SecondsPerDay : 0;
  return isKnown;
}

int DataManager::GetDaysPlayedSinceCreation() {
  int64_t now;
  const std::optional<int64_t> created = CreationTime();
  if (!created || !TryGetCurrentServerEpoch(now)) return 0;
  return static_cast<int>(std::max<int64_t>((now - *created) / SecondsPerDay, 0));
}

int DataManager::GetDayPlay() {
  int64_t now;
  const std::optional<int64_t> created = CreationTime();
  if (!created || !TryGetCurrentServerEpoch(now)) return 1;
  return static_cast<int>(std::max<int64_t>(GetDayIndex(now) - GetDayIndex(*created) + 1, 1));
}

}  // namespace game
