// The legs of a pet. On its own it finds its way over the navigation mesh; ridden, it goes where it is steered, and
// falls and jumps.
#pragma once
#include "core/prelude.h"
#include "engine/base/component.h"
#include "engine/content/layers.h"
#include "engine/space/navigation.h"

namespace engine {
class CharacterMover;
class NavAgent;
}  // namespace engine

namespace game {

class PetController;

class PetMovement : public Component {
 public:
  void MoveTo(Vector3 targetPosition, float speed);
  void Stop();
  void SetStopDistance(float distance);  // how much way may be left when it has arrived
  bool IsMoving = false, HasReachedDestination = false;
  float Pace() const;               // how fast it gets ahead, in units a second
  float RemainingDistance() const;  // infinite without a way
  bool IsOnNavMesh() const;
  bool HasValidPathTo(Vector3 target);
  bool TryGetRandomPointAroundPosition(Vector3 center, float radius, Vector3& result) const;

  // ---- when it is lost ----
  bool IsStuck() const { return isStuck_; }
  void SnapToPlayerPosition(Ref<SceneObject> playerTransform);  // right behind it
  void ResetStuckDetection();
  void ResetMovementState();  // it was put elsewhere

  // ---- ridden ----
  void SetMountedMode(bool isMounted);
  void DirectMove(Vector3 direction, float speed);  // in this frame
  void Jump();

  void OnCreated() override;
  void OnEnabled() override;
  void OnUpdate() override;
  void OnDisabled() override;

 private:
  Ref<NavAgent> agent;
  Ref<PetController> petController;
  float destinationRefreshInterval = 0.15f, destinationChangeThreshold = 0.25f;
  bool enableGroundAlignment = false;
  Ref<SceneObject> bodyTransform;  // what leans with the slope
  float groundAlignRayLength = 2;
  LayerMask groundAlignLayerMask = LayerMask::All();
  float groundAlignSpeed = 6;
  Ref<CharacterMover> characterController;  // none: made when it is first ridden
  float jumpForce = 8;
  DESCRIBE(PetMovement, agent, petController, destinationRefreshInterval, destinationChangeThreshold,
           enableGroundAlignment, bodyTransform, groundAlignRayLength, groundAlignLayerMask, groundAlignSpeed,
           characterController, jumpForce)

  void SynchronizeAgentAndTransform();
  float Berth(Vector3 way) const;
  void MakeRoom();
  void CheckStuck();
  void ApplyGroundAlignment();
  void TurnTowards(Vector3 direction);
  bool NeedsNewPath(Vector3 targetPosition) const;
  void Place(Vector3 position, float within);

  float currentStopDistance_ = 0.5f;
  double lastDestinationRefreshTime_ = 0;
  Vector3 lastRequestedDestination_;
  float slant_ = 40;            // degrees: how it makes room, to the left or to the right
  float verticalVelocity_ = 0;  // ridden

  bool isStuck_ = false;
  Vector3 lastStuckCheckPosition_;
  double lastStuckCheckTime_ = 0;
  NavPath pathToPlayer_;                          // kept for its memory
  float stuckDuration_ = 0, noPathDuration_ = 0;  // seconds without progress, and without a way to its character
};

}  // namespace game
