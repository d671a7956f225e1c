// The claws, jaws and weapons of enemies. They grow with the attack that uses them, and can warn of where they will strike.
#pragma once
#include <optional>

#include "combat/hits/hitbox.h"

namespace game {

class EnemyAttackIndicatorObject;

class EnemyHitbox : public Hitbox {
 public:
  using Hitbox::Deactivate;
  void Deactivate(const Callback& onHit);  // closes it, but keeps the callback of another

  void SetScale(float scale) { Owner().SetLocalScale(GetTargetScale(scale)); }
  void SetScale(Vector3 scale);
  Vector3 GetTargetScale(float scale);  // locked axes stay as they were created; 0 and less stand for 1

  void Warn(float seconds);               // on the ground, until then
  void Warn(float seconds, float runUp);  // of one that storms so far forward while it strikes
  void StopWarning();

  void OnCreated() override;

 private:
  Vector3 BaseScale();

  bool lockScaleX = false, lockScaleY = false, lockScaleZ = false;
  Ref<EnemyAttackIndicatorObject> warning;  // below it; takes its shape
  float runUp = 0;                          // how far its owner storms forward while it strikes
  DESCRIBE(EnemyHitbox, hitboxCollider, startDisabled, lockScaleX, lockScaleY, lockScaleZ, warning, runUp)

  std::optional<Vector3> baseLocalScale_;
};

// Lets a collider below a hitbox touch for it. Nothing in the game uses it yet.
class EnemyHitboxTriggerRelay : public Component {
 public:
  void OnCreated() override;
  void OnContactEntered(Ref<Collider> other) override;

 private:
  Ref<EnemyHitbox> owner;  // none: that of its parents
  DESCRIBE(EnemyHitboxTriggerRelay, owner)
};

}  // namespace game
