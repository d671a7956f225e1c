// What weapons, attacks, projectiles and zones hand one another in a fight.
#pragma once
#include <limits>
#include <memory>
#include <string>
#include <vector>

#include "combat/records/attack_kinds.h"
#include "combat/records/attack_payload.h"
#include "config/records/attacks.h"
#include "config/records/equipment_kinds.h"
#include "engine/base/scene_object.h"

namespace game {

class AttachmentFollower;
class IDamageable;
class IDamageSource;
class PlayerAttackVFX;
class PlayerHitbox;
class PlayerInstance;
class PlayerWeaponInstance;
struct WeaponRuntimeData;

// One weapon that is worn: held, or floating beside its owner.
struct EquippedWeaponRuntime {
  std::shared_ptr<WeaponRuntimeData> RuntimeData;
  Ref<PlayerWeaponInstance> Instance;
  std::vector<std::shared_ptr<AutoAttackDefinition>> ActiveAttackDefinition;  // of its present mount
  std::shared_ptr<AutoAttackDefinition> ActiveSkillDefinition;
  WeaponMountMode MountMode = WeaponMountMode::MainEquipped;
  int FloatingSlotIndex = 0;
  std::string InstanceId;  // of the owned item

  WeaponType ThisWeaponType() const;  // 0 without a configuration
  void UpdateAttackDefinitions();     // after the runtime data changed
};

// One attack on the schedule of the auto attack.
struct RuntimeAttackEntry {
  int AttackIndex = 0;
  std::shared_ptr<AutoAttackDefinition> Attack;
  Ref<PlayerWeaponInstance> WeaponInstance;
  WeaponRuntimeGroup Group = WeaponRuntimeGroup::BuiltInFallback;
  bool IsSkill = false;
  double NextFireTime = -std::numeric_limits<double>::infinity();  // a new one may fire at once

  Ref<AttachmentFollower> GetAttachmentFollower() const;  // of its weapon, as the next
  std::shared_ptr<WeaponRuntimeData> GetWeaponRuntimeData() const;
};

struct ProjectileSpawnInfo {
  Ref<SceneObject> followTarget;  // none: it flies straight on
  Ref<PlayerInstance> sourceAttacker;
  Ref<PlayerWeaponInstance> sourceWeapon;
  AttackType attackType = AttackType::None;
  float projectileRange = 0;
  AttackPayload payload;
  float speed = 0, homingTurnRate = 0, lifetime = 0;
  int pierce = 0;
  float knockBackForce = 0, dealDamageRate = 0;
};

struct AreaDamageSpawnInfo {
  Ref<PlayerInstance> sourceAttacker;
  Ref<PlayerWeaponInstance> sourceWeapon;
  AttackType attackType = AttackType::None;
  AttackPayload payload;
  float areaRadius = 0, tickInterval = 0, lifetime = 0;
  float knockBackForce = 0;
  int maxDealDamageTimes = 0;
};

struct WeaponAttackEventData {
  int AttackIndex = 0;
  Ref<PlayerWeaponInstance> WeaponInstance;
  game::AttackType AttackType = game::AttackType::None;
  bool IsSkill = false;
};

struct WeaponHitEventData {
  Ref<PlayerWeaponInstance> WeaponInstance;
  game::AttackType AttackType = game::AttackType::None;
  bool IsSkill = false;
  Ref<IDamageable> Damageable;
  Ref<IDamageable> Enemy;
  Vector3 HitPoint;
  float Damage = 0;
  bool IsCritical = false;
};

// What a blow may do, for whoever shows it before it lands.
struct DamageRollResult {
  int Damage = 0;
  bool IsCritical = false;
  float BaseDamage = 0, MaximumDamage = 0;
};

// One attack of a combo, as authored on the character.
struct PlayerAttackTriggers {
  std::string name;
  AttackType attackType = AttackType::None;
  std::vector<Ref<PlayerHitbox>> hitboxes;
  std::vector<Ref<PlayerAttackVFX>> startEffects, hitEffects, endEffects;
  AttackRotationMode rotationMode = AttackRotationMode::UseLegacy;
  bool lockRotationDuringAttack = false;
  DESCRIBE(PlayerAttackTriggers, name, attackType, hitboxes, startEffects, hitEffects, endEffects, rotationMode,
           lockRotationDuringAttack)
};

}  // namespace game
