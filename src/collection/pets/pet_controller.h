// A pet in the world, which goes with its character.
#pragma once
#include "core/prelude.h"
#include "engine/base/component.h"

namespace game {

class PlayerInstance;

class PetController : public Component {
 public:
  virtual void Initialize(Ref<PlayerInstance>) {}
};

}  // namespace game
