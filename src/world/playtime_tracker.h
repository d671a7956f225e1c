// Counts how long the player has played, for as long as the account lives, and saves when the player leaves.
#pragma once
#include "core/mono_singleton.h"
#include "engine/base/saved.h"

namespace game {

struct PlayerData;

class PlaytimeTracker : public MonoSingleton<PlaytimeTracker> {
 public:
  static constexpr int AppEventOrder = 1000;  // all others have changed what they want to by the time of the save

  void OnUpdate() override;
  void OnAppFocus(bool hasFocus) override { SetCounting(hasFocus); }
  void OnAppPaused(bool isPaused) override { SetCounting(!isPaused); }
  void OnAppQuit() override;

 private:
  void SetCounting(bool isForeground);
  void Write(float seconds);
  void Flush();
  void TellMinutes();
  void StartBackgroundSave();

  bool isCounting_ = true;
  float pendingSeconds_ = 0;  // not in the player's record yet
  Saved<PlayerData> player_;  // whose minutes are told
  int lastReportedMinute_ = 0;
  bool backgroundSaveStarted_ = false;  // once for each time away
};

}  // namespace game
