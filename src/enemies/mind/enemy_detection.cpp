/*
 * Finds the player by timed checks and tells the mind of finding and losing.
 * ProcessScheduledUpdate waits for its time, lets CheckForPlayer look and sets the next check. A
 * player not yet held must pass CanSee, one already held the looser CanStillSee. Accept and
 * LosePlayer write detectedPlayer_ before they call the mind, so whatever asks during that call
 * gets the new answer. OnCreated has to run before the checks, which use enemy_ and mind_
 * untested.
 */
#include "enemies/mind/enemy_detection.h"

#include <algorithm>

#include "combat/line_of_sight.h"
#include "enemies/enemy_base.h"
#include "enemies/mind/enemy_ai.h"
#include "engine/base/random.h"
#include "engine/base/register.h"
#include "engine/base/time.h"
#include "engine/space/queries.h"
#include "player/gameplay_event_manager.h"
#include "player/player_instance.h"

COMPONENT(game::EnemyDetection)

namespace game {

void EnemyDetection::OnCreated() {
  enemy_ = Get<EnemyBase>();
  mind_ = Get<EnemyAI>();
  GameplayEventManager::OnPlayerStateChanged.Add(this, &EnemyDetection::OnPlayerStateChanged);
}

// ---- when ----

void EnemyDetection::ProcessScheduledUpdate(double now) {
  // An inactive enemy leaves its time as it is, so an overdue check happens as soon as it is
  // active again.
  if (now < nextCheckTime_ || !enemy_->IsBehaviourActive()) return;
  // A pause skips the look but still moves the timer, so after it the next look may take up to one
  // interval.
  if (!isPaused_) CheckForPlayer();
  ScheduleNextCheck(false);
}

// A random delay keeps enemies that are reset together from looking in the same frame: with an
// interval of 0.5 it lies between 0 and 0.5 seconds. An interval of 0 is raised to 0.02 first.
void EnemyDetection::ScheduleNextCheck(bool atRandom) {
  constexpr float Shortest = 0.02f;
  const float usual = !detectedPlayer_    ? mind_->idleDetectionInterval
                      : mind_->IsCulled() ? mind_->culledDetectedPlayerCheckInterval
                                          : mind_->detectedPlayerCheckInterval;
  const float delay = std::max(usual, Shortest);
  nextCheckTime_ = Time::Now() + double{atRandom ? Random::Between(0.0f, delay) : delay};
}

void EnemyDetection::ResetDetection() {
  detectedPlayer_ = nullptr;
  ScheduleNextCheck(true);
}

// ---- whom ----

void EnemyDetection::CheckForPlayer() {
  const auto player = PlayerInstance::Instance();
  if (detectedPlayer_) {
    if (!player || !CanStillSee(*player)) LosePlayer();
  } else if (player && player->IsActive() && mind_->AllowsActiveDetection() && CanSee(*player)) {
    Accept(player->Transform());
  }
}

bool EnemyDetection::CanSee(const PlayerInstance& player) {
  // The plain comparisons stand first, so that the overlap query and the line of sight are spent
  // on a player who is on the right layer, near enough and at the right height.
  return mind_->playerLayer.Has(player.Owner().Layer()) &&
         Distance(player.Position(), Position()) <= mind_->detectionRadius && IsOnSameHeight(player) &&
         CatchesEye(player) && HasLineOfSightTo(player);
}

bool EnemyDetection::CatchesEye(const PlayerInstance& player) {
  // The query writes into this list, so it needs its full size beforehand. Entries past the count
  // may be left from an earlier look, which is why just the first ones are read below.
  inSight_.resize(static_cast<size_t>(mind_->maxDetectionColliders));
  const size_t count = Space::OverlapSphere(Position(), mind_->detectionRadius, inSight_, mind_->playerLayer);
  return std::ranges::any_of(std::span(inSight_).first(count),
                             [&](const Ref<Collider>& collider) { return collider->Owner().IsBelow(player.Owner()); });
}

// Nobody loses sight of whom it strikes, nor gives up on the way round a rock from behind which it is shot.
bool EnemyDetection::CanStillSee(const PlayerInstance& player) const {
  if (mind_->IsPerformingAttack()) return true;
  return player.IsActive() && Distance(player.Position(), Position()) <= mind_->GetCurrentLosePlayerDistance() &&
         IsOnSameHeight(player) && (mind_->IsUnderAttack() || HasLineOfSightTo(player));
}

bool EnemyDetection::IsOnSameHeight(const PlayerInstance& player) const {
  return std::abs(player.Position().y - Position().y) <= maxVerticalOffset;
}

bool EnemyDetection::HasLineOfSightTo(const PlayerInstance& player) const {
  return enemy_->ignoreSightChecker ||
         CombatLineOfSightUtility::HasLineOfSightBetweenPoints(
             enemy_->PivotTransform()->Position(), player.SightPosition()->Position(), mind_->obstacleLayers);
}

// Radius, layer and height aren't asked here, just a clear line to the present player. With
// somebody detected already nothing happens, so the mind isn't told twice.
void EnemyDetection::ForceDetectPlayer(const Ref<SceneObject>& player) {
  const auto primary = PlayerInstance::Instance();
  if (detectedPlayer_ || !mind_->AllowsPassiveDetection() || !primary || !HasLineOfSightTo(*primary)) return;
  Accept(player);
}

void EnemyDetection::Accept(const Ref<SceneObject>& player) {
  detectedPlayer_ = player;
  mind_->HandlePlayerDetected(player);
}

void EnemyDetection::LosePlayer() {
  detectedPlayer_ = nullptr;
  mind_->HandlePlayerLost();
}

// Also who has seen nobody goes home. An attack that has begun is ended first.
void EnemyDetection::OnPlayerStateChanged(PlayerCharacterState state) {
  const bool isAway = state != PlayerCharacterState::Active;
  // If an attack is running, the player is kept for now; once it is over, CanStillSee fails on the
  // inactive player and the next check loses him.
  if (isAway && mind_ && mind_->IsRunning() && !mind_->IsPerformingAttack()) LosePlayer();
}

}  // namespace game
