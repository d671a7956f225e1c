/*
 * Plays bursts of particle effects at randomly chosen points, with a random pause between bursts.
 * OnUpdate waits for the due time, plays a burst and draws the next time, all by the clock that
 * GetCurrentTime picks. A burst moves existing effects to their points and restarts them; it
 * creates none.
 */
#include "ui/visuals/water_surface_ambient_ripple_player.h"

#include "engine/base/register.h"
#include "engine/base/time.h"

COMPONENT(game::WaterSurfaceAmbientRipplePlayer)

namespace game {

void WaterSurfaceAmbientRipplePlayer::OnChecked() {
  spawnIntervalRange.x = std::max(spawnIntervalRange.x, 0.0f);
  // The upper end is raised to the lower one, never the reverse. For the counts below this also
  // keeps the span in PlayRandomBurst at 1 or more.
  spawnIntervalRange.y = std::max(spawnIntervalRange.y, spawnIntervalRange.x);
  rippleCountPerBurstRange.x = std::max(rippleCountPerBurstRange.x, 1);
  rippleCountPerBurstRange.y = std::max(rippleCountPerBurstRange.y, rippleCountPerBurstRange.x);
}

void WaterSurfaceAmbientRipplePlayer::OnEnabled() {
  // Drops empty entries, since a burst uses what it draws without checking it.
  std::erase_if(rippleEffects, [](const auto& effect) { return !effect; });
  std::erase_if(ripplePoints, [](const auto& point) { return !point; });
  if (playBurstImmediatelyOnEnable) PlayRandomBurst();
  ScheduleNextBurst();
}

void WaterSurfaceAmbientRipplePlayer::OnUpdate() {
  if (rippleEffects.empty() || ripplePoints.empty() || GetCurrentTime() < nextBurstTime_) return;
  PlayRandomBurst();
  ScheduleNextBurst();
}

void WaterSurfaceAmbientRipplePlayer::OnDisabled() {
  if (!stopAndClearOnDisable) return;
  for (const Ref<ParticleEffect>& effect : rippleEffects)
    if (effect) effect->Stop(true, StopKind::AndClear);
}

double WaterSurfaceAmbientRipplePlayer::GetCurrentTime() const {
  return useUnscaledTime ? Time::UnscaledNow() : Time::Now();
}

void WaterSurfaceAmbientRipplePlayer::ScheduleNextBurst() {
  nextBurstTime_ = GetCurrentTime() + Lerp(spawnIntervalRange.x, spawnIntervalRange.y, chance_.Value());
}

Ref<ParticleEffect> WaterSurfaceAmbientRipplePlayer::GetRandomParticleSystem() {
  // Starts at a random place and goes once round the list: with 4 effects and a start of 2, it
  // tries 2, 3, 0, 1. If all are alive, the one at the start is taken and cut short by its
  // restart.
  const size_t count = rippleEffects.size(), first = chance_.Below(count);
  if (preferAvailableParticleSystems)
    for (size_t i = 0; i < count; ++i)
      if (const auto& effect = rippleEffects[(first + i) % count]; effect && !effect->IsAlive()) return effect;
  return rippleEffects[first];
}

void WaterSurfaceAmbientRipplePlayer::PlayRandomBurst() {
  if (rippleEffects.empty() || ripplePoints.empty()) return;
  const auto [fewest, most] = rippleCountPerBurstRange;
  // The + 1 includes the upper end: a range of 1 to 2 draws 0 or 1 on top of 1.
  const size_t count = static_cast<size_t>(fewest) + chance_.Below(static_cast<size_t>(most - fewest + 1));
  for (size_t i = 0; i < count; ++i) {
    const Ref<ParticleEffect> effect = GetRandomParticleSystem();
    const Ref<SceneObject> point = ripplePoints[chance_.Below(ripplePoints.size())];
    // Placed before the restart, so that the new ripple begins at its point.
    effect->Owner().SetPosition(point->Position());
    if (snapToPointRotation) effect->Owner().SetRotation(point->Rotation());
    effect->Restart();
  }
}

}  // namespace game
