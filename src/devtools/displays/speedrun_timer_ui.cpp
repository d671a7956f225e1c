/*
 * Adds up unscaled time while running and not paused, and shows it as a clock. A kill by the
 * player is matched by species to a checkpoint, whose split timer writes down the time once. The
 * state goes to the preferences about once a second and is read back on each enabling, so a run
 * outlives the program. Resetting clears the clock, the splits and the stored keys together.
 */
#include "devtools/displays/speedrun_timer_ui.h"

#include <algorithm>
#include <cmath>

#include "enemies/enemy_base.h"
#include "engine/base/format.h"
#include "engine/base/numbers.h"
#include "engine/base/register.h"
#include "engine/base/time.h"
#include "engine/device/preferences.h"
#include "engine/screen/button.h"
#include "engine/screen/canvas.h"
#include "engine/screen/text.h"
#include "player/gameplay_event_manager.h"
#include "player/player_instance.h"

COMPONENT(game::BossSplitTimer)
COMPONENT(game::SpeedrunTimerUI)

namespace game {
namespace {

constexpr const char *ElapsedKey = "SpeedrunTimer_Elapsed", *RunningKey = "SpeedrunTimer_IsRunning",
                     *PausedKey = "SpeedrunTimer_IsPaused";
// Keys are built from the checkpoint's index, not its species, so reordering the list attaches
// stored splits to other bosses.
std::string ReachedKey(size_t checkpoint) { return Format("SpeedrunTimer_Checkpoint_{0}_Reached", checkpoint); }
std::string TextKey(size_t checkpoint) { return Format("SpeedrunTimer_Checkpoint_{0}_Text", checkpoint); }

// Splits seconds into clock digits, each part cut off and not rounded. 3725.5 gives 1 hour, 2
// minutes, 5 seconds and 50 hundredths. Hours have no upper limit, so they don't wrap after a day.
struct ClockFace {
  int hours, minutes, seconds, hundredths;
  explicit ClockFace(float elapsed)
      : hours(Truncate(elapsed / 3600)),
        minutes(Truncate(std::fmod(elapsed, 3600.0f) / 60)),
        seconds(Truncate(std::fmod(elapsed, 60.0f))),
        hundredths(Truncate(std::fmod(elapsed * 100, 100.0f))) {}
};

}  // namespace

void BossSplitTimer::Checkpoint(float elapsedSeconds) {
  // Sets the flag and reads its old value in one step, so a second kill of the same species leaves
  // the first time standing.
  if (std::exchange(Reached, true)) return;
  const ClockFace face(elapsedSeconds);
  if (timer) timer->SetText(Format("{0:00}:{1:00}:{2:00}", face.hours, face.minutes, face.seconds));
}
void BossSplitTimer::ResetTimer() {
  Reached = false;
  if (timer) timer->SetText("");
}

// ---- its life ----

void SpeedrunTimerUI::OnCreated() {
  GameplayEventManager::OnEnemyKilledByPlayer.Add(this, &SpeedrunTimerUI::OnEnemyKilled);
}

void SpeedrunTimerUI::OnEnabled() {
  if (showHideButton) showHideButton->onClick.Add(this, &SpeedrunTimerUI::OnShowHideButtonHit);
  if (startPauseButton) startPauseButton->onClick.Add(this, &SpeedrunTimerUI::OnStartPauseClicked);
  if (resetButton) resetButton->onClick.Add(this, &SpeedrunTimerUI::OnResetClicked);
  // Must come before UpdateDisplay, which draws from the fields that this fills.
  LoadState();
  UpdateDisplay();
}
void SpeedrunTimerUI::OnDisabled() {
  if (showHideButton) showHideButton->onClick.Remove(this, &SpeedrunTimerUI::OnShowHideButtonHit);
  if (startPauseButton) startPauseButton->onClick.Remove(this, &SpeedrunTimerUI::OnStartPauseClicked);
  if (resetButton) resetButton->onClick.Remove(this, &SpeedrunTimerUI::OnResetClicked);
}

void SpeedrunTimerUI::OnUpdate() {
  if (isRunning_ && !isPaused_) {
    elapsed_ += Time::UnscaledDelta();
    UpdateDisplay();
  }
  // This counter runs on while the clock is paused or stopped, so those states are saved too.
  // Saving once a second spares the preferences a write and flush on every update.
  if ((sinceSave_ += Time::UnscaledDelta()) < 1) return;
  sinceSave_ = 0;
  SaveState();
}

void SpeedrunTimerUI::UpdateDisplay() {
  if (!timerText) return;
  const ClockFace face(elapsed_);
  timerText->SetText(Format("{0:00}:{1:00}:{2:00}:{3:00}", face.hours, face.minutes, face.seconds, face.hundredths));
  // Stopped is asked first, because a stopped clock is not paused either and would otherwise get
  // the running colour.
  timerText->SetColor(!isRunning_ ? stoppedColor : isPaused_ ? pausedColor : runningColor);
}

void SpeedrunTimerUI::OnEnemyKilled(Ref<EnemyBase> enemy, Ref<PlayerInstance>) {
  if (!enemy) return;
  // Takes the first entry of that species; a later one with the same species never gets a time.
  const auto checkpoint = std::ranges::find(BossCheckpoints, enemy->Species, &BossPlitCheckpointUI::Species);
  if (checkpoint != BossCheckpoints.end() && checkpoint->Timer) checkpoint->Timer->Checkpoint(elapsed_);
}

// ---- its buttons ----

void SpeedrunTimerUI::OnStartPauseClicked() {
  // Must be worked out before isRunning_ changes. Stopped becomes running, running becomes paused,
  // and paused becomes running again. Were the next line first, a start from stopped would end up
  // paused.
  isPaused_ = isRunning_ && !isPaused_;
  isRunning_ = true;
  UpdateDisplay();
}

void SpeedrunTimerUI::OnResetClicked() {
  constexpr double Window = 0.5;
  // Every click becomes the earlier one for the next. Clicks at 10.0 and 10.4 reset; at 10.0, 10.6
  // and 10.9 the third does, being 0.3 after the second.
  const double now = Time::UnscaledNow(), before = std::exchange(lastResetClick_, now);
  if (before < 0 || now - before > Window) return;
  isRunning_ = isPaused_ = false;
  elapsed_ = 0;
  UpdateDisplay();
  ResetAllCheckpoints();
  ClearSavedState();
  // A negative time means no earlier click, so a quick third click begins a new pair and doesn't
  // reset again.
  lastResetClick_ = -1;
}

void SpeedrunTimerUI::OnShowHideButtonHit() {
  // Changes the alpha alone: the object stays active, so the clock keeps counting while hidden.
  if (panelCanvasGroup) panelCanvasGroup->SetAlpha(panelCanvasGroup->Alpha() > 0 ? 0 : 1);
}

void SpeedrunTimerUI::ResetAllCheckpoints() {
  for (const BossPlitCheckpointUI& checkpoint : BossCheckpoints)
    if (checkpoint.Timer) checkpoint.Timer->ResetTimer();
}

// ---- what outlives the run ----

void SpeedrunTimerUI::SaveState() {
  Preferences::SetFloat(ElapsedKey, elapsed_);
  Preferences::SetInt(RunningKey, isRunning_);
  Preferences::SetInt(PausedKey, isPaused_);
  for (size_t i = 0; i < BossCheckpoints.size(); ++i) {
    const auto& split = BossCheckpoints[i].Timer;
    if (!split) continue;
    Preferences::SetInt(ReachedKey(i), split->Reached);
    Preferences::SetText(TextKey(i), split->timer ? split->timer->GetText() : std::string());
  }
  Preferences::Flush();
}

// With time on it, it waits for its button.
void SpeedrunTimerUI::LoadState() {
  elapsed_ = Preferences::GetFloat(ElapsedKey);
  // A stored time above 0 comes back as running but paused, so one press of the start button
  // carries on from it. At 0 the clock is stopped.
  isRunning_ = isPaused_ = elapsed_ > 0;
  // With no stored time, the splits keep what they hold.
  if (!Preferences::Has(ElapsedKey)) return;
  for (size_t i = 0; i < BossCheckpoints.size(); ++i) {
    const auto& split = BossCheckpoints[i].Timer;
    if (!split) continue;
    split->Reached = Preferences::GetInt(ReachedKey(i)) == 1;
    if (split->timer) split->timer->SetText(Preferences::GetText(TextKey(i)));
  }
}

void SpeedrunTimerUI::ClearSavedState() {
  // Removes the same keys that SaveState writes, the two for each checkpoint included.
  for (const char* key : {ElapsedKey, RunningKey, PausedKey}) Preferences::Remove(key);
  for (size_t i = 0; i < BossCheckpoints.size(); ++i)
    Preferences::Remove(ReachedKey(i)), Preferences::Remove(TextKey(i));
  Preferences::Flush();
}

}  // namespace game
