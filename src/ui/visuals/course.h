// Something that takes a while. Its owner steps it; beginning and ending one costs nothing, so every hit may.
//
//   if (flash_.Step(Time::Delta())) bar->SetColor(Lerp(white, color, flash_.Part()));
#pragma once
#include <algorithm>

namespace game {

class Course {
 public:
  void Begin(float seconds, float delay = 0) { seconds_ = seconds, passed_ = -delay, isRunning_ = true; }
  void Stop() { isRunning_ = false; }
  bool IsRunning() const { return isRunning_; }

  // True when there is something new to show; the last time at its end.
  bool Step(float deltaTime) {
    if (!isRunning_) return false;
    passed_ += deltaTime;
    isRunning_ = passed_ < seconds_;
    return passed_ >= 0;
  }
  float Part() const { return passed_ < seconds_ ? std::max(passed_, 0.0f) / seconds_ : 1; }

 private:
  float seconds_ = 0, passed_ = 0;
  bool isRunning_ = false;
};

}  // namespace game
