// Plays one clip on the parts below its object: a shovel, a spinning coin, a lid.
#pragma once
#include "engine/base/component.h"
#include "engine/motion/animation_clip.h"
#include "engine/motion/figure.h"
#include "engine/motion/playhead.h"

namespace engine {

class ClipPlayer : public Component {
 public:
  Ref<AnimationClip> clip;
  float speed = 1;
  bool playOnEnable = true;

  void Play();  // from the start; a clip that doesn't loop stays at its end
  void Stop();  // and back to rest
  bool IsPlaying() const { return playing_; }
  float Length() const { return clip ? clip->Length() : 0; }

  DESCRIBE(ClipPlayer, clip, speed, playOnEnable)
  CALLABLE(ClipPlayer, Play, Stop)

  void OnEnabled() override;

 private:
  friend struct ClipPlayerStage;
  void GoOn(double seconds);
  void Show();

  bool playing_ = false;
  Ref<AnimationClip> shown_;  // whose parts the figure has
  Playhead playhead_;
  double owed_ = 0;
  Figure figure_;
};

}  // namespace engine
