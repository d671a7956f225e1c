/*
 * Runs the loop by which a character plays itself. Each update settles whether the driver may
 * lead, takes the controls or hands them back, lets the subclass choose a target at intervals, and
 * then lets it lead. isFarming says that play is wanted, isDriving_ that the controls are held;
 * they may differ for a while. Candidates are gathered first, then TakeNearest compares their ways
 * and empties the list. The agent only plans ways; the movement controller receives the
 * directions.
 */
#include "player/auto_play/character_driver.h"

#include <algorithm>
#include <cmath>
#include <span>

#include "enemies/enemy_base.h"
#include "enemies/enemy_registry.h"
#include "engine/base/time.h"
#include "engine/space/character_mover.h"
#include "engine/space/nav_agent.h"
#include "player/effects/player_effect_handler.h"
#include "player/gameplay_event_manager.h"
#include "player/movement/player_character_joystick_input_bridge.h"
#include "player/movement/player_character_pure_movement_controller.h"
#include "player/player_instance.h"
#include "world/biomes/biome_manager.h"

namespace game {
namespace {

// Compared with squared lengths, so offsets up to about 0.03 units count as no direction.
constexpr float LeastSquare = 0.001f;  // of an offset that tells a direction
constexpr int EveryBiome = -1;
constexpr float Detour = 1e4f;  // longer than any way

}  // namespace

// ---- its life ----

void CharacterDriver::OnChecked() {
  // Lower bounds for the tunable values: a smaller interval, such as 0, would search or plan anew
  // in every frame.
  searchRadius = std::max(searchRadius, 1.0f);
  stopDistance = std::max(stopDistance, 0.5f);
  targetCheckInterval = std::max(targetCheckInterval, 0.1f);
  destinationRefreshInterval = std::max(destinationRefreshInterval, 0.05f);
  maxTravelTime = std::max(maxTravelTime, 1.0f);
  targetExcludeCooldown = std::max(targetExcludeCooldown, 0.0f);
}

void CharacterDriver::OnCreated() {
  player_ = Get<PlayerInstance>();
  movement_ = Get<PlayerCharacterPureMovementController>();
  agent_ = Get<NavAgent>();
  if (!thisCharacterController) thisCharacterController = Get<CharacterMover>();
  if (agent_) {
    // The agent must not move or turn the object, or it would contend with the movement controller
    // for it.
    agent_->updatePosition = agent_->updateRotation = false;
    agent_->autoBraking = true;
    agent_->stoppingDistance = Reach();
    // It stays off until TakeOver; FollowsWays reads this switch to tell planned ways from
    // straight ones.
    agent_->SetEnabled(false);
  }
  GameplayEventManager::OnPlayerDeath.Add(this, &CharacterDriver::HandleDeath);
  GameplayEventManager::OnPlayerRevive.Add(this, &CharacterDriver::HandleRevival);
}

void CharacterDriver::OnStarted() {
  if (!isFarming) WalkThrough(normalLayermask, normalSlopeLimit);
}

void CharacterDriver::OnDisabled() {
  if (isFarming || isDriving_) HandBack();
  isFarming = false;
}

// ---- on and off ----

void CharacterDriver::OnAutoFarmModeToggled(bool isOn, bool targetsBosses) {
  // Set before StartFarming, which already chooses a first target by it.
  targetBosses = targetsBosses;
  if (isOn)
    StartFarming();
  else
    StopFarming();
  GameplayEventManager::OnAutoFarmModeChanged(isFarming);
}

void CharacterDriver::StartFarming() {
  if (isFarming) return;
  SetEnabled(true);
  Forget();
  isFarming = true;
  resumesAfterRevival_ = resumesWhenActive_ = false;
  nextTargetCheckTime_ = 0;
  WalkThrough(autoFarmLayermask, autoFarmSlopeLimit);
  TakeOver();
  RefreshTarget();
}

// The controls stay held here: the next OnUpdate finds isDriving_ without isFarming and calls
// HandBack.
void CharacterDriver::StopFarming() {
  isFarming = resumesAfterRevival_ = resumesWhenActive_ = false;
  WalkThrough(normalLayermask, normalSlopeLimit);
}

void CharacterDriver::HandleDeath(Ref<PlayerInstance> player) {
  if (player != player_ || !isFarming) return;
  StopFarming();
  // Must follow StopFarming, which clears this flag.
  resumesAfterRevival_ = true;
  GameplayEventManager::OnAutoFarmModeChanged(false);
}

void CharacterDriver::HandleRevival(Ref<PlayerInstance> player) {
  if (player != player_ || !resumesAfterRevival_) return;
  StartFarming();
  GameplayEventManager::OnAutoFarmModeChanged(true);
}

void CharacterDriver::WalkThrough(LayerMask layers, float slopeLimit) {
  if (!thisCharacterController) return;
  thisCharacterController->SetIgnoredLayers(layers);
  thisCharacterController->SetSlopeLimit(slopeLimit);
}

// ---- every frame ----

bool CharacterDriver::CanPlay() const { return player_ && player_->IsActive(); }

void CharacterDriver::OnUpdate() {
  if (resumesWhenActive_ && CanPlay()) StartFarming();
  if (!isFarming) return isDriving_ ? HandBack() : void();
  // isFarming stays true, so once nobody else leads, a later update takes over again without a new
  // start.
  if (GivesWay()) return HandBack();
  if (!CanPlay()) {
    HandBack();
    isFarming = false;
    (player_ && player_->IsDead() ? resumesAfterRevival_ : resumesWhenActive_) = true;
    return;
  }
  if (!isDriving_) TakeOver();
  if (Time::Now() >= nextTargetCheckTime_) {
    nextTargetCheckTime_ = Time::Now() + targetCheckInterval;
    RefreshTarget();
  }
  Drive();
}

void CharacterDriver::TakeOver() {
  isDriving_ = true;
  // Lets the first RenewDestination plan at once instead of waiting out an interval left from
  // before.
  nextDestinationTime_ = 0;
  if (UsesWays()) SwitchAgent(true);
  if (!movement_) return;
  movement_->SetExternalInputPreference(true);
  movement_->SetMoveBasedOnCameraDirection(false);
}

// A thumb that steers already goes on without a new touch. Only the player's own character heeds the keys.
void CharacterDriver::HandBack() {
  isDriving_ = false;
  Forget();
  SwitchAgent(false);
  if (!movement_) return;
  const bool isPlayersOwn = player_ && player_ == PlayerInstance::Instance();
  movement_->ResetExternalMoveDirection();
  movement_->ResetFacingOverride();
  movement_->SetExternalInputPreference(!isPlayersOwn);
  movement_->SetMoveBasedOnCameraDirection(true);
  if (const auto joystick = isPlayersOwn ? player_->PlayerCharacterJoystickInputBridge : nullptr) joystick->SteerOn();
}

// ---- choosing ----

// The ground below the character knows it best.
int CharacterDriver::CurrentBiome() const {
  // An ID of 0 or less tells nothing, so the biome manager is asked, and without one enemies of
  // all biomes count.
  if (const auto effects = player_ ? player_->EffectHandler : nullptr; effects && effects->currentBiomeID > 0)
    return effects->currentBiomeID;
  const auto biomes = BiomeManager::Instance();
  return biomes ? biomes->CurrentBiomeID() : EveryBiome;
}

// Beside one that can't be hurt now he waits until it opens its armour to strike.
bool CharacterDriver::CanBeFought(const Ref<EnemyBase>& enemy) {
  const bool isClosed = enemy && enemy->ignoreDamage && !enemy->IsDead() && enemy->IsBehaviourActive();
  return (isClosed || CanBeStruck(enemy)) && !enemy->ignoreAutoPlayTargeting;
}

void CharacterDriver::ConsiderEnemies() {
  const int biome = CurrentBiome();
  for (const Ref<EnemyBase>& enemy : EnemyRegistry::AllEnemies()) {
    const bool isOfMode = enemy->MapID == EveryBiome;  // there one fights whoever comes
    const bool isHere = isOfMode || biome == EveryBiome || enemy->MapID == biome;
    const bool isWanted = isOfMode || targetBosses || !IsBoss(enemy->EnemyType());
    if (isHere && isWanted && CanBeFought(enemy) && !Avoids(*enemy)) Consider(enemy->Transform(), searchRadius);
  }
}

void CharacterDriver::Consider(const Ref<SceneObject>& target, float farthest) {
  // Squares order candidates just as distances do and spare a root for each.
  if (!pursuit_.HasGivenUp(target) && IsWithin(target->Position(), farthest))
    candidates_.push_back({target, (target->Position() - Position()).SquaredLength()});
}

// Those to whom no way leads come last.
Ref<SceneObject> CharacterDriver::TakeNearest() {
  std::ranges::stable_sort(candidates_, {}, &DistanceCandidate::sqrDistance);
  // Planning is the costly part: of 25 candidates only the 10 nearest are measured by default.
  // Without an agent the straight distance is the length, so the first after sorting has already
  // won.
  const size_t most = FollowsWays() ? static_cast<size_t>(std::max(pathfindingCandidatesCount, 0)) : 1;
  Ref<SceneObject> nearest;
  float shortest = std::numeric_limits<float>::max();
  for (const auto& [target, sqrDistance] : std::span(candidates_).first(std::min(candidates_.size(), most))) {
    // One 5 units off without a way counts as 10005 and loses to one with a way of 60, yet is
    // still taken when there is nobody better.
    const float length = LengthOfWay(target->Position()).value_or(Detour + std::sqrt(sqrDistance));
    if (length < shortest) shortest = length, nearest = target;
  }
  candidates_.clear();
  return nearest;
}

// ---- ways ----

bool CharacterDriver::FollowsWays() const { return agent_ && agent_->IsEnabled(); }

std::optional<float> CharacterDriver::LengthOfWay(Vector3 place) {
  if (!FollowsWays()) return Distance(place, Position());
  agent_->FindPath(place, path_);
  // A way that ends short of the place counts as none.
  if (path_.status != PathStatus::Complete) return {};
  return path_.Length();
}

void CharacterDriver::SwitchAgent(bool on) {
  if (!agent_) return;
  // The path is cleared while the agent is still on.
  if (!on) agent_->ClearPath();
  agent_->SetEnabled(on);
  if (!on) return;
  // The character may have walked while the agent was off, so the agent is put where it stands
  // now.
  agent_->Warp(Position());
  // Half the reach, so that the agent still leads on at the edge of it: with a reach of 3 it stops
  // at 1.5.
  agent_->stoppingDistance = Reach() / 2;
}

void CharacterDriver::RenewDestination(Vector3 goal) {
  // Done at each call, ahead of the interval below: the agent doesn't move the character and would
  // otherwise plan from a place of its own.
  agent_->SetNextPosition(Position());
  if (IsHeld() && movement_) movement_->ReturnToWays();
  if (Time::Now() < nextDestinationTime_) return;
  nextDestinationTime_ = Time::Now() + destinationRefreshInterval;
  if (!agent_->IsOnMesh()) agent_->Warp(Position());
  agent_->SetDestination(goal);
  if (movement_) movement_->ResetFacingOverride();
}

// Who was pushed onto a rock, or stands behind one, finds no way from there.
bool CharacterDriver::IsHeld() {
  constexpr float Step = 0.3f, Patience = 1;
  // Measured from the last marked place and not from the last frame, so slow steps add up: three
  // of 0.11 make 0.33 and count as progress.
  if (Distance(Position(), lastStep_) > Step) lastStep_ = Position(), lastStepTime_ = Time::Now();
  const bool isHeld = Time::Now() - lastStepTime_ > Patience;
  // Restarts the clock, so a character that stays stuck is reported about once a second and not in
  // every frame.
  if (isHeld) lastStepTime_ = Time::Now();
  return isHeld;
}

// ---- leading ----

bool CharacterDriver::IsWithin(Vector3 place, float distance) const {
  return (place - Position()).SquaredLength() <= distance * distance;
}

void CharacterDriver::Go(Vector3 direction, float pace) {
  if (!movement_) return;
  // Too short an offset has no usable direction to normalize, so the character stops instead.
  if (direction.SquaredLength() <= LeastSquare) return Stand();
  movement_->ApplyExternalMoveDirection(direction.Normalized() * pace);
  movement_->SetMoveBasedOnCameraDirection(false);
}

void CharacterDriver::Stand() {
  if (movement_) movement_->ResetExternalMoveDirection();
}

void CharacterDriver::Face(Vector3 place) {
  const Vector3 offset = (place - Position()).Flat();
  if (movement_ && offset.SquaredLength() > LeastSquare) movement_->ApplyFacingOverrideDirection(offset.Normalized());
}

}  // namespace game
