// The wheels of a pet that has some: they roll as far as it goes, and steer where it goes.
#pragma once
#include <vector>

#include "core/prelude.h"
#include "engine/base/component.h"

namespace game {

class PetMovement;

class PetWheelsControl : public Component {
 public:
  enum class Axis { X = 0, Y = 1, Z = 2 };
  DESCRIBE_ENUM(Axis, X, Y, Z)

  struct Wheel {
    Ref<SceneObject> wheelTransform;
    bool rollable = true;
    Axis rollAxis = Axis::X;
    bool isSteerable = false;
    Axis steerAxis = Axis::Y;
    float steerSpeed = 8;  // how eagerly it turns, per second
    DESCRIBE(Wheel, wheelTransform, rollable, rollAxis, isSteerable, steerAxis, steerSpeed)

    Quaternion initialLocalRotation;
    float currentSteerAngle = 0;
  };

  void OnCreated() override;
  void OnUpdate() override;

 private:
  void FollowVelocity(float seconds);
  float SteerTarget() const;
  void Turn(Wheel& wheel, float steerTarget, float seconds) const;

  std::vector<Wheel> wheels;
  float wheelCircumference = 1.88f;
  float maxSteerAngle = 35;
  float returnToCenterSpeed = 5;
  float velocitySmoothing = 0.5f;  // 0: none; 1: it never changes
  DESCRIBE(PetWheelsControl, wheels, wheelCircumference, maxSteerAngle, returnToCenterSpeed, velocitySmoothing)

  Ref<PetMovement> movement_;
  Vector3 lastPosition_, smoothedVelocity_;
  float rollAngle_ = 0;
};

}  // namespace game
