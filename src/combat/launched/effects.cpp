#include "combat/launched/effects.h"

#include "engine/picture/particle_effect.h"
#include "engine/sound/audio_source.h"

namespace game {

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
void PlaySound(const Ref<AudioSource>& source, const Ref<SoundClip>& clip) {
  if (source && clip) source->PlayOneShot(clip);
}

}  // namespace game
