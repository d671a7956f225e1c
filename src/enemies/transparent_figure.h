// A large enemy fades, as a whole, while it stands before the character. So one sees where it will strike. It stands on a
// child of the enemy, with the collider that hides: somewhat wider than the body.
#pragma once
#include "engine/picture/figure_look.h"
#include "player/camera/transparent_object.h"

namespace game {

class TransparentFigure final : public TransparentObject {
 public:
  void SetTransparent() override { goal_ = alpha; }
  void SetNormal() override { goal_ = 1; }

  void OnChecked() override;
  void OnCreated() override;
  void OnUpdate() override;

 private:
  float alpha = 0.35f, seconds = 0.2f;  // what is left of it, and how long it takes
  float breadth = 1.3f;                 // of its body's collider
  DESCRIBE_MORE(TransparentFigure, TransparentObject, alpha, seconds, breadth)

  FigureLook look_;
  float shown_ = 1, goal_ = 1;
};

}  // namespace game
