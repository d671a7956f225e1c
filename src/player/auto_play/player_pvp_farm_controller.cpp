/*
 * Picks a target for one character and steers it frame by frame. RefreshTarget and FindNearest
 * choose, Lock stores the choice with the player or enemy it belongs to, and CheckTarget drops it
 * when it is no longer valid or takes too long to reach. Drive runs that check first and then
 * retreats, keeps at reach or approaches; with nothing locked it wanders. These branches share
 * isEngaged_ and foresight_, which Lock resets with each new target.
 */
#include "player/auto_play/player_pvp_farm_controller.h"

#include <algorithm>
#include <cmath>

#include "enemies/enemy_base.h"
#include "engine/base/random.h"
#include "engine/base/register.h"
#include "engine/space/nav_agent.h"
#include "player/health/player_health.h"
#include "player/movement/player_character_pure_movement_controller.h"
#include "player/player_instance.h"
#include "player/player_registry.h"
#include "player/weapons/combo/player_combat_controller.h"
#include "player/weapons/loadout/player_weapon_loadout_controller.h"

COMPONENT(game::PlayerPvPFarmController)

namespace game {

void PlayerPvPFarmController::OnChecked() {
  CharacterDriver::OnChecked();
  const auto atLeast = [](float least, auto&... values) { ((values = std::max(values, least)), ...); };
  atLeast(0, retreatCooldown, maxFallbackDistance, stationaryTargetPauseWeightBonus);
  atLeast(0.1f, anomalyStateMinInterval, anomalyNavMeshLookAhead, anomalyNavMeshSampleRadius);
  atLeast(0.5f, retreatDuration, wanderChangeInterval);
  atLeast(1, farChaseThreshold, stationaryTargetPauseDurationMultiplier);
  // Has to follow the line that raises anomalyStateMinInterval: with 0.02 and 0.05 entered, the
  // minimum becomes 0.1 first and then lifts the maximum to 0.1, so DrawStep gets an ordered
  // range.
  atLeast(anomalyStateMinInterval, anomalyStateMaxInterval);
  lowHealthThreshold = std::clamp(lowHealthThreshold, 0.0f, 1.0f);
  wanderPauseChance = std::clamp(wanderPauseChance, 0.0f, 1.0f);
  stationaryTargetMovementThreshold = std::clamp(stationaryTargetMovementThreshold, 0.0f, 1.0f);
  strafeStrength = std::clamp(strafeStrength, 0.0f, 2.0f);
  farChaseAngleMax = std::clamp(farChaseAngleMax, 5.0f, 89.0f);
}

// Half a unit less than the range of the weapon, so that it strikes from inside it: a range of 3
// gives 2.5, one of 0.8 gives 0.5. Without a loadout or a range, stopDistance counts.
float PlayerPvPFarmController::Reach() const {
  const float range = player_ && player_->Loadout ? player_->Loadout->GetCurrentMainWeaponRange() : 0;
  return range > 0 ? std::max(range - 0.5f, 0.5f) : stopDistance;
}

// ---- whom it fights ----

void PlayerPvPFarmController::SetAssignedOpponents(std::span<const Ref<PlayerInstance>> opponents) {
  // The list is emptied before the span is read, so the span must not view assignedOpponents
  // itself. Nulls and duplicates drop out in AddAssignedOpponent.
  assignedOpponents.clear();
  for (const Ref<PlayerInstance>& opponent : opponents) AddAssignedOpponent(opponent);
}

void PlayerPvPFarmController::AddAssignedOpponent(Ref<PlayerInstance> opponent) {
  if (opponent && !IsAssignedOpponent(opponent)) assignedOpponents.push_back(opponent);
}

Ref<PlayerInstance> PlayerPvPFarmController::AssignedOpponent() const {
  // Empty entries are skipped. When no other is left, HasAssignedOpponents turns false and
  // IsOpponent no longer limits the choice to the list.
  const auto found = std::ranges::find_if(assignedOpponents, &Ref<PlayerInstance>::operator bool);
  return found != assignedOpponents.end() ? *found : nullptr;
}

bool PlayerPvPFarmController::IsAssignedOpponent(const Ref<PlayerInstance>& player) const {
  return player && std::ranges::count(assignedOpponents, player) > 0;
}

bool PlayerPvPFarmController::IsOpponent(const Ref<PlayerInstance>& player) const {
  return player && player != player_ && player->IsActive() && (!HasAssignedOpponents() || IsAssignedOpponent(player));
}

// ---- choosing ----

// Its own opponents are found wherever they are.
Ref<SceneObject> PlayerPvPFarmController::FindNearest() {
  const float farthest = HasAssignedOpponents() ? INFINITY : searchRadius;
  for (const Ref<PlayerInstance>& player : PlayerRegistry::AllPlayers())
    if (IsOpponent(player)) Consider(player->Transform(), farthest);
  // Players are taken first and enemies considered only when none was found, so a nearer enemy
  // never wins over a player.
  const auto nearest = TakeNearest();
  if (nearest || !targetEnemies) return nearest;
  ConsiderEnemies();
  return TakeNearest();
}

void PlayerPvPFarmController::Lock(const Ref<SceneObject>& target) {
  // Refreshing the same target must not reach the resets below, or isEngaged_ and what foresight_
  // has seen would be lost each time.
  if (target == lockedTarget) return;
  isEngaged_ = false;
  foresight_ = {};
  lockedTarget = target;
  lockedPlayer_ = target ? target->GetInParents<PlayerInstance>() : nullptr;
  lockedEnemy_ = target && !lockedPlayer_ ? target->GetInParents<EnemyBase>() : nullptr;
}

bool PlayerPvPFarmController::IsTargetValid() const {
  if (!lockedTarget) return false;
  if (lockedPlayer_ ? !IsOpponent(lockedPlayer_) : !targetEnemies || !CanBeFought(lockedEnemy_)) return false;
  // Assigned opponents stay valid beyond searchRadius, to match the unlimited search in
  // FindNearest.
  return IsAssignedOpponent(lockedPlayer_) || IsWithin(lockedTarget->Position(), searchRadius);
}

// The only opponent is never given up for long, and of several the nearest counts.
void PlayerPvPFarmController::RefreshTarget() {
  const auto active = [this](const Ref<PlayerInstance>& each) { return IsOpponent(each); };
  const auto count = std::ranges::count_if(assignedOpponents, active);
  if (count == 1)
    Lock((*std::ranges::find_if(assignedOpponents, active))->Transform());
  else if (const auto nearest = count > 1 ? FindNearest() : nullptr)
    Lock(nearest);
  if (!IsTargetValid() || !CanReach(lockedTarget->Position())) Lock(FindNearest());
}

void PlayerPvPFarmController::CheckTarget() {
  if (!IsTargetValid()) return Lock(nullptr);
  // Being within reach or in the middle of an attack restarts the clock of pursuit_, so only time
  // spent on the way counts towards maxTravelTime.
  const bool isInFight = IsWithin(lockedTarget->Position(), Reach()) ||
                         (player_->CombatController && player_->CombatController->IsPerformingAttack());
  if (!pursuit_.TakesTooLong(lockedTarget, isInFight, maxTravelTime)) return;
  pursuit_.GiveUp(targetExcludeCooldown);
  Lock(nullptr);
  RefreshTarget();
}

void PlayerPvPFarmController::Forget() {
  Lock(nullptr);
  isRetreating_ = false;
  nextRetreatTime_ = nextWanderTime_ = stepEndTime_ = 0;
  wanderDirection_ = smoothed_ = {};
  step_ = AnomalyState::Chase;
}

// ---- leading ----

void PlayerPvPFarmController::Drive() {
  if (!lockedTarget) return Wander();
  CheckTarget();
  if (!lockedTarget) return Stand();
  const Vector3 goal = lockedTarget->Position();
  foresight_.Watch(goal);
  // Two limits keep it from flickering at the edge: with a reach of 2.5 the fight begins within
  // 2.375 and ends only beyond 3.125.
  isEngaged_ = IsWithin(goal, Reach() * (isEngaged_ ? 1.25f : 0.95f));
  if (Retreat(goal)) return;
  if (isEngaged_)
    KeepAtReach(goal);
  else
    Approach(goal);
}

void PlayerPvPFarmController::Approach(Vector3 goal) {
  const float distance = Distance(goal, Position());
  if (!FollowsWays()) {
    constexpr float Farthest = 1.5f;  // seconds; nobody knows what a runner does after that
    const float speed = movement_ ? movement_->MoveSpeed() : 1;
    // Aims at where the target will be on arrival: from 6 units away at speed 5 it looks 1.2
    // seconds ahead; from 12 units it would be 2.4, which is cut to 1.5.
    return StepTowards((foresight_.In(std::min(distance / speed, Farthest)) - Position()).Flat(), distance);
  }
  RenewDestination(goal);
  const bool isKnown = !agent_->IsPathPending() && agent_->HasPath() && agent_->GetPathStatus() == PathStatus::Complete;
  const Vector3 straight = (goal - Position()).Flat(), wanted = agent_->DesiredVelocity().Flat();
  if (!isKnown) return Go(straight);
  StepTowards(wanted != Vector3{} ? wanted : straight, distance);
}

void PlayerPvPFarmController::KeepAtReach(Vector3 goal) {
  if (!enableAnomalyMovement) return IsWithin(goal, Reach()) ? Stand() : Go((goal - Position()).Flat());
  const Vector3 offset = (foresight_.In(lookAhead) - Position()).Flat();
  const float distance = offset.Length();
  StepAround(distance > 0.001f ? offset / distance : Owner().Forward(), distance);
}

// From enemies nobody retreats.
bool PlayerPvPFarmController::Retreat(Vector3 goal) {
  const auto health = player_->Health;
  if (!enableLowHealthRetreat || !health || !lockedPlayer_) return isRetreating_ = false;
  const double now = Time::Now();
  if (isRetreating_) {
    isRetreating_ = now < retreatEndTime_;
  } else if (health->GetHealthPercentage() <= lowHealthThreshold && now >= nextRetreatTime_) {
    isRetreating_ = true;
    retreatEndTime_ = now + retreatDuration;
    // Counted from the planned end, also when the distance ends the retreat early: one that begins
    // at second 20 with the defaults is over by 21.5, and the next can't begin before 31.5.
    nextRetreatTime_ = retreatEndTime_ + retreatCooldown;
  }
  const Vector3 offset = (Position() - goal).Flat();
  if (maxFallbackDistance > 0 && offset.Length() >= maxFallbackDistance) isRetreating_ = false;
  if (!isRetreating_) return false;

  Vector3 away = offset.SquaredLength() < 0.001f ? -Owner().Forward() : offset.Normalized();
  if (enableAnomalyMovement) {
    const float swerve = Random::Between(-strafeStrength / 2, strafeStrength / 2);
    // The added vector lies at a right angle to away. With a strafeStrength of 0.5 it is at most a
    // quarter as long, which turns the way by up to 14 degrees to either side.
    away += Vector3{-away.z, 0, away.x} * swerve;
  }
  Go(away);
  return true;
}

void PlayerPvPFarmController::Wander() {
  if (enableWanderWhenNoTarget && Time::Now() >= nextWanderTime_) {
    nextWanderTime_ = Time::Now() + wanderChangeInterval * Random::Between(0.8f, 1.3f);
    const float angle = Random::Between(0.0f, 2 * Pi);
    // A zero direction stands for a pause and lasts until the next draw, which the default
    // interval puts 4 to 6.5 seconds later.
    wanderDirection_ = Random::Value() < wanderPauseChance ? Vector3{} : Vector3{std::cos(angle), 0, std::sin(angle)};
  }
  if (enableWanderWhenNoTarget && wanderDirection_ != Vector3{}) {
    Go(wanderDirection_);
    return Face(Position() + wanderDirection_);
  }
  Stand();
  if (movement_) movement_->ResetFacingOverride();
}

}  // namespace game
