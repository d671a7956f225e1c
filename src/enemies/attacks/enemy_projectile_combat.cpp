/*
 * Keeps an enemy's list of projectile attacks and turns the hit event of the current one into a
 * burst of shots. Attacks are looked up by index, and an index out of range gives nothing. An
 * attack starts one burst at most, which then runs by itself until it is spent or stopped.
 */
#include "enemies/attacks/enemy_projectile_combat.h"

#include "enemies/attacks/enemy_projectile_pool.h"
#include "enemies/enemy_animation_handler.h"
#include "enemies/enemy_base.h"
#include "enemies/movement/enemy_movement.h"
#include "engine/base/register.h"
#include "engine/picture/particle_effect.h"

COMPONENT(game::EnemyProjectileCombat)

namespace game {

void EnemyProjectileCombat::SetCombatData(const EnemyData& data) {
  ConfigureAll(projectileAttacks, data.ProjectileAttackDefinitions);
}

const AttackDefinition* EnemyProjectileCombat::FindAttack(int index) const {
  return IsThere(index) ? &projectileAttacks[static_cast<size_t>(index)].attack : nullptr;
}

std::optional<ProjectileAttackDefinition> EnemyProjectileCombat::TryGetProjectileAttackDefinition(int index) const {
  return IsThere(index) ? std::optional(projectileAttacks[static_cast<size_t>(index)]) : std::nullopt;
}

void EnemyProjectileCombat::SetActiveProjectileAttack(int index, bool active) {
  if (IsThere(index)) projectileAttacks[static_cast<size_t>(index)].attack.deactivated = !active;
}

void EnemyProjectileCombat::FireCurrentProjectile() {
  if (burstStarted_ || !IsThere(currentAttackIndex_)) return;
  ProjectileAttackDefinition& attack = projectileAttacks[static_cast<size_t>(currentAttackIndex_)];
  // Written into the stored attack, so the default pool stays with it from the first shot on.
  if (!attack.projectilePoolOverride) attack.projectilePoolOverride = defaultProjectilePool;
  // A refused start leaves the flag false, so a later hit event of the same attack tries again.
  burstStarted_ = burst_.Start(*this, enemyBase, attack);
}

void EnemyProjectileCombat::ResetCombatState() {
  burst_.Stop();
  EnemyCombat::ResetCombatState();
}

}  // namespace game
