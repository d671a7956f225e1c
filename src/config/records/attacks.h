// How a weapon attacks, as it is authored.
#pragma once

#include "core/prelude.h"
#include "engine/base/describe.h"
#include "engine/base/reference.h"

namespace engine {
class SceneObject;
}

namespace game {

class PlayerProjectilePool;
class PlayerAreaDamageZonePool;

enum class AttackType {
  None = 0,
  Melee = 1,
  Projectile = 2,
  AreaPulse = 3,
  ShootProjectileRadial = 4,
  AreaDamageSpawner = 5,
  RemoteMelee = 51,
  RemoteProjectile = 52,
  StaffLightningRing = 53,
  WindSlash = 101,
  EnergySlash = 102,
  RainArrows = 103,
  HammerDrop = 104,
  LightningBall = 105,
  TornadoSlashes = 106,
  BookTornado = 107,
  AxeSmash = 108,
  SuperBlasters = 109,
  ScytheSpinning = 110,
  EpicSmashGauntlet = 111,
  EpicJavelinThrow = 112,
  OrbFireRitual = 113,
  KatanaClones = 114,
  RandomTargetsAoE = 115,
  RandomTargetsProjectile = 116,
  BigStickSmash = 117,
};
DESCRIBE_ENUM(AttackType, None, Melee, Projectile, AreaPulse, ShootProjectileRadial, AreaDamageSpawner, RemoteMelee,
              RemoteProjectile, StaffLightningRing, WindSlash, EnergySlash, RainArrows, HammerDrop, LightningBall,
              TornadoSlashes, BookTornado, AxeSmash, SuperBlasters, ScytheSpinning, EpicSmashGauntlet, EpicJavelinThrow,
              OrbFireRitual, KatanaClones, RandomTargetsAoE, RandomTargetsProjectile, BigStickSmash)

enum class WeaponMountMode { MainEquipped = 0, FloatingEquipped = 1 };  // held, or floating beside the character
DESCRIBE_ENUM(WeaponMountMode, MainEquipped, FloatingEquipped)

// One attack or skill of a weapon.
struct AutoAttackSettings {
  AttackType WeaponAttackType{};
  bool Active = true;
  bool RequiresAnimation = true;  // played through the character's attack animation
  bool CauseKnockBack = true;
  float KnockBackForce = 1;
  float Cooldown = 1;  // seconds, before the weapon's attack speed divides it
  float Range = 3;
  float AreaRadius = 3;
  bool ProjectileTargetMultiple = false;
  int ProjectileCount = 1;
  float ProjectileRate = 0;  // seconds between volleys
  float AreaSpawnInterval = 0.05f;
  float ProjectileSpeed = 12;
  float HomingTurnRate = 360;  // degrees a second
  float ProjectileLifetime = 5;
  int ProjectilePierce = 0;  // a projectile with 0 never hits; for zones the number of ticks, 0 being endless
  float DamageDealInterval = 0.025f;
  DESCRIBE(AutoAttackSettings, WeaponAttackType, Active, RequiresAnimation, CauseKnockBack, KnockBackForce, Cooldown,
           Range, AreaRadius, ProjectileTargetMultiple, ProjectileCount, ProjectileRate, AreaSpawnInterval,
           ProjectileSpeed, HomingTurnRate, ProjectileLifetime, ProjectilePierce, DamageDealInterval)
};

// As authored for a weapon: its range is the weapon's own unless it says otherwise.
struct AutoAttackDefinitionShorten : AutoAttackSettings {
  bool OverrideRange = false;
  DESCRIBE_MORE(AutoAttackDefinitionShorten, AutoAttackSettings, OverrideRange)
};

// As used in a fight: with the places and pools of the weapon that attacks.
struct AutoAttackDefinition : AutoAttackSettings {
  Ref<SceneObject> FirePoint;
  Ref<PlayerProjectilePool> ProjectilePool;
  Ref<PlayerAreaDamageZonePool> AreaDamagePool;
};

}  // namespace game
