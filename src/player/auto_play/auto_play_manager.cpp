/*
 * Counts the seconds of automatic play against a daily allowance and ends the session when they
 * run out. usedSecondsToday_ is the working count; it is loaded from the player's data and written
 * back every ten counted seconds, on a pause and at the end of a session. Each frame looks for a
 * new day first, then for replaced player data, and only then counts. Listeners learn of start and
 * end through OnAutoPlayChanged.
 */
#include "player/auto_play/auto_play_manager.h"

#include <algorithm>

#include "analytics/tracking_service.h"
#include "config/game_constant.h"
#include "core/game_config.h"
#include "engine/base/random.h"
#include "engine/base/register.h"
#include "engine/base/time.h"
#include "engine/device/preferences.h"
#include "player/player_instance.h"
#include "player/weapons/auto_attack/player_auto_attack_controller.h"
#include "playerdata/data_manager.h"
#include "playerdata/data_manager_auto_play.h"
#include "playerdata/data_manager_time.h"
#include "save/records/player_data.h"

COMPONENT(game::AutoPlayManager)

namespace game {
namespace {

const char* ModeWord(bool targetingBoss) { return targetingBoss ? "monster_boss" : "monster_only"; }

// The first look of a day begins it anew.
int LoadUsedSeconds() {
  // Called for its effect on the stored day, not for its result, so it must come before the count
  // is read.
  DataManager::GetAutoPlayRemainingTime();
  const auto& player = DataManager::PlayerData;
  return player && player->AutoPlayData ? player->AutoPlayData->UsedSeconds : 0;
}

}  // namespace

bool AutoPlayManager::IsTargetingBoss() { return Preferences::GetInt(GameConstant::AutoPlayTargetingBossKey) == 1; }
void AutoPlayManager::SetTargetingBoss(bool targets) {
  Preferences::SetInt(GameConstant::AutoPlayTargetingBossKey, targets ? 1 : 0);
}

// ---- what is left of the day ----

int AutoPlayManager::GetRemainingSeconds() const {
  // Stays at 0 if more was used than the allowance grants: 650 of 600 leaves 0, not -50.
  return std::max(DataManager::GetDailyAutoPlaySeconds() - usedSecondsToday_, 0);
}

float AutoPlayManager::SecondsUntilNewDay() const {
  return static_cast<float>(std::max(secondsUntilNewDayAtSync_ - secondsSinceDaySync_, 0.0));
}

void AutoPlayManager::RefreshAutoPlayState() {
  // Remembered so that OnUpdate can tell when other data has taken its place.
  player_ = DataManager::PlayerData;
  usedSecondsToday_ = LoadUsedSeconds();
  CalculateSecondsUntilNewDay();
  if (GetRemainingSeconds() < 1) StopAutoPlay("time_up");
}

void AutoPlayManager::CalculateSecondsUntilNewDay() {
  int64_t seconds;
  // On failure the old pair stays. Both values belong together: the seconds left, and the time
  // passed since they were learned.
  if (!DataManager::GetRemainingSecondsUntilNewDay(seconds)) return;
  secondsSinceDaySync_ = 0;
  secondsUntilNewDayAtSync_ = static_cast<float>(seconds);
}

// ---- sessions ----

void AutoPlayManager::StartAutoPlay(bool targetingBoss) {
  // Comes first, since a new day may have restored the allowance.
  RefreshAutoPlayState();
  // Kept for StopAutoPlay, which takes the played time from it: 600 at the start and 480 at the
  // end make 120.
  remainingAtStart_ = GetRemainingSeconds();
  if (remainingAtStart_ < 1) return;
  isAutoPlaying_ = true;
  OnAutoPlayChanged(true, targetingBoss);
  autoSessionId_ = Random::DashedIdentifier();
  const int count = Preferences::GetInt(GameConstant::AutoPlayCountKey) + 1;
  Preferences::SetInt(GameConstant::AutoPlayCountKey, count);
  TrackingService::TrackAutoPlayStart(autoSessionId_, ModeWord(targetingBoss), count, remainingAtStart_);
}

void AutoPlayManager::StopAutoPlay(std::string_view reason) {
  // RefreshAutoPlayState also calls this when no session runs; then nothing is tracked or saved.
  if (!isAutoPlaying_) return;
  isAutoPlaying_ = false;
  const int remaining = GetRemainingSeconds();
  TrackingService::TrackAutoPlayEnd(autoSessionId_, remainingAtStart_ - remaining, ModeWord(IsTargetingBoss()),
                                    Preferences::GetInt(GameConstant::AutoPlayCountKey), remaining,
                                    std::string(reason));
  // Hands over the seconds counted since the last periodic save.
  DataManager::SetAutoPlayUsedSeconds(usedSecondsToday_);
  OnAutoPlayChanged(false, IsTargetingBoss());
}

// ---- the count ----

// In a game mode a session outlasts the hero's death, and goes on when a question has been answered. Until then he plays
// for nobody.
static bool IsForFree() {
  const auto hero = PlayerInstance::Instance();
  // Without a hero or his controller he doesn't count as held.
  const bool isHeld = hero && hero->AutoAttackController && !hero->AutoAttackController->IsAutoCombatOn();
  return isHeld || (hero && hero->IsDead());
}

void AutoPlayManager::OnUpdate() {
  CheckNewDay();
  if (player_ != DataManager::PlayerData) RefreshAutoPlayState();
  // Time is added only while a session runs and the hero really plays, because the earlier
  // conditions cut the sum off.
  if (!isAutoPlaying_ || IsForFree() || (secondTimer_ += Time::Delta()) < 1) return;
  // The rest is carried over: 1.02 leaves 0.02. After a frame of three seconds, the following
  // frames count the other two.
  secondTimer_ -= 1;
  CountSecond();
}

void AutoPlayManager::CheckNewDay() {
  // No known end of the day means nothing to wait for, and offline the clock stands still.
  if (secondsUntilNewDayAtSync_ <= 0 || GameConfig::NoInternet()) return;
  secondsSinceDaySync_ += Time::Delta();
  if (secondsSinceDaySync_ < secondsUntilNewDayAtSync_) return;
  usedSecondsToday_ = LoadUsedSeconds();
  // If this fails, the old values stay and the next frame tries again.
  CalculateSecondsUntilNewDay();
}

void AutoPlayManager::CountSecond() {
  constexpr int SecondsBetweenSaves = 10;
  if (GetRemainingSeconds() >= 1) {
    ++usedSecondsToday_;
    // At most nine counted seconds are still to be handed over.
    if (++secondsSinceSave_ >= SecondsBetweenSaves) {
      secondsSinceSave_ = 0;
      DataManager::SetAutoPlayUsedSeconds(usedSecondsToday_);
    }
  }
  // Checked again after counting, so that the last second ends the session at once.
  if (GetRemainingSeconds() <= 0) StopAutoPlay("time_up");
}

// A night may have passed when the player comes back.
void AutoPlayManager::OnAppPaused(bool paused) {
  // Must be stored before the pause, since the refresh on return reads the stored count and would
  // drop newer seconds.
  if (paused && isAutoPlaying_) DataManager::SetAutoPlayUsedSeconds(usedSecondsToday_);
  if (!paused) RefreshAutoPlayState();
}

}  // namespace game
