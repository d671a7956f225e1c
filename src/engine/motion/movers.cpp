/*
 * Follower closes in on its target after the frame's updates and stops at a set distance;
 * EndsAfter asks for its object's destruction as soon as it starts.
 */
#include "engine/motion/movers.h"

#include "engine/base/register.h"
#include "engine/base/time.h"

COMPONENT(engine::Follower)
COMPONENT(engine::EndsAfter)

namespace engine {

void Follower::OnLateUpdate() {
  if (!target) return;
  const Vector3 way = target->Position() - Position();
  const float ahead = way.Length() - distance;
  if (ahead <= 0) return;
  // The smaller of the two keeps a long frame from carrying it past the stopping distance.
  Owner().SetPosition(Position() + way.Normalized() * std::min(ahead, speed * Time::Delta()));
  Owner().SetForward(way.Flat());
}

void EndsAfter::OnStarted() { DestroyAfter(Ref<SceneObject>(Owner()), seconds); }

}  // namespace engine
