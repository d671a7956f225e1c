// Thinks of nothing but getting away.
#pragma once
#include "enemies/mind/enemy_ai.h"
#include "enemies/mind/enemy_states.h"

namespace game {

class CowardEnemy;

// Swaps the states of the base mind and keeps its scheduling and culling.
class CowardEnemyAI final : public EnemyAI {
 public:
  void HandlePlayerDetected(Ref<SceneObject> player) override;
  void HandlePlayerLost() override;
  // Keeps TryForceReturnToSpawn from asking for Return, a state that is not registered here.
  bool IsOutsideActiveArea() const override { return false; }
  CowardEnemy& Coward() const;

 protected:
  void RegisterStates(EnemyStateMachine& machine) override;
};

class CowardEnemyFleeState : public EnemyMindState {
 public:
  explicit CowardEnemyFleeState(CowardEnemyAI& mind) : EnemyMindState(mind), coward_(mind) {}
  EnemyState StateType() const override { return EnemyState::Flee; }
  void Enter() override;
  void Tick() override;
  void Exit() override;

 private:
  bool IsPlayerNear() const;
  bool ChooseDestination();

  // The same mind the base class is given, kept under its own type for Coward().
  CowardEnemyAI& coward_;
  Vector3 destination_;
  // destination_ means something once hasDestination_ is set. Enter clears both flags, so a new
  // flight starts without the old point.
  bool hasDestination_ = false, hasEscaped_ = false;
  // On the clock of Time::Now(); heeded while it has not escaped.
  double refreshTime_ = 0;
};

class CowardEnemyDisappearState : public EnemyMindState {
 public:
  explicit CowardEnemyDisappearState(CowardEnemyAI& mind) : EnemyMindState(mind), coward_(mind) {}
  EnemyState StateType() const override { return EnemyState::Disappear; }
  void Enter() override;
  void Tick() override;

 private:
  CowardEnemyAI& coward_;
  float untilGone_ = 0;  // should its clip not tell
};

}  // namespace game
