/*
 * Answers the two events of the animation clips: a call only sounds, while a strike sounds and
 * starts its effects anew.
 */
#include "collection/pets/pet_voice.h"

#include "engine/base/register.h"
#include "engine/picture/particle_effect.h"
#include "engine/sound/audio_source.h"

COMPONENT(game::PetVoice)

namespace game {

void PetVoice::OnCallEvent() { Sound(callAudioClip); }
void PetVoice::OnStrikeEvent() {
  Sound(strikeAudioClip);
  PlayAnew(strikeEffects);
}
void PetVoice::Sound(const Ref<SoundClip>& clip) { PlaySound(Get<AudioSource>(), clip); }

}  // namespace game
