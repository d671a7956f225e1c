// What is seen of a hit on an enemy.
#pragma once
#include "core/prelude.h"
#include "engine/base/component.h"

namespace game {

class EnemyEffectsHandler : public Component {
 public:
  virtual void PlayHitEffect(Vector3 position, Vector3 hitDirection) = 0;
};

}  // namespace game
