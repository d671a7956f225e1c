#include "collection/pets/pet_controller.h"

namespace game {

void PetController::Mount(Ref<PlayerInstance>) {}
void PetController::Dismount() {}
void PetController::EnterMountedState() {}
void PetController::UpdateMountedState() {}
void PetController::ExitMountedState() {}

}  // namespace game
