// Parts of a player character that so far only keep their place. Who builds one gives it files of its own.
#pragma once
#include <memory>

#include "combat/records/combat_runtime.h"
#include "combat/records/equip_data.h"
#include "engine/base/component.h"
#include "engine/base/event.h"
#include "save/records/relic_save_data.h"

namespace game {

class PlayerWeaponLoadoutController : public Component {
 public:
  Event<> LoadoutChanged;
  std::shared_ptr<EquippedWeaponRuntime> CurrentMainWeapon;  // none: bare hands
  void SnapSecondaryWeaponsToPlayer() {}

  virtual void EquipWeapon(const WeaponEquipData&) {}
  virtual void EquipArmor(const ArmorEquipData&) {}
  virtual void EquipPet(int /*petId*/, int /*slotId*/) {}
  virtual void ApplyAllRelicModifiers(const SavedList<Saved<RelicData>>&) {}
};

class PlayerCombatController : public Component {
 public:
  bool IsPerformingAttack = false;
  void CompleteCurrentAttack([[maybe_unused]] bool allowComboCooldown) { IsPerformingAttack = false; }
  void ResetCombatRuntimeState() { IsPerformingAttack = false; }
};

class PlayerAutoAttackController : public Component {
 public:
  void ResetAutoAttackRuntimeState() {}
};

class PlayerTargetingSystem : public Component {};
class PlayerAttackRangeVisualizer : public Component {};
class PlayerIdleFarmController : public Component {};
class PlayerCameraOcclusion : public Component {};

class PlayerEffectHandler : public Component {
 public:
  void StopSleepEffect() {}
};

}  // namespace game
