// Plays an opponent: it runs to where its target will be, and at the reach of its weapon it never stands still for long:
// it circles, steps back and pauses like somebody with a thumb. Badly wounded it backs off for a moment.
//
//   driver->SetAssignedOpponent(PlayerInstance::Instance());
//   driver->StartFarming();                                    // the fight begins
//
// Without opponents of its own it goes for every character around, and for enemies when it is told to.
// Nothing in the game calls ClearAssignedOpponents, AssignedOpponents, IsRetreating and IsPausingMovement yet.
#pragma once
#include <span>
#include <vector>

#include "player/auto_play/character_driver.h"
#include "player/auto_play/foresight.h"

namespace game {

class PlayerPvPFarmController final : public CharacterDriver {
 public:
  PlayerPvPFarmController() : CharacterDriver(500, 2) {}

  // ---- whom it fights ----
  void SetAssignedOpponent(Ref<PlayerInstance> opponent) { SetAssignedOpponents({&opponent, 1}); }
  void SetAssignedOpponents(std::span<const Ref<PlayerInstance>> opponents);
  void AddAssignedOpponent(Ref<PlayerInstance> opponent);
  void ClearAssignedOpponents() { assignedOpponents.clear(); }
  Ref<PlayerInstance> AssignedOpponent() const;  // the first
  const std::vector<Ref<PlayerInstance>>& AssignedOpponents() const { return assignedOpponents; }
  bool HasAssignedOpponents() const { return AssignedOpponent() != nullptr; }
  bool IsAssignedOpponent(const Ref<PlayerInstance>& player) const;

  // ---- for who adds it to a character in code ----
  void SetupCharacterController(Ref<CharacterMover> mover) { thisCharacterController = mover; }
  void SetNormalLayermask(LayerMask layers) { normalLayermask = layers; }
  void SetAutoFarmLayermask(LayerMask layers) { autoFarmLayermask = layers; }

  bool IsRetreating() const { return isRetreating_; }
  bool IsPausingMovement() const { return step_ == AnomalyState::Pause; }

  bool targetEnemies = false;         // when no character is left
  bool useNavMeshNavigation = false;  // else it runs straight ahead
  bool enableLowHealthRetreat = true;
  float lowHealthThreshold = 0.25f;                    // of its health
  float retreatDuration = 1.5f, retreatCooldown = 10;  // seconds, as all times
  float maxFallbackDistance = 6;                       // it never backs off farther; 0: as far as it likes
  float strafeStrength = 0.5f;                         // how much it swerves while it retreats
  bool enableWanderWhenNoTarget = true;
  float wanderChangeInterval = 5, wanderPauseChance = 0.25f;

  float paceWithinReach = 0.5f;  // of its speed: whoever comes for it gets there, and whoever runs away doesn't
  float lookAhead = 1.2f;        // seconds, by which it keeps its distance: until then a blow or a shot has landed
  Vector3 lineOfFight;  // on which it likes to have its target before it, so that neither hides the other; or none

  // ---- its restless steps: which comes next is drawn by these weights ----
  bool enableAnomalyMovement = true;
  std::vector<float> farChaseWeights{35, 10, 10, 2.5f, 5}, combatWeights{5, 30, 30, 5, 5};  // by AnomalyState
  float anomalyStateMinInterval = 0.1f, anomalyStateMaxInterval = 0.5f;
  float farChaseThreshold = 4;  // from there on it steps back only aslant
  float farChaseAngleMax = 80;  // degrees, of a strafe while it closes in
  float anomalyNavMeshLookAhead = 1.5f, anomalyNavMeshSampleRadius = 1;
  bool enableStationaryTargetPause = true;  // it pauses more before a player who stands
  float stationaryTargetMovementThreshold = 0.1f;
  float stationaryTargetPauseWeightBonus = 25, stationaryTargetPauseDurationMultiplier = 2;

  void OnChecked() override;

 protected:
  void RefreshTarget() override;
  void Drive() override;
  void Forget() override;
  bool UsesWays() const override { return useNavMeshNavigation; }
  float Reach() const override;

 private:
  enum class AnomalyState { Chase = 0, StrafeLeft = 1, StrafeRight = 2, BackPedal = 3, Pause = 4 };

  bool IsOpponent(const Ref<PlayerInstance>& player) const;
  Ref<SceneObject> FindNearest();
  void Lock(const Ref<SceneObject>& target);
  bool IsTargetValid() const;
  void CheckTarget();

  void Approach(Vector3 goal);
  void KeepAtReach(Vector3 goal);
  bool Retreat(Vector3 goal);
  void Wander();

  void StepTowards(Vector3 direction, float distance);
  void StepAround(Vector3 ahead, float distance);
  float PaceToReach(float distance) const;
  Vector3 WayToLine(Vector3 ahead) const;
  void DrawStep();
  bool IsTargetStanding() const;
  Vector3 WishOfStep(Vector3 ahead, float distance) const;
  Vector3 Smoothed(Vector3 wish);
  Vector3 KeptOnMesh(Vector3 way, Vector3 ahead);
  Vector3 AlongMesh(Vector3 direction);

  std::vector<Ref<PlayerInstance>> assignedOpponents;
  DESCRIBE_MORE(PlayerPvPFarmController, CharacterDriver, targetEnemies, useNavMeshNavigation, enableLowHealthRetreat,
                lowHealthThreshold, retreatDuration, retreatCooldown, maxFallbackDistance, strafeStrength,
                enableWanderWhenNoTarget, wanderChangeInterval, wanderPauseChance, paceWithinReach, lineOfFight,
                lookAhead, enableAnomalyMovement, farChaseWeights, combatWeights, anomalyStateMinInterval,
                anomalyStateMaxInterval, farChaseThreshold, farChaseAngleMax, anomalyNavMeshLookAhead,
                anomalyNavMeshSampleRadius, enableStationaryTargetPause, stationaryTargetMovementThreshold,
                stationaryTargetPauseWeightBonus, stationaryTargetPauseDurationMultiplier, assignedOpponents)

  Ref<SceneObject> lockedTarget;
  Ref<PlayerInstance> lockedPlayer_;  // whose it is: either
  Ref<EnemyBase> lockedEnemy_;
  bool isEngaged_ = false;  // within reach, and until the target is well out of it
  bool isRetreating_ = false;
  double retreatEndTime_ = 0, nextRetreatTime_ = 0;
  double nextWanderTime_ = 0;
  Vector3 wanderDirection_;
  AnomalyState step_ = AnomalyState::Chase;
  double stepEndTime_ = 0;
  Vector3 smoothed_;  // the direction that it follows, and how fast
  Foresight foresight_;
  NavPath stepPath_;
};

}  // namespace game
