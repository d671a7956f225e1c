// A large enemy between camera and hero can be seen through around him, and only there: it stays a figure whose poses are
// read, and nobody loses himself behind it.
#pragma once
#include "core/prelude.h"
#include "engine/base/component.h"
#include "engine/picture/figure_look.h"

namespace engine {
class CapsuleCollider;
}

namespace game {

class TransparentFigure final : public Component {
 public:
  void OnCreated() override;
  void OnEnabled() override;
  void OnUpdate() override;

 private:
  float HidesHero() const;

  float alpha = 0.2f, seconds = 0.2f;  // what is left there, and how long it takes
  DESCRIBE(TransparentFigure, alpha, seconds)

  Ref<CapsuleCollider> body_;
  FigureLook look_;
  float clear_ = 0;
};

}  // namespace game
