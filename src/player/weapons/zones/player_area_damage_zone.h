// A place where an attack strikes all enemies within a radius, once or again and again. Whoever attacks takes it from a
// pool, places it and launches it; it goes back by itself.
#pragma once
#include "combat/launched/beat.h"
#include "combat/launched/launched.h"
#include "combat/records/combat_runtime.h"
#include "engine/content/layers.h"

namespace game {

class PlayerAreaDamageZone : public Launched {
 public:
  void Launch(const AreaDamageSpawnInfo& attack);
  void Release();

  void OnCreated() override;

 private:
  void Work(float seconds) override;
  void Strike();
  void Show();

  LayerMask hittableLayers = LayerMask::All(), cuttableLayers;
  float activationDelay = 0;  // seconds before it strikes first: something has to fall, or to grow
  // ---- its end ----
  bool dealDamageOnRelease = false, knockBackEnemiesOnRelease = false;
  float releaseKnockBackForce = 5;
  float delayDissapear = 0.5f;
  // ---- how it looks and sounds ----
  Ref<SceneObject> visualRoot;  // lies on the ground, and grows with the radius; none: the zone itself
  float baseDiameter = 1;       // for which it was made
  bool rotateVisualTowardSourceOnYAxis = false;
  Effects activeEffects;
  Ref<ParticleEffect> releaseEffect;
  Ref<AudioSource> audioSource;
  Ref<SoundClip> onActiveClip, onReleaseClip;
  DESCRIBE(PlayerAreaDamageZone, hittableLayers, cuttableLayers, activationDelay, dealDamageOnRelease,
           knockBackEnemiesOnRelease, releaseKnockBackForce, delayDissapear, visualRoot, baseDiameter,
           rotateVisualTowardSourceOnYAxis, activeEffects, releaseEffect, audioSource, onActiveClip, onReleaseClip)

  AreaDamageSpawnInfo attack_;
  float remainingLifetime_ = 0;
  int strikes_ = 0;
  Beat ticks_;
  Vector3 visualScale_;
};

}  // namespace game
