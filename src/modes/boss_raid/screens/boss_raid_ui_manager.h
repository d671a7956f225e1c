// The HUD of the boss raid: the damage so far on its way to the next chest, the time, and the blessings that were chosen,
// which can be read while the match waits.
#pragma once
#include "engine/screen/slider.h"
#include "modes/boss_raid/boss_raid_mode.h"
#include "modes/boss_raid/screens/buff_ui.h"
#include "modes/match/match_hud.h"
#include "modes/match/mode_screen.h"
#include "modes/match/reward_milestone.h"
#include "ui/items/bonus_ui.h"

namespace game {

class BossRaidUIManager final : public ModeScreen<BossRaidMode, MatchHud> {
 public:
  void OnCreated() override;
  void OnUpdate() override;

 private:
  void Enter() override;
  void Leave() override;
  void Follow() override;

  void HandleGameInitializing();
  void HandleGameStartCountdown(int secondsLeft);
  void HandleGameStarted();
  void HandleDamageChanged();
  void ShowNextChest();
  void HandleBossRages(float scale);
  void HandleBuffReceived(const BuffConfig& buff);
  void HandleGameEnded(BossRaidEndReason);

  void HandleShowReceivedBuffs();
  void HandleHideReceivedBuffs();
  void CloseBuffs();

  void HandleGameSetting() override { Start(GiveUp()); }
  Task<> GiveUp();
  void ShowWarning();

  Ref<Text> damageText, timeText;
  Ref<Slider> damageSlider;
  Ref<RewardMilestone> _bossRaidRewardMilestone;  // the next chest
  Ref<SceneObject> warningUI;                     // what it is all about, while the match begins
  Ref<CanvasGroup> warningCanvasGroup;
  Ref<Text> _warningText;
  Ref<Button> showBuffsButton, continueButton;
  Ref<Text> buffCountText;
  Ref<SceneObject> buffPanel, buffContainer;
  Ref<BuffUISimple> buffRow;  // the template of one in the list
  std::vector<Ref<BonusUI>> _bonusUIs;
  Ref<SoundClip> rageSound, blessingSound;
  DESCRIBE_MORE(BossRaidUIManager, MatchHud, damageText, timeText, damageSlider, _bossRaidRewardMilestone, warningUI,
                warningCanvasGroup, _warningText, showBuffsButton, continueButton, buffCountText, buffPanel,
                buffContainer, buffRow, _bonusUIs, rageSound, blessingSound)
  std::vector<Ref<BuffUISimple>> rows_;
  const BossRaidRewardMilestoneConfig* shownChest_ = nullptr;
  CancelSource warning_;
  bool isWarned_ = false;  // in this match
};

}  // namespace game
