// Time going by in a clip: it stops at each event once, and at the end.
#pragma once
#include <cstddef>
#include <cstdint>

#include "engine/base/scene_object.h"
#include "engine/motion/animation_clip.h"

namespace engine {

class Playhead {
 public:
  double At() const { return at_; }  // share of the pass, 0 to 1
  void Restart() { JumpTo(0); }
  void JumpTo(double at);  // without the events between

  enum class Stop {
    Time,   // all the time was used up
    Event,  // at LastEvent
    Wait,   // the next event has to wait for a physics step; the time left is for the next frame
    End     // of the pass
  };
  // Which events wait for a physics step.
  enum class Pace {
    Free,          // none
    EventByEvent,  // those of different moments wait for one between them: what one opens is felt before the next
    StepByStep     // each waits for one at its own moment: all that was moved up to there is felt
  };
  // Goes on to the next stop and takes the time for it from `seconds`.
  Stop Advance(double& seconds, double passSeconds, const AnimationClip& clip, Pace pace);
  bool IsBetweenEvents() const { return clip_ && next_ > 0 && next_ < clip_->Events().size(); }
  const ClipEvent& LastEvent() const { return clip_->Events()[next_ - 1]; }

 private:
  void Follow(const AnimationClip& clip);

  double at_ = 0;
  const AnimationClip* clip_ = nullptr;
  size_t next_ = 0;                                    // event of the clip
  int64_t stepOfLastEvent_ = -1, stepOfArrival_ = -1;  // at the next event
  bool sameMoment_ = false;                            // no time has gone by since the last event
};

// Calls the event's operation on the components of `owner`. An operation that fails is logged.
void CallEvent(SceneObject& owner, const AnimationClip& clip, const ClipEvent& event);

}  // namespace engine
