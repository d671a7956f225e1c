// What an enemy lets fly: straight on, after its target, to a place, or on an arc. It hits whom it touches, or bursts at
// its end, and goes back to its pool by itself. Only characters suffer from it.
//
//   const auto spore = pool->TrySpawn();
//   spore->Owner().SetPlace(muzzle, way);
//   spore->Launch(enemy, enemy->playerTransform, attack);
//
// Bosses derive their own from it, and ask how long one will fly before they warn of it.
// Nothing in the game calls SetDelayBeforeFly yet.
#pragma once
#include <algorithm>

#include "combat/launched/launched.h"
#include "enemies/attacks/attack_definition.h"
#include "enemies/attacks/enemy_blow.h"
#include "engine/base/wired_event.h"
#include "engine/content/layers.h"

namespace engine {
class Trail;
}

namespace game {

class EnemyAttackIndicatorObject;

enum class ProjectileTrajectoryType { Forward = 0, Parabolic = 1 };
DESCRIBE_ENUM(ProjectileTrajectoryType, Forward, Parabolic)

class EnemyProjectile : public Launched {
 public:
  virtual void Launch(Ref<EnemyBase> shooter, Ref<SceneObject> target, const ProjectileAttackDefinition& attack);
  void Release() { Release(Position()); }
  void Release(Vector3 place);  // it ends there

  // ---- of this flight, once it is launched ----
  void SetDamageMultiplier(float multiplier) { blow_.damageMultiplier = std::max(multiplier, 0.0f); }
  void SetStraightFlightDirection(Vector3 direction);  // whatever it was aimed at
  void SetDelayBeforeFly(float seconds);
  void SetReleaseEffectScale(float scale);  // also before
  Ref<EnemyBase> Shooter() const { return blow_.attacker; }
  bool IsUsingSharedUpdateManager() const { return tickedBySharedManager_; }
  void TickProjectile() { Launched::OnUpdate(); }  // one frame, which the manager gives it or it takes itself

  static Vector3 AimPoint(const SceneObject& target);  // a character's chest

  // ---- how long it flies; along the ground where it flies on an arc ----
  float GetTimeToTarget() const;  // -1: not to a place
  float GetTimeToTarget(Vector3 from, Vector3 to, float speed) const;
  float GetSpeedToFitTime(Vector3 from, Vector3 to, float seconds) const;

  WiredEvent<> OnStartFly, OnProjectileRelease;

  void OnCreated() override;
  void OnDisabled() override;
  void OnUpdate() override;
  void OnContactEntered(Ref<Collider> other) override;

 protected:
  void Work(float seconds) override;
  virtual void OnHit(const Ref<PlayerInstance>& character, Vector3 where);
  void ApplyDirectDamageToPlayer(const Ref<PlayerInstance>& character, Vector3 where);
  bool IsDelayed() const { return remainingFlyDelay_ > 0; }

  ProjectileTrajectoryType trajectoryType = ProjectileTrajectoryType::Forward;
  float parabolicArcHeight = 5;  // above the straight way
  bool lockHorizontal = false;   // it flies on the level
  float delayBeforeFly = 0;
  bool asChildOfAttackerWhenDelay = false;            // meanwhile it moves with who sent it
  bool updateTargetCachedPositionAfterDelay = false;  // and aims again
  Ref<Collider> projectileCollider;                   // none: that of its object
  LayerMask targetLayers = LayerMask::All();
  bool ReleaseOnHit = true;  // else it flies on
  bool useSharedUpdateManager = false;
  // ---- how it looks and sounds ----
  Ref<SceneObject> body;  // seen until its end
  Effects activeProjectileParticle;
  Ref<Trail> activeProjectileTrail;
  Ref<ParticleEffect> releaseEffect;
  float delayRelease = 0.5f;                       // seconds that this has
  Ref<EnemyAttackIndicatorObject> landingWarning;  // a template: marks the place that it flies to
  Ref<AudioSource> audioSource;                    // none: that of its object
  Ref<SoundClip> launchClip, hitClip, releaseClip;
  DESCRIBE(EnemyProjectile, trajectoryType, parabolicArcHeight, lockHorizontal, delayBeforeFly,
           asChildOfAttackerWhenDelay, updateTargetCachedPositionAfterDelay, projectileCollider, targetLayers,
           ReleaseOnHit, useSharedUpdateManager, body, activeProjectileParticle, activeProjectileTrail, releaseEffect,
           delayRelease, landingWarning, audioSource, launchClip, hitClip, releaseClip, OnStartFly, OnProjectileRelease)

  EnemyBlow blow_;
  Vector3 launchPosition_;

 private:
  void StartFlying();
  void FlyStraight(float seconds);
  void FlyArc();
  bool FliesToPlace() const { return fliesToPlace_ && !fliesStraight_; }
  Vector3 Goal() const;
  Vector3 GetTravelDirection(float seconds) const;
  Vector3 Level(Vector3 way) const { return lockHorizontal ? way.Flat() : way; }
  float WayBetween(Vector3 from, Vector3 to) const;
  void WarnOfLanding();

  float speed_ = 0, homingTurnRate_ = 0, releaseDamageRadius_ = 0;
  bool isHoming_ = false, fliesToPlace_ = false, fliesStraight_ = false, burstsAtEnd_ = false;
  Ref<SceneObject> target_;
  Vector3 cachedTargetPosition_;
  float remainingLifetime_ = 0, remainingFlyDelay_ = 0, elapsedLaunchTime_ = 0;
  Vector3 seat_;  // on who sent it, while it waits
  float templateDelay_ = 0;
  bool tickedBySharedManager_ = false;
  Vector3 templateReleaseScale_ = Vector3::One();
};

}  // namespace game
