// The words that weapons, attacks and enemies share. Content and configuration carry the numbers: they never change.
#pragma once
#include "engine/base/describe.h"

namespace game {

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
  BigStickSmash = 117
};
DESCRIBE_ENUM(AttackType, None, Melee, Projectile, AreaPulse, ShootProjectileRadial, AreaDamageSpawner, RemoteMelee,
              RemoteProjectile, StaffLightningRing, WindSlash, EnergySlash, RainArrows, HammerDrop, LightningBall,
              TornadoSlashes, BookTornado, AxeSmash, SuperBlasters, ScytheSpinning, EpicSmashGauntlet, EpicJavelinThrow,
              OrbFireRitual, KatanaClones, RandomTargetsAoE, RandomTargetsProjectile, BigStickSmash)

enum class WeaponMountMode { MainEquipped = 0, FloatingEquipped = 1 };  // held, or floating beside the character
DESCRIBE_ENUM(WeaponMountMode, MainEquipped, FloatingEquipped)

enum class WeaponRuntimeGroup { BuiltInFallback = 0, MainWeapon = 1, SecondaryFloating = 2 };
DESCRIBE_ENUM(WeaponRuntimeGroup, BuiltInFallback, MainWeapon, SecondaryFloating)

enum class WeaponHoldingStyle { RightHanded = 0, LeftHanded = 1, TwoHanded = 2, DualWield = 3 };
DESCRIBE_ENUM(WeaponHoldingStyle, RightHanded, LeftHanded, TwoHanded, DualWield)

enum class AttackRotationMode { UseLegacy = 0, NoLock = 1, LockTargetRotation = 2, LockStartRotation = 3 };
DESCRIBE_ENUM(AttackRotationMode, UseLegacy, NoLock, LockTargetRotation, LockStartRotation)

enum class EnemyBehaviourStatus { Active = 0, Inactive = 1 };
DESCRIBE_ENUM(EnemyBehaviourStatus, Active, Inactive)

enum class EnemySpecies {
  None, Slime, Mushroom, Tusk, EliteSlime, EliteMushroom, EliteTusk, BossKingSlime, BossTusk, DesertSnake,
  DesertScorpion, DesertCactus, Mummy, DesertCactusWall, TreasureGoblin, EliteScorpion, BossPharaoh, BossLionAnt,
  Sapling, ForestBug, ForestGoblin, Rootling, MushroomV2, EliteGoblinWitch, EliteOrc, EliteBearkin, BossTreeSentinel,
  BossChimera, BossGuardian, IceWolf, IceBat, FrostSpirit, EliteIceBear, EliteYeti, IceWall, BossFrostDragon,
  HammerHead, Shrimpy, Fishy, CrabCannon, BossShako, BossDrownedCaptain, Musketeer, LanceSoldier, Archer, Cleric,
  EliteTuskKnight, EliteLancer, BossPaladin, BossArchangel
};
DESCRIBE_ENUM(EnemySpecies, None, Slime, Mushroom, Tusk, EliteSlime, EliteMushroom, EliteTusk, BossKingSlime, BossTusk,
              DesertSnake, DesertScorpion, DesertCactus, Mummy, DesertCactusWall, TreasureGoblin, EliteScorpion,
              BossPharaoh, BossLionAnt, Sapling, ForestBug, ForestGoblin, Rootling, MushroomV2, EliteGoblinWitch,
              EliteOrc, EliteBearkin, BossTreeSentinel, BossChimera, BossGuardian, IceWolf, IceBat, FrostSpirit,
              EliteIceBear, EliteYeti, IceWall, BossFrostDragon, HammerHead, Shrimpy, Fishy, CrabCannon, BossShako,
              BossDrownedCaptain, Musketeer, LanceSoldier, Archer, Cleric, EliteTuskKnight, EliteLancer, BossPaladin,
              BossArchangel)

}  // namespace game
