/*
 * Lets one key begin and end a ride. The pet's own state decides whether it is ridden, since a pet
 * can leave that state by itself; mountedPet_ only remembers which pet to ask and to dismount.
 */
#include "collection/pets/player_mount_controller.h"

#include "collection/pets/pet_controller.h"
#include "engine/base/register.h"
#include "engine/screen/input.h"
#include "player/player_instance.h"

COMPONENT(game::PlayerMountController)

namespace game {

void PlayerMountController::OnCreated() { player_ = Get<PlayerInstance>(); }

void PlayerMountController::OnUpdate() {
  if (player_ && !player_->Primary) return;  // an opponent in the arena hears the key, too
  if (player_ && player_->IsDead()) return void(mountedPet_ = nullptr);
  // Forgets a pet that has ended the ride itself, as it does when its rider was put elsewhere.
  if (!IsMounted()) mountedPet_ = nullptr;
  if (!Input::WasPressed(mountHotkey)) return;
  if (IsMounted())
    DismountCurrentPet();
  else
    TryMountNearestPet();
}

bool PlayerMountController::IsMounted() const {
  return mountedPet_ && mountedPet_->CurrentState() == PetState::Mounted;
}

void PlayerMountController::TryMountNearestPet() {
  const auto nearest = NearestMountablePet();
  if (!nearest) return;
  mountedPet_ = nearest;
  // The search has already left out what Mount would refuse: pets that cannot be ridden and those
  // being ridden.
  nearest->Mount(player_);
}

void PlayerMountController::DismountCurrentPet() {
  if (const auto pet = std::exchange(mountedPet_, nullptr)) pet->Dismount();
}

// Neither those that only stand for a picture, nor those of an opponent.
Ref<PetController> PlayerMountController::NearestMountablePet() const {
  float best = mountDetectionRange;
  Ref<PetController> nearest;
  for (const auto& pet : FindAll<PetController>()) {
    const bool isSomebodyElses = pet->Player() && pet->Player() != player_;
    if (!pet->IsEnabled() || !pet->isMountable || isSomebodyElses || pet->CurrentState() == PetState::Mounted) continue;
    const float distance = Distance(pet->Position(), Position());
    // Since best starts as the range, a pet exactly 3.5 away is not taken; of two equally near,
    // the first found stays.
    if (distance >= best) continue;
    best = distance;
    nearest = pet;
  }
  return nearest;
}

}  // namespace game
