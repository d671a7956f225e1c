// An enemy's legs: they take it where its mind wants, and wherever others throw it. Its clips carry the body; its agent
// finds the way and goes around others.
//
//   movement->MoveTo(player->Position(), enemy->ChaseSpeed());   // at every thought; it plans anew when that is needed
//   movement->TryPush(player->Position(), 1, 0.1f, false);       // and does not walk for a tenth of a second
//
// Nothing in the game calls SetRotationEnabled and SetAnimationMovementEnabled yet.
#pragma once
#include <functional>
#include <optional>

#include "core/prelude.h"
#include "enemies/mind/enemy_state.h"
#include "enemies/movement/slide.h"
#include "engine/base/component.h"
#include "engine/content/layers.h"
#include "engine/space/navigation.h"

namespace engine {
class Animator;
class NavAgent;
}  // namespace engine

namespace game {

class EnemyBase;

class EnemyMovement : public Component {
 public:
  static constexpr int CreationOrder = -30;  // before the mind

  // ---- walking. Speeds in units a second ----
  virtual void MoveTo(Vector3 target, float speed);
  void Stop();
  void Hesitate(float seconds);  // it turns, but does not set out before
  bool ReachDestination() const;
  bool IsMoving() const;  // and has not arrived
  bool CanReach(Vector3 point);
  bool IsCutOffFrom(Vector3 point, float reach) const;  // something stops it on the straight way, farther off than that
  std::optional<Vector3> FindReachable(Vector3 near, float within);

  // ---- turning: where it walks, unless told ----
  void SetRotationEnabled(bool enabled) { isRotationEnabled_ = enabled; }
  // None, and `suppressFallbackWhenNull`: it keeps its heading.
  void SetRotationTarget(Ref<SceneObject> target, bool suppressFallbackWhenNull = false);

  // ---- holding it back ----
  void ApplyMovementLock(float seconds);  // it neither walks nor turns; a longer lock holds
  void SetPauseMovement(bool pause) { isPaused_ = pause; }
  void SetAnimationMovementEnabled(bool enabled) { useAnimationMovementGate = enabled; }  // clips may hold it back
  void AllowMovementFromAnimation() { animationAllowsMovement_ = true; }
  void BlockMovementFromAnimation() { animationAllowsMovement_ = false; }

  // ---- throwing it, and its own dashes. Nothing goes through walls or off the ground; false: it stands firm ----
  // Away from a place. `forced` also moves those that can't be pushed.
  virtual bool TryPush(Vector3 sourcePosition, float pushForce, float movementLockDuration, bool forced);
  virtual bool TryPullTowards(Vector3 targetCenter, float pullDistance);  // at once
  bool TryThrustForward(float distance, float speed, std::function<void()> onCompleted = {});
  bool TryThrust(float distance, float speed, Vector3 direction, std::function<void()> onCompleted = {});
  Vector3 WhereThrustEnds(Vector3 place) const;  // there, or at the first obstacle before it
  // How far it gets on the straight way to a point; none without an agent.
  std::optional<Vector3> TryResolveScriptedMovementTarget(Vector3 start, Vector3 requested) const;
  void SnapPositionTo(Vector3 position);

  // ---- told by its mind ----
  void ResetMovementState();
  void OnChangeState(EnemyState state);
  void SetCulled(bool culled);

  void OnCreated() override;
  void OnUpdate() override;
  void OnAfterAnimation() override;

  // ---- its parts: what is empty is found on the enemy ----
  Ref<Animator> animator;
  Ref<NavAgent> agent;

 protected:
  static constexpr float Nowhere = 1e-4f;  // squared length of a way that leads nowhere
  bool IsHeld() const { return movementLockTimer_ > 0 || isPaused_; }
  float AskedSpeed() const;  // after what clips allow
  virtual void Pace(float seconds);
  virtual void Turn(float seconds);
  virtual void MoveBody(Vector3 thrown);  // `thrown`: by pushes and dashes in this frame
  Vector3 WayToFace() const;
  bool IsHunting() const;
  float Gait() const { return gait_; }  // of its clips: 0 stands, 0.5 walks, 1 runs
  void ShowGait(float gait);

  float stopDistance = 0.5f;  // so near is there
  float smoothTime = 0.07f;   // from standing to walking
  float angularSpeed = 360;
  float pushDuration = 0.12f;
  float destinationRefreshInterval = 0.15f, destinationChangeThreshold = 0.25f;
  float chaseDestinationRefreshInterval = 0.03f, chaseDestinationChangeThreshold = 0.05f;
  LayerMask thrustObstacleMask{~(1u << 2)};  // what stops pushes and dashes; all but "Unseen"
  float thrustCollisionSkin = 0.05f, thrustNavMeshSampleDistance = 0.3f;
  bool useAnimationMovementGate = false;
  float moveSpeedMultiplpier = 1, animationStoppedSpeed = 0;  // while clips let it walk, and while they don't
  DESCRIBE(EnemyMovement, animator, agent, stopDistance, smoothTime, angularSpeed, pushDuration,
           destinationRefreshInterval, destinationChangeThreshold, chaseDestinationRefreshInterval,
           chaseDestinationChangeThreshold, thrustObstacleMask, thrustCollisionSkin, thrustNavMeshSampleDistance,
           useAnimationMovementGate, moveSpeedMultiplpier, animationStoppedSpeed)

  Ref<EnemyBase> enemy_;

 private:
  bool NeedsPath(Vector3 target) const;
  Vector3 StepBeforeTarget(Vector3 step) const;
  void ForgetDestination();
  void Place(Vector3 position);
  void EndThrust();

  Ref<SceneObject> rotationTarget_;
  bool isRotationEnabled_ = true, isRotationFallbackSuppressed_ = false;
  bool isPaused_ = false, isCulled_ = false, animationAllowsMovement_ = true;
  float gait_ = 0, movementLockTimer_ = 0, hesitation_ = 0, requestedSpeed_ = 0;
  Vector3 lastRequestedDestination_;
  double lastDestinationRefreshTime_ = 0;
  Slide push_, thrust_;
  std::function<void()> thrustCompletedCallback_;
  NavPath path_;
};

}  // namespace game
