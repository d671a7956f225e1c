#include "services/adverts/interstitial_schedule.h"

#include <algorithm>
#include <optional>

#include "core/game_mode.h"
#include "engine/base/log.h"
#include "engine/base/per_run.h"
#include "engine/base/task.h"
#include "engine/base/time.h"
#include "engine/screen/touch.h"
#include "player/auto_play/auto_play_manager.h"
#include "playerdata/wallet/data_manager_purchases.h"
#include "services/ad_service.h"
#include "services/adverts/ad_manager.h"
#include "world/loading/ui_loading_manager.h"

namespace game {
namespace {

struct Countdown {
  std::string placement;
  std::function<void(int)> onTick;
  std::function<void(bool)> onCompleted;
  int seconds = 0;
};

struct State {
  bool isOn = false;
  CancelSource run;             // from start to stop
  CancelSource countdown;       // ends with it
  std::optional<double> dueAt;  // in Time::RealNow; absent until the interval is known
  bool isOpen = false;          // one is shown
};
PerRun<State> state;

void StopCountdown() { state->countdown.Cancel(); }
void OnModeReady(GameModeType) { StopCountdown(); }

// Then nobody may be there to see an advert and to close it. It would end the hero's hours alone; and once these are
// over, one would follow the other for the rest of the night.
bool IsHeroAlone() {
  constexpr double LongestPause = 300;
  const auto autoPlay = AutoPlayManager::Instance();
  return (autoPlay && autoPlay->IsAutoPlaying()) || Touches::SecondsUntouched() > LongestPause;
}

// In a mode, on the way into one or back. Elsewhere the game's time stands still for an advert, also before a boss.
bool IsPlayerBusy() { return GameMode::IsAway() || IsHeroAlone(); }

bool AreAllowed(int& interval) {
  return AdService::IsInterstitialAdsEnabled() && AdService::TryGetInterstitialIntervalSeconds(interval);
}

// An interval begins now. False when none is known.
bool SetDue() {
  int interval;
  state->dueAt.reset();
  if (!AreAllowed(interval)) return false;
  state->dueAt = Time::RealNow() + interval;
  return true;
}

// Else nobody counts down to it. A new day or new balance may have ended them since the interval began.
bool CanBeShown() {
  int interval;
  return AreAllowed(interval) && AdmobManager::Instance().InterstitialIsLoaded();
}

void ShowWaiting(bool isShown) {
  if (const auto panels = UILoadingManager::Instance()) panels->SetShowLoadingAds(isShown);
}

void OnClosed() { state->isOpen = false; }

// In game time: who stops the game isn't disturbed.
Task<bool> CountDown(Countdown what, CancelToken token) {
  for (int left = what.seconds; left > 0; --left) {
    what.onTick(left);
    co_await Seconds(1, token);
    if (IsPlayerBusy()) co_return false;
  }
  what.onTick(0);
  ShowWaiting(true);
  try {
    co_await Seconds(1, token);
  } catch (const Cancelled&) {
    ShowWaiting(false);
    throw;
  }
  state->dueAt.reset();  // also when it is refused, else the countdown would begin again and again
  state->isOpen = !IsPlayerBusy() && AdService::TryShowInterstitial(what.placement, &OnClosed);
  if (!state->isOpen) ShowWaiting(false);
  co_return state->isOpen;
}

// Whatever ends it, the player sees no more of it.
Task<bool> TryCountDown(Countdown what) {
  const CancelToken token = state->countdown.Renew();
  bool isShown = false;
  try {
    isShown = co_await CountDown(what, token);
  } catch (const Cancelled&) {
    if (!token.IsCancelled()) throw;  // the game ends
  }
  what.onCompleted(isShown);
  co_return isShown;
}

Task<> WaitForClose(CancelToken token) {
  constexpr double Longest = 300;
  for (const double end = Time::RealNow() + Longest; state->isOpen && Time::RealNow() < end;)
    co_await RealSeconds(1, token);
  state->isOpen = false;
}

Task<> Run(Countdown what, CancelToken token) {
  constexpr double WithoutInterval = 60, WithoutAdvert = 5, WhileBusy = 1;  // seconds until it looks again
  while (!DataManager::PlayerHasPurchasedAnyProduct()) {
    if (!state->dueAt && !SetDue()) {
      co_await RealSeconds(WithoutInterval, token);
    } else if (const double left = *state->dueAt - Time::RealNow(); left > 0) {
      co_await RealSeconds(std::min(left, 1.0), token);
    } else if (IsPlayerBusy()) {
      co_await RealSeconds(WhileBusy, token);
    } else if (!CanBeShown()) {
      co_await RealSeconds(WithoutAdvert, token);
    } else {
      const bool isShown = co_await TryCountDown(what);
      token.ThrowIfCancelled();
      if (isShown) co_await WaitForClose(token);
      if (!isShown) co_await RealSeconds(WhileBusy, token);  // also ends this, when the game ends in a countdown
    }
  }
  state->isOn = false;
}

}  // namespace

bool AdService::StartAutomaticInterstitialScheduler(const std::string& placement,
                                                    const std::function<void(int)>& onCountdownTick,
                                                    const std::function<void(bool)>& onCountdownCompleted,
                                                    int countdownDurationSeconds) {
  if (!IsInterstitialAdsEnabled()) return false;
  if (state->isOn) return true;
  if (countdownDurationSeconds <= 0 || placement.empty() || DataManager::PlayerHasPurchasedAnyProduct()) return false;
  state->isOn = true;
  state->dueAt.reset();
  GameMode::OnGameModeReady.Remove(&OnModeReady);
  GameMode::OnGameModeReady.Add(&OnModeReady);
  Start(Run({placement, onCountdownTick, onCountdownCompleted, countdownDurationSeconds}, state->run.Renew()));
  return true;
}

bool AdService::StopAutomaticInterstitialScheduler() {
  if (!std::exchange(state->isOn, false)) return false;
  state->run.Cancel();
  StopCountdown();
  return true;
}

void InterstitialSchedule::BeginAnew() {
  if (!state->isOn) return;
  if (!state->isOpen) SetDue();
  StopCountdown();
}

}  // namespace game
