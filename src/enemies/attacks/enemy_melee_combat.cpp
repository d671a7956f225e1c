/*
 * Carries out melee attacks one after another. Starting one copies its definition, and the events
 * of the clip then show warnings, open the hitboxes and close them again. While they are open,
 * each contact is sorted into character or other enemy and struck at most once. Finishing moves
 * the turn to the next attack, and a reset brings it back to the first.
 */
#include "enemies/attacks/enemy_melee_combat.h"

#include <algorithm>

#include "enemies/attacks/enemy_blow.h"
#include "enemies/attacks/enemy_hitbox.h"
#include "enemies/enemy_animation_handler.h"
#include "enemies/enemy_base.h"
#include "enemies/enemy_hurtbox.h"
#include "enemies/movement/enemy_movement.h"
#include "engine/base/register.h"
#include "engine/picture/particle_effect.h"
#include "engine/space/collider.h"
#include "player/player_instance.h"

COMPONENT(game::EnemyMeleeCombat)

namespace game {

// ---- its attacks ----

void EnemyMeleeCombat::SetCombatData(const EnemyData& data) { ConfigureAll(meleeAttacks, data.MeleeAttackDefinitions); }

const AttackDefinition* EnemyMeleeCombat::FindAttack(int index) const {
  return IsMelee(index) ? &meleeAttacks[static_cast<size_t>(index)].attack : nullptr;
}

std::optional<MeleeAttackDefinition> EnemyMeleeCombat::TryGetMeleeAttackDefinition(int index) const {
  return IsMelee(index) ? std::optional(meleeAttacks[static_cast<size_t>(index)]) : std::nullopt;
}

float EnemyMeleeCombat::ReachOf(const AttackDefinition& attack) const {
  // A maxRange of 0 or less means that none is set, so the general combat range stands in.
  return attack.maxRange > 0 ? attack.maxRange : maximumCombatRange_;
}

void EnemyMeleeCombat::UpdateAdaptiveHitboxVfx() {
  // Sizes are set outright, not multiplied onto the last ones, so calling this repeatedly does not
  // make anything grow.
  for (const auto& [name, attack, hitboxes, chases, seconds, trigger] : meleeAttacks) {
    for (const Ref<EnemyHitbox>& hitbox : hitboxes)
      if (hitbox && attack.AdaptiveHitbox) hitbox->SetScale(attack.damageSize);
    for (const Ref<ParticleEffect>& effect : {attack.StartAttackEffect, attack.OnAttackHitEffect})
      if (effect && attack.AdaptiveVfx) effect->Owner().SetLocalScale(Vector3::One() * attack.damageSize);
  }
}

// ---- one after another ----

int EnemyMeleeCombat::SelectAttackIndex() const {
  // Starts at the one whose turn it is and goes round: with 3 attacks and turn 2 it tries 2, 0, 1.
  // An attack that is not eligible is passed over, and -1 means none is.
  for (int i = 0; i < MeleeCount(); ++i)
    if (IsEligible(NextMeleeAttack(i))) return NextMeleeAttack(i);
  return -1;
}

void EnemyMeleeCombat::OnAttackStarted() {
  // EnemyHybridCombat calls this for its projectiles and areas too, whose numbers lie beyond the
  // melee list.
  if (!IsMelee(currentAttackIndex_)) return;
  currentMeleeAttack_ = meleeAttacks[static_cast<size_t>(currentAttackIndex_)];
  // Comes after the copy, so it shuts the hitboxes of the attack that begins now.
  CloseHitboxes();
  if (currentMeleeAttack_.ChasingTarget)
    ChaseDuringAttack(currentMeleeAttack_.ChasingDuration, currentMeleeAttack_.DoneChasingTrigger);
}

void EnemyMeleeCombat::HandleAttackStartEvent() {
  if (!IsMelee(currentAttackIndex_)) return;
  // The warning gets the cast delay as its time, so it runs out about when the blow is due.
  for (const Ref<EnemyHitbox>& hitbox : currentMeleeAttack_.hitboxes)
    if (hitbox) hitbox->Warn(currentMeleeAttack_.attack.AttackCastDelay);
}

void EnemyMeleeCombat::OnAttackCancelled() {
  CloseHitboxes();
  for (const Ref<EnemyHitbox>& hitbox : currentMeleeAttack_.hitboxes)
    if (hitbox) hitbox->StopWarning();
}

void EnemyMeleeCombat::OnAttackFinished() {
  CloseHitboxes();
  // After the last one it goes back to the first: with 3 attacks, (2 + 1) % 3 is 0. Other kinds of
  // attacks leave the turn alone, and the check also keeps the division from meeting a count of 0.
  if (IsMelee(currentAttackIndex_)) nextMeleeAttackIndex_ = (currentAttackIndex_ + 1) % MeleeCount();
}

void EnemyMeleeCombat::ResetCombatState() {
  EnemyCombat::ResetCombatState();
  nextMeleeAttackIndex_ = 0;
}

// ---- the window of a blow ----

void EnemyMeleeCombat::OpenHitboxes() {
  // Each opening starts with nobody struck, so an attack whose clip opens the hitboxes twice can
  // hit the same target twice.
  hitTargets_.Clear();
  for (const Ref<EnemyHitbox>& hitbox : currentMeleeAttack_.hitboxes)
    if (hitbox) hitbox->Activate({this, &EnemyMeleeCombat::OnHitboxCollided});
}

void EnemyMeleeCombat::CloseHitboxes() {
  for (const Ref<EnemyHitbox>& hitbox : currentMeleeAttack_.hitboxes)
    if (hitbox) hitbox->Deactivate();
}

void EnemyMeleeCombat::OnCurrentMeleeAttackCheckHit() {
  if (IsMelee(currentAttackIndex_)) OpenHitboxes();
}

// ---- what it touches ----

void EnemyMeleeCombat::OnHitboxCollided(Ref<Collider> touched, Vector3 where, Hitbox&) {
  // A contact may still arrive when no melee attack is current; currentMeleeAttack_ would then be
  // out of date.
  if (!IsMelee(currentAttackIndex_)) return;
  if (const auto character = EnemyBlow::FindCharacter(touched)) {
    StrikeCharacter(character, where);
  } else if (const auto hurtbox = touched->Get<EnemyHurtbox>()) {
    // Hurtboxes of other enemies count, but its own would be touched by its own claws.
    if (hurtbox->enemy && hurtbox->enemy != enemyBase) StrikeEnemy(hurtbox->enemy);
  }
}

void EnemyMeleeCombat::StrikeCharacter(const Ref<PlayerInstance>& character, Vector3 where) {
  // A body may have several colliders; the identity of the character makes them count as one hit
  // per opening.
  if (!hitTargets_.Add(character.GetIdentity())) return;
  const AttackDefinition& attack = currentMeleeAttack_.attack;
  OnAttackHitTargetEvent(attack);
  EnemyBlow blow(enemyBase, attack);
  blow.pushSeconds = attack.staggerDuration;
  blow.Land(character, where, Owner());
}

void EnemyMeleeCombat::StrikeEnemy(const Ref<EnemyBase>& other) {
  if (!hitTargets_.Add(other.GetIdentity())) return;
  OnAttackHitTargetEvent(currentMeleeAttack_.attack);
  EnemyBlow::LandOnEnemy(enemyBase, currentMeleeAttack_.attack, other);
}

}  // namespace game
