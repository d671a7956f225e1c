/*
 * Gathers unscaled frame time and hands it to the player's record in steps of thirty seconds,
 * after which whole minutes are announced one by one. Loss of focus, a pause and quitting write
 * the unfinished step first and then start a save, so the save holds the time up to that moment. A
 * flag keeps these events from starting more than one save per absence, and a counter of running
 * saves is what the end of the app is made to wait on.
 */
#include "world/playtime_tracker.h"

#include "analytics/gameplay_tracking_runtime.h"
#include "analytics/tracking_service.h"
#include "core/game_events.h"
#include "engine/base/log.h"
#include "engine/base/loop.h"
#include "engine/base/numbers.h"
#include "engine/base/per_run.h"
#include "engine/base/register.h"
#include "engine/base/time.h"
#include "playerdata/data_manager.h"
#include "save/records/player_data.h"

COMPONENT(game::PlaytimeTracker)

namespace game {

constexpr float Step = 30;  // seconds

static PerRun<int> savesUnderWay;
static const bool waited = (App::WaitAtEndFor([] { return *savesUnderWay > 0; }), true);

void PlaytimeTracker::OnUpdate() {
  const float passed = Time::UnscaledDelta();
  GameplayTrackingRuntime::Tick(passed);
  if (passed <= 0 || !isCounting_) return;
  pendingSeconds_ += passed;
  if (pendingSeconds_ < Step) return;
  // A long frame can hold several steps: 10 seconds pending and a frame of 65 make 75, so two
  // steps are written and 15 seconds stay pending.
  for (; pendingSeconds_ >= Step; pendingSeconds_ -= Step) Write(Step);
  TellMinutes();
}

void PlaytimeTracker::Write(float seconds) {
  DataManager::AddLifetimePlaytime(seconds);
  TrackingService::TryTrackAttributionLifetimeMilestones();
}

void PlaytimeTracker::TellMinutes() {
  const Saved<PlayerData>& player = DataManager::PlayerData;
  if (!player) return;
  const int minutes = Truncate((player->LifetimePlaytimeSeconds + pendingSeconds_) / 60);
  // Those before this run, or on another phone whose save goes on here.
  if (std::exchange(player_, player) != player) lastReportedMinute_ = minutes;
  // Raises one event for each minute passed, so a jump from minute 4 to 6 raises two.
  for (; lastReportedMinute_ < minutes; ++lastReportedMinute_) GameEvents::OnPlaytimeMinuteUpdated();
}

// ---- leaving and coming back ----

void PlaytimeTracker::Flush() {
  if (pendingSeconds_ > 0) Write(std::exchange(pendingSeconds_, 0));
}

void PlaytimeTracker::SetCounting(bool isForeground) {
  Flush();
  isCounting_ = isForeground;
  GameplayTrackingRuntime::SetApplicationActive(isForeground);
  if (isForeground)
    backgroundSaveStarted_ = false;
  else
    StartBackgroundSave();
}

void PlaytimeTracker::OnAppQuit() {
  Flush();
  StartBackgroundSave();
}

static Task<> Save() {
  ++*savesUnderWay;
  try {
    co_await DataManager::SavePlayerDataImmediately();
  } catch (...) {  // also when it was called off
    Log::Exception("[PlaytimeTracker] the save on leaving failed");
  }
  // Reached after a failed save too; otherwise the count would stay above zero and the wait at the
  // end would go on.
  --*savesUnderWay;
}

void PlaytimeTracker::StartBackgroundSave() {
  // Losing focus and being paused may both come for one absence; the second finds the flag set.
  // Only a return to the foreground clears it.
  if (!std::exchange(backgroundSaveStarted_, true)) Start(Save());
}

}  // namespace game
