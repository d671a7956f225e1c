/*
 * Adds a turn about the object's own axes each frame, and normalizes it against rounding drift.
 */
#include "engine/motion/spinning.h"

#include "engine/base/register.h"
#include "engine/base/time.h"

COMPONENT(engine::Spinning)

namespace engine {

void Spinning::OnUpdate() {
  Owner().SetLocalRotation((Owner().LocalRotation() * Quaternion::Euler(speed * Time::Delta())).Normalized());
}

}  // namespace engine
