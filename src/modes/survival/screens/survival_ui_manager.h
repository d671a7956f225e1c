// The HUD of the survival mode: how long the hero has stood, what that has brought, and how it ended.
#pragma once
#include "engine/sound/sound.h"
#include "modes/match/match_hud.h"
#include "modes/match/mode_screen.h"
#include "modes/match/reveal.h"
#include "modes/survival/survival_mode.h"

namespace game {

class SurvivalUIManager final : public ModeScreen<SurvivalMode, MatchHud> {
 public:
  void OnCreated() override;
  void OnUpdate() override;

 private:
  void Enter() override;
  void Leave() override;
  void Follow() override;

  void HandleGameStarted();
  void HandleRewardAccumulated(const RewardItem& reward);
  void HandleGameOver();
  void ShowEnd();

  void HandleGameSetting() override { Start(GiveUp()); }
  Task<> GiveUp();
  void OnExitButtonClicked();

  Ref<Text> timeText;
  float notificationDuration = 3;
  Ref<SceneObject> gameOverPanel;
  Ref<Text> gameOverStatsText, rewardsListText;
  Ref<Button> exitButton;
  Ref<CanvasGroup> panelGroup, listGroup, exitGroup;  // of the panel, which appear in turn
  Ref<SoundClip> defeatSound;
  DESCRIBE_MORE(SurvivalUIManager, MatchHud, timeText, notificationDuration, gameOverPanel, gameOverStatsText,
                rewardsListText, exitButton, panelGroup, listGroup, exitGroup, defeatSound)
  int shownTime_ = 0;
  Reveal reveal_;
};

}  // namespace game
