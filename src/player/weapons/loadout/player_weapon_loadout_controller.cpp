/*
 * Turns what a character wears into things in the world and into stat modifiers. Weapons come in
 * through EquipWeaponToLoadout, which makes room, creates the instance and lists it in
 * equippedWeapons; they are taken off through RemoveFirst, and both end in NotifyLoadoutChanged.
 * Armour, pets and relics add modifiers under a source, an instance id or a name such as "pet 3",
 * and an upgrade removes that source's modifiers before adding new ones. The primary player is
 * driven by game events, others by direct calls. Weapon records and modifiers are borrowed from a
 * pool and have to be given back.
 */
#include "player/weapons/loadout/player_weapon_loadout_controller.h"

#include <algorithm>

#include "collection/pets/pet_controller.h"
#include "combat/hits/damage_calculator.h"
#include "combat/records/weapon_runtime_data.h"
#include "combat/stats/character_stats.h"
#include "config/assets/equipment_assets.h"
#include "config/config_holder.h"
#include "core/class_pool_extensions.h"
#include "core/game_events.h"
#include "core/pool_extensions.h"
#include "engine/base/random.h"
#include "engine/base/register.h"
#include "player/effects/player_attack_range_visualizer.h"
#include "player/player_instance.h"
#include "player/weapons/floating/attachment_follower.h"
#include "player/weapons/player_weapon_instance.h"
#include "playerdata/collection/data_manager_pets.h"
#include "playerdata/collection/data_manager_relics.h"
#include "save/records/equipment.h"
#include "save/records/pet_save_data.h"

COMPONENT(game::PlayerWeaponLoadoutController)

