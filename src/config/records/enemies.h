// What an enemy is and how it attacks. Spawners, quests and saves name it by its ID, 0 to 100.
#pragma once
#include <string>
#include <vector>

#include "config/records/stat_bonus.h"
#include "core/prelude.h"
#include "engine/base/math.h"

namespace game {

// The order carries meaning: IsBoss compares with >=, so Elite (1) is no boss while MiniBoss (2)
// and Boss (3) are. A new kind numbered above 2 would count as a boss as well.
enum class EnemyType { Normal = 0, Elite = 1, MiniBoss = 2, Boss = 3 };
DESCRIBE_ENUM(EnemyType, Normal, Elite, MiniBoss, Boss)
constexpr bool IsBoss(EnemyType type) { return type >= EnemyType::MiniBoss; }

enum class CombatFacingMode {
  AlwaysInCombat = 0,
  DuringAttack = 1,
  DuringAttackUntilHitEvent = 2,
  AttackStartOnly = 3,
};
DESCRIBE_ENUM(CombatFacingMode, AlwaysInCombat, DuringAttack, DuringAttackUntilHitEvent, AttackStartOnly)

struct AttackDefinitionConfig {
  std::string TriggerName;  // of the animation
  float AttackCastDelay = 0;
  // Needs game:: since the member shares the enum's name. Its default is value 0, AlwaysInCombat.
  game::CombatFacingMode CombatFacingMode{};
  float Damage = 0;
  float Cooldown = 0;
  // Both start at 0, so a range has to be given; nothing here checks that the minimum is the
  // smaller.
  float MinRange = 0, MaxRange = 0;
  float DamageSize = 0;
  bool ApplyStagger = false;
  float StaggerDuration = 0;
  bool ApplyKnockback = false;
  float KnockbackForce = 0;
  bool DealDamageToOtherEnemies = false;
  bool IsSkill = false;
  bool AdaptiveHitbox = false;
  bool AdaptiveVfx = false;
  // The flag is needed beside the ids: ComboId and ComboStepIndex start at 0, which alone can't
  // tell the first step of combo 0 from an attack outside combos.
  bool InCombo = false;
  int ComboId = 0;
  int ComboStepIndex = 0;
  int Priority = 0;
  DESCRIBE(AttackDefinitionConfig, TriggerName, AttackCastDelay, CombatFacingMode, Damage, Cooldown, MinRange, MaxRange,
           DamageSize, ApplyStagger, StaggerDuration, ApplyKnockback, KnockbackForce, DealDamageToOtherEnemies, IsSkill,
           AdaptiveHitbox, AdaptiveVfx, InCombo, ComboId, ComboStepIndex, Priority)
};

struct MeleeAttackDefinitionConfig {
  std::string Name;
  // The shared part is held as a member, not inherited, so its fields are reached through
  // AttackConfig.
  AttackDefinitionConfig AttackConfig;
  bool ChasingTarget = false;
  float ChasingDuration = 0;
  std::string DoneChasingTrigger;
  DESCRIBE(MeleeAttackDefinitionConfig, Name, AttackConfig, ChasingTarget, ChasingDuration, DoneChasingTrigger)
};

struct ProjectileAttackDefinitionConfig {
  std::string Name;
  AttackDefinitionConfig AttackConfig;
  int ProjectileCount = 0;
  float ProjectileFireRate = 0;
  float ProjectileSpeed = 0;
  float ProjectileLifetime = 0;
  bool IsHoming = false;
  float HomingTurnRate = 0;
  DESCRIBE(ProjectileAttackDefinitionConfig, Name, AttackConfig, ProjectileCount, ProjectileFireRate, ProjectileSpeed,
           ProjectileLifetime, IsHoming, HomingTurnRate)
};

enum class AreaSpawnPattern { OneByOne = 0, RandomAllAtOnce = 1, RandomOneByOne = 2 };
DESCRIBE_ENUM(AreaSpawnPattern, OneByOne, RandomAllAtOnce, RandomOneByOne)

struct AreaAttackDefinitionConfig {
  std::string Name;
  // Named Attack here but AttackConfig in the melee and projectile records, so a template over all
  // three can't use one member name.
  AttackDefinitionConfig Attack;
  float Duration = 0;
  float TickInterval = 0;
  bool StickToTarget = false;
  bool LockTargetPositionOnStart = false;
  Vector3 LocalOffset;
  int SpawnCount = 0;
  float SpawnInterval = 0;
  // Defaults to OneByOne, the value 0.
  AreaSpawnPattern SpawnPattern{};
  float RandomRadius = 0;
  DESCRIBE(AreaAttackDefinitionConfig, Name, Attack, Duration, TickInterval, StickToTarget, LockTargetPositionOnStart,
           LocalOffset, SpawnCount, SpawnInterval, SpawnPattern, RandomRadius)
};

struct EnemyData {
  std::string EnemyName;
  // The default 0 is itself a valid ID, so an enemy whose ID is left out passes for enemy 0.
  int ID = 0;
  DamageType EnemyDamageType = DamageType::Strike;
  // A list, not a map: one stat can appear twice, and GetBaseStat then takes the earlier entry, so
  // 100 followed by 50 gives 100.
  std::vector<StatValue> BaseStats;
  game::EnemyType EnemyType{};
  // Attacks are split by kind into three lists, which keep no order between kinds; an index has
  // meaning only within its own list.
  std::vector<MeleeAttackDefinitionConfig> MeleeAttackDefinitions;
  std::vector<ProjectileAttackDefinitionConfig> ProjectileAttackDefinitions;
  std::vector<AreaAttackDefinitionConfig> AreaAttackDefinitions;
  DESCRIBE(EnemyData, EnemyName, ID, EnemyDamageType, BaseStats, EnemyType, MeleeAttackDefinitions,
           ProjectileAttackDefinitions, AreaAttackDefinitions)

  float GetBaseStat(StatType stat) const {  // 0 when it has none
    for (const StatValue& each : BaseStats)
      if (each.StatType == stat) return each.Value;
    // A missing stat looks the same as one stored as 0, so guard before dividing by the result.
    return 0;
  }
};

}  // namespace game
