// What stands over an enemy's head comes down to where it can be seen, when the head is at the upper edge of the picture,
// and grows no larger when the enemy comes between camera and hero.
#pragma once
#include "core/prelude.h"
#include "engine/base/component.h"

namespace game {

class OverheadSigns final : public Component {
 public:
  static constexpr int CreationOrder = 110;  // when the camera has moved

  void OnCreated() override { home_ = Owner().LocalPosition(); }
  void OnLateUpdate() override;

 private:
  float height = 2.1f;      // of all that stands there
  float lowest = 1.6f;      // over the enemy's feet, however far away it is
  float upperEdge = 0.94f;  // part of the picture; above it are counters
  float nearest = 11;       // to the camera: nearer signs stay as large as there
  DESCRIBE(OverheadSigns, height, lowest, upperEdge, nearest)

  Vector3 home_;
};

}  // namespace game
