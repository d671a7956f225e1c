/*
 * Equips weapons for trying out and remembers their records, so that taking off spares whatever a
 * character wore before. The buttons turn clicks into calls to an EquipmentCenter, which settles
 * whose loadout is meant and leaves the work to its MountedWeapons. A random draw first clears
 * what the center has put on, then gives each target a main weapon and, unless told otherwise,
 * floating ones.
 */
#include "devtools/yards/equipment_center.h"

#include <algorithm>

#include "combat/records/weapon_runtime_data.h"
#include "config/config_holder.h"
#include "core/class_pool_extensions.h"
#include "devtools/account/typed_number.h"
#include "engine/base/random.h"
#include "engine/base/register.h"
#include "engine/screen/button.h"
#include "engine/screen/input_field.h"
#include "player/player_instance.h"
#include "player/weapons/loadout/player_weapon_loadout_controller.h"
#include "player/weapons/player_weapon_instance.h"

COMPONENT(game::EquipmentCenter)
COMPONENT(game::EquipmentButton)
COMPONENT(game::RandomEquipButton)
COMPONENT(game::UnequipAllWeaponsButton)

namespace game {

// ---- what a tool has put on ----

void MountedWeapons::Mount(const Loadout& loadout, int weaponId, WeaponMountMode mode) {
  const WeaponConfig* const config = Config().GetWeaponConfig(weaponId);
  const WeaponDefinition* const definition = Config().GetWeaponDefinition(weaponId);
  if (!loadout || !config || !definition) return;
  const auto weapon = ClassPoolExtensions::Get<WeaponRuntimeData>();
  weapon->SetData(*config, *definition, 1);
  // Only a weapon that the loadout accepted is remembered; a refused one goes straight back to the
  // pool.
  if (loadout->EquipWeaponToLoadout(weapon, mode, {})) {
    mounted_.push_back(weapon);
  } else {
    ClassPoolExtensions::Release(weapon);
  }
}

// Compares records, not weapon ids, so a character's own weapon of the same id stays on. The list
// is left as it is, because the same records are checked against several loadouts in turn.
void MountedWeapons::TakeOff(const Loadout& loadout) const {
  if (!loadout) return;
  const auto worn = loadout->EquippedWeapons();  // a copy: the list changes
  for (const auto& weapon : worn)
    if (std::ranges::find(mounted_, weapon->RuntimeData) != mounted_.end())
      loadout->RemoveEquippedWeapon(weapon->RuntimeData);
}

// ---- the center ----

void EquipmentCenter::EnsureLoadoutControllerReference() {
  // Looks for the hero only while no loadout is set. It is asked again before each use, since the
  // hero may not have been there when the center was enabled.
  if (const auto hero = TargetPlayerLoadout ? nullptr : PlayerInstance::Instance()) TargetPlayerLoadout = hero->Loadout;
}

void EquipmentCenter::EquipWeapon(int weaponId, WeaponMountMode mode, Loadout targetPlayer) {
  EnsureLoadoutControllerReference();
  mounted_.Mount(targetPlayer ? targetPlayer : TargetPlayerLoadout, weaponId, mode);
}

void EquipmentCenter::UnequipAllWeapons(Loadout targetPlayer) {
  // For a single character the records are kept, as others may still wear weapons from the list.
  // They are forgotten below, after the center's own target and all the random ones have been gone
  // through.
  if (targetPlayer) return mounted_.TakeOff(targetPlayer);
  EnsureLoadoutControllerReference();
  mounted_.TakeOff(TargetPlayerLoadout);
  for (const Loadout& loadout : RandomTargetPlayers) mounted_.TakeOff(loadout);
  mounted_.Forget();
}

std::vector<EquipmentCenter::Loadout> EquipmentCenter::RandomTargets() {
  EnsureLoadoutControllerReference();
  std::vector<Loadout> targets = RandomTargetPlayers;
  std::erase(targets, nullptr);
  if (targets.empty() && TargetPlayerLoadout) targets.push_back(TargetPlayerLoadout);
  return targets;
}

// ---- its buttons ----

void EquipmentButton::OnStarted() {
  if (MainEquipButton) MainEquipButton->onClick.Add(this, &EquipmentButton::EquipMain);
  if (SubEquipButton) SubEquipButton->onClick.Add(this, &EquipmentButton::EquipSub);
}
void EquipmentButton::EquipMain() {
  if (Center) Center->EquipWeapon(WeaponId, WeaponMountMode::MainEquipped, {});
}
void EquipmentButton::EquipSub() {
  if (Center) Center->EquipWeapon(WeaponId, WeaponMountMode::FloatingEquipped, {});
}

void UnequipAllWeaponsButton::OnStarted() {
  if (UnequipButton) UnequipButton->onClick.Add(this, &UnequipAllWeaponsButton::UnequipAll);
}
void UnequipAllWeaponsButton::UnequipAll() {
  if (Center) Center->UnequipAllWeapons({});
}

void RandomEquipButton::OnStarted() {
  if (RandomizeButton) RandomizeButton->onClick.Add(this, &RandomEquipButton::EquipRandomWeapons);
}

int RandomEquipButton::GetSpecifiedWeaponId() const {
  // The first field with a number above zero wins, then the older field, then SpecificWeaponId. A
  // negative setting becomes 0, which means any weapon.
  for (const auto& field : {WeaponIdInputField, LegacyWeaponIdInputField})
    if (const int typed = Typed::Whole(field).value_or(0); typed > 0) return typed;
  return std::max(SpecificWeaponId, 0);
}

void RandomEquipButton::Equip(bool mainOnly) {
  constexpr size_t MostFloating = 5;
  std::vector<Ref<EquipmentButton>> buttons = EquipmentButtons;
  std::erase(buttons, nullptr);
  Ref<EquipmentCenter> center = Center;
  // Without a center of its own it borrows the first one that a button has.
  for (const auto& button : buttons)
    if (!center) center = button->Center;
  if (!center || buttons.empty()) return;
  center->UnequipAllWeapons({});

  const int chosen = GetSpecifiedWeaponId();
  std::vector<int> weapons;
  // A chosen weapon is kept out of the floating ones, as it goes into the hands.
  for (const auto& button : buttons)
    if (chosen == 0 || button->WeaponId != chosen) weapons.push_back(button->WeaponId);
  // Empty only when each button offers the chosen weapon itself; then copies of it float, one for
  // each button.
  if (weapons.empty()) weapons.assign(buttons.size(), chosen);
  for (const auto& target : center->RandomTargets()) {
    // Each target shuffles its own copy, so characters can get different weapons.
    std::vector<int> floating = weapons;
    Random::Shuffle(floating);
    const int held = chosen ? chosen : floating.front();
    // The first of the shuffled weapons goes into the hands and leaves the list. With 8 buttons
    // and nothing chosen, 1 is held, 7 remain and 5 of them float.
    if (!chosen) floating.erase(floating.begin());
    floating.resize(mainOnly ? 0 : std::min(floating.size(), MostFloating));
    center->EquipWeapon(held, WeaponMountMode::MainEquipped, target);
    for (const int weapon : floating) center->EquipWeapon(weapon, WeaponMountMode::FloatingEquipped, target);
  }
}

}  // namespace game
