/*
 * Builds the figure of a character and hangs copies of the weapons from a player's record on it.
 * LoadPlayerEquipment calls ShowCharacter first and Dress second, because Dress needs the figure.
 * The map weapons_ holds what is on show, by instance and with its slot, so that Dress can keep
 * what has not changed. If the record is the player's own, the events for weapons lead through
 * FollowThePlayer to Dress again.
 */
#include "screens/inventory/handle_character_preview.h"

#include <algorithm>

#include "combat/records/combat_runtime.h"
#include "config/assets/equipment_assets.h"
#include "config/characters.h"
#include "config/config_holder.h"
#include "core/game_events.h"
#include "engine/base/register.h"
#include "engine/motion/animator.h"
#include "engine/picture/particle_effect.h"
#include "player/character_figure.h"
#include "player/weapons/player_weapon_instance.h"
#include "playerdata/data_manager.h"
#include "playerdata/saved_lists.h"
#include "save/records/player_data.h"

COMPONENT(game::HandleCharacterPreview)

namespace game {

namespace {

// Slot 1 is the one in the hands and 2 to 199 are floating; Dress passes over slots outside this
// range.
constexpr int HeldSlot = 1, LastWeaponSlot = 199;

bool BelongsToItsLook(Component& component) {
  return CastTo<ParticleEffect>(&component) || CastTo<PlayerWeaponInstance>(&component);
}

void TakeOff(const Ref<SceneObject>& weapon) {
  if (weapon) weapon->Get<PlayerWeaponInstance>()->DestroyThisWeaponInstance();
}

WeaponType TypeOf(int weaponId) {
  const WeaponConfig* const weapon = Config().GetWeaponConfig(weaponId);
  return weapon ? weapon->WeaponType : WeaponType::None;
}

// Tests the object itself, then goes down branch by branch, so the first match in that order wins.
// The starting object must not be null; without a match the result is empty.
Ref<SceneObject> Find(const Ref<SceneObject>& below, std::string_view name) {
  if (below->Name() == name) return below;
  for (SceneObject* child : below->Children())
    if (const Ref<SceneObject> found = Find(child, name)) return found;
  return {};
}

}  // namespace

void HandleCharacterPreview::OnCreated() {
  heard_.Add(GameEvents::OnWeaponEquiped, this, &HandleCharacterPreview::FollowThePlayer);
  heard_.Add(GameEvents::OnWeaponUnEquip, this, &HandleCharacterPreview::FollowThePlayer);
}

void HandleCharacterPreview::LoadPlayerEquipment() {
  if (DataManager::PlayerData) LoadPlayerEquipment(*DataManager::PlayerData);
}
void HandleCharacterPreview::LoadPlayerEquipment(const PlayerData& player) {
  // Compares addresses and not contents: a different record, even with the same values, must not
  // follow the player's changes.
  isThePlayer_ = &player == DataManager::PlayerData.get();
  ShowCharacter(player.SelectedCharacterId);
  Dress(player);
}
void HandleCharacterPreview::FollowThePlayer() {
  if (isThePlayer_ && figure_ && DataManager::PlayerData) Dress(*DataManager::PlayerData);
}

// ---- the hero ----

void HandleCharacterPreview::ShowCharacter(int id) {
  if (!IsCharacter(id)) id = 0;
  // For the same character the figure stays, and its weapons with it, so that Dress can use them
  // again. Without a template the old figure stays too.
  if (!CharacterOf(id).Template || (figure_ && id == character_)) return;
  // The weapons go before the figure that they hang on. The map is emptied as well, so Dress puts
  // them all on the new figure.
  for (const auto& [instance, shown] : std::exchange(weapons_, {})) TakeOff(shown.weapon);
  Destroy(figure_);
  character_ = id;
  figure_ = InstantiateLooks(CharacterOf(id).Template.Load(), stage ? stage : Owner());
}

// ---- its weapons ----

void HandleCharacterPreview::Dress(const PlayerData& player) {
  if (!figure_) return;
  // The old map is set aside, and what is still worn in the same slot moves back from it. What
  // remains there at the end is taken off.
  auto before = std::exchange(weapons_, {});
  for (const auto& slot : player.SlotEquipments) {
    if (!slot || slot->EquipmentInsId.empty() || slot->SlotID < HeldSlot || slot->SlotID > LastWeaponSlot) continue;
    const auto worn = before.find(slot->EquipmentInsId);
    // A weapon that moved from slot 3 to slot 2 fails this test and is built anew, as its mount
    // belongs to the slot. Its old copy stays in the map set aside and is taken off below.
    if (worn != before.end() && worn->second.slot == slot->SlotID)
      weapons_.insert(before.extract(worn));
    else if (const Ref<SceneObject> weapon = PutOn(slot->EquipmentId, slot->SlotID))
      weapons_[slot->EquipmentInsId] = {slot->SlotID, weapon};
  }
  for (const auto& [id, shown] : before) TakeOff(shown.weapon);
  const auto held = Find(player.SlotEquipments, &SlotEquipment::SlotID, HeldSlot);
  Pose(held && !held->EquipmentInsId.empty() ? held->EquipmentId : 0);
}

void HandleCharacterPreview::Pose(int weaponId) {
  const auto animator = figure_->Get<Animator>();
  // A weapon type without a binding of its own, or empty hands, falls back to the default
  // controller.
  const auto own =
      std::ranges::find(weaponAnimatorControllers, TypeOf(weaponId), &WeaponAnimatorControllerBinding::WeaponType);
  const auto pose = own == weaponAnimatorControllers.end() ? defaultAnimatorController : own->Controller;
  // Set only if it differs, so a change among the floating weapons leaves the running pose alone.
  if (animator && pose && animator->controller != pose) animator->controller = pose;
}

Ref<SceneObject> HandleCharacterPreview::PutOn(int weaponId, int slot) {
  const WeaponDefinition* const definition = Config().GetWeaponDefinition(weaponId);
  const auto original = definition ? definition->WeaponInstance.Load() : nullptr;
  if (!original) return {};
  // Slot 2 gives place 0 and slot 3 gives place 1. For slot 1 the subtraction goes below zero and
  // wraps to a huge number, which is not used, because a held weapon needs no place.
  const size_t place = static_cast<size_t>(slot - HeldSlot - 1);
  const bool isHeld = slot == HeldSlot;
  // A floating weapon without a place to follow is not shown, and Dress then keeps no entry for
  // it.
  if (!isHeld && (place >= floatingWeaponFollowSlots.size() || !floatingWeaponFollowSlots[place])) return {};
  const Ref<SceneObject> copy =
      InstantiateLooks(original->Owner(), isHeld ? figure_ : floatingWeaponFollowSlots[place], &BelongsToItsLook);
  const auto weapon = copy->Get<PlayerWeaponInstance>();
  copy->SetLocalPosition({});
  if (isHeld) {
    // The weapon's own animator is switched off in the hands; floating ones keep theirs.
    if (const auto hovering = copy->Get<Animator>()) hovering->SetEnabled(false);
    // The grips are found by these names, so a character's template has to use them. A weapon for
    // two hands is mounted on the right one.
    const Ref<SceneObject> right = Find(figure_, "RightGrip"), left = Find(figure_, "LeftGrip");
    weapon->SetMountMode(WeaponMountMode::MainEquipped, {.TwoHanded = right, .RightHand = right, .LeftHand = left});
  } else {
    weapon->SetMountMode(WeaponMountMode::FloatingEquipped, {});
    const auto turn = std::ranges::find(subWeaponRotations, TypeOf(weaponId), &WeaponRotationBinding::WeaponType);
    // A type without a rotation keeps the one that its copy came with.
    if (turn != subWeaponRotations.end()) copy->SetLocalEulerAngles(turn->RotationOffset);
  }
  weapon->PlayWeaponAura();
  return copy;
}

}  // namespace game
