// Weapons and armours, how weapons attack, and what armours look like.
#pragma once
#include <vector>

#include "config/assets/lookup.h"
#include "config/records/attacks.h"
#include "config/records/equipment.h"
#include "core/prelude.h"
#include "engine/content/address.h"

namespace game {

class PlayerWeaponInstance;

// Rows of weapons by Id. The pointer handed out leads into WeaponConfigs itself, so it is good
// only until that vector reallocates or goes; it is null for an unknown id.
class WeaponConfigSO {
 public:
  std::vector<WeaponConfig> WeaponConfigs;

  const WeaponConfig* GetWeaponConfigByID(int id) const { return byId_.Find(WeaponConfigs, id); }

 private:
  // Keeps positions, and makes them anew only when the list has another address or size. An Id
  // changed in place goes unnoticed, and this class offers no rebuild.
  Lookup<&WeaponConfig::Id> byId_;
};

class ArmorConfigSO {
 public:
  std::vector<ArmorConfig> ArmorConfigs;

  const ArmorConfig* GetArmorConfigByID(int id) const { return byId_.Find(ArmorConfigs, id); }

 private:
  // Of several rows with one Id the first counts.
  Lookup<&ArmorConfig::Id> byId_;
};

// What a weapon does in the world, apart from its row in WeaponConfigs.
struct WeaponDefinition {
  int WeaponId = 0;
  Address<PlayerWeaponInstance> WeaponInstance;  // the weapon in the world
  float AttackRate = 1;                          // seconds between attacks, before the weapon's speed divides it
  std::vector<AutoAttackDefinitionShorten> EquippedAttacks;
  std::vector<AutoAttackDefinitionShorten> FloatingAttacks;
  AutoAttackDefinition SkillAttack;
  DESCRIBE(WeaponDefinition, WeaponId, WeaponInstance, AttackRate, EquippedAttacks, FloatingAttacks, SkillAttack)

  const std::vector<AutoAttackDefinitionShorten>& GetAttackDefinition(WeaponMountMode mountMode) const {
    // Every mode other than FloatingEquipped gets the equipped list. It is a reference into this
    // row and may be empty.
    return mountMode == WeaponMountMode::FloatingEquipped ? FloatingAttacks : EquippedAttacks;
  }
  const AutoAttackDefinition* GetSkillAttackDefinition() const {  // none without a kind of attack
    // Callers must check for null: a skill whose type is None counts as absent, whatever its other
    // fields hold.
    return SkillAttack.WeaponAttackType == AttackType::None ? nullptr : &SkillAttack;
  }
};

class WeaponDefinitionSO {
 public:
  std::vector<WeaponDefinition> WeaponDefinitions;
  DESCRIBE(WeaponDefinitionSO, WeaponDefinitions)

  const WeaponDefinition* GetWeaponDefinition(int weaponId) const { return byId_.Find(WeaponDefinitions, weaponId); }

 private:
  Lookup<&WeaponDefinition::WeaponId> byId_;
};

struct ArmorMappingData {
  int Id = 0;
  Address<SceneObject> Prefab;
  DESCRIBE(ArmorMappingData, Id, Prefab)
};

// From an armour's id to its template. An id without a row gives an empty reference, not an error.
class ArmorMapping {
 public:
  std::vector<ArmorMappingData> MappingDatas;
  DESCRIBE(ArmorMapping, MappingDatas)

  Ref<SceneObject> GetPrefab(int armorId) const { return byId_.Load(MappingDatas, armorId, &ArmorMappingData::Prefab); }

 private:
  // A row whose Id was left at 0 is found under 0 like any other.
  Lookup<&ArmorMappingData::Id> byId_;
};

}  // namespace game
