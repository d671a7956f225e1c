// How long somebody has been on the way to a target, and whom it has given up. Internal to auto play.
#pragma once
#include <limits>

#include "core/prelude.h"
#include "engine/base/reference.h"
#include "engine/base/time.h"

namespace game {

class Pursuit {
 public:
  // Once a frame. The clock begins anew with another target, and stands still in a fight.
  bool TakesTooLong(const Ref<SceneObject>& target, bool isInFight, float mostSeconds) {
    if (target != target_ || isInFight) target_ = target, since_ = Time::Now();
    return Time::Now() - since_ > mostSeconds;
  }
  void Interrupt() { target_ = nullptr; }
  void GiveUp(float seconds) {  // it is left alone for a while
    excluded_ = std::exchange(target_, nullptr);
    excludedUntil_ = Time::Now() + seconds;
  }
  bool HasGivenUp(const Ref<SceneObject>& target) const { return target == excluded_ && Time::Now() < excludedUntil_; }

 private:
  Ref<SceneObject> target_, excluded_;
  double since_ = 0, excludedUntil_ = 0;
};

}  // namespace game
