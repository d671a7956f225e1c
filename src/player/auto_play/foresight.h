// Where somebody who moves will be: he goes on as he has for the last moments, on a bend when he runs in circles.
#pragma once
#include "core/prelude.h"
#include "engine/base/math.h"

namespace game {

class Foresight {
 public:
  void Watch(Vector3 place);  // where he is, once a frame
  Vector3 Velocity() const { return velocity_; }
  Vector3 In(float seconds) const;  // from now on

 private:
  Vector3 place_, velocity_;  // units a second
  float turn_ = 0;            // degrees a second, to the right
};

}  // namespace game
