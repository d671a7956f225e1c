// Moves and scales its object along two curves, again and again. Switched off, it stands as before.
#pragma once
#include "core/prelude.h"
#include "engine/base/component.h"
#include "engine/base/ease.h"

namespace game {

enum class WrapType { Once = 0, Loop = 1, PingPong = 2 };
DESCRIBE_ENUM(WrapType, Once, Loop, PingPong)

class SmoothTransformWithLoop : public Component {
 public:
  void SetCurveLoopMode();
  void OnCreated() override { SetCurveLoopMode(); }
  void OnEnabled() override;
  void OnUpdate() override;
  void OnDisabled() override { Show(0, 0); }

 private:
  void Show(float movement, float scale);
  Vector3 targetPositionOffset{0, 5, 0};
  Vector3 targetScale{1.5f, 1.5f, 1.5f};
  float duration = 1;
  WrapType loopType = WrapType::Loop;
  Curve movementCurve = Curve::EaseInOut(0, 0, 1, 1), scaleCurve = Curve::EaseInOut(0, 0, 1, 1);
  DESCRIBE(SmoothTransformWithLoop, targetPositionOffset, targetScale, duration, loopType, movementCurve, scaleCurve)
  Vector3 homePosition_, homeScale_;
  double elapsedTime_ = 0;  // hours, when nobody follows a tutorial's arrow
};

}  // namespace game
