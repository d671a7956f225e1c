/*
 * Carries a buff from Apply through its ticks to Remove, and leaves what it does to the hooks of
 * its kind. Modifiers added on the way are remembered, so that Remove can take back exactly those.
 */
#include "combat/buffs/buff_base.h"

#include "core/class_pool_extensions.h"
#include "enemies/enemy_base.h"
#include "player/health/player_health.h"

namespace game {

void BuffBase::Apply(Ref<CharacterStats> target, float duration) {
  target_ = target;
  duration_ = remainingTime_ = duration;
  isActive_ = true;
  stackCount_ = 1;
  // Comes last, since the hook may add modifiers, which needs the target, or call Remove, which
  // needs the buff active.
  OnApply();
}

void BuffBase::Tick(float deltaTime) {
  if (!isActive_) return;
  // The tick that uses up the time ends the buff without an OnTick. A permanent one never counts
  // down.
  if (!IsPermanent() && (remainingTime_ -= deltaTime) <= 0) return Remove();
  OnTick(deltaTime);
}

void BuffBase::AddStack() {
  ++stackCount_;
  OnStackAdded();
}

void BuffBase::Remove() {
  // A second call does nothing, so the modifiers are released and OnRemove runs once.
  if (!std::exchange(isActive_, false)) return;
  for (const auto& modifier : modifiers_) {
    if (target_) target_->RemoveModifier(modifier);
    ClassPoolExtensions::Release(modifier);
  }
  modifiers_.clear();
  OnRemove();
}

void BuffBase::Reset() {
  target_ = nullptr;
  // Only forgets the modifiers. Taking them off the target is the work of Remove, which has to
  // come before.
  modifiers_.clear();
  duration_ = remainingTime_ = 0;
  stackCount_ = 0;
  isActive_ = false;
}

void BuffBase::AddModifier(StatType stat, StatModifierType kind, float value) {
  if (!target_) return;
  const auto modifier = ClassPoolExtensions::Get<StatModifier>();
  modifier->Init(stat, kind, value, -1, StatSource::Plain(this));
  modifiers_.push_back(modifier);
  target_->AddModifier(modifier);
}

void BuffBase::Heal(float amount, StatModifierType kind) {
  if (!target_) return;
  // A share of 0.25 with a greatest health of 200 heals 50.
  if (kind == StatModifierType::PercentAdd) amount *= target_->GetStat(StatType::MaxHealth);
  if (amount <= 0) return;
  if (const auto health = target_->Get<PlayerHealth>())
    health->Heal(amount);
  else if (const auto enemy = target_->Get<EnemyBase>())
    enemy->Heal(amount);
}

void BuffBase::Hurt(float damage) {
  if (const auto body = target_ ? target_->Get<IDamageable>() : nullptr) body->ObjectTakeDamage(damage, nullptr);
}

}  // namespace game
