// How much of a figure is seen: it fades as a whole, or lets one see through it to who stands behind.
#pragma once
#include <vector>

#include "engine/base/reference.h"
#include "engine/picture/material.h"

namespace engine {

class Renderer;
class SceneObject;

class FigureLook {
 public:
  // All that is drawn of it, as it is now; one of them may be somebody else's to change.
  void Take(const SceneObject& figure, Ref<Renderer> without = nullptr);
  void SetAlpha(float alpha);
  void SetWindow(float clear);
  void Dye(Color color, float part);  // 0: as it was
  void HideOutline();
  void Mark(Color color);  // its outline and its effects show whose it is
  void Restore();

 private:
  struct Part {
    Ref<Renderer> renderer;
    MaterialValues asBuilt;  // its own changes of the material
    Color color;
  };
  std::vector<Part> parts_;
};

}  // namespace engine
