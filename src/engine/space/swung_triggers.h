// The triggers on a figure's limbs: blades, fists, jaws. A limb goes in a curve, and within one frame perhaps half
// around the body: who moves it tells the places in between, and the triggers meet what lies along them.
#pragma once
#include <vector>

#include "engine/space/collider.h"

namespace engine {

class SwungTriggers {
 public:
  bool AreOn(const SceneObject& figure);  // any of those on it and below
  void Pass() const;                      // they are at a place on their way; after AreOn

 private:
  void Find(const SceneObject& object);

  std::vector<Ref<Collider>> colliders_;
  const SceneObject* figure_ = nullptr;
  uint32_t familyVersion_ = 0;  // for which they were found
};

}  // namespace engine
