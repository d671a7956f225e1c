// Walks from place to place, around where it entered or along fixed points, and waits a while at each. Places to which
// no way leads are left out.
#pragma once
#include <optional>
#include <vector>

#include "enemies/mind/enemy_states.h"

namespace game {

class EnemyPatrolState : public EnemyMindState {
 public:
  using EnemyMindState::EnemyMindState;
  EnemyState StateType() const override { return EnemyState::Patrol; }
  void Enter() override;
  void Tick() override;

 private:
  void ChoosePoints();
  std::optional<Vector3> FindRandomPoint();
  bool GoToNextPoint();

  std::vector<Vector3> points_;
  size_t next_ = 0;  // in the list
  Vector3 point_;    // to which it walks
  bool hasPoint_ = false;
  float waitTime_ = 0;
};

}  // namespace game
