/*
 * Play restarts the particles and arms a countdown; OnUpdate runs it down and hands the object
 * back to its pool on the frame it reaches zero.
 */
#include "core/pooled_effect_helper.h"

#include <algorithm>

#include "core/pool_extensions.h"
#include "engine/base/register.h"
#include "engine/base/time.h"
#include "engine/picture/particle_effect.h"

COMPONENT(game::PooledEffectHelper)

namespace game {

void PooledEffectHelper::OnCreated() {
  if (!ps) ps = GetInChildren<ParticleEffect>(Search::WithInactive);
}

void PooledEffectHelper::Play() {
  const bool isUnknown = duration <= 0 && autoCalculateIfZero && ps;
  Owner().SetActive(true);
  if (ps) ps->Restart();
  // Kept above zero, since OnUpdate takes zero for not playing and would never return the object.
  left_ = std::max(isUnknown ? CalculateParticleDuration(ps) : duration, 0.01f);
}

void PooledEffectHelper::OnUpdate() {
  if (left_ > 0 && (left_ -= Time::Delta()) <= 0) PoolExtensions::ReturnToPool(Ref<PooledEffectHelper>(this));
}

float PooledEffectHelper::CalculateParticleDuration(const Ref<ParticleEffect>& effect) {
  constexpr float Least = 1, Slowest = 0.0001f;
  float longest = Least;
  // A duration of 2, a lifetime of up to 3 and a speed of 2 make (2 + 3) / 2 = 2.5 seconds.
  for (const Ref<ParticleEffect>& part : effect->Owner().GetAllInChildren<ParticleEffect>(Search::WithInactive))
    longest = std::max(longest, (part->Duration() + std::max(part->Lifetime().from, part->Lifetime().to)) /
                                    std::max(part->SimulationSpeed(), Slowest));
  return longest;
}

}  // namespace game
