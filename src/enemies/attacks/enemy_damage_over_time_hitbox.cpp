/*
 * Burns what stands in a zone, beat by beat, until its lifetime is over. SetUp stores the lifetime
 * and the payload, Begin starts the beat, the effects and the hitbox, and OnUpdate then either
 * stops it all or lets Burn hurt everything inside. Source and payload are shared by all beats, so
 * SetUp belongs before Begin.
 */
#include "enemies/attacks/enemy_damage_over_time_hitbox.h"

#include "combat/hits/combat_shared_attributes.h"
#include "enemies/attacks/enemy_hitbox.h"
#include "enemies/enemy_base.h"
#include "enemies/enemy_effects_handler.h"
#include "engine/base/register.h"
#include "engine/picture/particle_effect.h"

COMPONENT(game::EnemyDamageOverTimeHitbox)

namespace game {

void EnemyDamageOverTimeHitbox::OnCreated() {
  // Only what was left empty is looked up, so wired parts win.
  if (!enemyHitbox) enemyHitbox = Get<EnemyHitbox>();
  if (!sourceEnemy) sourceEnemy = Get<EnemyBase>();
}

void EnemyDamageOverTimeHitbox::SetUp(Ref<EnemyBase> source, float seconds, bool isSkill) {
  sourceEnemy = source;
  SetUp(seconds, CombatSharedAttributes::GenerateEnemyAttackPayload(source, isSkill));
}
void EnemyDamageOverTimeHitbox::SetUp(float seconds, const AttackPayload& payload) {
  lifetime = seconds;
  attackPayload_ = payload;
}

void EnemyDamageOverTimeHitbox::Begin() {
  // Effects and hitbox are touched only when fire_ agrees to begin, and in Stop only when it
  // agrees to end, which keeps the two in step.
  if (!fire_.Begin(interval)) return;
  PlayAnew(activeVFX);
  if (enemyHitbox) enemyHitbox->Activate({this, &EnemyDamageOverTimeHitbox::OnTouched});
}

void EnemyDamageOverTimeHitbox::Stop() {
  if (!fire_.End()) return;
  StopAll(activeVFX);
  // The same object and method as in Begin, so that it is this listener that is taken off.
  if (enemyHitbox) enemyHitbox->Deactivate({this, &EnemyDamageOverTimeHitbox::OnTouched});
}

void EnemyDamageOverTimeHitbox::OnUpdate() {
  // The end is checked first, so the update that finds the lifetime over does not burn once more.
  if (fire_.IsOver(lifetime)) return Stop();
  if (fire_.IsDue(interval)) Burn();
}

void EnemyDamageOverTimeHitbox::Burn() {
  if (!sourceEnemy) return;
  attackPayload_.BaseDamage *= damageMultiplier;
  fire_.ForEachInside([this](const Ref<Collider>& touched) { Hurt(touched); });
}

// Characters tell of their wounds themselves.
void EnemyDamageOverTimeHitbox::Hurt(const Ref<Collider>& touched) {
  const CachedDamageTarget target = CombatSharedAttributes::TryResolveDamageTarget(touched);
  // The source does not burn in its own zone, but other enemies in it do.
  if (!target.Damageable || target.Enemy == sourceEnemy) return;
  target.Damageable->ReceiveAttack(attackPayload_, sourceEnemy);
  if (!target.HitEffects) return;
  const Vector3 way = touched->ClosestPoint(Position()) - Position();
  // The effect points from the centre outwards; if the nearest point is the centre itself there is
  // no direction, and the zone's forward is used.
  target.HitEffects->PlayHitEffect(Position(), way.Normalized() == Vector3{} ? Owner().Forward() : way.Normalized());
}

// ---- its shape ----

void EnemyDamageOverTimeHitbox::SetSize(Vector3 size) {
  Burning::SetSize(enemyHitbox ? enemyHitbox->Owner() : Owner(), Owner(), size);
}

void EnemyDamageOverTimeHitbox::SetSizeZ(float length) {
  const Vector3 scale = Owner().LocalScale();
  // Width and height keep their present scale, so a lane can grow in length alone.
  Owner().SetLocalScale({scale.x, scale.y, length});
}

}  // namespace game
