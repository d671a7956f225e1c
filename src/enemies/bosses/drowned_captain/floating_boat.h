// Lets something float: it rises and falls, rolls, pitches and sways around the place where it lay at first.
#pragma once
#include "core/prelude.h"
#include "engine/base/component.h"
#include "engine/base/ease.h"

namespace game {

class FloatingBoat : public Component {
 public:
  void AssignShipTransform(Ref<SceneObject> ship);  // that floats, around where it is now
  void CaptureBase();

  void OnStarted() override;
  void OnLateUpdate() override;

 protected:
  struct Place {
    Vector3 position;
    Quaternion rotation;
  };
  virtual Place FloatingPlace() const;

  Ref<SceneObject> boatTransform;  // none: its own object
  // ---- seconds of each swing to one side, how far it goes in all, when it begins, and how it goes ----
  float bobCycleDuration = 4, rollCycleDuration = 5, pitchCycleDuration = 6, swayCycleDuration = 7;
  float bobHeight = 0.5f, rollAngle = 3, pitchAngle = 2, swayDistance = 0.3f;
  float bobPhaseOffset = 0, rollPhaseOffset = 1, pitchPhaseOffset = 2, swayPhaseOffset = 0.5f;
  Curve bobCurve = Curve::EaseInOut(0, 0, 1, 1), rollCurve = bobCurve, pitchCurve = bobCurve, swayCurve = bobCurve;
  DESCRIBE(FloatingBoat, boatTransform, bobCycleDuration, rollCycleDuration, pitchCycleDuration, swayCycleDuration,
           bobHeight, rollAngle, pitchAngle, swayDistance, bobPhaseOffset, rollPhaseOffset, pitchPhaseOffset,
           swayPhaseOffset, bobCurve, rollCurve, pitchCurve, swayCurve)

  Place base_;

 private:
  bool isCaptured_ = false;
};

}  // namespace game
