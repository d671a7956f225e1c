// What a weapon of a player character lets fly. Whoever fires it takes it from a pool, places and turns it, and launches
// it. From then on it is on its own: it strikes what it meets until its pierce is spent, ends when its time or its range
// is over, and goes back to its pool.
//
//   const auto arrow = pool->TrySpawn();
//   arrow->Owner().SetPlace(muzzle, way);
//   arrow->Launch(shot);
//
// Kinds that fly otherwise are in projectile_kinds.h.
#pragma once
#include "combat/hits/struck.h"
#include "combat/launched/launched.h"
#include "combat/records/combat_runtime.h"
#include "engine/base/wired_event.h"
#include "engine/content/layers.h"

namespace engine {
class MeshRenderer;
}

namespace game {

class IDamageable;
struct CachedDamageTarget;

enum class TrajectoryType { Straight = 0, Parabolic = 1 };
DESCRIBE_ENUM(TrajectoryType, Straight, Parabolic)

class PlayerProjectile : public Launched {
 public:
  void Launch(const ProjectileSpawnInfo& shot);
  void Release();  // it ends where it is

  WiredEvent<> OnLaunch, OnStartFly;
  WiredEvent<> OnRelease;  // its time or its range is over; not when its last blow stops it

  // ---- of this flight, until it has ended ----
  const ProjectileSpawnInfo& Shot() const { return shot_; }
  Vector3 LaunchPos() const { return launchPos_; }

  virtual bool SeeksItsTarget() const { return true; }  // else it has to be aimed well

  void OnCreated() override;

 protected:
  // ---- what kinds do in their own way ----
  virtual void OnLaunched() {}
  virtual void Move(float seconds);
  virtual void OnRangeReached();
  virtual bool CanHit(const CachedDamageTarget&) { return true; }
  virtual bool TryHandlePostHit(const CachedDamageTarget&, Vector3 /*where*/) { return false; }  // true: it is for free

  void Work(float seconds) override;
  void Advance(float way);  // straight on, no farther than its range
  void Follow(const Ref<SceneObject>& part);

  ProjectileSpawnInfo shot_;
  Vector3 launchPos_;
  int remainingPierce_ = 0;
  float flown_ = 0;
  Struck struck_;  // in this tick, or in this flight

  LayerMask hittableLayers = LayerMask::All();
  Ref<ParticleEffect> selfHitEffect;

 private:
  float Lifetime() const;
  bool HasLostItsTarget() const;
  void ShowSolids(bool shown);
  void StartFlying();
  void FlyArc(float seconds);
  int TakeTicks(float seconds);
  void Strike();
  void Hit(const Ref<Collider>& touched);
  void End(Vector3 place);

  // ---- how it strikes ----
  Ref<Collider> hitboxCollider;  // its shape; none: that of its object, and without one only its end strikes
  LayerMask cuttableLayers;
  bool dealDamageToUniqueEnemiesOnly = false;
  bool slowDownAfterHit = false;
  int hitsBeforeSlowDown = 1;
  float speedAfterSlowdown = 0.2f;
  // ---- how it flies ----
  game::TrajectoryType trajectoryType = game::TrajectoryType::Straight;
  float arcHeight = 3;
  float delayBeforeFly = 0;
  bool asChildOfAttackerWhenDelay = false;
  bool lifetimeBasedOnSpeedAndRange = false;
  bool releaseOnReachRange = true, releaseOnOutOfLifetime = true;
  // ---- its end ----
  bool dealDamageOnRelease = false, knockBackEnemiesOnRelease = false;
  float releaseDamageRadius = 2, releaseKnockBackForce = 5;
  float delayReturnToPool = 0.5f;
  // ---- how it looks and sounds ----
  Effects mainEffect;
  bool apdaptiveToLifetime = false;  // they last as long as the flight
  bool stopOnRelease = true, forceStopOnRelease = false;
  Ref<ParticleEffect> releaseEffect;
  bool resetReleaseVFXRotationOnRelease = false;
  Ref<AudioSource> projectileAudio;
  Ref<SoundClip> onLaunchClip, onReleaseClip;
  DESCRIBE(PlayerProjectile, hitboxCollider, hittableLayers, cuttableLayers, dealDamageToUniqueEnemiesOnly,
           slowDownAfterHit, hitsBeforeSlowDown, speedAfterSlowdown, trajectoryType, arcHeight, delayBeforeFly,
           asChildOfAttackerWhenDelay, lifetimeBasedOnSpeedAndRange, releaseOnReachRange, releaseOnOutOfLifetime,
           dealDamageOnRelease, knockBackEnemiesOnRelease, releaseDamageRadius, releaseKnockBackForce,
           delayReturnToPool, mainEffect, apdaptiveToLifetime, stopOnRelease, forceStopOnRelease, selfHitEffect,
           releaseEffect, resetReleaseVFXRotationOnRelease, projectileAudio, onLaunchClip, onReleaseClip, OnLaunch,
           OnStartFly, OnRelease)

  Ref<IDamageable> followed_;  // whose part it follows
  float remainingLifetime_ = 0, remainingDelay_ = 0, tickTimer_ = 0;
  Vector3 arcEnd_;
  std::vector<Ref<MeshRenderer>> solids_;  // seen until its end; trails and effects fade by themselves
};

}  // namespace game
