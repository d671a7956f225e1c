// How a floor of the tower ends. After a victory: what it paid, more for an advert, and the way to the next floor. After a
// defeat: one revival a floor, for gems or an advert. From both a way out, to the lobby.
#pragma once
#include <memory>

#include "core/subscriptions.h"
#include "engine/motion/animator.h"
#include "engine/screen/text.h"
#include "engine/sound/sound.h"
#include "modes/match/mode_screen.h"
#include "modes/match/reveal.h"
#include "modes/match/second_chance.h"
#include "modes/tower/tower_climbing_mode.h"
#include "ui/items/reward_group_ui.h"
#include "ui/widgets/price_button.h"

namespace game {

class TowerClimbingEndGameUI final : public ModeScreen<TowerClimbingMode> {
 public:
  void OnCreated() override;
  void OnEnabled() override;
  void OnDisabled() override;

 private:
  enum class View { None, Victory, Defeat };

  void Enter() override;
  void Leave() override;
  void Follow() override;
  void Show(View view);

  void HandleVictory();
  void ShowRewards(const FloorData& floor);
  void UpdateTicketText();
  void OnContinueButtonClicked();
  void OnExitWinButtonClicked();
  void OnWatchAdClicked();

  void HandleGameOver();
  void ShowDefeat();
  void HandleGameResumed() { Show(View::None); }
  void Revive(int healthPercent, const char* type);
  void OnExitLoseButtonClicked();

  Ref<SecondChance> gameOverPanel;
  Ref<SceneObject> victoryPanel;
  Ref<Text> victoryStatsText, victoryRewardsText, adsRewardsText, _ticketRemainText, nextFloorText;
  Ref<Button> victoryExitButton;
  Ref<PriceButton> continueButton, watchAdButton;
  Ref<RewardGroupUI> rewardGroupUI, adsRewardGroupUI;
  Ref<Animator> _winAnimator;
  std::string _winAnimation;
  Ref<CanvasGroup> _rewardCanvasGroup, _adBonusCanvasGroup, _buttonCanvasGroup;
  float _rewardRevealDelay = 0.2f, _adBonusRevealDelay = 0.25f, _buttonRevealDelay = 0.25f, _revealFadeDuration = 0.3f;
  Ref<SoundClip> victorySound;
  DESCRIBE(TowerClimbingEndGameUI, gameOverPanel, victoryPanel, victoryStatsText, victoryRewardsText, adsRewardsText,
           victoryExitButton, continueButton, watchAdButton, rewardGroupUI, adsRewardGroupUI, _ticketRemainText,
           nextFloorText, _winAnimator, _winAnimation, _rewardCanvasGroup, _adBonusCanvasGroup, _buttonCanvasGroup,
           _rewardRevealDelay, _adBonusRevealDelay, _buttonRevealDelay, _revealFadeDuration, victorySound)

  View view_ = View::None;
  int revivesUsed_ = 0;                 // on this floor
  std::shared_ptr<RewardItems> bonus_;  // what an advert still pays for the cleared floor
  Reveal reveal_;
  Subscriptions heard_;
};

}  // namespace game
