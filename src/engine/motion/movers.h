// The simplest ways of moving, for scenery and helpers that need no animator. Nothing in the game uses Follower
// and EndsAfter yet.
#pragma once
#include "engine/base/component.h"

namespace engine {

class Follower final : public Component {
 public:
  void OnLateUpdate() override;

  Ref<SceneObject> target;
  float speed = 4;     // units a second
  float distance = 1;  // where it stops
  DESCRIBE(Follower, target, speed, distance)
};

class EndsAfter final : public Component {
 public:
  void OnStarted() override;

  float seconds = 1;
  DESCRIBE(EndsAfter, seconds)
};

}  // namespace engine
