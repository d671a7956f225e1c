// The mind of a pet: it stays with its character, plays around it, and bites the enemies that come near.
//
//   pet->Initialize(player, slot);            // from now on it belongs to this one
//   if (pet->CurrentState() == PetState::Attack) ...
//
// Its legs are a PetMovement, its teeth a PetCombatController, its figure is moved by a PetAnimationHandler; all are
// found on its own object. Switched off it is only a figure, as in pictures of it.
// Nothing in the game calls ForceFollow, ForceIdle and EnterRoamState yet.
#pragma once
#include <string>

#include "core/prelude.h"
#include "engine/base/component.h"
#include "engine/picture/figure_look.h"

namespace game {

class EnemyBase;
class PetAnimationHandler;
class PetCombatController;
class PetMovement;
class PlayerInstance;

enum class PetState { Idle = 0, Follow = 1, Roam = 2, Attack = 3, Mounted = 4 };
DESCRIBE_ENUM(PetState, Idle, Follow, Roam, Attack, Mounted)

enum class PetCombatType { Melee = 0, Projectile = 1 };
DESCRIBE_ENUM(PetCombatType, Melee, Projectile)

class PetController : public Component {
 public:
  static constexpr int CreationOrder = -10;  // its parts read from it

  // It stands where it shall begin. Those of the same character have slots of their own, and so keep out of each other.
  void Initialize(Ref<PlayerInstance> player, int slot = 0);
  void SetPlayerTransform(Ref<SceneObject> player) { playerTransform_ = player; }
  void ForceFollow() { ChangeState(PetState::Follow); }
  void ForceIdle() { ChangeState(PetState::Idle); }
  void ChangeState(PetState newState);

  void StartSnapTransition();  // it fades, and appears beside its character

  // Its character sits on it, until it steps down.
  void Mount(Ref<PlayerInstance> player);
  void Dismount();

  PetState CurrentState() const { return currentState_; }
  Ref<PlayerInstance> Player() const { return player_; }
  Ref<SceneObject> PlayerTransform() const { return playerTransform_; }
  Ref<PetMovement> Movement() const { return movement; }
  Ref<PetAnimationHandler> AnimationHandler() const { return animationHandler; }
  Ref<PetCombatController> CombatController() const { return combatController; }
  float GetDistanceToPlayer() const;  // along the ground; infinite without a character
  float GetDistanceToPosition(Vector3 targetPosition) const;

  void OnCreated() override;
  void OnEnabled() override;
  void OnUpdate() override;
  void OnDisabled() override;

  // ---- how it follows ----
  float followStartDistance = 2;
  float followStopDistanceMin = 1.5f, followStopDistanceMax = 3;
  float walkSpeed = 3, runSpeed = 5;  // units a second
  float startRunDistance = 4;
  float hasteWhenBehind = 0;  // units a second more, for each unit beyond that
  // ---- how it plays ----
  float roamRadius = 4, roamNavMeshSampleDistance = 2;
  float roamIdleTimeMin = 2, roamIdleTimeMax = 5;
  float danceChance = 0.3f, roamRunChance = 0.3f;
  // ---- when it is lost ----
  float stuckCheckInterval = 1, stuckMoveThreshold = 0.1f;
  float stuckTimeBeforeSnap = 3, noPathTimeBeforeSnap = 1;
  float teleportDistance = 50;
  // ---- how it turns ----
  float rotationResponsiveness = 12;  // the higher, the quicker
  // ---- how it fights ----
  bool attackEnabled = false;
  float minimumDetectionRange = 4;  // from its character; as far as his weapon reaches when he has one
  float attackRange = 3;
  float attackDamage = 10;
  PetCombatType combatType = PetCombatType::Melee;
  float attackTurnSpeed = 180;  // degrees a second
  float maxChaseDistance = 12;  // from its character
  float attackTimeout = 3;      // the longest strike, and the rest between two
  // ---- how it is ridden ----
  bool isMountable = true;
  Ref<SceneObject> saddleSocket;
  float mountSpeed = 7.5f;
  std::string riderSittingAnimationName = "Riding_Idle";
  DESCRIBE(PetController, followStartDistance, followStopDistanceMin, followStopDistanceMax, walkSpeed, runSpeed,
           startRunDistance, hasteWhenBehind, roamRadius, roamNavMeshSampleDistance, roamIdleTimeMin, roamIdleTimeMax,
           danceChance, roamRunChance, stuckCheckInterval, stuckMoveThreshold, stuckTimeBeforeSnap,
           noPathTimeBeforeSnap, teleportDistance, rotationResponsiveness, attackEnabled, minimumDetectionRange,
           attackRange, attackDamage, combatType, attackTurnSpeed, maxChaseDistance, attackTimeout, isMountable,
           saddleSocket, mountSpeed, riderSittingAnimationName, movement, animationHandler, combatController)

 private:
  void EnterState();
  void UpdateState();
  void ExitState();
  void EnterIdleState();
  void UpdateIdleState();
  void EnterFollowState();
  void UpdateFollowState();
  void EnterRoamState();
  void UpdateRoamState();
  void UpdateAttackState();
  void EnterMountedState();
  void UpdateMountedState();
  void ExitMountedState();

  bool CanStrikeFromHere(EnemyBase& target) const;
  Vector3 StrikePlace(EnemyBase& target) const;
  void LeaveAlone(Ref<EnemyBase> prey);
  bool HasFoundAWayTo(EnemyBase& prey);

  void BeginWalk();
  bool GetsNowhere(double patience = 2);  // seconds

  void TrackPlayerMovement();
  bool ShouldFollowPlayer() const;
  bool MayFight() const;
  bool ShouldAttack();
  void PickNewRoamTarget();
  Vector3 FollowPoint() const;
  float FollowSpeed() const;
  void UpdateAnimationVelocity();

  void CheckStuckAndSnap();
  void SnapToPlayer();
  Task<> ReturnToPlayer();
  Task<> Fade(float from, float to);

  Ref<PetMovement> movement;
  Ref<PetAnimationHandler> animationHandler;
  Ref<PetCombatController> combatController;

  PetState currentState_ = PetState::Idle;
  float stateTimer_ = 0;  // seconds since it began
  Ref<PlayerInstance> player_;
  size_t side_ = 0;  // of its character, and of its prey
  Ref<SceneObject> playerTransform_;
  Vector3 lastPlayerPosition_;
  bool playerIsMoving_ = false;

  float leastLeft_ = 0;  // of the way, so far
  double gotAheadAt_ = 0;
  Ref<EnemyBase> outOfReach_;  // and left alone
  double looksAgainAt_ = 0;

  float idleTimer_ = 0;  // seconds until it plays
  bool hasRoamTarget_ = false, roamIsRun_ = false;
  Vector3 followOffset_;  // from its character: where it wants to be
  float currentFollowStopDistance_ = 0;

  FigureLook look_;
  Routine returning_;
};

}  // namespace game
