// How long the character may play by itself each day. It counts the time, keeps it in the save, and tells those who
// lead the character when to begin and to end; it moves nothing itself.
//
//   if (const auto autoPlay = AutoPlayManager::Instance()) autoPlay->StartAutoPlay(false);
//
// Nothing in the game calls SecondsUntilNewDay yet.
#pragma once
#include <string>
#include <string_view>

#include "core/mono_singleton.h"
#include "engine/base/event.h"
#include "engine/base/saved.h"

namespace game {

struct PlayerData;

class AutoPlayManager : public MonoSingleton<AutoPlayManager> {
 public:
  void StartAutoPlay(bool targetingBoss);      // nothing happens when no time is left
  void StopAutoPlay(std::string_view reason);  // "time_up", "dead", "manual_stop" or "manual_move"
  bool IsAutoPlaying() const { return isAutoPlaying_; }
  Event<bool, bool> OnAutoPlayChanged;  // whether it plays, and whether it goes for bosses

  int GetRemainingSeconds() const;
  int RemainingSeconds() const { return GetRemainingSeconds(); }
  float SecondsUntilNewDay() const;
  void RefreshAutoPlayState();  // as the save has it
  void CalculateSecondsUntilNewDay();

  static bool IsTargetingBoss();  // the player's choice
  static void SetTargetingBoss(bool targets);

  void OnStarted() override { RefreshAutoPlayState(); }
  void OnUpdate() override;
  void OnAppPaused(bool paused) override;

 private:
  void CheckNewDay();
  void CountSecond();

  Saved<PlayerData> player_;  // whose seconds it counts: another save may take the place of his
  bool isAutoPlaying_ = false;
  int usedSecondsToday_ = 0;
  float secondTimer_ = 0;
  int secondsSinceSave_ = 0;
  float secondsUntilNewDayAtSync_ = 0;
  double secondsSinceDaySync_ = 0;  // a float would be three quarters of an hour late in the evening
  std::string autoSessionId_;
  int remainingAtStart_ = 0;
};

}  // namespace game
