#include "collection/pets/pet_controller.h"

#include "engine/base/register.h"

COMPONENT(game::PetController)
