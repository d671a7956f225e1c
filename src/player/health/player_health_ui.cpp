/*
 * Drives the overhead bar from the events of a PlayerHealth. Each change updates number and share,
 * and the direction of the change picks the fade: a loss makes the bar opaque and dims it later,
 * reaching full health fades it out. isShown_ holds what ShowHealthBar last asked for; death hides
 * the container without touching it.
 */
#include "player/health/player_health_ui.h"

#include "core/number_texts.h"
#include "engine/base/numbers.h"
#include "engine/base/register.h"
#include "engine/base/time.h"
#include "player/gameplay_event_manager.h"
#include "player/health/player_health.h"

COMPONENT(game::PLayerHealthUIVer2)

namespace game {

void PLayerHealthUIVer2::OnCreated() {
  OverheadHealthBar::OnCreated();
  if (!_playerHealth) _playerHealth = GetInParents<PlayerHealth>();
  group_ = _healthBarContainer->GetOrAdd<CanvasGroup>();
  if (!_playerHealth) return;
  _playerHealth->OnCurrentHealthChanged.Add(this, &PLayerHealthUIVer2::UpdateHealthBar);
  _playerHealth->OnShowHealthBar.Add(this, &PLayerHealthUIVer2::ShowHealthBar);
  GameplayEventManager::OnPlayerDeath.Add(this, &PLayerHealthUIVer2::HandleDeath);
}

void PLayerHealthUIVer2::OnStarted() {
  if (!_playerHealth) return;
  const float health = _playerHealth->GetCurrentHealth(), share = ShareOf(health);
  group_->SetAlpha(!_enableHealthSpritesFading ? 1 : share >= 1 ? 0 : _healthSpritesSemiAlpha);
  // Comes before UpdateHealthBar, which compares the new share with the shown one: equal shares
  // start no fade.
  ShowShareAtOnce(share);
  UpdateHealthBar(health);
  if (!isShown_) _healthBarContainer->SetActive(false);
}

void PLayerHealthUIVer2::OnDestroyed() {
  GameplayEventManager::OnPlayerDeath.Remove(this, &PLayerHealthUIVer2::HandleDeath);
}

float PLayerHealthUIVer2::ShareOf(float health) const {
  const float most = _playerHealth->GetMaxHealth();
  // A maximum of 0 counts as full, which avoids the division.
  return most > 0 ? health / most : 1;
}

std::string PLayerHealthUIVer2::WriteNumber(int64_t health) const {
  return InfinityHelper::FormatValue(static_cast<float>(health));
}

void PLayerHealthUIVer2::UpdateHealthBar(float currentHealth) {
  if (isShown_) _healthBarContainer->SetActive(true);
  ShowNumber(Truncate<int64_t>(currentHealth));
  // The old share has to be read before ShowShare replaces it.
  const float share = ShareOf(currentHealth), before = ShownShare();
  ShowShare(share);
  // From 80 to 50 of 100 the bar turns opaque, waits 2 seconds and dims to 0.5 by default. From 30
  // to 60 neither branch runs, and a fade under way goes on.
  if (share < before) {
    group_->SetAlpha(1);
    FadeTo(_healthSpritesSemiAlpha, _healthSpritesFadeDelay);
  } else if (share >= 1 && before < 1) {
    FadeTo(0, 0);
  }
}

void PLayerHealthUIVer2::FadeTo(float alpha, float delay) {
  if (!_enableHealthSpritesFading) return group_->SetAlpha(1);
  fadeStart_ = group_->Alpha(), fadeEnd_ = alpha;
  fade_.Begin(_healthSpritesFadeDuration, delay);
}

void PLayerHealthUIVer2::OnUpdate() {
  OverheadHealthBar::OnUpdate();
  // The end is chosen anew at each step: while the shown share is full it is 0, whatever FadeTo
  // was given.
  if (fade_.Step(Time::Delta()))
    group_->SetAlpha(LerpUnclamped(fadeStart_, ShownShare() < 1 ? fadeEnd_ : 0, fade_.Part()));
}

void PLayerHealthUIVer2::ShowHealthBar(bool isShow) {
  isShown_ = isShow;
  _healthBarContainer->SetActive(isShow);
  if (!isShow) EndEffects(), fade_.Stop();
  OnHealthBarVisibilityChanged(isShow);
}

// The next change of health shows the bar again.
void PLayerHealthUIVer2::HandleDeath(Ref<PlayerInstance> player) {
  // The event hands over who died; the death of another player leaves this bar alone.
  if (player != _playerHealth->ThisPlayer) return;
  EndEffects(), fade_.Stop();
  _healthBarContainer->SetActive(false);
}

void PLayerHealthUIVer2::SetHealthBarColor(Color color) {
  constexpr size_t TeamSprite = 2;
  // The team's sprite has index 2, so a list of fewer than three has none to colour.
  if (_allHealthSprites.size() <= TeamSprite) return;
  if (_allHealthSprites[TeamSprite] == _mainHealthBar) return SetBarColor(color);  // hits let it flash
  _allHealthSprites[TeamSprite]->SetColor(color);
}

}  // namespace game
