// References that content left out of a component: each that is empty is found on its object, or above it.
//
//   void PetMovement::OnCreated() { FindMissing(*this, agent, petController, characterController); }
#pragma once
#include "core/prelude.h"
#include "engine/base/component.h"

namespace game {

template <class... Part>
void FindMissing(const Component& self, Ref<Part>&... parts) {
  ((parts = parts ? parts : self.Get<Part>()), ...);
}
template <class... Part>
void FindMissingAbove(const Component& self, Ref<Part>&... parts) {
  ((parts = parts ? parts : self.GetInParents<Part>()), ...);
}

}  // namespace game
