/*
 * Starts, stops and clears lists of particle effects, skipping empty entries, and plays one-shot
 * sounds. PlaySound looks the clip up in a small shared record of recent sounds, so repeats from
 * different sources are recognised too.
 */
#include "combat/launched/effects.h"

#include <algorithm>
#include <array>

#include "engine/base/per_run.h"
#include "engine/base/time.h"
#include "engine/picture/particle_effect.h"
#include "engine/sound/audio_source.h"

namespace game {
namespace {

struct Lately {
  struct Sound {
    Identity clip;
    double time = 0;
  };
  // A ring: a clip not found here takes the next slot, so a ninth different clip overwrites the
  // first.
  std::array<Sound, 8> all;
  size_t next = 0;
};
PerRun<Lately> lately;

}  // namespace

void PlayAnew(const Effects& effects) {
  for (const Ref<ParticleEffect>& effect : effects)
    if (effect) effect->Restart();
}
void StopAll(const Effects& effects) {
  for (const Ref<ParticleEffect>& effect : effects)
    if (effect) effect->Stop();
}
void ClearAll(const Effects& effects) {
  for (const Ref<ParticleEffect>& effect : effects)
    if (effect) effect->Stop(true, StopKind::AndClear);
}
void PlaySound(const Ref<AudioSource>& source, const Ref<SoundClip>& clip, float volume) {
  constexpr double AtOnce = 0.05;
  if (!source || !clip) return;
  const auto known = std::ranges::find(lately->all, clip.GetIdentity(), &Lately::Sound::clip);
  // A skipped request leaves the stored time alone, so constant requests still sound about every
  // 0.05 seconds rather than falling silent.
  if (known != lately->all.end() && Time::Now() < known->time + AtOnce) return;
  auto& place = known != lately->all.end() ? *known : lately->all[lately->next++ % lately->all.size()];
  place = {clip.GetIdentity(), Time::Now()};
  source->PlayOneShot(clip, volume);
}

}  // namespace game
