/*
 * Advances a share of a clip's pass from stop to stop, using up the caller's seconds, and calls an
 * event's operation by listener or by name. The caller repeats Advance while time is left, and it
 * returns at each event so that the caller can act on it.
 */
#include "engine/motion/playhead.h"

#include <algorithm>

#include "engine/base/call_by_name.h"
#include "engine/base/log.h"
#include "engine/base/loop.h"
#include "engine/motion/clip_listener.h"

namespace engine {
namespace {

int64_t physicsSteps = 0;
const Loop::Joined counting(Stage::Physics, 0, [] { ++physicsSteps; });

}  // namespace

void Playhead::JumpTo(double at) {
  at_ = at;
  // Forgetting the clip makes the next Advance look up the coming event anew.
  clip_ = nullptr;
}

// Clips that are blended share one pass; the events are those of the clip that is seen most.
void Playhead::Follow(const AnimationClip& clip) {
  if (clip_ == &clip) return;
  // Only a pass that starts at 0 takes in events at time 0; elsewhere those at the present time
  // count as past.
  const bool begins = !clip_ && at_ == 0;
  clip_ = &clip;
  const auto events = clip.Events();
  const auto ahead =
      std::ranges::find_if(events, [&](const ClipEvent& event) { return begins || event.time > at_ * clip.Length(); });
  next_ = static_cast<size_t>(ahead - events.begin());
}

Playhead::Stop Playhead::Advance(double& seconds, double passSeconds, const AnimationClip& clip, Pace pace) {
  Follow(clip);
  const bool hasEvent = next_ < clip.Events().size();
  const double goal = hasEvent ? clip.Events()[next_].time / clip.Length() : 1;
  const double needed = std::max(0.0, (goal - at_) * passSeconds);
  // Noted as long as there is way to go, so on arrival it holds the physics step in which the
  // event was reached.
  if (needed > 0) sameMoment_ = false, stepOfArrival_ = physicsSteps;
  // With 0.6 seconds needed and 0.5 given, it stops short; with 0.8 given, it arrives and leaves
  // 0.2.
  if (needed > seconds) {
    at_ += seconds / passSeconds;
    seconds = 0;
    return Stop::Time;
  }
  seconds -= needed;
  at_ = goal;
  if (!hasEvent) return Stop::End;
  const bool hasToWait = (pace != Pace::Free && stepOfLastEvent_ == physicsSteps) ||
                         (pace == Pace::StepByStep && stepOfArrival_ == physicsSteps);
  // Events at one moment go together: once the first was let through, the others don't wait.
  if (hasToWait && !sameMoment_) return Stop::Wait;
  ++next_;
  sameMoment_ = true;
  stepOfLastEvent_ = physicsSteps;
  return Stop::Event;
}

void CallEvent(SceneObject& owner, const AnimationClip& clip, const ClipEvent& event) {
  try {
    const auto listener = owner.Get<ClipListener>();
    if (listener && listener->Hears(event.call))
      listener->OnClipEvent(event.call);
    else
      CallByName(owner, event.call);
  } catch (...) {
    Log::Exception(Format("[{0}] event {1} of clip {2} failed", owner.Name(), event.call, clip.Name()), &owner);
  }
}

}  // namespace engine
