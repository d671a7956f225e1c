// Plays the music of the world, one track after the other.
// Nothing in the game calls PauseMusic yet.
#pragma once
#include <vector>

#include "core/mono_singleton.h"
#include "engine/base/tween.h"

namespace engine {
class AudioSource;
class SoundClip;
}  // namespace engine

namespace game {

enum class MusicPlayMode { InOrder, Random };
DESCRIBE_ENUM(MusicPlayMode, InOrder, Random)

class GameplayBackgroundMusicController : public MonoSingleton<GameplayBackgroundMusicController> {
 public:
  bool CanControlMusic() const;
  void PlayMusic();   // goes on, or begins
  void PauseMusic();  // until PlayMusic
  void PlayNextTrack();
  int GetNextTrackIndex() const;                               // in random order never the same twice in a row
  void SetPlaylist(const std::vector<Ref<SoundClip>>& clips);  // the present track fades out first

  void OnUpdate() override;

 protected:
  void OnInstanceCreated() override;

 private:
  MusicPlayMode PlayMode = MusicPlayMode::Random;
  std::vector<Ref<SoundClip>> MusicClips;
  Ref<AudioSource> MusicSource;
  DESCRIBE(GameplayBackgroundMusicController, PlayMode, MusicClips, MusicSource)

  int currentTrackIndex_ = -1;
  bool isPaused_ = false;
  TweenHandle fade_;
};

}  // namespace game
