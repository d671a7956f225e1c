// The words that weapons, attacks and enemies share, beside those of config/records/attacks.h. Content and
// configuration carry the numbers: they never change.
#pragma once
#include "engine/base/describe.h"

namespace game {

// Names the groups, grips, rotation modes, states and species that combat data refers to by
// number. Each enum is followed by a DESCRIBE_ENUM that lists the same names, and the two have to
// be changed together. The small enums write their values out, while EnemySpecies takes them from
// position.
enum class WeaponRuntimeGroup { BuiltInFallback = 0, MainWeapon = 1, SecondaryFloating = 2 };
DESCRIBE_ENUM(WeaponRuntimeGroup, BuiltInFallback, MainWeapon, SecondaryFloating)

enum class WeaponHoldingStyle { RightHanded = 0, LeftHanded = 1, TwoHanded = 2, DualWield = 3 };
DESCRIBE_ENUM(WeaponHoldingStyle, RightHanded, LeftHanded, TwoHanded, DualWield)

enum class AttackRotationMode { UseLegacy = 0, NoLock = 1, LockTargetRotation = 2, LockStartRotation = 3 };
DESCRIBE_ENUM(AttackRotationMode, UseLegacy, NoLock, LockTargetRotation, LockStartRotation)

enum class EnemyBehaviourStatus { Active = 0, Inactive = 1 };
DESCRIBE_ENUM(EnemyBehaviourStatus, Active, Inactive)

// Whom an enemy is kin to. Most great bosses are the only ones of theirs.
enum class EnemySpecies {
  // Numbered by position from 0: Slime is 1, TreasureGoblin 14. Inserting, removing or moving a
  // name shifts all that follow, and stored numbers would then mean another species.
  None,
  Slime,
  Mushroom,
  Tusk,
  EliteSlime,
  EliteMushroom,
  EliteTusk,
  BossKingSlime,
  BossTusk,
  DesertSnake,
  DesertScorpion,
  DesertCactus,
  Mummy,
  DesertCactusWall,
  TreasureGoblin,
  EliteScorpion,
  BossPharaoh,
  BossLionAnt,
  Sapling,
  ForestBug,
  ForestGoblin,
  Rootling,
  MushroomV2,
  EliteGoblinWitch,
  EliteOrc,
  EliteBearkin,
  BossTreeSentinel,
  BossChimera,
  BossGuardian,
  IceWolf,
  IceBat,
  FrostSpirit,
  EliteIceBear,
  EliteYeti,
  IceWall,
  BossFrostDragon,
  HammerHead,
  Shrimpy,
  Fishy,
  CrabCannon,
  BossShako,
  BossDrownedCaptain,
  Musketeer,
  LanceSoldier,
  Archer,
  Cleric,
  EliteTuskKnight,
  EliteLancer,
  BossPaladin,
  // This is 49. A new species goes after it and becomes 50, which leaves the earlier numbers as
  // they are.
  BossArchangel
};
// Repeats the species in the order of the enum, so a name added above belongs at the end here too.
DESCRIBE_ENUM(EnemySpecies, None, Slime, Mushroom, Tusk, EliteSlime, EliteMushroom, EliteTusk, BossKingSlime, BossTusk,
              DesertSnake, DesertScorpion, DesertCactus, Mummy, DesertCactusWall, TreasureGoblin, EliteScorpion,
              BossPharaoh, BossLionAnt, Sapling, ForestBug, ForestGoblin, Rootling, MushroomV2, EliteGoblinWitch,
              EliteOrc, EliteBearkin, BossTreeSentinel, BossChimera, BossGuardian, IceWolf, IceBat, FrostSpirit,
              EliteIceBear, EliteYeti, IceWall, BossFrostDragon, HammerHead, Shrimpy, Fishy, CrabCannon, BossShako,
              BossDrownedCaptain, Musketeer, LanceSoldier, Archer, Cleric, EliteTuskKnight, EliteLancer, BossPaladin,
              BossArchangel)

}  // namespace game
