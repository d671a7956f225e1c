/*
 * Puts copies of weapon models on mounts, scales each to the same room and then shifts the group
 * to stand centred on its owner. Both ways in clear first and centre last, because the shift is a
 * mean over the weapons that were really shown.
 */
#include "modes/boards/leader_board_weapon_preview.h"

#include <algorithm>

#include "config/assets/equipment_assets.h"
#include "config/config_holder.h"
#include "engine/base/register.h"
#include "engine/motion/animator.h"
#include "engine/picture/renderer.h"
#include "player/character_figure.h"
#include "player/weapons/player_weapon_instance.h"
#include "save/records/player_data.h"

COMPONENT(game::LeaderBoardWeaponPreview)

namespace game {

void LeaderBoardWeaponPreview::Setup(const std::vector<int>& weaponIds) {
  ClearAll();
  for (size_t i = 0; i < weaponIds.size(); ++i) Show(weaponIds[i], static_cast<int>(i));
  BringToMiddle();
}

void LeaderBoardWeaponPreview::SetupPlayer(const PlayerData& player) {
  // Slot 1 becomes place 0 on the main mount, slot 3 becomes place 2 on the second floating one.
  // Slots outside 1 to 199 are skipped.
  constexpr int HeldSlot = 1, LastWeaponSlot = 199;
  ClearAll();
  for (const auto& slot : player.SlotEquipments)
    if (slot && slot->SlotID >= HeldSlot && slot->SlotID <= LastWeaponSlot)
      Show(slot->EquipmentId, slot->SlotID - HeldSlot);
  BringToMiddle();
}

// Few of them don't stand on one side.
void LeaderBoardWeaponPreview::BringToMiddle() {
  // The mean offset of the used mounts from the owner: with mounts at x 0 and 2 it is 1, and both
  // weapons move by -1. The mounts themselves stay.
  Vector3 aside;
  for (const Ref<SceneObject>& weapon : shown_)
    aside += (weapon->Parent()->Position() - Owner().Position()) / static_cast<float>(shown_.size());
  for (const Ref<SceneObject>& weapon : shown_) weapon->SetPosition(weapon->Position() - aside);
}

void LeaderBoardWeaponPreview::ClearAll() {
  for (const Ref<SceneObject>& weapon : shown_) Destroy(weapon);
  shown_.clear();
}

// Its middle comes to the place of the mount, where it stands already.
static void FitInto(float room, SceneObject& weapon, Vector3 place) {
  Vector2 least, most;
  for (const Ref<MeshRenderer>& part : weapon.GetAllInChildren<MeshRenderer>()) {
    const Bounds bounds = part->WorldBounds();
    least = {std::min(least.x, bounds.min.x - place.x), std::min(least.y, bounds.min.y - place.y)};
    most = {std::max(most.x, bounds.max.x - place.x), std::max(most.y, bounds.max.y - place.y)};
  }
  const Vector2 size = most - least, middle = (least + most) * 0.5f;
  // A weapon 4 wide and 1 high gets a scale of 0.25 in a room of 1. The 0.01 keeps one without
  // meshes from dividing by zero.
  const float scale = room / std::max({size.x, size.y, 0.01f});
  weapon.SetLocalScale(weapon.LocalScale() * scale);
  // The scaling shrinks the middle's distance from the mount too, so the offset taken away is
  // scaled by the same factor. Depth is left alone.
  weapon.SetPosition(place - Vector3{middle.x, middle.y, 0} * scale);
}

// Nothing for a weapon without a model, or when there are more than places.
void LeaderBoardWeaponPreview::Show(int weaponId, int place) {
  // For place 0 this wraps to a huge number, which is never compared, as the main mount is chosen
  // first.
  const auto beside = static_cast<size_t>(place - 1);
  const Ref<SceneObject> mount = place == 0                            ? mainWeaponSlot
                                 : beside < floatingWeaponSlots.size() ? floatingWeaponSlots[beside]
                                                                       : nullptr;
  const WeaponDefinition* const definition = Config().GetWeaponDefinition(weaponId);
  const auto original = definition ? definition->WeaponInstance.Load() : nullptr;
  if (!mount || !original) return;
  const Ref<SceneObject> weapon = InstantiateLooks(original->Owner(), mount);
  weapon->SetLocalPosition({});
  weapon->SetLocalRotation({});
  // Measures in world space, so the weapon must already be on its mount and turned.
  FitInto(room, *weapon, mount->Position());
  if (const auto hovering = weapon->Get<Animator>()) hovering->SetEnabled(false);
  shown_.push_back(weapon);
}

}  // namespace game
