#include "player/health/player_health_ui.h"

#include "engine/base/numbers.h"
#include "engine/base/register.h"
#include "player/gameplay_event_manager.h"
#include "player/health/player_health.h"
#include "ui/text_utility.h"

COMPONENT(game::PLayerHealthUIVer2)

namespace game {

void PLayerHealthUIVer2::OnCreated() {
  if (!_playerHealth) _playerHealth = GetInParents<PlayerHealth>();
  group_ = _healthBarContainer->GetOrAdd<CanvasGroup>();
  fullWidth_ = _mainHealthBar->Get<RectTransform>()->SizeDelta().x;
  baseBarColor_ = _mainHealthBar->GetColor();
  baseContainerScale_ = _healthBarContainer->LocalScale();
  _subHealthBar->SetEnabled(false);
  if (!_playerHealth) return;
  _playerHealth->OnCurrentHealthChanged.Add(this, &PLayerHealthUIVer2::UpdateHealthBar);
  _playerHealth->OnShowHealthBar.Add(this, &PLayerHealthUIVer2::ShowHealthBar);
  GameplayEventManager::OnPlayerDeath.Add(this, &PLayerHealthUIVer2::HandleDeath);
}

void PLayerHealthUIVer2::OnStarted() {
  if (!_playerHealth) return;
  const float health = _playerHealth->GetCurrentHealth();
  lastHealthRatio_ = Ratio(health);
  group_->SetAlpha(!_enableHealthSpritesFading ? 1 : lastHealthRatio_ >= 1 ? 0 : _healthSpritesSemiAlpha);
  UpdateHealthBar(health);
  if (!isShown_) _healthBarContainer->SetActive(false);
}

void PLayerHealthUIVer2::OnDestroyed() {
  GameplayEventManager::OnPlayerDeath.Remove(this, &PLayerHealthUIVer2::HandleDeath);
}

float PLayerHealthUIVer2::Ratio(float health) const {
  const float most = _playerHealth->GetMaxHealth();
  return most > 0 ? health / most : 1;
}

void PLayerHealthUIVer2::SetWidth(const Ref<Image>& bar, float width) {
  const auto rect = bar->Get<RectTransform>();
  rect->SetSizeDelta({width, rect->SizeDelta().y});
}

void PLayerHealthUIVer2::UpdateHealthBar(float currentHealth) {
  if (isShown_) _healthBarContainer->SetActive(true);
  ShowNumber(currentHealth);
  const float ratio = Ratio(currentHealth);
  SetWidth(_mainHealthBar, ratio * fullWidth_);
  if (ratio < lastHealthRatio_) {
    StartDrain(drain_.IsActive() ? _subHealthBar->Get<RectTransform>()->SizeDelta().x / fullWidth_ : lastHealthRatio_,
               ratio);
    if (_enableFlash) Flash();
    if (_enableScalePunch) Punch();
    FadeAfterHit();
  } else if (ratio >= 1 && lastHealthRatio_ < 1) {
    FadeTo(0, 0);
  }
  lastHealthRatio_ = ratio;
}

// The text is made anew only when its digits change.
void PLayerHealthUIVer2::ShowNumber(float health) {
  if (!_healthText) return;
  const int64_t value = Truncate<int64_t>(health);
  const int64_t unseen = value < 1000 ? 1 : value < 1'000'000 ? 10 : value < 1'000'000'000 ? 10'000 : 10'000'000;
  const int64_t seen = value - value % unseen;
  if (std::exchange(lastSeenValue_, seen) != seen)
    _healthText->SetText(NumberDisplayUtility::FormatCompactValue(value));
}

void PLayerHealthUIVer2::StartDrain(float from, float to) {
  drain_.Cancel();
  _subHealthBar->SetEnabled(true);
  SetWidth(_subHealthBar, from * fullWidth_);
  drain_ = Tween(from, to, _subBarDrainDuration)
               .After(_subBarDelay)
               .With(Ease::OutQuad)
               .EndsWith(this)
               .OnEnd([this] { _subHealthBar->SetEnabled(false); })
               .Run([this](float part) { SetWidth(_subHealthBar, part * fullWidth_); });
}

void PLayerHealthUIVer2::Flash() {
  flash_.Cancel();
  flash_ = Tween(Color(), baseBarColor_, _flashDuration)
               .With(Ease::InQuad)
               .EndsWith(this)
               .OnCancel([this] { _mainHealthBar->SetColor(baseBarColor_); })
               .Run([this](Color color) { _mainHealthBar->SetColor(color); });
}

void PLayerHealthUIVer2::Punch() {
  punch_.Cancel();
  punch_ = Tween(baseContainerScale_ * _scalePunchAmount, baseContainerScale_, _scalePunchDuration)
               .With(Ease::OutCubic)
               .EndsWith(this)
               .OnCancel([this] { _healthBarContainer->SetLocalScale(baseContainerScale_); })
               .Run([this](Vector3 scale) { _healthBarContainer->SetLocalScale(scale); });
}

void PLayerHealthUIVer2::FadeAfterHit() {
  group_->SetAlpha(1);
  FadeTo(_healthSpritesSemiAlpha, _healthSpritesFadeDelay);
}

void PLayerHealthUIVer2::FadeTo(float alpha, float delay) {
  fade_.Cancel();
  if (!_enableHealthSpritesFading) return group_->SetAlpha(1);
  fade_ = Tween(0.0f, 1.0f, _healthSpritesFadeDuration)
              .After(delay)
              .EndsWith(this)
              .Run([this, alpha, from = group_->Alpha()](float way) {
                group_->SetAlpha(LerpUnclamped(from, lastHealthRatio_ < 1 ? alpha : 0, way));
              });
}

void PLayerHealthUIVer2::CancelAllEffects() {
  for (const TweenHandle& effect : {drain_, flash_, punch_, fade_}) effect.Cancel();
  if (_subHealthBar) _subHealthBar->SetEnabled(false);
}

void PLayerHealthUIVer2::ShowHealthBar(bool isShow) {
  isShown_ = isShow;
  _healthBarContainer->SetActive(isShow);
  if (!isShow) CancelAllEffects();
  OnHealthBarVisibilityChanged(isShow);
}

// Of any character: the next change of health shows the bar again.
void PLayerHealthUIVer2::HandleDeath(Ref<PlayerInstance>) {
  CancelAllEffects();
  _healthBarContainer->SetActive(false);
}

void PLayerHealthUIVer2::SetHealthBarColor(Color color) {
  constexpr size_t TeamSprite = 2;
  if (_allHealthSprites.size() > TeamSprite) _allHealthSprites[TeamSprite]->SetColor(color);
}

}  // namespace game
