// The one finger: it taps, waits, and leads the hero by the joystick.
//
//   thumb.Touch(button);
//   while (!IsThere()) thumb.WalkTo(place);
#pragma once
#include <functional>
#include <optional>

#include "core/prelude.h"
#include "engine/space/navigation.h"
#include "tests/support/finger.h"

namespace game {

class Thumb {
 public:
  static constexpr double Glance = 0.4, Step = 0.2;  // between two touches; between two looks at the way

  explicit Thumb(std::function<void()> runFrame) : runFrame_(std::move(runFrame)) {}
  double Seconds() const { return seconds_; }  // that it has played
  void Wait(double seconds = Glance);
  void Touch(const Ref<SceneObject>& element);
  bool Swipe(const SceneObject& list);  // to what comes next on it; false when it can't be reached

  // ---- the joystick: each leads the hero for a step, and is false when it can't be reached ----
  bool Steer(Vector3 way);
  bool WalkTo(Vector3 place);
  bool IsSteering() const { return stick_.has_value(); }
  void PutDown() { stick_.reset(); }
  bool IsTrapped();  // for long the hero has walked and got nowhere; told once

 private:
  static constexpr double Annoying = 1;  // seconds, to be held
  bool GetDown();

  std::function<void()> runFrame_;
  double seconds_ = 0;
  std::optional<Finger> stick_;
  Vector2 stickAt_;
  double held_ = 0;  // for so long he steers, and stays where he is
  int turns_ = 0;
  NavPath way_;
};

}  // namespace game
