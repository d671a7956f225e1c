// Short sounds of screens and deeds, a loop of music, and the volume of both.
//
//   SoundManager::Play(AudioClipName::OpenChest);      // nothing where there are no sounds
//
// Nothing in the game calls StopOneShot, PlayBackGroundMusic, StopBackGroundMusic and MuteAll yet.
#pragma once
#include <vector>

#include "core/mono_singleton.h"
#include "engine/sound/audio_source.h"

namespace game {

enum class AudioClipName;

class SoundManager : public MonoSingleton<SoundManager> {
 public:
  void PlayOneShot(AudioClipName clipName);  // at the volume of the sound table; nothing for a name without a sound
  void PlayOneShot(const Ref<SoundClip>& clip, float volume);
  void StopOneShot();
  static void Play(AudioClipName clipName);
  static void Play(const Ref<SoundClip>& clip);  // as loud as it is; nothing without one

  // One track after the other, each once before any comes again.
  void PlayBackGroundMusic() { musicLoopOn_ = true; }
  void StopBackGroundMusic();

  void RestoreSoundFromSettings();
  void MuteAll();
  void OnSoundChange(float volume);    // of the music: 1 for on, 0 for off
  void OnSoundFxChange(float volume);  // of all else

  void OnChecked() override;
  void OnStarted() override { RestoreSoundFromSettings(); }
  void OnUpdate() override;
  void OnAppPaused(bool paused) override { Loudspeaker::SetPaused(paused); }

 protected:
  void OnInstanceCreated() override;

 private:
  Ref<SoundClip> TakeNextTrack();
  Ref<AudioMixer> audioMixer;
  Ref<AudioSource> bgMusicSource, fxMusicSource;
  std::vector<Ref<SoundClip>> backgroundMusics;
  DESCRIBE(SoundManager, audioMixer, bgMusicSource, fxMusicSource, backgroundMusics)
  bool musicLoopOn_ = false;
  std::vector<Ref<SoundClip>> shuffleBag_;
};

}  // namespace game