namespace game {
namespace {

using Weapon = PlayerWeaponLoadoutController::Weapon;

bool IsHeld(const Weapon& weapon) { return weapon->MountMode == WeaponMountMode::MainEquipped; }
bool Floats(const Weapon& weapon) { return !IsHeld(weapon); }
// An empty id matches nothing, so weapons without one aren't taken for each other. The condition
// keeps a reference: the string has to outlive it.
auto HasInstance(const std::string& id) {
  return [&id](const auto& item) { return !id.empty() && item->InstanceId == id; };
}

// Clips move these weapons by name, as they do arms and legs.
const char* NameOfPart(WeaponType type) {
  return type == WeaponType::Book ? "Weapon_Book" : type == WeaponType::Stick ? "Stick" : nullptr;
}

// The kind is part of the source, or taking off pet 3 would also remove the bonuses of relic 3.
std::string SourceOfPet(int petId) { return Format("pet {0}", petId); }
std::string SourceOfRelic(int relicId) { return Format("relic {0}", relicId); }

}  // namespace

// ---- its life ----

void PlayerWeaponLoadoutController::OnCreated() {
  if (!ThisPLayer) ThisPLayer = Get<PlayerInstance>();
  // The calculator gets a pointer to this very list, from the first controller that finds none
  // set; OnDestroyed takes it back only if it is its own.
  if (!DamageCalculator::EquippedWeaponRuntimes()) DamageCalculator::EquippedWeaponRuntimes() = &equippedWeapons;
  if (ThisPLayer && ThisPLayer->Primary) FollowThePlayer();
}

void PlayerWeaponLoadoutController::FollowThePlayer() {
  using Self = PlayerWeaponLoadoutController;
  GameEvents::OnWeaponEquiped.Add(this, &Self::EquipWeapon);
  GameEvents::OnWeaponUnEquip.Add(this, &Self::WeaponUnEquip);
  GameEvents::OnUpgradeSlot.Add(this, &Self::UpgradeEquippedSlot);
  GameEvents::OnArmorEquiped.Add(this, &Self::EquipArmor);
  GameEvents::OnArmorUnEquip.Add(this, &Self::UnEquipArmor);
  GameEvents::OnPetEquiped.Add(this, &Self::EquipPet);
  GameEvents::OnPetUnEquiped.Add(this, &Self::UnEquipPet);
  GameEvents::OnPetUpgraded.Add(this, &Self::UpgradePet);
  heard_.Add(GameEvents::OnRelicAdded, this, &Self::OnRelicsChanged);
  heard_.Add(GameEvents::OnRelicUpgraded, this, &Self::OnRelicsChanged);
}

// What floats stays behind a little when the character walks on.
void PlayerWeaponLoadoutController::OnStarted() {
  // From here on it no longer goes with the character, so OnDestroyed has to destroy it itself.
  if (floatingWeaponParent) floatingWeaponParent->SetParent(nullptr);
}

void PlayerWeaponLoadoutController::OnDestroyed() {
  if (DamageCalculator::EquippedWeaponRuntimes() == &equippedWeapons)
    DamageCalculator::EquippedWeaponRuntimes() = nullptr;
  while (!equippedPets.empty()) UnEquipPet(0, equippedPets.begin()->first);
  for (const Weapon& weapon : equippedWeapons)
    if (weapon->Instance) weapon->Instance->DestroyThisWeaponInstance();
  // Last, since the pets hang under it: they have to be back in their pool before it goes.
  Destroy(floatingWeaponParent);
}

// ---- weapons ----

float PlayerWeaponLoadoutController::GetCurrentMainWeaponRange() const {
  if (!CurrentMainWeapon) return 0;
  const auto& attacks = CurrentMainWeapon->ActiveAttackDefinition;
  const auto first = std::ranges::find_if(attacks, [](const auto& attack) { return attack && attack->Active; });
  return first != attacks.end() ? (*first)->Range : 0;
}

void PlayerWeaponLoadoutController::EquipWeapon(const WeaponEquipData& request) {
  const WeaponDefinition* const definition =
      request.WeaponConfig ? Config().GetWeaponDefinition(request.WeaponConfig->Id) : nullptr;
  if (!definition) return;
  const auto weapon = ClassPoolExtensions::Get<WeaponRuntimeData>();
  weapon->SetData(*request.WeaponConfig, *definition, request.SlotLevel);
  // An empty result means that the loadout didn't take the record, so it goes back to the pool
  // here; otherwise RemoveFirst releases it later.
  if (!EquipWeaponToLoadout(weapon, request.MountMode, request.WeaponInstanceId)) ClassPoolExtensions::Release(weapon);
}

Ref<PlayerWeaponInstance> PlayerWeaponLoadoutController::EquipWeaponToLoadout(
    const std::shared_ptr<WeaponRuntimeData>& weapon, WeaponMountMode mountMode, const std::string& instanceId) {
  const bool isComplete = weapon && weapon->Config && weapon->Definition;
  // Loaded before anything is removed: if it is missing, the loadout stays as it was.
  const auto original = isComplete ? weapon->Definition->WeaponInstance.Load() : nullptr;
  if (!original) return {};
  const bool isHeld = mountMode == WeaponMountMode::MainEquipped;
  const auto isSameInHand = [&](const Weapon& worn) {
    return IsHeld(worn) && worn->RuntimeData->Config->Id == weapon->Config->Id;
  };
  // Asking for the weapon that is already in the hand, by its Config id, puts it away instead: it
  // is removed and nothing is returned.
  if (isHeld && RemoveFirst(isSameInHand)) return {};
  MakeRoom(mountMode, instanceId);

  // Looked for after MakeRoom, when the place of a removed weapon is free again.
  const int slot = isHeld ? -1 : FindFreeSlot();
  const auto instance = Instantiate(original, Position(), Owner().Rotation(),
                                    isHeld ? defaultWeaponSpawningParent : floatingWeaponParent);
  if (const char* const name = NameOfPart(weapon->Config->WeaponType)) instance->Owner().SetName(name);
  instance->Initialize(ThisPLayer, weapon);
  instance->SetMountMode(mountMode, PlacesFor(slot));
  equippedWeapons.push_back(std::make_shared<EquippedWeaponRuntime>(EquippedWeaponRuntime{.RuntimeData = weapon,
                                                                                          .Instance = instance,
                                                                                          .MountMode = mountMode,
                                                                                          .FloatingSlotIndex = slot,
                                                                                          .InstanceId = instanceId}));
  // Before the notice, which reads the range from the attack definitions.
  equippedWeapons.back()->UpdateAttackDefinitions();
  NotifyLoadoutChanged();
  return instance;
}

void PlayerWeaponLoadoutController::MakeRoom(WeaponMountMode mountMode, const std::string& instanceId) {
  while (RemoveFirst(HasInstance(instanceId))) {
  }
  if (mountMode == WeaponMountMode::MainEquipped) return void(RemoveFirst(&IsHeld));
  const auto places = static_cast<std::ptrdiff_t>(floatingWeaponFollowSlots.size());
  // New weapons are added at the end, so the first that floats is the oldest: with 3 places and 3
  // afloat, it makes way for the fourth. With no places at all there is no limit.
  if (places > 0 && std::ranges::count_if(equippedWeapons, &Floats) >= places) RemoveFirst(&Floats);
}

int PlayerWeaponLoadoutController::FindFreeSlot() const {
  for (int slot = 0; slot < static_cast<int>(floatingWeaponFollowSlots.size()); ++slot) {
    const auto isTaken = [&](const Weapon& weapon) { return Floats(weapon) && weapon->FloatingSlotIndex == slot; };
    if (floatingWeaponFollowSlots[static_cast<size_t>(slot)] && std::ranges::none_of(equippedWeapons, isTaken))
      return slot;
  }
  return -1;
}

// With slot -1, for a held weapon or when no place is free, the floating parent itself is the
// target; the check also keeps -1 from being used as an index.
WeaponPlaces PlayerWeaponLoadoutController::PlacesFor(int slot) const {
  return {.TwoHanded = twoHandedHoldingParent,
          .RightHand = rightHandHoldingParent,
          .LeftHand = leftHandHoldingParent,
          .Floating = floatingWeaponParent,
          .FollowTarget = slot < 0 ? floatingWeaponParent : floatingWeaponFollowSlots[static_cast<size_t>(slot)]};
}

template <class Condition>
bool PlayerWeaponLoadoutController::RemoveFirst(Condition isMeant) {
  const auto found = std::ranges::find_if(equippedWeapons, isMeant);
  if (found == equippedWeapons.end()) return false;
  // The copy keeps the record alive after erase. The list is shortened first and the notice comes
  // last, so listeners no longer find the weapon; its data go back to the pool only after the
  // instance that was given them has been told to go.
  const Weapon weapon = *found;
  equippedWeapons.erase(found);
  if (weapon->Instance) weapon->Instance->DestroyThisWeaponInstance();
  ClassPoolExtensions::Release(weapon->RuntimeData);
  NotifyLoadoutChanged();
  return true;
}

bool PlayerWeaponLoadoutController::RemoveEquippedWeapon(const std::string& instanceId) {
  return RemoveFirst(HasInstance(instanceId));
}
bool PlayerWeaponLoadoutController::RemoveEquippedWeapon(const std::shared_ptr<WeaponRuntimeData>& weapon) {
  return RemoveFirst([&](const Weapon& worn) { return worn->RuntimeData == weapon; });
}
void PlayerWeaponLoadoutController::WeaponUnEquip(int, const std::string& instanceId) {
  RemoveEquippedWeapon(instanceId);
  if (!instanceId.empty()) RemoveBonuses(instanceId);  // whoever gave it any
}

void PlayerWeaponLoadoutController::NotifyLoadoutChanged() {
  // CurrentMainWeapon is derived from the list each time and set, with the range, before listeners
  // hear of it. Swapping the held weapon tells them twice: once with an empty hand, once with the
  // new weapon.
  const auto held = std::ranges::find_if(equippedWeapons, &IsHeld);
  CurrentMainWeapon = held != equippedWeapons.end() ? *held : nullptr;
  if (ThisPLayer && ThisPLayer->AttackRangeVisualizer)
    ThisPLayer->AttackRangeVisualizer->SetRange(GetCurrentMainWeaponRange());
  LoadoutChanged();
}

void PlayerWeaponLoadoutController::UpgradeEquippedSlot(const SlotEquipment& slot, int) {
  const std::string& instanceId = slot.EquipmentInsId;
  // A weapon is upgraded in place and keeps its instance and its slot; its attack definitions are
  // worked out anew before the range is read.
  const auto weapon = std::ranges::find_if(equippedWeapons, HasInstance(instanceId));
  if (weapon != equippedWeapons.end()) {
    (*weapon)->RuntimeData->UpgradeData(slot.Level);
    (*weapon)->UpdateAttackDefinitions();
    return NotifyLoadoutChanged();
  }
  const auto armor = std::ranges::find(equippedArmors, instanceId, &ArmorEquipData::ArmorInstanceId);
  if (armor == equippedArmors.end()) return;
  // The level is set first, as AddArmorBonuses reads it; the old modifiers are removed, or both
  // levels would count.
  armor->SlotLevel = slot.Level;
  RemoveBonuses(instanceId);
  AddArmorBonuses(*armor);
}

void PlayerWeaponLoadoutController::SnapSecondaryWeaponsToPlayer() {
  for (const Weapon& weapon : equippedWeapons)
    if (Floats(weapon) && weapon->Instance && weapon->Instance->attachmentFollower)
      weapon->Instance->attachmentFollower->SnapToFollowTarget();
}

void PlayerWeaponLoadoutController::SetCurrentMainWeaponRenderer(bool show) {
  const auto weapon = CurrentMainWeapon ? CurrentMainWeapon->Instance : nullptr;
  if (!weapon) return;
  if (show) {
    weapon->ShowWeaponRenderers();
    weapon->PlayWeaponAura();
  } else {
    weapon->HideWeaponRenderers();
    weapon->StopWeaponAura();
  }
}

// ---- what is worn changes stats ----

void PlayerWeaponLoadoutController::AddBonus(const StatSource& source, const EquipmentStatBonus& bonus) {
  if (!ThisPLayer || !ThisPLayer->Stats) return;
  const auto modifier = ClassPoolExtensions::Get<StatModifier>();
  modifier->Init(bonus.StatType, bonus.ModifierType, bonus.Value, -1, source);
  ThisPLayer->Stats->AddModifier(modifier);
}

void PlayerWeaponLoadoutController::RemoveBonuses(const StatSource& source) {
  if (!ThisPLayer || !ThisPLayer->Stats) return;
  // These are the modifiers that AddBonus took from the pool; Stats no longer holds them, so this
  // is where they go back.
  for (const auto& modifier : ThisPLayer->Stats->RemoveAllModifiersFromSource(source))
    ClassPoolExtensions::Release(modifier);
}

// ---- armour ----

void PlayerWeaponLoadoutController::EquipArmor(const ArmorEquipData& request) {
  if (!request.ArmorConfig) return;
  // Takes off nothing that was worn before: UnEquipArmor has to be called for that, or the bonuses
  // of both add up.
  equippedArmors.push_back(request);
  AddArmorBonuses(request);
}

void PlayerWeaponLoadoutController::AddArmorBonuses(const ArmorEquipData& armor) {
  // The kind of stat and modifier comes from the config, the value from the slot's level. The
  // StatBonuses below are the same at each level.
  EquipmentStatBonus defense = armor.ArmorConfig->DefenseBonus;
  defense.Value = DamageCalculator::GetArmorDefense(*armor.ArmorConfig, armor.SlotLevel);
  AddBonus(armor.ArmorInstanceId, defense);
  for (const EquipmentStatBonus& bonus : armor.ArmorConfig->StatBonuses) AddBonus(armor.ArmorInstanceId, bonus);
}

void PlayerWeaponLoadoutController::UnEquipArmor(const std::string& instanceId) {
  const auto armor = std::ranges::find(equippedArmors, instanceId, &ArmorEquipData::ArmorInstanceId);
  if (armor == equippedArmors.end()) return;
  equippedArmors.erase(armor);
  RemoveBonuses(instanceId);
}

// ---- pets ----

void PlayerWeaponLoadoutController::EquipPet(int petId, int slotId) {
  constexpr float Around = 2;
  // A pet that is already out is left alone, so its bonuses aren't added twice.
  const auto original = equippedPets.contains(petId) ? nullptr : Config().GetPetController(petId);
  if (!original) return;
  const auto pet = PoolExtensions::GetFromPool(original, true);
  pet->Owner().SetParent(floatingWeaponParent);
  pet->Owner().SetPosition(Position() + Random::InsideSphere().Flat() * Around);
  // It comes from a pool and may carry the scale of its last use.
  pet->Owner().SetLocalScale(Vector3::One());
  pet->SetEnabled(true);
  pet->Initialize(ThisPLayer, slotId);
  equippedPets[petId] = pet;
  const bool isPlayers = ThisPLayer && ThisPLayer->Primary;  // nobody tells how far an opponent's pets have grown
  const auto saved = isPlayers ? DataManager::GetPetData(petId) : nullptr;
  AddPetBonuses(petId, saved ? saved->Level : 1);
}

void PlayerWeaponLoadoutController::AddPetBonuses(int petId, int level) {
  const PetConfig* const config = Config().GetPetConfig(petId);
  if (!config) return;
  // A copy of each bonus, since Value is overwritten with the one for this level and the config
  // has to keep its own.
  for (EquipmentStatBonus bonus : config->StatBonuses) {
    bonus.Value = DamageCalculator::CalculateFinalPetStatBonus(bonus.StatType, bonus.Value, *config, level);
    AddBonus(SourceOfPet(petId), bonus);
  }
}

void PlayerWeaponLoadoutController::UpgradePet(int petId, int level) {
  if (!equippedPets.contains(petId)) return;
  RemoveBonuses(SourceOfPet(petId));
  AddPetBonuses(petId, level);
}

// The slot comes first here and the pet second, the other way round from EquipPet.
void PlayerWeaponLoadoutController::UnEquipPet(int, int petId) {
  // extract takes the pet off the map but keeps hold of it, so it can still be dismounted and
  // returned; for an unknown id the node is empty and nothing happens.
  const auto pet = equippedPets.extract(petId);
  if (!pet) return;
  RemoveBonuses(SourceOfPet(petId));
  if (pet.mapped()) pet.mapped()->Dismount();  // else its rider would go with it
  PoolExtensions::ReturnToPool(pet.mapped());
}

// ---- relics ----

void PlayerWeaponLoadoutController::ApplyAllRelicModifiers() { ApplyAllRelicModifiers(DataManager::GetOwnedRelics()); }

void PlayerWeaponLoadoutController::ApplyAllRelicModifiers(const RelicList& relics) {
  // All that was applied goes first, also relics that are no longer in the list. With 1 and 2
  // applied and 2 and 5 in the new list, 1 and 2 are removed, then 2 and 5 added, so 2 counts
  // once.
  for (const int relic : std::exchange(appliedRelics_, {})) RemoveBonuses(SourceOfRelic(relic));
  for (const auto& relic : relics) {
    if (!relic) continue;
    appliedRelics_.push_back(relic->Id);
    // Of is given the whole list, so what a relic adds may depend on the others; adding just a new
    // one to those applied wouldn't do.
    for (const EquipmentStatBonus& bonus : RelicBonuses::Of(*relic, relics)) AddBonus(SourceOfRelic(relic->Id), bonus);
  }
}

}  // namespace game
