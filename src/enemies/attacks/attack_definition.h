// The attacks of one enemy. Its template gives them their claws, muzzles, pools and effects; the configuration
// overwrites the numbers before it lives. Copies may be changed freely: bosses hand changed ones back.
#pragma once
#include <string>
#include <vector>

#include "config/records/enemies.h"
#include "engine/base/reference.h"

namespace engine {
class ParticleEffect;
class SceneObject;
}  // namespace engine

namespace game {

class EnemyAreaDamageZonePool;
class EnemyHitbox;
class EnemyProjectilePool;

// What all kinds have. Times in seconds, lengths in units.
struct AttackDefinition {
  std::string triggerName;    // of its clip; none: the usual one
  bool deactivated = false;   // never chosen
  float AttackCastDelay = 0;  // from its first sign until it lands
  CombatFacingMode combatFacingMode{};
  float damage = 0;  // to other enemies: what characters suffer comes from the enemy's stats
  float cooldown = 0;
  float minRange = 0, maxRange = 0;
  float damageSize = 0;  // of its claws, effects and zones
  bool applyStagger = false;
  float staggerDuration = 0;  // also of a push
  bool applyKnockback = false;
  float knockbackForce = 0;
  bool dealDamageToOtherEnemies = false;
  Ref<ParticleEffect> StartAttackEffect, OnAttackHitEffect;
  bool isSkill = false;
  bool AdaptiveHitbox = false, AdaptiveVfx = false;  // they grow with damageSize
  bool InCombo = false;
  int ComboId = 0, ComboStepIndex = 0;
  int Priority = 0;
  DESCRIBE(AttackDefinition, triggerName, deactivated, AttackCastDelay, combatFacingMode, damage, cooldown, minRange,
           maxRange, damageSize, applyStagger, staggerDuration, applyKnockback, knockbackForce,
           dealDamageToOtherEnemies, StartAttackEffect, OnAttackHitEffect, isSkill, AdaptiveHitbox, AdaptiveVfx,
           InCombo, ComboId, ComboStepIndex, Priority)
};

struct MeleeAttackDefinition {
  std::string name;
  AttackDefinition attack;
  std::vector<Ref<EnemyHitbox>> hitboxes;
  bool ChasingTarget = false;  // it runs after its target until it strikes
  float ChasingDuration = 0;
  std::string DoneChasingTrigger;  // of the clip that follows then
  DESCRIBE(MeleeAttackDefinition, name, attack, hitboxes, ChasingTarget, ChasingDuration, DoneChasingTrigger)
};

struct ProjectileAttackDefinition {
  std::string name;
  AttackDefinition attack;
  int projectileCount = 1;
  std::vector<Ref<SceneObject>> projectileFirePoints;  // in turn; none: the enemy's place
  Ref<EnemyProjectilePool> projectilePoolOverride;
  float projectileFireRate = 0;  // seconds between two; 0: all at once
  float projectileSpeed = 0, projectileLifetime = 0;
  bool isHoming = false;
  float homingTurnRate = 0;
  bool useCachedTargetPosition = false;      // it goes where its target was
  bool dealDamageOnReleaseInRadius = false;  // it bursts, instead of hitting whom it touches
  DESCRIBE(ProjectileAttackDefinition, name, attack, projectileCount, projectileFirePoints, projectilePoolOverride,
           projectileFireRate, projectileSpeed, projectileLifetime, isHoming, homingTurnRate, useCachedTargetPosition,
           dealDamageOnReleaseInRadius)
};

struct AreaAttackDefinition {
  std::string name;
  AttackDefinition attack;
  float duration = 0, tickInterval = 0;    // of each zone
  bool stickToTarget = false;              // zones follow what they are placed around
  Ref<SceneObject> attachTargetOverride;   // that; none: the target
  bool lockTargetPositionOnStart = false;  // zones come where that was as the attack began
  Vector3 localOffset;
  Ref<EnemyAreaDamageZonePool> areaPoolOverride;
  int spawnCount = 1;
  float spawnInterval = 0;
  AreaSpawnPattern spawnPattern{};
  float randomRadius = 0;
  DESCRIBE(AreaAttackDefinition, name, attack, duration, tickInterval, stickToTarget, attachTargetOverride,
           lockTargetPositionOnStart, localOffset, areaPoolOverride, spawnCount, spawnInterval, spawnPattern,
           randomRadius)
};

// Takes over every value of the configuration by its name: one more is one more member in both records.
void Configure(MeleeAttackDefinition& attack, const MeleeAttackDefinitionConfig& config);
void Configure(ProjectileAttackDefinition& attack, const ProjectileAttackDefinitionConfig& config);
void Configure(AreaAttackDefinition& attack, const AreaAttackDefinitionConfig& config);

// As many as both have.
template <class Attack, class Config>
void ConfigureAll(std::vector<Attack>& attacks, const std::vector<Config>& sources) {
  for (size_t i = 0; i < std::min(attacks.size(), sources.size()); ++i) Configure(attacks[i], sources[i]);
}

}  // namespace game
