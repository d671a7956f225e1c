// The restless steps of somebody who fights with a thumb.
#include <algorithm>
#include <numeric>

#include "engine/base/random.h"
#include "engine/space/nav_agent.h"
#include "player/auto_play/player_pvp_farm_controller.h"
#include "player/movement/player_character_joystick_input_bridge.h"
#include "player/movement/player_character_pure_movement_controller.h"
#include "player/player_instance.h"

namespace game {

// Whoever runs away is followed without dawdling.
void PlayerPvPFarmController::StepTowards(Vector3 direction, float distance) {
  constexpr float Running = 2, Aslant = 0.35f;
  const Vector3 ahead = direction.Flat().Normalized();
  if (!enableAnomalyMovement) return Go(ahead);
  DrawStep();
  // Comes after DrawStep, so that a fresh draw can't bring back a dawdling step while the target
  // moves faster than 2 units per second.
  if (foresight_.Velocity().Length() > Running) step_ = AnomalyState::Chase;

  Vector3 way = Smoothed(WishOfStep(ahead == Vector3{} ? Vector3::Forward() : ahead, distance));
  if (step_ == AnomalyState::Pause) return Stand();
  if (distance > farChaseThreshold && step_ == AnomalyState::BackPedal) way += (ahead - way) * Aslant;
  Go(KeptOnMesh(way, ahead));
}

// At a walk, and always back to the distance from which it strikes.
void PlayerPvPFarmController::StepAround(Vector3 ahead, float distance) {
  DrawStep();
  const Vector3 step = WishOfStep(ahead, distance) + WayToLine(ahead);
  // Only the wish is cut to paceWithinReach. The part that restores the distance is added in full,
  // so it works even while the step is a pause.
  const Vector3 way = Smoothed(step * paceWithinReach + ahead * PaceToReach(distance));
  Go(KeptOnMesh(way, ahead), way.Length());
}

float PlayerPvPFarmController::PaceToReach(float distance) const {
  constexpr float Tip = 0.15f, Slack = 0.6f;
  const float apart = distance - (Reach() + Tip);
  const bool isFarEnough = maxFallbackDistance > 0 && distance >= maxFallbackDistance;
  // Aims a little outside the reach: with a reach of 2.5 the goal is 2.65, so a distance of 3.25
  // gives full pace ahead, 2.95 half of it, and 2.35 half of it backwards. With a reach of 9.5 and
  // a distance of 7 the result is 0, since a maxFallbackDistance of 6 forbids backing off farther.
  return isFarEnough && apart < 0 ? 0 : std::clamp(apart / Slack, -paceWithinReach, 1.0f);
}

// Around its target; none when it is there.
Vector3 PlayerPvPFarmController::WayToLine(Vector3 ahead) const {
  const Vector3 aside{ahead.z, 0, -ahead.x};
  // lineOfFight enters twice, so its sign cancels out and either end of the line will do. With a
  // line of length 1 at 45 degrees to ahead, the sideways part is 0.6 long.
  return aside * (-1.2f * Dot(ahead, lineOfFight) * Dot(aside, lineOfFight));
}

Vector3 PlayerPvPFarmController::Smoothed(Vector3 wish) {
  const float haste = step_ == AnomalyState::Pause ? 8.0f : 6.0f;
  // At 60 frames a second and a haste of 6, a tenth of the gap closes in each frame; the limit of
  // 1 keeps a long frame from overshooting. It changes smoothed_, so it belongs in a frame once.
  return smoothed_ += (wish - smoothed_) * std::min(haste * Time::Delta(), 1.0f);
}

void PlayerPvPFarmController::DrawStep() {
  if (Time::Now() < stepEndTime_) return;
  const std::vector<float>& weights = isEngaged_ ? combatWeights : farChaseWeights;
  constexpr auto Pause = static_cast<size_t>(AnomalyState::Pause);
  const bool isTargetStanding = IsTargetStanding();
  const float bonus = isTargetStanding && weights.size() > Pause ? stationaryTargetPauseWeightBonus : 0;

  // Each weight is a stretch of the sum, and the draw falls into one of them. The default
  // combatWeights make 75: a draw of 0.5 starts at 37.5 and goes to 32.5, 2.5 and -27.5, which
  // picks StrafeRight. A bonus of 25 lifts Pause from 5 in 75 to 30 in 100.
  float left = Random::Value() * (std::accumulate(weights.begin(), weights.end(), 0.0f) + bonus);
  // Stays when the list is empty or rounding leaves a rest above zero.
  step_ = AnomalyState::Chase;
  for (size_t i = 0; i < weights.size(); ++i) {
    left -= weights[i] + (i == Pause ? bonus : 0);
    if (left > 0) continue;
    step_ = static_cast<AnomalyState>(i);
    break;
  }
  float duration = Random::Between(anomalyStateMinInterval, anomalyStateMaxInterval);
  if (isTargetStanding && step_ == AnomalyState::Pause) duration *= stationaryTargetPauseDurationMultiplier;
  stepEndTime_ = Time::Now() + duration;
}

bool PlayerPvPFarmController::IsTargetStanding() const {
  if (!enableStationaryTargetPause || !lockedPlayer_ || lockedPlayer_ != PlayerInstance::Instance()) return false;
  const auto& movement = lockedPlayer_->MovementController;
  const auto& joystick = lockedPlayer_->PlayerCharacterJoystickInputBridge;
  if (movement) return movement->CurrentMoveAmount() <= stationaryTargetMovementThreshold;
  return joystick && joystick->CurrentJoystickMoveAmount() <= stationaryTargetMovementThreshold;
}

Vector3 PlayerPvPFarmController::WishOfStep(Vector3 ahead, float distance) const {
  const auto aside = [&] {
    // In a fight it circles almost exactly sideways. Before that the smaller angle still closes
    // in: at 60 degrees, by half of each step.
    const float degrees =
        isEngaged_ ? Random::Between(88.0f, 90.0f) : Random::Between(farChaseAngleMax / 2, farChaseAngleMax);
    return Quaternion::Euler(0, step_ == AnomalyState::StrafeLeft ? -degrees : degrees, 0) * ahead;
  };
  switch (step_) {
    case AnomalyState::Chase: return isEngaged_ && distance <= Reach() ? Vector3{} : ahead;
    case AnomalyState::StrafeLeft:
    case AnomalyState::StrafeRight: return aside();
    case AnomalyState::BackPedal: {
      const bool isFar =
          (maxFallbackDistance > 0 && distance >= maxFallbackDistance) || (isEngaged_ && distance >= Reach() * 0.9f);
      return isFar ? Vector3{} : -ahead;
    }
    case AnomalyState::Pause: break;
  }
  return {};
}

Vector3 PlayerPvPFarmController::KeptOnMesh(Vector3 way, Vector3 ahead) {
  if (!FollowsWays() || !agent_->IsOnMesh()) return way;
  const Vector3 safe = AlongMesh(way);
  return safe != Vector3{} ? safe : AlongMesh(ahead);
}

// Towards the first corner of the way to where the direction leads; none when there is no ground.
Vector3 PlayerPvPFarmController::AlongMesh(Vector3 direction) {
  const Vector3 ahead = direction.Flat().Normalized();
  const AreaMask areas = agent_->areaMask;
  const auto from = Navigation::Nearest(Position(), anomalyNavMeshSampleRadius, areas);
  if (ahead == Vector3{} || !from) return {};
  const auto to = Navigation::Nearest(*from + ahead * anomalyNavMeshLookAhead, anomalyNavMeshSampleRadius, areas);
  if (!to || !Navigation::FindPath(*from, *to, stepPath_, areas)) return {};
  // corners[0] is where the path starts, so the first place to go to is corners[1]. A path that
  // doesn't arrive, or has no second corner, is refused.
  if (stepPath_.status != PathStatus::Complete || stepPath_.corners.size() < 2) return {};
  return (stepPath_.corners[1] - Position()).Flat().Normalized();
}

}  // namespace game
