// Stands in the way, and thinks nothing of anybody.
#pragma once
#include "enemies/mind/enemy_ai.h"

namespace game {

class WallEnemyAI final : public EnemyAI {
 public:
  void HandlePlayerDetected(Ref<SceneObject>) override {}
  void HandlePlayerLost() override {}
  bool IsOutsideActiveArea() const override { return false; }

 protected:
  void RegisterStates(EnemyStateMachine& machine) override;
};

}  // namespace game
