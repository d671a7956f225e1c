/*
 * Parts that react to a Timeline, and a walker for actors. When the Timeline starts, its Started
 * event lets CutsceneManager set the character inactive, the snapper place the actors and the
 * skipper note the normal speed; when it stops, the character is given back. TimelineTrigger only
 * calls Play on its target. CharacterMove needs no Timeline: it runs one routine that goes through
 * its points in order.
 */
#include "world/cutscenes/cutscene_manager.h"

#include <algorithm>

#include "engine/base/register.h"
#include "engine/base/time.h"
#include "engine/base/waiting.h"
#include "engine/motion/animator.h"
#include "engine/motion/timeline.h"
#include "engine/screen/input.h"
#include "engine/space/character_mover.h"
#include "player/gameplay_event_manager.h"
#include "player/player_instance.h"

COMPONENT(game::CutsceneManager)
COMPONENT(game::TimelineTrigger)
COMPONENT(game::ActorPositionSnapper)
COMPONENT(game::TimelineDialogueManager)
COMPONENT(game::CutsceneSkipper)
COMPONENT(game::CharacterMove)

namespace game {

// ---- the scene and the character ----

void CutsceneManager::OnCreated() {
  timelinePlayer_ = Get<Timeline>();
  if (!timelinePlayer_) return;
  timelinePlayer_->Started.Add(this, &CutsceneManager::OnPlayed);
  timelinePlayer_->Stopped.Add(this, &CutsceneManager::OnStopped);
}

void CutsceneManager::Play() {
  if (timelinePlayer_) timelinePlayer_->Play();
}
void CutsceneManager::Stop() {
  if (timelinePlayer_) timelinePlayer_->Stop();
}

void CutsceneManager::OnPlayed(Ref<Timeline>) {
  // Remembered for the whole scene, so that OnRevived and OnStopped deal with the same character
  // that was taken out here. It stays empty when the option is off, and then both leave the player
  // alone.
  sceneCharacter_ = disablePlayerDuringCutscene ? PlayerInstance::Instance() : nullptr;
  if (sceneCharacter_) sceneCharacter_->ChangeState(PlayerCharacterState::Inactive);
  // Listened to only between start and stop, so revivals outside a scene are not touched.
  GameplayEventManager::OnPlayerRevive.Add(this, &CutsceneManager::OnRevived);
  OnCutscenePlayed();
}

// A respawn doesn't bring it back into play before the end.
void CutsceneManager::OnRevived(Ref<PlayerInstance> player) {
  if (player && player == sceneCharacter_) player->ChangeState(PlayerCharacterState::Inactive);
}

// Who died meanwhile stays dead.
void CutsceneManager::OnStopped(Ref<Timeline>) {
  GameplayEventManager::OnPlayerRevive.Remove(this, &CutsceneManager::OnRevived);
  if (sceneCharacter_ && sceneCharacter_->CurrentState() == PlayerCharacterState::Inactive)
    sceneCharacter_->ChangeState(PlayerCharacterState::Active);
  OnCutsceneStopped();
}

void TimelineTrigger::OnContactEntered(Ref<Collider> other) {
  // A contact with another tag returns before hasTriggered_ is set and so doesn't use up the
  // single start.
  if ((triggerOnce && hasTriggered_) || other->Owner().Tag() != triggerTag) return;
  hasTriggered_ = true;
  if (targetCutscene) targetCutscene->Play();
}

// ---- marks ----

void ActorPositionSnapper::OnCreated() {
  if (const auto timeline = Get<Timeline>()) timeline->Started.Add(this, &ActorPositionSnapper::OnPlayed);
}

// A mover that is on would take the jump for a step.
void ActorPositionSnapper::SnapActors() {
  for (const auto& [actor, mark] : snapPoints) {
    if (!actor || !mark) continue;
    const auto mover = actor->Get<CharacterMover>();
    if (mover) mover->SetEnabled(false);
    actor->SetPlace(mark->Position(), mark->Rotation());
    if (mover) mover->SetEnabled(true);
  }
}

// ---- haste ----

void CutsceneSkipper::OnCreated() {
  timelinePlayer_ = Get<Timeline>();
  if (timelinePlayer_) timelinePlayer_->Started.Add(this, &CutsceneSkipper::OnPlayed);
}
// Read at each start, before any key can change it, since OnUpdate acts only while the scene
// plays.
void CutsceneSkipper::OnPlayed(Ref<Timeline> timeline) { normalSpeed_ = timeline->Speed(); }

void CutsceneSkipper::OnUpdate() {
  if (!timelinePlayer_ || !timelinePlayer_->IsPlaying()) return;
  if (Input::WasPressed(skipKey)) timelinePlayer_->SetTime(timelinePlayer_->Duration());
  if (Input::WasPressed(fastForwardKey))
    timelinePlayer_->SetSpeed(fastForwardSpeed);
  else if (Input::WasReleased(fastForwardKey))
    timelinePlayer_->SetSpeed(normalSpeed_ > 0 ? normalSpeed_ : 1);
}

// ---- walking ----

void CharacterMove::OnStarted() {
  if (playOnAwake) Move();
}

void CharacterMove::Move() {
  if (targetPoints.empty()) return;
  // The old walk must end first, or two routines would set the position of the same actor. With no
  // points the method has already returned, and a running walk goes on.
  moveRoutine_.Stop();
  moveRoutine_ = StartRoutine(Walk());
}

void CharacterMove::Dead() {
  // Stopped before the trigger, else Walk could still fade to its walking or idle state over the
  // death.
  moveRoutine_.Stop();
  if (animator) animator->SetTrigger("Dead");
}

void CharacterMove::Show(const std::string& state, float fadeSeconds) {
  if (animator && !state.empty()) animator->CrossFade(state, fadeSeconds);
}

Task<> CharacterMove::Walk() {
  constexpr float ShortFade = 0.1f, LastFade = 0.2f;
  if (animator && !moveStateName.empty()) animator->SetTrigger("Move");
  for (size_t i = 0; i < targetPoints.size(); ++i) {
    if (!targetPoints[i]) continue;
    Task<> leg = GoTo(targetPoints[i]->Position());
    co_await leg;
    // No pause follows the last point: with three points and a delay of 1, the actor idles after
    // the first and the second. Without a delay it goes straight on and keeps its walking state.
    if (delayBetweenPoints <= 0 || i + 1 >= targetPoints.size()) continue;
    Show(idleStateName, ShortFade);
    co_await Seconds(delayBetweenPoints);
    Show(moveStateName, ShortFade);
  }
  Show(idleStateName, LastFade);
}

// It has turned when two thirds of the way are done.
Task<> CharacterMove::GoTo(Vector3 target) {
  constexpr float Haste = 1.5f, SmallestStep = 0.03f;
  // The height is left out of the direction, so a mark higher up doesn't tilt the actor, though it
  // still climbs there.
  const Vector3 start = Position(), way = (target - start).Flat();
  const Quaternion from = Owner().Rotation();
  // A mark almost straight above or below gives no direction to look in, so the rotation is kept.
  const Quaternion to = rotateTowardsTarget && way.Length() > SmallestStep ? Quaternion::Look(way) : from;
  // A duration of 0 or less skips the loop, and with it the division, and the actor is put on the
  // target at once.
  for (float elapsed = 0; elapsed < durationPerPoint;) {
    elapsed += Time::Delta();
    const float part = std::min(elapsed / durationPerPoint, 1.0f);
    Owner().SetPosition(Lerp(start, target, part));
    // With a duration of 2, after one second part is 0.5: half the way is done and 0.75 of the
    // turn.
    if (rotateTowardsTarget) Owner().SetRotation(Lerp(from, to, Haste * part));
    co_await NextFrame();
  }
  Owner().SetPosition(target);
  if (rotateTowardsTarget) Owner().SetRotation(to);
}

}  // namespace game
