// Follows the character: a little farther away while it runs, a little nearer while it sleeps. It shakes when something
// heavy happens, and can be sent to look at another place for a while.
//
//   if (const auto camera = GameplayCamera::Instance()) camera->TriggerCameraShake(0.3f, 0.35f, 35);
#pragma once
#include <functional>
#include <optional>

#include "combat/hits/damageable.h"
#include "core/mono_singleton.h"

namespace engine {
class CharacterMover;
}

namespace game {

class PlayerInstance;

class GameplayCamera : public MonoSingleton<GameplayCamera> {
 public:
  static constexpr int CreationOrder = 100;  // it looks when all others have moved

  void SnapToTarget();                                       // at once
  Vector3 SeenPlace() const { return Position() - offset; }  // near the target, unless it was sent away
  // Along the ground: whoever stands there, seen from the target, hides it. Nowhere without a camera.
  static Vector3 WayTo();
  void TriggerCameraShake(float duration, float magnitude, float frequency);  // 0 as frequency: the usual one
  void CancelShake();
  // Goes there, for `time` seconds at most, says so, stays for `cutsceneDuration` seconds and comes back. The next one
  // ends it. The caller has locked the input with LookAtLock before; the last one frees it.
  Task<> PlayCutscene(Vector3 targetPosition, std::function<void()> onReachedTarget, float time,
                      float cutsceneDuration);
  void EndCutscene() { lookAt_.Cancel(); }  // whoever it was for has left
  static constexpr int LookAtLock = 2;

  void OnChecked() override;
  void OnInstanceCreated() override;
  void OnEnabled() override;
  void OnLateUpdate() override;
  void OnDisabled() override;
  void OnDestroyed() override;

  Ref<SceneObject> target;
  Vector3 offset{0, 5, -10};  // from there to the camera, in the world
  float smoothSpeed = 8;      // how closely it follows; changes with the character's speed
  bool followPosition = true, followRotation = true;
  bool rotateAlong = false;  // the offset turns with the target
  bool enableSprintZoom = true;
  float sprintSpeedThreshold = 4, sprintZoomOutMultiplier = 1.25f, sprintZoomLerpSpeed = 4;
  bool enableSleepingZoom = true;
  float sleepingZoomInMultiplier = 0.8f, sleepingZoomLerpSpeed = 3;
  bool enableCriticalHitShake = true;
  float shakeDuration = 0.22f, shakeMagnitude = 0.35f, shakeFrequency = 35;
  DESCRIBE(GameplayCamera, target, offset, smoothSpeed, followPosition, followRotation, rotateAlong, enableSprintZoom,
           sprintSpeedThreshold, sprintZoomOutMultiplier, sprintZoomLerpSpeed, enableSleepingZoom,
           sleepingZoomInMultiplier, sleepingZoomLerpSpeed, enableCriticalHitShake, shakeDuration, shakeMagnitude,
           shakeFrequency)

 private:
  struct LookAt;
  void UpdateFollowOffset();
  Vector3 AppliedOffset() const;
  float TargetSpeed();
  void TryResolveTargetCharacterController();
  void Shake();

  void OnPlayerDealDamage(Ref<IDamageable>, float damage, bool isCritical, DamageType);
  void OnPlayerMoveSpeedChanged(float speed);
  void OnPlayerSleepStateChanged(bool isSleeping) { isSleeping_ = isSleeping; }
  void OnPlayerDeath(Ref<PlayerInstance> player);

  struct Shaking {
    float duration = 0, magnitude = 0, frequency = 0, elapsed = 0;
  };

  Vector3 currentOffset_, shakeOffset_;
  Shaking shaking_;
  Vector3 goal_;  // of the frame before
  CancelSource lookAt_;
  int lookAts_ = 0;
  std::optional<Vector3> focusPoint_;  // instead of the target
  Ref<CharacterMover> targetController_;
  bool isSleeping_ = false;
};

}  // namespace game
