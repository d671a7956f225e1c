/*
 * Moves the camera in each late update towards a point plus an offset: the target, or focusPoint_
 * while a look elsewhere lasts. The handlers of the gameplay events move nothing themselves; they
 * set smoothSpeed, isSleeping_ or shaking_, which the next OnLateUpdate reads, or cancel the look.
 * PlayCutscene likewise only sets focusPoint_ and waits, and the end of its LookAt gives the
 * camera back to the target.
 */
#include "player/camera/gameplay_camera.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/base/ease.h"
#include "engine/base/register.h"
#include "engine/base/time.h"
#include "engine/space/character_mover.h"
#include "player/gameplay_event_manager.h"
#include "player/player_instance.h"
#include "ui/screen_fitting.h"

COMPONENT(game::GameplayCamera)

namespace game {
namespace {

// How much of the way to a goal is gone in this frame, at any frame rate.
float Part(float sharpness) { return std::clamp(1 - std::exp(-sharpness * Time::Delta()), 0.0f, 1.0f); }

// Follows a goal that moved evenly during the frame: frames of uneven length don't make it tremble.
Vector3 Trail(Vector3 place, Vector3 from, Vector3 to, float sharpness) {
  const float length = sharpness * Time::Delta();
  if (length <= 0) return place;
  // The exact solution for a place drawn towards an evenly moving goal, where lag is how far it
  // trails in the end. With place and from at 0, to at 1 and a length of 1 it gives 0.37. A length
  // of 0 has to leave before this division.
  const Vector3 lag = (to - from) / length;
  return to - lag + (place - from + lag) * std::exp(-length);
}

// Wanders between -1 and 1, one hill or valley for each unit; each line in its own way.
float Tremble(float at, int line) {
  const auto height = [line](float step) {
    // Gives the same height for the same step and line without storing anything, so neighbouring
    // units meet at one value.
    const float x = std::sin(step * 127.1f + static_cast<float>(line) * 311.7f) * 43758.547f;
    return (x - std::floor(x)) * 2 - 1;
  };
  const float step = std::floor(at), t = at - step;
  return Lerp(height(step), height(step + 1), SmoothStep(t));
}

}  // namespace

void GameplayCamera::OnChecked() {
  constexpr float Least = 0.01f;
  smoothSpeed = std::max(smoothSpeed, 0.0f);
  sprintSpeedThreshold = std::max(sprintSpeedThreshold, Least);
  sprintZoomOutMultiplier = std::max(sprintZoomOutMultiplier, 1.0f);
  sprintZoomLerpSpeed = std::max(sprintZoomLerpSpeed, Least);
  sleepingZoomInMultiplier = std::clamp(sleepingZoomInMultiplier, 0.1f, 1.0f);
  sleepingZoomLerpSpeed = std::max(sleepingZoomLerpSpeed, Least);
}

void GameplayCamera::OnInstanceCreated() {
  GameplayEventManager::OnPlayerDealDamage.Add(this, &GameplayCamera::OnPlayerDealDamage);
  GameplayEventManager::OnPlayerMoveSpeedChanged.Add(this, &GameplayCamera::OnPlayerMoveSpeedChanged);
  GameplayEventManager::OnPlayerSleepStateChanged.Add(this, &GameplayCamera::OnPlayerSleepStateChanged);
  GameplayEventManager::OnPlayerDeath.Add(this, &GameplayCamera::OnPlayerDeath);
}

void GameplayCamera::OnEnabled() {
  currentOffset_ = offset;
  // The first frame then moves on from the camera's own place, and not from a goal that dates from
  // before it was disabled.
  goal_ = Position();
  TryResolveTargetCharacterController();
}

void GameplayCamera::OnDisabled() {
  CancelShake();
  lookAt_.Cancel();
}

void GameplayCamera::OnDestroyed() {
  GameplayEventManager::OnPlayerDealDamage.Remove(this, &GameplayCamera::OnPlayerDealDamage);
  GameplayEventManager::OnPlayerMoveSpeedChanged.Remove(this, &GameplayCamera::OnPlayerMoveSpeedChanged);
  GameplayEventManager::OnPlayerSleepStateChanged.Remove(this, &GameplayCamera::OnPlayerSleepStateChanged);
  GameplayEventManager::OnPlayerDeath.Remove(this, &GameplayCamera::OnPlayerDeath);
}

void GameplayCamera::OnPlayerDealDamage(Ref<IDamageable>, float, bool isCritical, DamageType) {
  if (enableCriticalHitShake && isCritical) TriggerCameraShake(shakeDuration, shakeMagnitude, shakeFrequency);
}

void GameplayCamera::OnPlayerMoveSpeedChanged(float speed) {
  constexpr float Sharpness = 1.5f;
  // A follower trails by the speed divided by the sharpness, so at any steady speed the camera
  // stays about 0.67 units behind: a speed of 6 gives 9, and 6 / 9 is 0.67.
  smoothSpeed = speed * Sharpness;
}

// The seconds in which he can be called back to life run already.
void GameplayCamera::OnPlayerDeath(Ref<PlayerInstance> player) {
  if (player == PlayerInstance::Instance()) EndCutscene();
}

Vector3 GameplayCamera::WayTo() {
  const auto camera = Instance();
  return camera ? camera->offset.Flat().Normalized() : Vector3();
}

// ---- following ----

void GameplayCamera::OnLateUpdate() {
  // Stands before the return, so that a shake runs out even without a target.
  Shake();
  if (!focusPoint_ && !target) return;
  const Vector3 point = focusPoint_ ? *focusPoint_ : target->Position();
  UpdateFollowOffset();
  const Vector3 goal = point + AppliedOffset(), before = std::exchange(goal_, goal);
  if (followPosition) Owner().SetPosition(Trail(Position(), before, goal, smoothSpeed) + shakeOffset_);
  if (followRotation)
    Owner().SetRotation(Slerp(Owner().Rotation(), Quaternion::Look(point - Position()), Part(smoothSpeed * 1.5f)));
}

void GameplayCamera::SnapToTarget() {
  if (!target) return;
  UpdateFollowOffset();
  const Vector3 point = target->Position();
  // Without this the next late update would take the jump for a movement of the goal within one
  // frame, and trail behind it.
  goal_ = point + AppliedOffset();
  if (followPosition) Owner().SetPosition(goal_ + shakeOffset_);
  if (followRotation && Position() != point) Owner().LookAt(point);
}

Vector3 GameplayCamera::AppliedOffset() const {
  return rotateAlong && target ? target->Rotation() * currentOffset_ : currentOffset_;
}

void GameplayCamera::UpdateFollowOffset() {
  if (!enableSprintZoom) return void(currentOffset_ = offset);
  Vector3 goal = offset;
  float rate = sprintZoomLerpSpeed;
  // The zooms multiply the whole offset, height included: (0, 5, -10) becomes (0, 6.25, -12.5) for
  // a runner and (0, 4, -8) for a sleeper.
  if (TargetSpeed() >= sprintSpeedThreshold) goal *= sprintZoomOutMultiplier;
  if (enableSleepingZoom && isSleeping_) {
    goal *= sleepingZoomInMultiplier;
    rate = sleepingZoomLerpSpeed;
  }
  currentOffset_ = Lerp(currentOffset_, goal, rate * Time::Delta());
}

float GameplayCamera::TargetSpeed() {
  TryResolveTargetCharacterController();
  return targetController_ ? targetController_->Velocity().Flat().Length() : 0;
}

void GameplayCamera::TryResolveTargetCharacterController() {
  if (!target) return void(targetController_ = nullptr);
  // The mover found before is kept only while it sits below the present target, so another target
  // leads to a new search, parents first.
  if (targetController_ && targetController_->Owner().IsBelow(*target)) return;
  targetController_ = target->GetInParents<CharacterMover>();
  if (!targetController_) targetController_ = target->GetInChildren<CharacterMover>();
}

// ---- shaking ----

void GameplayCamera::TriggerCameraShake(float duration, float magnitude, float frequency) {
  // Replaces a shake that still runs, with elapsed back at 0; shakes don't add up.
  shaking_ = {duration, magnitude, frequency > 0 ? frequency : shakeFrequency};
}

void GameplayCamera::CancelShake() {
  shaking_ = {};
  shakeOffset_ = {};
}

void GameplayCamera::Shake() {
  Shaking& shaking = shaking_;
  // A duration of 0 leaves here too, before the division below.
  if (shaking.elapsed >= shaking.duration) return void(shakeOffset_ = {});
  shaking.elapsed += Time::Delta();
  // Fades evenly: the default 0.35 over 0.22 seconds is down to 0.175 after 0.11.
  const float amplitude = shaking.magnitude * (1 - std::min(shaking.elapsed / shaking.duration, 1.0f));
  constexpr double Longest = 4096;  // beyond it a float is too coarse
  const float at = static_cast<float>(std::fmod(Time::Now() * shaking.frequency, Longest));
  shakeOffset_ = Vector3{Tremble(at, 0), Tremble(at, 1), 0} * amplitude;
}

// ---- looking elsewhere ----

// Ends a look, however it went; but not the one that took its place.
struct GameplayCamera::LookAt {
  GameplayCamera& camera;
  const int number;
  ~LookAt() {
    if (number != camera.lookAts_) return;
    camera.focusPoint_.reset();
    if (const auto blocker = UIFullScreenBlocker::Instance()) blocker->Unlock(LookAtLock);
  }
};

Task<> GameplayCamera::PlayCutscene(Vector3 targetPosition, std::function<void()> onReachedTarget, float time,
                                    float cutsceneDuration) {
  constexpr float Near = 0.5f;
  // Raises the number before Renew ends the previous look, so that the destructor of that one
  // finds a newer number and leaves focusPoint_ and the lock alone. It also stands before the
  // check for death, so that leaving there still frees the input.
  const LookAt look{*this, ++lookAts_};
  const CancelToken token = lookAt_.Renew();
  if (const auto hero = PlayerInstance::Instance(); hero && hero->IsDead()) co_return;
  focusPoint_ = targetPosition;
  try {
    for (float elapsed = 0; elapsed < time; elapsed += Time::Delta()) {
      // OnLateUpdate does the moving; this loop only waits until the camera is near or the time is
      // up. onReachedTarget is called in both cases, but not when the look is cancelled on the
      // way.
      if (Distance(Position(), targetPosition + currentOffset_) < Near) break;
      co_await NextFrame(token);
    }
    if (onReachedTarget) onReachedTarget();
    co_await Seconds(cutsceneDuration, token);
  } catch (const Cancelled&) {  // another place is more important now
  }
}

}  // namespace game
