// Turns its object all the time: thrown blades, wheels, charms.
//   "Spinning": {"speed": [0, 720, 0]}
#pragma once
#include "engine/base/component.h"

namespace engine {

class Spinning final : public Component {
 public:
  void OnUpdate() override;

 private:
  Vector3 speed{0, 360, 0};  // degrees a second about its own axes
  DESCRIBE(Spinning, speed)
};

}  // namespace engine
