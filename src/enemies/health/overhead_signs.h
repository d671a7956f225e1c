// What stands over an enemy's head comes down to where it can be seen, when the head is at the upper edge of the picture.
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
  DESCRIBE(OverheadSigns, height, lowest, upperEdge)

  Vector3 home_;
};

}  // namespace game
