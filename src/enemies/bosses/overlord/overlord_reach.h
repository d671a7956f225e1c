// Lets a piece of the Overlord come down far from where it hangs. Clips move what is below it, as if it were at home.
#pragma once
#include "core/prelude.h"
#include "engine/base/component.h"

namespace game {

class OverlordReach final : public Component {
 public:
  void ReachOut(Vector3 place, float seconds);  // it is above that place by then
  void Withdraw() { isOut_ = false; }

  void OnCreated() override;
  void OnUpdate() override;

 private:
  Vector3 hangs;  // where it hangs, below its parent
  DESCRIBE(OverlordReach, hangs)

  Vector3 home_, place_;
  float share_ = 0;  // of the way
  float speed_ = 1;  // shares a second
  bool isOut_ = false;
};

}  // namespace game
