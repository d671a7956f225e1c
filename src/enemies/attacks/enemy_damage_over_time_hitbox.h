// A place that an enemy sets on fire: it hurts again and again whoever is inside, other enemies too, but not its own.
//
//   trail->SetUp(boss, seconds, true);
//   trail->Begin();                      // until its lifetime is over, or Stop()
#pragma once
#include "combat/launched/burning.h"
#include "combat/launched/effects.h"
#include "combat/records/attack_payload.h"
#include "engine/base/component.h"

namespace game {

class EnemyBase;
class EnemyHitbox;
class Hitbox;

class EnemyDamageOverTimeHitbox : public Component {
 public:
  void SetUp(Ref<EnemyBase> source, float seconds, bool isSkill);
  void SetUp(float seconds, const AttackPayload& payload);
  void Begin();  // harmless when it burns already
  void Stop();
  void SetSize(Vector3 size);   // of its shape
  void SetSizeZ(float length);  // how far it reaches forward

  void OnCreated() override;
  void OnUpdate() override;
  void OnDisabled() override { Stop(); }
  void OnContactLeft(Ref<Collider> other) override { fire_.Leave(other); }

 private:
  void OnTouched(Ref<Collider> other, Vector3, Hitbox&) { fire_.Enter(other); }
  void Burn();
  void Hurt(const Ref<Collider>& touched);

  Ref<EnemyHitbox> enemyHitbox;  // none: that of its object
  Ref<EnemyBase> sourceEnemy;    // likewise
  float lifetime = 5;            // seconds; 0: until it is stopped
  float interval = 0.5f;
  float damageMultiplier = 1;  // of each blow, compared to the one before
  Effects activeVFX;
  DESCRIBE(EnemyDamageOverTimeHitbox, enemyHitbox, sourceEnemy, lifetime, interval, damageMultiplier, activeVFX)

  AttackPayload attackPayload_;
  Burning fire_;
};

}  // namespace game
