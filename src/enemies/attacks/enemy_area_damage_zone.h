// A place on the ground where an enemy hurts all characters again and again. It warns before it strikes first, ends with
// its time or with its enemy, and goes back to its pool by itself.
//
//   const auto zone = pool->TrySpawn();
//   zone->Launch(enemy, attack, target, place);
#pragma once
#include "combat/launched/beat.h"
#include "combat/launched/launched.h"
#include "enemies/attacks/attack_definition.h"
#include "enemies/attacks/enemy_blow.h"
#include "engine/content/layers.h"

namespace engine {
class BoxCollider;
}

namespace game {

class EnemyAttackIndicatorObject;

class EnemyAreaDamageZone final : public Launched {
 public:
  // `target`: whom it follows, if the attack says so; it ends without one.
  void Launch(Ref<EnemyBase> owner, const AreaAttackDefinition& attack, Ref<SceneObject> target, Vector3 place);

  void OnCreated() override;
  void OnDisabled() override;

 private:
  void Work(float seconds) override;
  void Strike();
  void Pull();
  void Release();
  void Grow();
  void LayOnGround();
  size_t FindTouched(std::span<Ref<Collider>> found) const;

  LayerMask targetLayers = LayerMask::All();
  Ref<BoxCollider> damageBoxCollider;  // its shape; none: a circle as wide as the attack says
  bool lockScaleX = false, lockScaleY = false, lockScaleZ = false;  // where the box does not grow with the attack
  float delayActive = 0;             // seconds until it strikes first; 0: after one interval
  bool dealDamageOnRelease = false;  // once more
  bool applyPullIn = false;          // it pushes, or pulls with a force below 0, every so many seconds
  float pullRate = 0;
  bool alignToGround = true;
  // ---- how it looks and sounds ----
  Ref<SceneObject> visualRoot;              // grows with the zone; none: the zone itself
  float baseDiameter = 1;                   // for which it was made
  Ref<EnemyAttackIndicatorObject> warning;  // until it strikes first
  Effects activeEffects, strikeEffects;
  bool forceClearVFX = false;  // the first end at once
  Ref<ParticleEffect> releaseEffect;
  float releaseDelay = 0.5f;     // seconds that this has
  Ref<AudioSource> audioSource;  // none: that of its object
  Ref<SoundClip> activeClip;     // after a delay
  Ref<SoundClip> strikeClip, releaseClip;
  DESCRIBE(EnemyAreaDamageZone, targetLayers, damageBoxCollider, lockScaleX, lockScaleY, lockScaleZ, delayActive,
           dealDamageOnRelease, applyPullIn, pullRate, alignToGround, visualRoot, baseDiameter, warning, activeEffects,
           strikeEffects, forceClearVFX, releaseEffect, releaseDelay, audioSource, activeClip, strikeClip, releaseClip)

  EnemyBlow blow_;
  Ref<SceneObject> target_;
  Vector3 offset_;  // from the target that it follows
  bool followsTarget_ = false, isArmed_ = false;
  float size_ = 0, tickInterval_ = 0, remainingDuration_ = 0, pullForce_ = 0;
  Beat ticks_, pulls_;
  Vector3 visualScale_, boxScale_;
};

}  // namespace game
