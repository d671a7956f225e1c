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
  // Goes on to the next stop and takes the time for it from `seconds`. `paced`: events of different moments wait for a
  // physics step between them, so that a hitbox that one opens and the next closes meets what it touches.
  Stop Advance(double& seconds, double passSeconds, const AnimationClip& clip, bool paced);
  const ClipEvent& LastEvent() const { return clip_->Events()[next_ - 1]; }

 private:
  void Follow(const AnimationClip& clip);

  double at_ = 0;
  const AnimationClip* clip_ = nullptr;
  size_t next_ = 0;  // event of the clip
  int64_t stepOfLastEvent_ = -1;
  bool sameMoment_ = false;  // no time has gone by since the last event
};

// Calls the event's operation on the components of `owner`. An operation that fails is logged.
void CallEvent(SceneObject& owner, const AnimationClip& clip, const ClipEvent& event);

}  // namespace engine
