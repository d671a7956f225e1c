// Comes for the player from wherever it is, and never goes home. Game modes send such enemies: "raiders/slime" is a slime
// with this mind. It needs no eyes.
#pragma once
#include "enemies/mind/enemy_ai.h"

namespace game {

class EnemyAIEventMode final : public EnemyAI {
 public:
  void HandlePlayerDetected(Ref<SceneObject>) override {}
  void HandlePlayerLost() override {}
  bool CanChaseTarget(const Ref<SceneObject>& target) const override { return target != nullptr; }
  bool CanAttackAtThisRange() const override;  // also without seeing it
  bool IsChasingDuringAttack() const override { return false; }
  bool IsOutsideActiveArea() const override { return false; }

  void OnChecked() override;
  void OnCreated() override;

 protected:
  void RegisterStates(EnemyStateMachine& machine) override;
  void Think() override;
};

}  // namespace game
