/*
 * Delivers an attack of a player to what it touched and tells those concerned. Land hands the
 * payload to the target, and the damage that comes back decides the rest: healing, sparks, push
 * and the deal-damage events need more than 0, while the weapon hears of the blow either way.
 * LandAround gathers targets in a sphere and sends them through Land. CutDown stands apart and
 * deals no damage.
 */
#include "player/weapons/player_blow.h"

#include <array>

#include "combat/hits/struck.h"
#include "enemies/enemy_base.h"
#include "enemies/enemy_effects_handler.h"
#include "engine/space/queries.h"
#include "player/gameplay_event_manager.h"
#include "player/health/player_health.h"
#include "player/player_instance.h"
#include "player/weapons/player_weapon_instance.h"
#include "world/cuttable_object.h"

namespace game {

static Vector3 WayOf(const PlayerBlow& blow, Vector3 hitPoint) {
  // The square of 0.01. A hit point closer than that, once flattened, gives no usable direction,
  // so the attacker's forward stands in and a near-zero vector is never normalized.
  constexpr float LeastSquare = 0.0001f;
  const Vector3 way = (hitPoint - blow.from).Flat();
  return way.SquaredLength() > LeastSquare ? way.Normalized() : blow.attacker->Owner().Forward();
}

DamageResult PlayerBlow::Land(const CachedDamageTarget& target, Vector3 hitPoint) const {
  if (!attacker || !target.Damageable) return {};
  const Ref<PlayerHealth> opponent = target.Damageable.As<PlayerHealth>();
  const bool isFighter = target.Enemy || opponent;  // else something that breaks
  const Ref<SceneObject> anchor = isFighter ? target.Damageable->DamageNotifierPosition() : nullptr;
  // Goes out before the attack is received, so that listeners know the place before the target
  // reacts.
  if (anchor) GameplayEventManager::OnGetDisplayDamagePos(anchor->Position());

  const DamageResult result = target.Damageable->ReceiveAttack(payload, attacker);
  const auto [damage, isCritical] = result;
  const bool hasLanded = damage > 0;
  // Stays null for a blow without damage, so the weapon's event then carries the target but no
  // enemy.
  const Ref<EnemyBase> enemy = hasLanded ? target.Enemy : nullptr;
  if (hasLanded) {
    // Healing follows the damage really dealt, not the payload's: a rate of 0.1 and 50 dealt give
    // back 5.
    if (isFighter && payload.LifestealRate > 0 && attacker->Health)
      attacker->Health->Heal(payload.LifestealRate * damage);
    if (target.HitEffects) target.HitEffects->PlayHitEffect(hitPoint, WayOf(*this, hitPoint));
    if (enemy && knockBackForce > 0) enemy->ApplyKnockBack(from, knockBackForce);
    if (enemy) GameplayEventManager::OnPlayerDealDamage(target.Damageable, damage, isCritical, payload.DamageType);
    if (opponent)
      GameplayEventManager::OnPlayerDealDamageToPlayer(target.Damageable, damage, isCritical, payload.DamageType,
                                                       attacker);
  }
  if (weapon)
    weapon->NotifyAttackHitEnemy(
        {weapon, attackType, payload.IsSkill, target.Damageable, enemy, hitPoint, damage, isCritical});
  return result;
}

void PlayerBlow::LandAround(Vector3 center, float radius, LayerMask layers) const {
  // Room for 64 colliders in one call; the loop reads only the first count of them.
  std::array<Ref<Collider>, 64> touched;
  Struck struck;
  const size_t count = Space::OverlapSphere(center, radius, touched, layers);
  for (const Ref<Collider>& collider : std::span(touched).first(count)) {
    if (!attacker || !collider || !attacker->CanDealDamageTo(collider)) continue;
    const CachedDamageTarget target = CombatSharedAttributes::TryResolveDamageTarget(collider);
    if (!target.Damageable || target.Damageable->IsDead()) continue;
    // Several colliders can belong to one target. The first that gets here lands the blow, at its
    // point nearest to the center, and the others are passed over.
    if (struck.Add(target.Target.GetIdentity())) Land(target, collider->ClosestPoint(center));
  }
}

void CutDown(std::span<const Ref<Collider>> touched) {
  for (const Ref<Collider>& collider : touched)
    if (const auto cuttable = collider ? collider->Get<CuttableObject>() : nullptr) cuttable->Cut();
}

}  // namespace game
