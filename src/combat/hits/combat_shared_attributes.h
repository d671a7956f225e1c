// The one path that every hit takes: the attacker makes a payload of its stats, the receiver finds its armour and lets
// the damage be evaluated.
// Nothing in the game calls ClearDamageTargetCache yet.
#pragma once
#include <memory>
#include <span>
#include <string>

#include "combat/hits/damageable.h"
#include "config/records/attacks.h"
#include "config/records/equipment_kinds.h"
#include "engine/base/random.h"
#include "kinds/stat_type.h"

namespace engine {
class Collider;
}

namespace game {

class CharacterStats;
class EnemyBase;
class EnemyEffectsHandler;
struct WeaponRuntimeData;

// What a touched collider leads to.
struct CachedDamageTarget {
  Ref<IDamageable> Damageable;
  Ref<EnemyBase> Enemy;  // empty for what is no enemy
  Ref<EnemyEffectsHandler> HitEffects;
  Ref<SceneObject> Target;
  bool IsResolved = false;
};

struct CombatSharedAttributes {
  // `targetArmor` is the part that armour absorbs. Every hit deals at least 1.
  static DamageResult EvaluateDamage(const AttackPayload& payload, float targetArmor);

  // Missing attackers count with neutral values.
  static AttackPayload GeneratePlayerAttackPayload(Ref<CharacterStats> playerStats, const WeaponRuntimeData* weapon,
                                                   bool isSkill);
  static AttackPayload GenerateEnemyAttackPayload(Ref<EnemyBase> enemy, bool isSkill);

  static StatType GetDamageStat(DamageType type);   // the slash attack for what has no type
  static StatType GetDefenseStat(DamageType type);  // no stat for what has no type: it reads as 0
  static StatType GetResistanceStat(DamageType type);

  // Remembers the last 256 colliders, also those that lead nowhere.
  static CachedDamageTarget TryResolveDamageTarget(Ref<Collider> other);
  static void ClearDamageTargetCache();

  // What sort of attack it is; some are none of these.
  static bool IsMeleeAttack(const AutoAttackSettings& attack);
  static bool IsProjectileAttack(const AutoAttackSettings& attack);
  static bool IsAoESpawnerAttack(const AutoAttackSettings& attack);
  static std::shared_ptr<AutoAttackDefinition> ToAutoAttackDefinition(const AutoAttackDefinitionShorten& authored);

  static std::string GetAnimationTriggerForWeapon(WeaponType type, int attackIndex, bool isSkill);
  template <class T>
  static T GetRandom(std::span<const T> list) {
    return list.empty() ? T{} : Random::Pick(list);
  }

  static constexpr Vector3 ChessCenterPoint{1000, 0, 0};  // where the chess bosses go for their great attacks
};

// Parameters of animators.
struct PlayerAnimationHash {
  static constexpr const char *MoveSpeed = "vel", *AttackSpeed = "attackspeed", *MeleeRemoteAttack = "Attack",
                              *MeleeRemoteSkill = "Skill", *Sleep = "Sleep", *Hit = "Hit", *Die = "Die",
                              *Revive = "Revive";
};
struct EnemyAnimationHash {
  static constexpr const char *Dead = "Dead", *Velocity = "vel", *Disappear = "Disappear", *DefaultAttack = "Attack",
                              *TakeDamage = "TakeDamage", *CastSkillSpeed = "CastSkillSpeed";
};

}  // namespace game
