// Now and then a few ripples somewhere on a water.
#pragma once
#include <vector>

#include "core/prelude.h"
#include "engine/picture/particle_effect.h"

namespace game {

// Needs at least one effect and one point; with either list empty, updates and bursts do nothing.
class WaterSurfaceAmbientRipplePlayer : public Component {
 public:
  // Also callable from outside; it leaves the scheduled time alone, so an extra burst doesn't
  // delay the next regular one.
  void PlayRandomBurst();
  void OnChecked() override;
  // Seeded from the place in its identity, before the first draw for a burst or a pause.
  void OnCreated() override { chance_.SeedOnce(GetIdentity().place); }
  void OnEnabled() override;
  void OnUpdate() override;
  void OnDisabled() override;

 private:
  // Both setting and comparing nextBurstTime_ go through this, so the two use the same clock.
  double GetCurrentTime() const;
  void ScheduleNextBurst();
  Ref<ParticleEffect> GetRandomParticleSystem();
  std::vector<Ref<ParticleEffect>> rippleEffects;
  std::vector<Ref<SceneObject>> ripplePoints;
  // A new pause is drawn evenly from this range after each scheduled burst.
  Vector2 spawnIntervalRange{1.5f, 4};        // seconds
  Vector2Int rippleCountPerBurstRange{1, 2};  // both included
  bool playBurstImmediatelyOnEnable = false, useUnscaledTime = false, snapToPointRotation = false;
  bool stopAndClearOnDisable = true;
  bool preferAvailableParticleSystems = true;  // takes one that doesn't play, if there is any
  DESCRIBE(WaterSurfaceAmbientRipplePlayer, rippleEffects, ripplePoints, spawnIntervalRange, rippleCountPerBurstRange,
           playBurstImmediatelyOnEnable, useUnscaledTime, snapToPointRotation, stopAndClearOnDisable,
           preferAvailableParticleSystems)
  CALLABLE(WaterSurfaceAmbientRipplePlayer, PlayRandomBurst)
  double nextBurstTime_ = 0;
  LookChance chance_;
};

}  // namespace game
