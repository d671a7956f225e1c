// A large enemy fades while it stands before the character, and so do the signs over its head: one sees where it will
// strike. This lies on a child of the enemy, with the collider that hides.
#pragma once
#include <vector>

#include "engine/picture/figure_look.h"
#include "player/camera/transparent_object.h"

namespace engine {
class CanvasGroup;
}

namespace game {

class TransparentFigure final : public TransparentObject {
 public:
  void SetTransparent() override { goal_ = alpha; }
  void SetNormal() override;

  void OnChecked() override;
  void OnCreated() override;
  void OnUpdate() override;

 private:
  float alpha = 0.42f, seconds = 0.2f;  // what is left, and how long it takes
  Ref<SceneObject> top;  // of its head: the figure fades, and the collider takes its size. None: only the signs
  float breadth = 1.3f;  // of the figure, compared to the body's collider
  std::vector<Ref<CanvasGroup>> signs;
  DESCRIBE_MORE(TransparentFigure, TransparentObject, alpha, seconds, top, breadth, signs)

  FigureLook look_;
  float shown_ = 1, goal_ = 1;
  double heldUntil_ = 0;
};

}  // namespace game
