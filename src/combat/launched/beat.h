// Something that happens again and again, at most once a frame.
//
//   if (beat_.IsDue(0.5f)) Strike();
#pragma once
#include <algorithm>

#include "engine/base/time.h"

namespace game {

class Beat {
 public:
  void Start(float delay = 0) { next_ = engine::Time::Now() + delay; }
  bool IsDue(float interval) {
    if (engine::Time::Now() < next_) return false;
    next_ = std::max(next_ + interval, engine::Time::Now());  // it keeps its rhythm
    return true;
  }

 private:
  double next_ = 0;
};

}  // namespace game
