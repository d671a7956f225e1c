/*
 * Swaps between a victory view and a defeat panel as the mode raises its events, and turns their
 * buttons into calls on that mode. HandleVictory() pays the floor and then reveals it, while
 * HandleGameOver() leads to the offer of a revival. Each change of view goes through Show(), which
 * also stops a running reveal and hides the defeat panel. bonus_ links the victory to the advert
 * button: it is filled with the cleared floor's extra rewards and emptied when they are paid.
 */
#include "modes/tower/screens/tower_climbing_end_game_ui.h"

#include "config/game_constant.h"
#include "core/game_events.h"
#include "core/sound_manager.h"
#include "engine/base/register.h"
#include "modes/tower/tower_floors.h"
#include "playerdata/wallet/data_manager_currencies.h"
#include "playerdata/wallet/data_manager_rewards.h"
#include "playerdata/wallet/data_manager_tickets.h"
#include "services/ad_service.h"
#include "ui/layer_manager.h"
#include "ui/text_utility.h"
#include "ui/ui_utility.h"

COMPONENT(game::TowerClimbingEndGameUI)

namespace game {
namespace {

void SetText(const Ref<Text>& label, const std::string& text) {
  if (label) label->SetText(text);
}
}  // namespace

void TowerClimbingEndGameUI::OnCreated() {
  gameOverPanel->OnTaken.Add(this, &TowerClimbingEndGameUI::Revive);
  gameOverPanel->OnDeclined.Add(this, &TowerClimbingEndGameUI::OnExitLoseButtonClicked);
  victoryExitButton->onClick.Add(this, &TowerClimbingEndGameUI::OnExitWinButtonClicked);
  continueButton->Sells([] { return Price{.Kind = RewardType::TowerTicket, .Amount = 1}; },
                        [this](const Price&) { OnContinueButtonClicked(); });
  watchAdButton->Sells(
      [this] {
        // The advert's own CanBeHad is narrowed, never widened: before the first victory, on a
        // floor without AdsRewards, or once the bonus is paid and its list empty, it turns false.
        Price price = Price::Advert();
        price.CanBeHad &= bonus_ && !bonus_->empty();
        return price;
      },
      [this](const Price&) { OnWatchAdClicked(); });
}

void TowerClimbingEndGameUI::OnEnabled() {
  Show(View::None);
  heard_.Add(GameEvents::OnTowerTicketChange, this, &TowerClimbingEndGameUI::UpdateTicketText);
  heard_.Add(GameEvents::OnServerTimeSynced, this, &TowerClimbingEndGameUI::UpdateTicketText);  // a new day
  ModeScreen::OnEnabled();
}
void TowerClimbingEndGameUI::OnDisabled() {
  reveal_.Stop();
  heard_.Clear();
  ModeScreen::OnDisabled();
}

void TowerClimbingEndGameUI::Follow() {
  Hear(&TowerClimbingMode::OnVictory, &TowerClimbingEndGameUI::HandleVictory);
  Hear(&TowerClimbingMode::OnGameOver, &TowerClimbingEndGameUI::HandleGameOver);
  Hear(&TowerClimbingMode::OnGameResumed, &TowerClimbingEndGameUI::HandleGameResumed);
}

void TowerClimbingEndGameUI::Enter() {
  revivesUsed_ = 0;
  Show(View::None);
}
void TowerClimbingEndGameUI::Leave() {
  Show(View::None);
  // The lobby comes back with an empty callback, which TowerClimbingLayer::EnterMode() checks
  // before it calls.
  if (const auto layers = LayerManager::Instance()) layers->ShowTowerModeLayer({});
}

void TowerClimbingEndGameUI::Show(View view) {
  // This reads the old view, so it must come before the assignment. Showing the victory again
  // would not send the rewards flying.
  if (view_ == View::Victory && view != view_ && rewardGroupUI) rewardGroupUI->FlyToTheirPlaces();
  view_ = view;
  reveal_.Stop();
  UI_Utility::Switch(victoryPanel, view == View::Victory);
  gameOverPanel->Hide();
}

// ---- victory ----

// The floor is paid before anything is shown, and in the turn that counts it as cleared: a save holds both or neither.
void TowerClimbingEndGameUI::HandleVictory() {
  const FloorData* const cleared = GetMode()->CurrentFloorData();
  // A repeated event while the victory is on show would otherwise pay the floor twice.
  if (view_ == View::Victory || !cleared) return;
  const FloorData floor = *cleared;
  DataManager::ClaimRewards(floor.Rewards, GameConstant::towerclimbing_mode_reward);
  // Each victory gets a new list, so that comparing pointers later tells one floor's advert from
  // another's.
  bonus_ = std::make_shared<RewardItems>(floor.AdsRewards);

  Show(View::Victory);
  SoundManager::Play(victorySound);
  if (_winAnimator) _winAnimator->Play(_winAnimation);
  ShowRewards(floor);
  reveal_.Play({{_rewardRevealDelay, _rewardCanvasGroup},
                {_adBonusRevealDelay, _adBonusCanvasGroup},
                {_buttonRevealDelay, _buttonCanvasGroup}},
               _revealFadeDuration);
}

void TowerClimbingEndGameUI::ShowRewards(const FloorData& floor) {
  SetText(victoryStatsText, TextUtility::GetI2("ui_victory_tower"));
  SetText(victoryRewardsText, TextUtility::GetI2("reward"));
  SetText(adsRewardsText, TextUtility::GetI2("Ad rewards:"));
  // WinFloor() moves the progress on before it raises OnVictory, so this is the floor ahead and
  // not the one just cleared.
  SetText(nextFloorText, TextUtility::GetI2Format("ui_floor", Tower::FloorToClimb()));
  UpdateTicketText();
  if (rewardGroupUI) rewardGroupUI->SetRewards(floor.Rewards);
  if (adsRewardGroupUI) adsRewardGroupUI->SetRewards(floor.AdsRewards);
  if (_adBonusCanvasGroup) _adBonusCanvasGroup->Owner().SetActive(!floor.AdsRewards.empty());
}

void TowerClimbingEndGameUI::UpdateTicketText() {
  SetText(_ticketRemainText, Format("{0}/{1}", DataManager::GetTowerTickets(), DataManager::GetDailyTowerTicketMax()));
}

void TowerClimbingEndGameUI::OnContinueButtonClicked() {
  // ContinueToNextFloor() takes the ticket itself. If it refuses, the victory view stays and the
  // player can still leave.
  if (view_ != View::Victory || !GetMode() || !GetMode()->ContinueToNextFloor()) return;
  revivesUsed_ = 0;
  Show(View::None);
}

void TowerClimbingEndGameUI::OnExitWinButtonClicked() {
  if (GetMode()) GetMode()->RequestExitAndClaimRewards();
  Show(View::None);
}

// Whoever has watched is paid, once, whatever he did meanwhile; and only he leaves the tower with it.
void TowerClimbingEndGameUI::OnWatchAdClicked() {
  const auto bonus = bonus_;
  const auto onRewarded = [bonus] {
    // The list is emptied as it is handed over, so a second call would claim nothing. The lambda
    // holds the list and not the screen, so it still pays when the screen is gone or bonus_
    // belongs to a later floor.
    DataManager::ClaimRewards(std::exchange(*bonus, {}), GameConstant::towerclimbing_mode_reward);
  };
  const auto onClosed = [self = Ref<TowerClimbingEndGameUI>(this), bonus] {
    // An advert that closes unpaid leaves its list full, and a player who has gone on to another
    // floor has another bonus_. In both cases he stays where he is.
    if (self && self->view_ == View::Victory && self->bonus_ == bonus && bonus->empty()) self->OnExitWinButtonClicked();
  };
  watchAdButton->ShowAdvert(AdsRewardedType::ADS_TOWER_FLOOR_WIN_REWARD, onRewarded, onClosed);
}

// ---- defeat ----

// Nobody can lose a floor that he has cleared, whatever still flies through the air.
void TowerClimbingEndGameUI::HandleGameOver() {
  if (view_ != View::Victory) OnceHeLies([this] { ShowDefeat(); });
}

void TowerClimbingEndGameUI::ShowDefeat() {
  // Show() hides the panel even for this view, so the panel is shown only after it.
  Show(View::Defeat);
  if (revivesUsed_ > 0) return gameOverPanel->Show({});
  gameOverPanel->Show(SecondChance::Offer{.Gems = GetMode()->GetReviveGemCost(), .ForGems = 100, .ForAdvert = 50});
}

void TowerClimbingEndGameUI::Revive(int healthPercent, const char* type) {
  if (!GetMode()) return;
  ++revivesUsed_;
  // The mode takes a fraction: 50 becomes 0.5.
  GetMode()->ReviveAndContinue(static_cast<float>(healthPercent) / 100);
  GetMode()->SetReviveType(type);
}

void TowerClimbingEndGameUI::OnExitLoseButtonClicked() {
  if (const Ref<TowerClimbingMode> mode = GetMode()) {
    // The report reads the wave, which OnModeExit() sets back to 0, so it goes out before the exit
    // is requested.
    mode->TrackingStageEndLose();
    mode->RequestExitAndClaimRewards();
  }
  Show(View::None);
}

}  // namespace game
