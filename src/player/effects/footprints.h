// Leaves prints of its feet, left and right in turn.
#pragma once
#include <vector>

#include "core/prelude.h"
#include "engine/base/component.h"

namespace engine {
class ParticleEffect;
}

namespace game {

class PlayerFootstepTest : public Component {
 public:
  void OnStarted() override { lastStepPosition_ = Position(); }
  void OnUpdate() override;

 private:
  Ref<ParticleEffect> system;
  float delta = 1;  // from one print to the next
  std::vector<Vector3> stepOffsets{{-0.5f, 0, 0}, {0.5f, 0, 0}};
  float forwardOffset = 0;
  DESCRIBE(PlayerFootstepTest, system, delta, stepOffsets, forwardOffset)

  Vector3 lastStepPosition_;
  size_t stepIndex_ = 0;
};

}  // namespace game
