/*
 * Holds one strike's facing between Begin and End and hands it to the movement controller through
 * Apply. A lock keeps a direction, renewed while a target is followed; without a lock the look
 * goes to the target given with each call.
 */
#include "player/weapons/combo/attack_facing.h"

#include <algorithm>

#include "player/movement/player_character_pure_movement_controller.h"
#include "player/movement/steering.h"

namespace game {

// Zero when the target is gone, or right above.
static Vector3 WayTo(const SceneObject& body, const Ref<SceneObject>& target) {
  return target ? Steering::Facing(target->Position() - body.Position()) : Vector3{};
}

void AttackFacing::Begin(AttackRotationMode mode, const SceneObject& body, const Ref<SceneObject>& target,
                         float attackSpeed) {
  constexpr float Haste = 2.5f;
  mode_ = mode;
  // Speed 2 gives 5, and speed 0.5 still gives 2.5.
  haste_ = Haste * std::max(attackSpeed, 1.0f);
  followed_ = mode == AttackRotationMode::LockTargetRotation ? target : nullptr;
  direction_ = mode == AttackRotationMode::NoLock ? Vector3{} : WayTo(body, target);
  // A lock needs some direction, so with no target to look at it takes the body's own.
  if (mode != AttackRotationMode::NoLock && direction_ == Vector3{}) direction_ = Steering::Facing(body.Forward());
}

void AttackFacing::Apply(const SceneObject& body, const Ref<SceneObject>& target, const Movement& movement) {
  if (!movement) return;
  if (mode_ == AttackRotationMode::NoLock) {
    movement->UnlockFacingDirection();
    if (!target) return movement->ResetFacingOverride();
    return movement->ApplyFacingOverrideDirection(target->Position() - body.Position());
  }
  // A followed target that is gone leaves the last direction in force.
  if (const Vector3 way = WayTo(body, followed_); way != Vector3{}) direction_ = way;
  movement->LockFacingDirection(direction_, haste_);
}

void AttackFacing::Retarget(const SceneObject& body, const Ref<SceneObject>& target, const Movement& movement) {
  if (!target || !followed_) return;
  followed_ = target;
  Apply(body, target, movement);
}

// The state is cleared even without a movement controller.
void AttackFacing::End(const Movement& movement) {
  *this = {};
  if (!movement) return;
  movement->UnlockFacingDirection();
  movement->ResetFacingOverride();
}

}  // namespace game
