// A part of a figure that hangs from its parent and lags behind it: a cape, a braid, a ribbon, long ears. Danglers
// below danglers make long ones flutter. Clips leave such parts alone.
//
//   "Dangler": {"tip": [0, -0.5, 0], "widest": 70}
#pragma once
#include "engine/base/component.h"

namespace engine {

class Dangler final : public Component {
 public:
  void OnCreated() override;
  void OnEnabled() override;
  void OnAfterAnimation() override;

 private:
  Vector3 End(Quaternion rest) const;  // where the tip is at rest

  Vector3 tip{0, -0.4f, 0};  // its free end
  float stiffness = 90;      // how strongly it returns to how it rests
  float damping = 9;         // how soon it stops swinging
  float widest = 65;         // degrees from how it rests
  DESCRIBE(Dangler, tip, stiffness, damping, widest)

  Quaternion rest_;
  Vector3 end_, velocity_;
};

}  // namespace engine
