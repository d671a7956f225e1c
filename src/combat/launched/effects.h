// Effects and sounds that a template may leave out.
#pragma once
#include <vector>

#include "core/prelude.h"
#include "engine/base/reference.h"

namespace engine {
class AudioSource;
class ParticleEffect;
class SoundClip;
}  // namespace engine

namespace game {

using Effects = std::vector<Ref<ParticleEffect>>;

void PlayAnew(const Effects& effects);
void StopAll(const Effects& effects);   // what is in the air fades
void ClearAll(const Effects& effects);  // it goes at once
// What many do at once is heard once.
void PlaySound(const Ref<AudioSource>& source, const Ref<SoundClip>& clip, float volume = 1);

}  // namespace game
