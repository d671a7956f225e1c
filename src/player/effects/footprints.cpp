/*
 * Emits a print whenever the object has moved farther than delta from the last one, taking the
 * entries of stepOffsets in turn.
 */
#include "player/effects/footprints.h"

#include "engine/base/register.h"
#include "engine/picture/particle_effect.h"

COMPONENT(game::PlayerFootstepTest)

namespace game {

void PlayerFootstepTest::OnUpdate() {
  const Vector3 here = Position();
  if (!system || stepOffsets.empty() || (here - lastStepPosition_).SquaredLength() <= delta * delta) return;
  lastStepPosition_ = here;
  const Vector3 offset = stepOffsets[stepIndex_++ % stepOffsets.size()] + Vector3::Forward() * forwardOffset;
  // Turning the offset with the object keeps left on its left, whichever way it faces.
  system->EmitAt(here + Owner().Rotation() * offset, Owner().EulerAngles().y);
}

}  // namespace game
