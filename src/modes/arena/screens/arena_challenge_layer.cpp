/*
 * Fills the screen with opponents and the player's own weapons, and holds back the button for new
 * opponents while a cooldown runs. The cooldown's end lies outside the layer, so closing the
 * screen doesn't shorten it. What a reset does is up to the callback given to InitLayer.
 */
#include "modes/arena/screens/arena_challenge_layer.h"

#include <cmath>

#include "core/number_texts.h"
#include "engine/base/format.h"
#include "engine/base/per_run.h"
#include "engine/base/register.h"
#include "engine/base/time.h"
#include "playerdata/data_manager.h"
#include "ui/layer_manager.h"
#include "ui/text_utility.h"

COMPONENT(game::ArenaChallengeLayer)

namespace game {

// ---- how soon others can be had ----

static PerRun<double> cooldownEnd;

float ArenaChallengeLayer::RemainingCooldownSeconds() {
  // An end that has passed gives 0 and no negative time.
  return static_cast<float>(std::max(*cooldownEnd - Time::RealNow(), 0.0));
}
void ArenaChallengeLayer::SetCooldown(float duration) { *cooldownEnd = Time::RealNow() + duration; }

// ---- the screen ----

void ArenaChallengeLayer::OnCreated() {
  LayerBase::OnCreated();
  OnClick(_resetOpponentsButton, &ArenaChallengeLayer::OnResetClicked);
}

void ArenaChallengeLayer::UnRegisterEvents() {
  // The preview is hidden and kept; the next InitLayer shows it again and makes no second copy.
  if (ownWeapons_) ownWeapons_->Owner().SetActive(false);
}

void ArenaChallengeLayer::InitLayer(const std::vector<ArenaOpponentData>& opponents, float playerCombatPower,
                                    std::function<void()> onResetOpponents) {
  onResetOpponents_ = std::move(onResetOpponents);
  _playerCombatPowerText->SetText(InfinityHelper::FormatValue(playerCombatPower));
  // Stops at the shorter of the two lists, so neither is read past its end.
  for (size_t i = 0; i < std::min(opponents.size(), _competitorUis.size()); ++i)
    _competitorUis[i]->SetData(opponents[i]);
  if (!ownWeapons_) ownWeapons_ = Instantiate(_weapons);
  ownWeapons_->Owner().SetActive(true);
  ownWeapons_->SetupPlayer(*DataManager::PlayerData);
}

void ArenaChallengeLayer::ShowCountdown() {
  const float seconds = RemainingCooldownSeconds();
  _refreshCountdownText->Owner().SetActive(seconds > 0);
  // Rounded up: with 0.2 seconds left it still says 1, and at 0 the text is hidden.
  _refreshCountdownText->SetText(TextUtility::InOwnUnits(Format("{0}s", std::ceil(seconds))));
  _resetOpponentsButton->SetInteractable(seconds <= 0);
}

void ArenaChallengeLayer::OnResetClicked() {
  // The button's state is refreshed once a second, so the click asks the clock itself.
  if (IsCooldownActive()) return;
  // Copied before Close, so that the call below doesn't depend on what closing does to this
  // layer's members.
  const auto reset = onResetOpponents_;
  Close();
  if (reset) reset();
}

void LayerManager::ShowArenaChallengeLayer(const std::vector<ArenaOpponentData>& opponentDatas, float playerCombatPower,
                                           Callback onResetOpponents) {
  Open<ArenaChallengeLayer>(LayerType::ArenaChallengeLayer, opponentDatas, playerCombatPower,
                            std::move(onResetOpponents));
}

}  // namespace game
