// How much of a pet is seen: it fades as a whole, and its outline goes with it.
#pragma once
#include <vector>

#include "core/prelude.h"
#include "engine/base/reference.h"
#include "engine/picture/material.h"

namespace engine {
class Renderer;
class SceneObject;
}  // namespace engine

namespace game {

class PetLook {
 public:
  void Take(const SceneObject& pet);  // all that is drawn of it
  void SetAlpha(float alpha);
  void SetOutline(bool active);

 private:
  struct Part {
    Ref<Renderer> renderer;
    MaterialValues asBuilt;  // its own changes of the material
    Color color;
    float outline;
  };
  std::vector<Part> parts_;
};

}  // namespace game
