// A stopwatch for whoever runs through the game: it counts real time, goes on after a restart, and notes when each of
// its bosses fell.
#pragma once
#include <string>
#include <vector>

#include "combat/records/attack_kinds.h"
#include "core/prelude.h"
#include "engine/base/component.h"

namespace engine {
class Button;
class CanvasGroup;
class Text;
}  // namespace engine

namespace game {

class EnemyBase;
class PlayerInstance;

class BossSplitTimer final : public Component {
 public:
  void Checkpoint(float elapsedSeconds);  // only the first one counts
  void ResetTimer();

  Ref<Text> timer;
  bool Reached = false;
  DESCRIBE(BossSplitTimer, timer, Reached)
};

struct BossPlitCheckpointUI {
  EnemySpecies Species = EnemySpecies::None;
  Ref<BossSplitTimer> Timer;
  DESCRIBE(BossPlitCheckpointUI, Species, Timer)
};

class SpeedrunTimerUI final : public Component {
 public:
  void OnStartPauseClicked();
  void OnResetClicked();  // twice within half a second
  void OnShowHideButtonHit();
  void OnEnemyKilled(Ref<EnemyBase> enemy, Ref<PlayerInstance> player);

  void LoadState();
  void SaveState();
  void ClearSavedState();
  void ResetAllCheckpoints();
  void UpdateDisplay();

  void OnCreated() override;
  void OnEnabled() override;
  void OnUpdate() override;
  void OnDisabled() override;

 private:
  Ref<CanvasGroup> panelCanvasGroup;
  Ref<Text> timerText;
  Ref<Button> showHideButton, startPauseButton, resetButton;
  Color runningColor{0, 1, 0, 1}, pausedColor{1, 0.92156863f, 0.015686275f, 1}, stoppedColor;
  std::vector<BossPlitCheckpointUI> BossCheckpoints;
  DESCRIBE(SpeedrunTimerUI, panelCanvasGroup, timerText, showHideButton, startPauseButton, resetButton, runningColor,
           pausedColor, stoppedColor, BossCheckpoints)

  float elapsed_ = 0;
  bool isRunning_ = false, isPaused_ = false;
  float sinceSave_ = 0;
  double lastResetClick_ = -1;
};

}  // namespace game
