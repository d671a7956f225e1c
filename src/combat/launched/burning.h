// A place that burns: for a while, and again and again, something happens to all that is inside it.
//
//   if (fire_.IsOver(lifetime)) return Stop();
//   if (fire_.IsDue(interval)) fire_.ForEachInside([&](const Ref<Collider>& touched) { Hurt(touched); });
#pragma once
#include <utility>
#include <vector>

#include "combat/launched/beat.h"
#include "core/prelude.h"
#include "engine/space/collider.h"

namespace game {

class Burning {
 public:
  bool Begin(float interval) {  // false when it burns already
    if (std::exchange(isOn_, true)) return false;
    began_ = Time::Now();
    beat_.Start(interval);
    return true;
  }
  bool End() {  // false when it doesn't burn
    inside_.clear();
    return std::exchange(isOn_, false);
  }
  // One that burns goes on as if it had done so for that long.
  void GoOnFrom(float elapsed, float interval) {
    began_ = Time::Now() - elapsed;
    beat_.Start(interval);
  }
  bool IsOver(float lifetime) const { return isOn_ && lifetime > 0 && Time::Now() >= began_ + lifetime; }
  bool IsDue(float interval) { return isOn_ && beat_.IsDue(interval); }

  void Enter(const Ref<Collider>& collider) { inside_.push_back(collider); }
  void Leave(const Ref<Collider>& collider) { std::erase(inside_, collider); }
  template <class Act>
  void ForEachInside(Act act) {
    std::erase_if(inside_, [](const Ref<Collider>& collider) { return !collider || !collider->IsRunning(); });
    for (size_t i = 0; i < inside_.size(); ++i) act(Ref<Collider>(inside_[i]));  // it may end it all
  }

  // Makes the shape of `hitbox` as large as told; `whole` is scaled where that has none.
  static void SetSize(SceneObject& hitbox, SceneObject& whole, Vector3 size);

 private:
  bool isOn_ = false;
  double began_ = 0;
  Beat beat_;
  std::vector<Ref<Collider>> inside_;
};

}  // namespace game
