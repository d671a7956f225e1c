// How much a player character can take. Enemies hand it their attacks; armour absorbs a part of each.
//
// Bringing a dead character back is the work of whoever does it: ResetHealth here, then ChangeState of its root.
#pragma once
#include "combat/hits/damageable.h"
#include "engine/base/component.h"
#include "engine/base/event.h"

namespace game {

class EnemyBase;
class PlayerInstance;

class PlayerHealth : public Component, public IDamageable {
 public:
  static constexpr int CreationOrder = -30;     // after the character's root, before what watches its health
  static constexpr float SecondsToFall = 0.9f;  // then it lies on the ground, and everybody has seen why

  Ref<SceneObject> Transform() override;
  Ref<SceneObject> PivotTransform() override;
  bool MultipleLockTargetPosition() override { return false; }
  Ref<SceneObject> GetNearestTargetLockPos(Ref<SceneObject>) override { return PivotTransform(); }
  Ref<SceneObject> DamageNotifierPosition() override { return PivotTransform(); }
  bool IsBehaviourActive() override;
  bool IsDead() override { return currentHealth <= 0; }
  bool IsDamageable() override { return true; }

  // Without an attacker it only answers what the blow would do.
  DamageResult ReceiveAttack(const AttackPayload& payload, Ref<IDamageSource> attacker) override;
  virtual DamageResult ReceiveAttack(const AttackPayload& payload, Ref<IDamageSource> source, Vector3 hitPosition,
                                     Vector3 hitDirection);
  void ObjectTakeDamage(float damage, Ref<IDamageSource> source) override;  // armour is taken off already
  virtual void TakeDamage(float damage, Vector3 hitPosition, Vector3 hitDirection);
  void Suffer(float damage) { ObjectTakeDamage(damage, nullptr); }  // for content: thorns, embers, hard landings

  virtual void Heal(float amount);
  virtual void ResetHealth() { ResetHealthPercentage(1); }
  virtual void ResetHealthPercentage(float percentage);  // 1: all of it
  virtual void ShowHealthBar(bool isShow) { OnShowHealthBar(isShow); }
  virtual float GetCurrentHealth() { return currentHealth; }
  virtual float GetMaxHealth();
  virtual float GetHealthPercentage();

  // No blow counts until it is ended, or the health reset. What a blow itself begins ends by itself.
  virtual bool IsInvincible();
  virtual void BeginInvincibility() { isInvincible_ = true; }
  virtual void EndInvincibility();

  void OnCreated() override;
  void OnDestroyed() override;

  Event<> OnTakeDamage;
  Event<float> OnTakenDamage;
  Event<float> OnCurrentHealthChanged;
  Event<Vector3> OnHitWithPosition;  // a hit without a direction; blows tell the one below
  Event<Vector3, Vector3> OnHitWithPositionAndDirection;
  Event<bool> OnRegenationActive;
  Event<bool> OnShowHealthBar;

  bool IsImmortal = false;  // keeps the last point of health
  Ref<PlayerInstance> ThisPlayer;

 private:
  float AbsorbedPart(const AttackPayload& payload) const;
  void TakeFromEnemy(Ref<EnemyBase> enemy, float damage, Vector3 hitPosition, Vector3 hitDirection, bool isCritical,
                     DamageType type);
  void SetHealth(float health);
  void HandleStatsHealthChanged(float newHealth);
  void UpdateArmorConstant(int = 0);

  float maxHealth = 100;
  float currentHealth = 0;
  bool invincibleAfterHit = true;
  float invincibilityDuration = 1;  // seconds
  DESCRIBE(PlayerHealth, IsImmortal, ThisPlayer, maxHealth, invincibleAfterHit, invincibilityDuration)
  CALLABLE(PlayerHealth, Suffer, Heal, ResetHealth)

  bool isInvincible_ = false;
  double invincibleUntil_ = 0;
  float armorConstant_ = 0;  // against attacks that bring none
};

}  // namespace game
