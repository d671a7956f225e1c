// What an equipped weapon does at its slot's level: its damage, and its attacks ready for both ways of wearing it.
// Taken from ClassPoolExtensions by whoever equips it.
#pragma once
#include <memory>
#include <vector>

#include "config/records/attacks.h"
#include "config/records/equipment.h"

namespace game {

struct WeaponDefinition;

struct WeaponRuntimeData {
  using Attacks = std::vector<std::shared_ptr<AutoAttackDefinition>>;

  void SetData(const WeaponConfig& config, const WeaponDefinition& definition, int slotLevel);
  void UpgradeData(int slotLevel);  // makes all attacks anew: who keeps some asks again
  void Reset() { *this = {}; }

  const Attacks& GetAttacksDefinition(WeaponMountMode mountMode) const {
    return mountMode == WeaponMountMode::MainEquipped ? mainAutoAttackDefinitions : floatingAttackDefinitions;
  }
  // After the last attack the first one follows. None when the weapon has none.
  std::shared_ptr<AutoAttackDefinition> GetAttackDefinition(WeaponMountMode mountMode, int attackIndex) const;
  std::shared_ptr<AutoAttackDefinition> GetSkillAttackDefinition() const { return skill; }  // of this weapon alone
  int GetMaxAttackIndex(WeaponMountMode mountMode) const {
    return static_cast<int>(GetAttacksDefinition(mountMode).size());
  }
  float GetAttackRate() const;  // seconds between the steps of a combo

  const WeaponConfig* Config = nullptr;
  float CurrentDamage = 0;
  const WeaponDefinition* Definition = nullptr;
  Attacks mainAutoAttackDefinitions, floatingAttackDefinitions;
  std::shared_ptr<AutoAttackDefinition> skill;
};

}  // namespace game
