// How a match of the boss raid ends: why, how much damage it was, and which chests that opens. They are paid as the
// player leaves, and shown in the lobby.
#pragma once
#include "engine/screen/button.h"
#include "engine/screen/text.h"
#include "engine/sound/sound.h"
#include "modes/boss_raid/boss_raid_mode.h"
#include "modes/match/milestone_strip.h"
#include "modes/match/timed_end_screen.h"

namespace game {

class BossRaidEndGameUI final : public TimedEndScreen<BossRaidMode> {
 public:
  void OnCreated() override;
  void OnEnabled() override;

 private:
  void Enter() override { Hide(); }
  void Leave() override;
  void Follow() override;
  void Hide();

  void HandleGameEnded(BossRaidEndReason reason);
  void ShowEnd(BossRaidEndReason reason);
  void OnExitButtonClicked();

  Ref<SceneObject> endGamePanel;
  Ref<Text> endGameTitleText, reasonText, sessionDamageText;
  Ref<MilestoneStrip> milestones;
  Ref<Button> exitButton;
  Ref<SoundClip> endSound, defeatSound;
  std::vector<Ref<SceneObject>> fanfare;  // silent for who fell
  DESCRIBE_MORE(BossRaidEndGameUI, TimedEndScreen, endGamePanel, endGameTitleText, reasonText, sessionDamageText,
                milestones, exitButton, endSound, defeatSound, fanfare)
};

}  // namespace game
