// Where sounds come from: one clip that can be stopped and looped, and any number of short ones on top of it.
#pragma once
#include "engine/base/component.h"
#include "engine/sound/sound.h"

namespace engine {

class AudioSource : public Component {
 public:
  Ref<SoundClip> clip;  // heard from the next Play on
  float volume = 1;
  bool loop = false;
  bool playOnEnable = false;
  AudioGroup group = AudioGroup::SoundFx;
  float reach = 0;  // heard this many units away, softer with the distance; 0: as loud everywhere

  void Play();  // from the start, or from where it was paused
  void Stop();  // the short ones too
  void Pause();
  void Resume();
  bool IsPlaying() const;                                   // anything
  void PlayOneShot(Ref<SoundClip> clip, float volume = 1);  // also when the source ends before the sound

  DESCRIBE(AudioSource, clip, volume, loop, playOnEnable, group, reach)
  CALLABLE(AudioSource, Play, Stop, Pause, Resume)

  void OnEnabled() override;
  void OnDisabled() override;
};

// Whose ears these are. Without a listener all is heard as if it were near.
class AudioListener : public Component {
 public:
  bool turns = true;  // false: left and right are the world's, as for a camera that never turns with the one who walks
  DESCRIBE(AudioListener, turns)
};

}  // namespace engine
