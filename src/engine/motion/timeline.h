// A scene that plays by itself: clips on several actors, and signals that call operations, along one line of time.
//
//   "Timeline": {
//     "clips": [{"actor": "#Guard", "clip": "biped/walk", "start": 0.5, "length": 3}],
//     "signals": [{"time": 2, "call": [{"target": "#Gate", "call": "Animator.Play", "with": "Open"}]}]
//   }
#pragma once
#include <algorithm>
#include <vector>

#include "engine/base/component.h"
#include "engine/base/wired_event.h"
#include "engine/motion/animation_clip.h"
#include "engine/motion/figure.h"

namespace engine {

struct TimelineClip {
  Ref<SceneObject> actor;  // what the clip moves, its animator leaves to it meanwhile
  Ref<AnimationClip> clip;
  float start = 0;
  float length = 0;  // 0: one pass. A clip that loops fills a longer time, another one stays at its end.
  DESCRIBE(TimelineClip, actor, clip, start, length)
};
struct TimelineSignal {
  float time = 0;
  WiredEvent<> call;
  DESCRIBE(TimelineSignal, time, call)
};

class Timeline : public Component {
 public:
  void Play();  // from the present time
  void Stop();  // and back to the start; also by itself at the end
  bool IsPlaying() const { return playing_; }

  double Time() const { return time_; }
  // Signals on the way forward are called all the same, so that a scene that is skipped leaves everything as it should.
  void SetTime(double seconds);
  double Duration() const;
  double Speed() const { return speed_; }
  void SetSpeed(double speed) { speed_ = std::max(speed, 0.0); }

  Event<Ref<Timeline>> Started, Stopped;

  float duration = 0;  // 0: as long as its clips and signals
  std::vector<TimelineClip> clips;
  std::vector<TimelineSignal> signals;
  DESCRIBE(Timeline, duration, clips, signals)
  CALLABLE(Timeline, Play, Stop)

  void OnDisabled() override { Stop(); }

 private:
  friend struct TimelineStage;
  void GoOn(double seconds);
  void CallSignals(double until);
  void Show();

  bool playing_ = false;
  double time_ = 0, speed_ = 1, shownTime_ = -1;
  size_t nextSignal_ = 0;
  std::vector<Figure> figures_;  // by clip
};

}  // namespace engine
