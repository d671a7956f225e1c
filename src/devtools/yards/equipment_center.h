// Puts weapons on characters that nobody owns, and takes off again exactly these. Nothing is saved.
//
//   center->EquipWeapon(211, WeaponMountMode::MainEquipped, {});     // {}: its own hero
//   center->UnequipAllWeapons({});
#pragma once
#include <memory>
#include <vector>

#include "config/records/attacks.h"
#include "config/records/equipment_kinds.h"
#include "core/prelude.h"
#include "engine/base/component.h"

namespace engine {
class Button;
class InputField;
}  // namespace engine

namespace game {

class PlayerWeaponLoadoutController;
struct WeaponRuntimeData;

// The weapons that one tool has put on.
class MountedWeapons {
 public:
  using Loadout = Ref<PlayerWeaponLoadoutController>;
  void Mount(const Loadout& loadout, int weaponId, WeaponMountMode mode);
  void TakeOff(const Loadout& loadout) const;
  void Forget() { mounted_.clear(); }

 private:
  std::vector<std::shared_ptr<WeaponRuntimeData>> mounted_;
};

class EquipmentCenter final : public Component {
 public:
  using Loadout = Ref<PlayerWeaponLoadoutController>;
  void EquipWeapon(int weaponId, WeaponMountMode mode, Loadout targetPlayer);
  void UnequipAllWeapons(Loadout targetPlayer);  // none: of all its characters
  void EnsureLoadoutControllerReference();
  std::vector<Loadout> RandomTargets();  // its own hero when there are no others

  void OnEnabled() override { EnsureLoadoutControllerReference(); }

 private:
  Loadout TargetPlayerLoadout;  // none: the player's own character
  std::vector<Loadout> RandomTargetPlayers;
  DESCRIBE(EquipmentCenter, TargetPlayerLoadout, RandomTargetPlayers)
  MountedWeapons mounted_;
};

// One weapon, for the hands and to float.
class EquipmentButton final : public Component {
 public:
  void EquipMain();
  void EquipSub();
  void OnStarted() override;

  Ref<EquipmentCenter> Center;
  int WeaponId = 0;
  Ref<Button> MainEquipButton, SubEquipButton;
  DESCRIBE(EquipmentButton, Center, WeaponId, MainEquipButton, SubEquipButton)
  CALLABLE(EquipmentButton, EquipMain, EquipSub)
};

// One weapon into the hands of each character, and up to five that float, any of those that its buttons offer.
class RandomEquipButton final : public Component {
 public:
  void EquipRandomWeapons() { Equip(EquipMainOnly); }
  void EquipRandomMainWeaponOnly() { Equip(true); }
  int GetSpecifiedWeaponId() const;  // for the hands; 0: any

  void OnStarted() override;

 private:
  void Equip(bool mainOnly);

  Ref<EquipmentCenter> Center;
  std::vector<Ref<EquipmentButton>> EquipmentButtons;
  Ref<Button> RandomizeButton;
  Ref<InputField> WeaponIdInputField, LegacyWeaponIdInputField;
  int SpecificWeaponId = 0;
  bool EquipMainOnly = false;
  Ref<SceneObject> ButtonsParent;  // for who writes the list above
  DESCRIBE(RandomEquipButton, Center, EquipmentButtons, RandomizeButton, WeaponIdInputField, LegacyWeaponIdInputField,
           SpecificWeaponId, EquipMainOnly, ButtonsParent)
  CALLABLE(RandomEquipButton, EquipRandomWeapons, EquipRandomMainWeaponOnly)
};

class UnequipAllWeaponsButton final : public Component {
 public:
  void UnequipAll();
  void OnStarted() override;

 private:
  Ref<EquipmentCenter> Center;
  Ref<Button> UnequipButton;
  DESCRIBE(UnequipAllWeaponsButton, Center, UnequipButton)
  CALLABLE(UnequipAllWeaponsButton, UnequipAll)
};

}  // namespace game
