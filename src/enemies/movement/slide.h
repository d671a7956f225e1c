// A body that is thrown, or throws itself: how far it gets in each frame.
#pragma once
#include <algorithm>
#include <utility>

#include "engine/base/math.h"

namespace game {

class Slide {
 public:
  enum class Course { Steady, SlowingDown };

  void Start(engine::Vector3 way, float seconds, Course course) {
    way_ = way, seconds_ = seconds, course_ = course;
    passed_ = covered_ = 0;
  }
  void Stop() { *this = {}; }
  bool IsRunning() const { return covered_ < 1; }

  engine::Vector3 Advance(float seconds) {
    passed_ += seconds;
    const float left = seconds_ > 0 ? 1 - std::min(passed_ / seconds_, 1.0f) : 0;
    const float covered = 1 - (course_ == Course::Steady ? left : left * left * left);
    return way_ * (covered - std::exchange(covered_, covered));
  }

 private:
  engine::Vector3 way_;
  Course course_{};
  float seconds_ = 0, passed_ = 0, covered_ = 1;
};

}  // namespace game
