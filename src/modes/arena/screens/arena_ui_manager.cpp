/*
 * Runs the arena's HUD from the versus picture to the end of the fight. Follow ties the mode's
 * events to handlers: the countdown drives the banner, the start opens the run, and the damage
 * events store two totals that ShowDamage turns into a bar, numbers and signs. Enter has to clear
 * those totals and fill the versus screen before the intro plays. Besides that, isLoading_
 * remembers a promised fight, which OnUpdate calls off if nobody is led to it.
 */
#include "modes/arena/screens/arena_ui_manager.h"

#include <algorithm>

#include "core/game_events.h"
#include "core/number_texts.h"
#include "core/sound_manager.h"
#include "engine/base/register.h"
#include "playerdata/data_manager.h"
#include "ui/layer_manager.h"
#include "ui/screen_fitting.h"
#include "ui/text_utility.h"
#include "ui/ui_utility.h"

COMPONENT(game::ArenaUIManager)

namespace game {
namespace {

// Both sides keep room for their number.
float PlayersPart(float dealt, float taken) {
  // The first test also avoids 0 / 0. 300 dealt and 100 taken give 0.75; 500 against 0 would give
  // 1 and is held at 0.85.
  return dealt + taken <= 0 ? 0.5f : std::clamp(dealt / (dealt + taken), 0.15f, 0.85f);
}

// Onto a part of the bar.
void PutBetween(const Ref<Text>& label, float from, float to) {
  if (label) RectTransform::Of(label->Owner())->SetAnchors({from, 0}, {to, 1});
}

}  // namespace

// ---- it comes and goes ----

void ArenaUIManager::OnEnabled() {
  ShowLoading(false);
  GameEvents::OnShowLoadingPVP.Add(this, &ArenaUIManager::ShowLoading);
  ModeScreen::OnEnabled();
}
void ArenaUIManager::OnDisabled() {
  GameEvents::OnShowLoadingPVP.Remove(this, &ArenaUIManager::ShowLoading);
  ModeScreen::OnDisabled();
}

void ArenaUIManager::Follow() {
  Hear(&ArenaMode::OnGameStartCountdown, &ArenaUIManager::HandleCountdown);
  Hear(&ArenaMode::OnGameStarted, &ArenaUIManager::HandleGameStarted);
  Hear(&ArenaMode::OnTimeUpdated, &ArenaUIManager::HandleTime);
  Hear(&ArenaMode::OnPlayerDealDamage, &ArenaUIManager::HandlePlayerDamage);
  // What the player takes is what the opponent has dealt, so it feeds the opponent's number.
  Hear(&ArenaMode::OnPlayerTakeDamage, &ArenaUIManager::HandleOpponentDamage);
  Hear(&ArenaMode::OnGameEnded, &ArenaUIManager::HandleGameEnded);
}

void ArenaUIManager::Enter() {
  ReplaceHud();
  EndRun();  // nobody leads his hero before the fight
  dealt_ = taken_ = 0;
  SetUpParticipants();
  if (ArenaVersusScreen) ArenaVersusScreen->PlayVersusIntro();
}

void ArenaUIManager::Leave() {
  RestoreHud();
  if (const auto layers = LayerManager::Instance()) layers->ShowTopbarLayer();
  ShowLoading(false);
  if (ArenaVersusScreen) ArenaVersusScreen->SetVisible(false);
}

void ArenaUIManager::SetUpParticipants() {
  const ArenaOpponentData* const opponent = ArenaMode::Instance()->CurrentOpponent();
  _hudPlayer.ShowPlayer();
  _hudOpponent.ShowOpponent(opponent);
  if (ArenaVersusScreen) ArenaVersusScreen->SetUp(DataManager::PlayerData.get(), opponent);
}

// ---- the way there ----

void ArenaUIManager::ShowLoading(bool isLoading) {
  isLoading_ = isLoading;
  UI_Utility::Switch(_loadingImage, isLoading);
}

// Whoever was promised a fight and isn't led to one, because the arena could not be opened, is free again.
void ArenaUIManager::OnUpdate() {
  if (!isLoading_ || GameMode::IsAway()) return;
  // This comes back to ShowLoading through the subscription of OnEnabled and clears isLoading_, so
  // the next frame stops at the check above.
  GameEvents::OnShowLoadingPVP(false);
  // The key has to be the one CompetitorUI::Challenge locks with, or that lock would stay.
  if (const auto blocker = UIFullScreenBlocker::Instance()) blocker->Unlock(ArenaMode::EntranceLock);
}

// In the last second they are seen standing there.
void ArenaUIManager::HandleCountdown(int secondsLeft) {
  banner->ShowCountdownNotification(Format("{0}", secondsLeft));
  if (ArenaVersusScreen && secondsLeft == 1) ArenaVersusScreen->SetVisible(false);
}

// ---- the fight ----

void ArenaUIManager::HandleGameStarted() {
  banner->HideNotification();
  BeginRun();
  ShowDamage();
  ShowInfo(true);
  if (animator) animator->Play("Come");
  SoundManager::Play(startSound);
}

void ArenaUIManager::HandleTime(float secondsLeft) {
  constexpr float Last = 10;
  constexpr Color Usual{1, 1, 1, 1}, Urgent{1, 0.42f, 0.32f, 1};
  // 10 and 0.5 are urgent, 0 no longer is. Each update within that span asks for the clip and the
  // sound again.
  const bool isUrgent = secondsLeft <= Last && secondsLeft > 0;
  if (timeText) {
    timeText->SetText(Format("{0:0}", secondsLeft));
    timeText->SetColor(isUrgent ? Urgent : Usual);
  }
  if (!isUrgent) return;
  if (animator) animator->Play("LastSeconds");
  SoundManager::Play(lastSecondsSound);
}

void ArenaUIManager::HandlePlayerDamage(float total) {
  // The event brings the sum so far, so it replaces the old value; adding would count damage
  // twice.
  dealt_ = total;
  ShowDamage();
}
void ArenaUIManager::HandleOpponentDamage(float total) {
  taken_ = total;
  ShowDamage();
}

void ArenaUIManager::ShowDamage() {
  const float part = PlayersPart(dealt_, taken_);
  if (_slider) _slider->SetNormalizedValue(part);
  if (playerDamageText) playerDamageText->SetText(InfinityHelper::FormatValue(dealt_));
  if (opponentDamamgeText) opponentDamamgeText->SetText(InfinityHelper::FormatValue(taken_));
  PutBetween(playerDamageText, 0, part);
  PutBetween(opponentDamamgeText, part, 1);
  // At a tie both signs are off.
  UI_Utility::Switch(playerLeads, dealt_ > taken_);
  UI_Utility::Switch(opponentLeads, taken_ > dealt_);
}

Task<> ArenaUIManager::GiveUp() {
  const bool isSure = co_await AskToLeave(TextUtility::GetI2("ui_exit_without_receiving_rewards"));
  // The mode is looked up after the answer, since it may have ended while the question stood open.
  if (isSure && GetMode()) GetMode()->RequestExit();
}

}  // namespace game
