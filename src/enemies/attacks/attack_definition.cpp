#include "enemies/attacks/attack_definition.h"

namespace game {

void OverrideAttackStats(AttackDefinition& target, const AttackDefinitionConfig& source) {
  target.triggerName = source.TriggerName;
  target.AttackCastDelay = source.AttackCastDelay;
  target.combatFacingMode = source.CombatFacingMode;
  target.damage = source.Damage;
  target.cooldown = source.Cooldown;
  target.minRange = source.MinRange;
  target.maxRange = source.MaxRange;
  target.damageSize = source.DamageSize;
  target.applyStagger = source.ApplyStagger;
  target.staggerDuration = source.StaggerDuration;
  target.applyKnockback = source.ApplyKnockback;
  target.knockbackForce = source.KnockbackForce;
  target.dealDamageToOtherEnemies = source.DealDamageToOtherEnemies;
  target.isSkill = source.IsSkill;
  target.AdaptiveHitbox = source.AdaptiveHitbox;
  target.AdaptiveVfx = source.AdaptiveVfx;
  target.InCombo = source.InCombo;
  target.ComboId = source.ComboId;
  target.ComboStepIndex = source.ComboStepIndex;
  target.Priority = source.Priority;
}

void Configure(MeleeAttackDefinition& attack, const MeleeAttackDefinitionConfig& source) {
  OverrideAttackStats(attack.attack, source.AttackConfig);
  attack.name = source.Name;
  attack.ChasingTarget = source.ChasingTarget;
  attack.ChasingDuration = source.ChasingDuration;
  attack.DoneChasingTrigger = source.DoneChasingTrigger;
}

void Configure(ProjectileAttackDefinition& attack, const ProjectileAttackDefinitionConfig& source) {
  OverrideAttackStats(attack.attack, source.AttackConfig);
  attack.name = source.Name;
  attack.projectileCount = source.ProjectileCount;
  attack.projectileFireRate = source.ProjectileFireRate;
  attack.projectileSpeed = source.ProjectileSpeed;
  attack.projectileLifetime = source.ProjectileLifetime;
  attack.isHoming = source.IsHoming;
  attack.homingTurnRate = source.HomingTurnRate;
}

void Configure(AreaAttackDefinition& attack, const AreaAttackDefinitionConfig& source) {
  OverrideAttackStats(attack.attack, source.Attack);
  attack.name = source.Name;
  attack.duration = source.Duration;
  attack.tickInterval = source.TickInterval;
  attack.stickToTarget = source.StickToTarget;
  attack.localOffset = source.LocalOffset;
  attack.lockTargetPositionOnStart = source.LockTargetPositionOnStart;
  attack.spawnCount = source.SpawnCount;
  attack.spawnInterval = source.SpawnInterval;
  attack.spawnPattern = source.SpawnPattern;
  attack.randomRadius = source.RandomRadius;
}

}  // namespace game
