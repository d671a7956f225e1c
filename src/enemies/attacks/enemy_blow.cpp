/*
 * Finds the characters behind touched colliders and strikes each of them once. Sphere and
 * collider-list forms both come down to Land, which deals damage first, heals the attacker from
 * the result, then staggers and pushes. Landing changes nothing in the blow, so one can be landed
 * again and again. Blows on other enemies and pushes without damage take their own static ways.
 */
#include "enemies/attacks/enemy_blow.h"

#include <array>

#include "combat/hits/combat_shared_attributes.h"
#include "combat/hits/staggerable.h"
#include "combat/hits/struck.h"
#include "enemies/attacks/attack_definition.h"
#include "enemies/enemy_base.h"
#include "enemies/movement/enemy_movement.h"
#include "engine/space/queries.h"
#include "player/health/player_health.h"
#include "player/health/player_hurtbox.h"
#include "player/movement/player_character_pure_movement_controller.h"
#include "player/player_instance.h"

namespace game {

// The attack's flags become zeros here, so that Land has only numbers to test: with applyStagger
// off, a staggerDuration of 2 is kept as 0.
EnemyBlow::EnemyBlow(Ref<EnemyBase> attacker, const AttackDefinition& attack)
    : attacker(attacker),
      isSkill(attack.isSkill),
      staggerSeconds(attack.applyStagger ? attack.staggerDuration : 0),
      pushForce(attack.applyKnockback ? attack.knockbackForce : 0) {}

Ref<PlayerInstance> EnemyBlow::FindCharacter(const Ref<Collider>& touched) {
  const auto hurtbox = touched ? touched->Get<PlayerHurtbox>() : nullptr;
  return hurtbox && hurtbox->ThisPlayer && hurtbox->ThisPlayer->Health ? hurtbox->ThisPlayer : nullptr;
}

DamageResult EnemyBlow::Land(const Ref<PlayerInstance>& struck, Vector3 where, const SceneObject& from) const {
  if (!attacker || !struck || !struck->Health || struck->IsDead()) return {};
  AttackPayload payload = CombatSharedAttributes::GenerateEnemyAttackPayload(attacker, isSkill);
  payload.BaseDamage *= damageMultiplier;
  // Height is dropped, so the blow's direction lies level. Struck right above or below the source
  // nothing is left of it, and the source's forward stands in.
  const Vector3 way = (where - from.Position()).Flat().Normalized();
  const DamageResult result =
      struck->Health->ReceiveAttack(payload, attacker, where, way == Vector3{} ? from.Forward() : way);
  if (payload.LifestealRate > 0 && result.FinalDamage > 0) attacker->Heal(payload.LifestealRate * result.FinalDamage);

  // Stagger and push do not ask how much damage came through, so a blow that took nothing still
  // moves its target.
  const auto staggered = staggerSeconds > 0 ? struck->Owner().GetInParents<IStaggerable>() : nullptr;
  if (staggered) staggered->ApplyStagger(staggerSeconds);
  if (pushForce != 0 && struck->MovementController)
    struck->MovementController->ApplyPushback(from.Position(), pushForce, pushSeconds);
  return result;
}

// Calls it for each character once, however many colliders it has; returns how many there were.
template <class Act>
static int ForEachCharacter(std::span<const Ref<Collider>> touched, Act&& act) {
  // Three colliders of one character give one act, with the first of them, and a count of 1. The
  // count includes the dead, on whom Land does nothing.
  Struck known;
  for (const Ref<Collider>& collider : touched)
    if (const auto character = EnemyBlow::FindCharacter(collider))
      if (known.Add(character.GetIdentity())) act(character, collider);
  return known.Count();
}

int EnemyBlow::LandOn(std::span<const Ref<Collider>> touched, const SceneObject& from) const {
  return ForEachCharacter(touched, [&](const Ref<PlayerInstance>& character, const Ref<Collider>& collider) {
    Land(character, collider->ClosestPoint(from.Position()), from);
  });
}

void EnemyBlow::LandOnEnemy(const Ref<EnemyBase>& attacker, const AttackDefinition& attack, const Ref<EnemyBase>& other,
                            float shove) {
  if (attack.dealDamageToOtherEnemies)
    other->ReceiveAttack({.BaseDamage = attack.damage, .DamageType = other->EnemyDamageType()}, attacker);
  // The shove scales the attack's own force: a knockback of 3 with the default shove of 2 pushes
  // with 6.
  if (attack.applyKnockback && other->movementHandler)
    other->movementHandler->TryPush(attacker->Position(), attack.knockbackForce * shove, attack.staggerDuration, true);
}

void EnemyBlow::Push(std::span<const Ref<Collider>> touched, Vector3 from, float force) {
  ForEachCharacter(touched, [&](const Ref<PlayerInstance>& character, const Ref<Collider>&) {
    if (character->MovementController) character->MovementController->ApplyPushback(from, force, ShortPush);
  });
}

int EnemyBlow::LandAround(const SceneObject& middle, float radius, LayerMask layers) const {
  // Room for 16 colliders, not characters: several on one body each take a place before LandOn
  // sorts out the repeats.
  std::array<Ref<Collider>, 16> touched;
  return LandOn(std::span(touched).first(Space::OverlapSphere(middle.Position(), radius, touched, layers)), middle);
}

}  // namespace game
