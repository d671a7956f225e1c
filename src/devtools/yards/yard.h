// A yard to try space and motion in, with a pack that hunts whoever walks there:
//   ./play --content tests/content --scene Yard
#pragma once
#include "combat/hits/damageable.h"
#include "engine/base/component.h"

namespace engine {
class Animator;
class BoxCollider;
class NavAgent;
}  // namespace engine

namespace game {

// Runs after its prey and snaps at it. Its animation says when.
class PackHunter final : public Component, public IDamageSource {
 public:
  Ref<SceneObject> Transform() override { return Owner(); }
  void OnStarted() override;
  void OnUpdate() override;

  void OnAttackStartEvent() {}
  void OnAttackHitEvent();  // the jaws are dangerous for one physics step
  void OnStopCheckHitBoxEvent() {}
  void OnAttackEndEvent() { isSnapping_ = false; }
  void OnDisappearEvent() {}

 private:
  void CloseJaws();

  Ref<SceneObject> prey;
  Ref<BoxCollider> jaws;
  float reach = 1.7f;
  DESCRIBE(PackHunter, prey, jaws, reach)
  CALLABLE(PackHunter, OnAttackStartEvent, OnAttackHitEvent, OnStopCheckHitBoxEvent, OnAttackEndEvent, OnDisappearEvent)

  Ref<NavAgent> agent_;
  Ref<Animator> animator_;
  bool isSnapping_ = false;
};

// Hurts what its trigger meets.
class Bite final : public Component {
 public:
  void OnContactEntered(Ref<Collider> other) override;
  int Count() const { return count_; }

 private:
  float damage = 15;
  DESCRIBE(Bite, damage)
  int count_ = 0;
};

// Goes up and down for ever.
class SlidingGate final : public Component {
 public:
  void OnCreated() override;
  void OnUpdate() override;

 private:
  float height = 3, seconds = 4;  // there, and half a round
  DESCRIBE(SlidingGate, height, seconds)
  Vector3 closed_;
};

}  // namespace game
