// What a player character wears: a weapon in its hands, others that float beside it, and what armour, pets and relics
// add to its stats. The player's own character follows what the player puts on; others wear what they are given.
//
//   loadout->LoadoutChanged.Add(this, &Sheath::Refresh);     // the weapons are others, or another level
//   if (const auto weapon = loadout->CurrentMainWeapon) ...  // else bare hands
#pragma once
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "combat/records/combat_runtime.h"
#include "combat/records/equip_data.h"
#include "core/subscriptions.h"
#include "engine/base/component.h"
#include "engine/base/event.h"
#include "player/weapons/loadout/relic_bonuses.h"

namespace game {

class PetController;
class PlayerInstance;
class StatSource;
struct SlotEquipment;
struct WeaponPlaces;

class PlayerWeaponLoadoutController : public Component {
 public:
  using Weapon = std::shared_ptr<EquippedWeaponRuntime>;

  // ---- weapons ----
  Event<> LoadoutChanged;
  Weapon CurrentMainWeapon;
  const std::vector<Weapon>& EquippedWeapons() const { return equippedWeapons; }  // the oldest first
  float GetCurrentMainWeaponRange() const;

  // What is in the way goes: another weapon in the hands, the oldest of too many that float, the same item elsewhere.
  // Who takes the kind that it holds already puts it away.
  virtual void EquipWeapon(const WeaponEquipData& request);
  Ref<PlayerWeaponInstance> EquipWeaponToLoadout(const std::shared_ptr<WeaponRuntimeData>& weapon,
                                                 WeaponMountMode mountMode, const std::string& instanceId);
  void WeaponUnEquip(int weaponId, const std::string& instanceId);
  bool RemoveEquippedWeapon(const std::string& instanceId);
  bool RemoveEquippedWeapon(const std::shared_ptr<WeaponRuntimeData>& weapon);

  void SnapSecondaryWeaponsToPlayer();           // what floats is there at once
  void SetCurrentMainWeaponRenderer(bool show);  // it is out of the hand for a moment

  // ---- armour, pets and relics ----
  virtual void EquipArmor(const ArmorEquipData& request);
  void UnEquipArmor(const std::string& instanceId);
  virtual void EquipPet(int petId, int slotId);
  void UnEquipPet(int slotId, int petId);
  void UpgradePet(int petId, int level);
  void ApplyAllRelicModifiers();                                 // the player's own
  virtual void ApplyAllRelicModifiers(const RelicList& relics);  // of whoever the character stands for

  void OnCreated() override;
  void OnStarted() override;
  void OnDestroyed() override;

 private:
  void FollowThePlayer();
  void UpgradeEquippedSlot(const SlotEquipment& slot, int levels);
  void OnRelicsChanged() { ApplyAllRelicModifiers(); }

  template <class Condition>
  bool RemoveFirst(Condition isMeant);
  void MakeRoom(WeaponMountMode mountMode, const std::string& instanceId);
  int FindFreeSlot() const;  // -1: none
  WeaponPlaces PlacesFor(int slot) const;
  void NotifyLoadoutChanged();

  void AddBonus(const StatSource& source, const EquipmentStatBonus& bonus);
  void RemoveBonuses(const StatSource& source);
  void AddArmorBonuses(const ArmorEquipData& armor);
  void AddPetBonuses(int petId, int level);

  Ref<PlayerInstance> ThisPLayer;
  Ref<SceneObject> floatingWeaponParent;                    // stands still while the character moves on
  std::vector<Ref<SceneObject>> floatingWeaponFollowSlots;  // one for each weapon that can float
  Ref<SceneObject> defaultWeaponSpawningParent;
  Ref<SceneObject> rightHandHoldingParent, leftHandHoldingParent, twoHandedHoldingParent;
  DESCRIBE(PlayerWeaponLoadoutController, ThisPLayer, floatingWeaponParent, floatingWeaponFollowSlots,
           defaultWeaponSpawningParent, rightHandHoldingParent, leftHandHoldingParent, twoHandedHoldingParent)

  std::vector<Weapon> equippedWeapons;
  std::vector<ArmorEquipData> equippedArmors;
  std::map<int, Ref<PetController>> equippedPets;
  std::vector<int> appliedRelics_;
  Subscriptions heard_;
};

}  // namespace game
