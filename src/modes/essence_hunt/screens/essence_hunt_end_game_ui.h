// How an essence hunt ended: why, with how many points, and which chests they opened. From there a way to the lobby.
#pragma once
#include "engine/screen/slider.h"
#include "engine/screen/text.h"
#include "engine/sound/sound.h"
#include "modes/essence_hunt/essence_hunt_mode.h"
#include "modes/match/milestone_strip.h"
#include "modes/match/reveal.h"
#include "modes/match/timed_end_screen.h"

namespace game {

class EssenceHuntEndGameUI final : public TimedEndScreen<EssenceHuntMode> {
 public:
  void OnCreated() override;
  void OnEnabled() override;
  void OnDisabled() override;

 private:
  void Enter() override { Hide(); }
  void Leave() override;
  void Follow() override;
  void Hide();

  void HandleGameEnded(EssenceHuntEndReason reason);
  void ShowEnd(EssenceHuntEndReason reason);
  void UpdateScoreUI();
  void SetupRewardMilestones();
  void OnExitButtonClicked();

  Ref<SceneObject> endGamePanel;
  Ref<Text> endGameTitleText, reasonText, scoreText;
  Ref<Slider> scoreSlider;
  Ref<MilestoneStrip> milestones;
  Ref<Button> exitButton;
  Ref<CanvasGroup> panelGroup, exitGroup;  // which appear in turn
  Ref<SceneObject> light;                  // when all chests are open
  Ref<SoundClip> completedSound, endSound, lostSound;
  DESCRIBE_MORE(EssenceHuntEndGameUI, TimedEndScreen, endGamePanel, endGameTitleText, reasonText, scoreText,
                scoreSlider, milestones, exitButton, panelGroup, exitGroup, light, completedSound, endSound, lostSound)
  Reveal reveal_;
};

}  // namespace game
