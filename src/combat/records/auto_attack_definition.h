// One attack or skill of a weapon.
#pragma once
#include "combat/records/attack_kinds.h"
#include "core/prelude.h"
#include "engine/base/scene_object.h"

namespace game {

class PlayerAreaDamageZonePool;
class PlayerProjectilePool;

// What both the authored and the running form hold. Times in seconds, speeds a second, turns in degrees a second.
struct AttackNumbers {
  AttackType WeaponAttackType = AttackType::None;
  bool Active = true;
  bool RequiresAnimation = true;  // played through the character's attack animation
  bool CauseKnockBack = true;
  float KnockBackForce = 1;
  float Cooldown = 1;
  float Range = 3;
  float AreaRadius = 3;
  bool ProjectileTargetMultiple = false;
  int ProjectileCount = 1;     // a volley
  float ProjectileRate = 0;    // between volleys; 0: a single one
  float AreaSpawnInterval = 0.05f;
  float ProjectileSpeed = 12;
  float HomingTurnRate = 360;
  float ProjectileLifetime = 5;
  int ProjectilePierce = 0;
  float DamageDealInterval = 0.025f;
  DESCRIBE(AttackNumbers, WeaponAttackType, Active, RequiresAnimation, CauseKnockBack, KnockBackForce, Cooldown, Range,
           AreaRadius, ProjectileTargetMultiple, ProjectileCount, ProjectileRate, AreaSpawnInterval, ProjectileSpeed,
           HomingTurnRate, ProjectileLifetime, ProjectilePierce, DamageDealInterval)

  bool IsMeleeAttack() const;
  bool IsProjectileAttack() const;
  bool IsAoESpawnerAttack() const;
};

// As a weapon's definition carries it.
struct AutoAttackDefinitionShorten : AttackNumbers {
  bool OverrideRange = false;  // keeps Range instead of taking the weapon's own
  DESCRIBE_MORE(AutoAttackDefinitionShorten, AttackNumbers, OverrideRange)
};

// Ready for use by a weapon in the world. Compared by identity: hold it by std::shared_ptr.
struct AutoAttackDefinition : AttackNumbers {
  Ref<SceneObject> FirePoint;
  Ref<PlayerProjectilePool> ProjectilePool;
  Ref<PlayerAreaDamageZonePool> AreaDamagePool;
};

}  // namespace game
