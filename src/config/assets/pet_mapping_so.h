// Which template stands for which pet in the world.
// Nothing in the game calls GetControllerForType yet.
#pragma once
#include <vector>

#include "config/assets/lookup.h"
#include "core/prelude.h"
#include "engine/content/address.h"

namespace game {

class PetController;

struct PetMapping {
  int Id = 0;
  Address<SceneObject> PetController;  // the pet's template, which has one
  DESCRIBE(PetMapping, Id, PetController)
};

class PetMappingSO {
 public:
  std::vector<PetMapping> PetMappings;
  DESCRIBE(PetMappingSO, PetMappings)

  Ref<SceneObject> GetPrefabForType(int petId) const {
    return byId_.Load(PetMappings, petId, &PetMapping::PetController);
  }
  template <class Controller = PetController>
  Ref<Controller> GetControllerForType(int petId) const {
    const Ref<SceneObject> prefab = GetPrefabForType(petId);
    return prefab ? prefab->template Get<Controller>() : nullptr;
  }

 private:
  Lookup<&PetMapping::Id> byId_;
};

}  // namespace game
