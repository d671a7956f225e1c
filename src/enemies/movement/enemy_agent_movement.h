// Legs for bodies whose clips stay on the spot: the agent carries them, and they gather speed and turn softly. Nothing
// in the game uses it yet.
#pragma once
#include "enemies/movement/enemy_movement.h"

namespace game {

class EnemyAgentMovement final : public EnemyMovement {
 public:
  void OnCreated() override;

 protected:
  void Pace(float seconds) override;
  void Turn(float seconds) override;
  void MoveBody(Vector3 thrown) override;

 private:
  void CrossLink();

  float rotationDirectionResponsiveness = 12;
  float animatorVelocityChangesRate = 0.02f;  // a frame
  bool smoothAnimationGateSpeedChanges = true;
  float animationGateSpeedAcceleration = 12, animationGateSpeedDeceleration = 16;  // units a second, each second
  bool manualOffMeshLinkTraversal = false;  // it flies over gaps at its own speed
  DESCRIBE_MORE(EnemyAgentMovement, EnemyMovement, rotationDirectionResponsiveness, animatorVelocityChangesRate,
                smoothAnimationGateSpeedChanges, animationGateSpeedAcceleration, animationGateSpeedDeceleration,
                manualOffMeshLinkTraversal)

  Vector3 facing_;
};

}  // namespace game
