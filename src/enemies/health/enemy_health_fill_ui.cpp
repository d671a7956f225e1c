/*
 * Decides when an enemy's health bar is seen and keeps its fills in step. A change of health shows
 * or hides the bar and starts the fills moving; OnLateUpdate carries them on and hides the bar
 * after a quiet time at full health. While the bar is hidden the fills jump straight to the new
 * share, so it does not appear with an old one.
 */
#include "enemies/health/enemy_health_fill_ui.h"

#include "core/missing_parts.h"
#include "culling/distance_cullable_object.h"
#include "enemies/enemy_base.h"
#include "engine/base/register.h"
#include "engine/base/time.h"

COMPONENT(game::EnemyHealthFillUI)

namespace game {

void EnemyHealthFillUI::OnCreated() {
  FindMissingAbove(*this, enemyHealth, healthBarCanvas, healthBarCanvasGroup);
  worldRotation_ = Quaternion::Euler(worldEulerAngles);
  if (enemyHealth) {
    enemyHealth->OnHealthChanged.Add(this, &EnemyHealthFillUI::HandleHealthChanged);
    enemyHealth->OnDeath.Add(this, &EnemyHealthFillUI::HandleDeath);
  }
  if (const auto culling = GetInParents<DistanceCullableObject>()) {
    culling->VisibilityChanged.Add(this, &EnemyHealthFillUI::HandleVisibilityChanged);
    isEnemyVisible_ = culling->IsVisible();
  }
}

void EnemyHealthFillUI::OnEnabled() {
  // Refreshed before the bar can show, as health may have changed while this was disabled.
  ForceRefreshImmediate();
  if (IsAlwaysShown())
    ShowHealthBar();
  else
    HideHealthBar();
}

void EnemyHealthFillUI::HandleVisibilityChanged(bool visible) {
  // Stored before SetEnabled, because OnEnabled reads it through IsAlwaysShown.
  isEnemyVisible_ = visible;
  SetEnabled(visible);
}

bool EnemyHealthFillUI::IsAlwaysShown() const {
  return alwaysShowWhenVisible && isEnemyVisible_ && enemyHealth && enemyHealth->IsAlive();
}

void EnemyHealthFillUI::ForceRefreshImmediate() {
  if (!enemyHealth) return;
  lastHealth_ = enemyHealth->CurrentHealth();
  SetFills(ShareOf(lastHealth_, enemyHealth->MaxHealth()));
}

void EnemyHealthFillUI::HandleHealthChanged(float health) {
  // Stores the new health while comparing it with the former: 80 to 60 is a wound, 60 to 80 is
  // not.
  const bool isHurt = health < std::exchange(lastHealth_, health) && !enemyHealth->IsFullHealth();
  const float share = ShareOf(health, enemyHealth->MaxHealth());
  const bool canBeSeen = isEnemyVisible_ && enemyHealth->IsAlive();
  if (!canBeSeen) HideHealthBar();
  if (canBeSeen && (isHurt || alwaysShowWhenVisible)) ShowHealthBar();
  if (!IsHealthBarShown()) return SetFills(share);
  MoveFills(share);
  // Each change begins the wait anew.
  quiet_.Begin(fadeAfterDelay);
}

void EnemyHealthFillUI::HandleDeath(Ref<PlayerInstance>) {
  SetFills(0);
  HideHealthBar();
}

void EnemyHealthFillUI::ShowHealthBar() {
  if (healthBarCanvas) healthBarCanvas->SetEnabled(true);
  if (healthBarCanvasGroup) healthBarCanvasGroup->SetAlpha(visibleAlpha);
  Orient();
}

void EnemyHealthFillUI::HideHealthBar() {
  // Movement and wait end with the bar, so neither runs on unseen.
  StopFills(), quiet_.Stop();
  if (healthBarCanvas) healthBarCanvas->SetEnabled(false);
}

void EnemyHealthFillUI::Orient() {
  if (healthBarTransform) healthBarTransform->SetRotation(worldRotation_);
}

void EnemyHealthFillUI::OnLateUpdate() {
  if (!IsHealthBarShown()) return;
  // Set again in each late update, since turning the enemy would turn the bar along.
  Orient();
  StepFills();
  const bool isQuiet = quiet_.Step(Time::Delta()) && !quiet_.IsRunning();
  // A wounded enemy keeps its bar after the wait; healing begins a new wait, which can then end at
  // full health.
  if (isQuiet && fadeWhenUnchanged && !alwaysShowWhenVisible && enemyHealth->IsFullHealth()) HideHealthBar();
}

}  // namespace game
