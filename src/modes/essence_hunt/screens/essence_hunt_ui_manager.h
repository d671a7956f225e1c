// The HUD of the essence hunt: the clock, the points, and the chest that they lead to; and what happens, as a banner.
#pragma once
#include "engine/screen/slider.h"
#include "modes/essence_hunt/essence_hunt_mode.h"
#include "modes/match/assembly.h"
#include "modes/match/match_hud.h"
#include "modes/match/mode_screen.h"
#include "modes/match/reward_milestone.h"

namespace game {

class EssenceHuntUIManager final : public ModeScreen<EssenceHuntMode, MatchHud> {
 public:
  void OnUpdate() override;

 private:
  void Enter() override { ReplaceHud(); }
  void Leave() override { RestoreHud(); }
  void Follow() override;

  void HandleGameInitializing();
  void HandleGameStartCountdown(int secondsLeft);
  void HandleGameStarted();
  void HandleBossWarning(float seconds);
  void HandleStageChanged();
  void HandleGameEnded(EssenceHuntEndReason) { EndRun(); }

  void HandleGameSetting() override { Start(GiveUp()); }
  Task<> GiveUp();

  void UpdateScoreHUD();
  void UpdateRewardMilestoneUI();

  Ref<Text> scoreText, timeText;
  Ref<Slider> scoreSlider;
  Ref<RewardMilestone> _essenceHuntRewardMilestone;
  Ref<SoundClip> chestSound;
  DESCRIBE_MORE(EssenceHuntUIManager, MatchHud, scoreText, timeText, scoreSlider, _essenceHuntRewardMilestone,
                chestSound)
  Assembly nextChest_;  // it jumps into the place of the one that was reached
};

}  // namespace game
