// Darkness around its rectangle, as far as one can see.
#pragma once
#include "engine/screen/graphic.h"

namespace game {

using namespace engine;

class Spotlight final : public Graphic {
 private:
  void BuildMesh(ScreenMesh& mesh) override;

  float cornerRadius = 30;
  DESCRIBE_MORE(Spotlight, Graphic, cornerRadius)
};

}  // namespace game
