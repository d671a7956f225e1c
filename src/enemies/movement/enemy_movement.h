// Moves an enemy: what others do to it.
#pragma once
#include "core/prelude.h"
#include "engine/base/component.h"

namespace game {

class EnemyMovement : public Component {
 public:
  // Pushes it away from a place; it does not move by itself for that many seconds. False when it stands firm. `forced`
  // also moves those that can't be pushed.
  virtual bool TryPush(Vector3 sourcePosition, float pushForce, float movementLockDuration, bool forced) = 0;
  virtual bool TryPullTowards(Vector3 targetCenter, float pullDistance) = 0;
};

}  // namespace game
