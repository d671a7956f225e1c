// Keeps things gently moving: crystals that float, sails that turn.
//   "IdlePositioning": {"amplitude": 0.1, "frequency": 0.3}
//   "IdleRotation": {"rotationAxis": [0, 1, 0], "rotationSpeed": 40}
#pragma once
#include "engine/base/component.h"

namespace engine {

enum class MotionAxis { Up = 0, Down = 1, Left = 2, Right = 3, Custom = 4 };
DESCRIBE_ENUM(MotionAxis, Up, Down, Left, Right, Custom)

enum class MotionSpace { Self, World };
DESCRIBE_ENUM(MotionSpace, Self, World)

// Draws a new value between two every few seconds.
class Variation {
 public:
  void GoOn(float& value, float least, float most, float interval);

 private:
  float time_ = 0;
};

// Swings about the place in the world where its object was created.
class IdlePositioning final : public Component {
 public:
  void OnCreated() override { rest_ = Position(); }
  void OnUpdate() override;
  void OnDisabled() override { Owner().SetPosition(rest_); }

 private:
  MotionAxis motionAxis = MotionAxis::Up;
  Vector3 customAxis{0, 1, 0};
  MotionSpace motionSpace = MotionSpace::Self;
  float amplitude = 0.5f;  // units
  float frequency = 1;     // rounds a second
  float phaseOffset = 0;   // degrees: at 90 it begins at its highest
  bool useSpeedVariation = false;
  float minFrequency = 0.5f, maxFrequency = 2, variationInterval = 3;
  DESCRIBE(IdlePositioning, motionAxis, customAxis, motionSpace, amplitude, frequency, phaseOffset, useSpeedVariation,
           minFrequency, maxFrequency, variationInterval)

  Vector3 rest_;
  double elapsed_ = 0;  // days, where a hero is left to play alone
  Variation variation_;
};

class IdleRotation final : public Component {
 public:
  void SetSpeed(float speed) { currentSpeed_ = rotationSpeed = speed; }  // degrees a second; a variation draws anew

  void OnStarted() override { currentSpeed_ = rotationSpeed; }
  void OnUpdate() override;

 private:
  Vector3 rotationAxis{0, 0, 1};
  float rotationSpeed = 60;
  MotionSpace rotationSpace = MotionSpace::Self;
  bool useSpeedVariation = false;
  float minSpeed = 40, maxSpeed = 80, variationInterval = 3;
  DESCRIBE(IdleRotation, rotationAxis, rotationSpeed, rotationSpace, useSpeedVariation, minSpeed, maxSpeed,
           variationInterval)
  CALLABLE(IdleRotation, SetSpeed)

  float currentSpeed_ = 0;
  Variation variation_;
};

}  // namespace engine
