/*
 * Keeps one source supplied from a list of clips: whenever it is silent without a pause or a fade,
 * OnUpdate starts the next. A new list relies on the same step, as it only fades the old track
 * out.
 */
#include "world/ambience/gameplay_background_music_controller.h"

#include "core/game_events.h"
#include "engine/base/random.h"
#include "engine/base/register.h"
#include "engine/sound/audio_source.h"

COMPONENT(game::GameplayBackgroundMusicController)

namespace game {

void GameplayBackgroundMusicController::OnInstanceCreated() {
  GameEvents::OnLoadSceneComplete.Add(this, &GameplayBackgroundMusicController::PlayMusic);
}

bool GameplayBackgroundMusicController::CanControlMusic() const { return MusicSource && !MusicClips.empty(); }

void GameplayBackgroundMusicController::PlayMusic() {
  // Lifted even if nothing can play yet, so OnUpdate begins once there are clips.
  isPaused_ = false;
  if (!CanControlMusic() || MusicSource->IsPlaying()) return;
  if (MusicSource->clip)
    MusicSource->Play();
  else
    PlayNextTrack();
}

void GameplayBackgroundMusicController::PauseMusic() {
  isPaused_ = true;
  if (MusicSource) MusicSource->Pause();
}

// Needs a source and at least one clip; the callers here check CanControlMusic first.
void GameplayBackgroundMusicController::PlayNextTrack() {
  currentTrackIndex_ = GetNextTrackIndex();
  // A looping source would never fall silent, and the next track would never come.
  MusicSource->loop = false;
  MusicSource->clip = MusicClips[static_cast<size_t>(currentTrackIndex_)];
  MusicSource->Play();
}

int GameplayBackgroundMusicController::GetNextTrackIndex() const {
  const int count = static_cast<int>(MusicClips.size());
  if (PlayMode == MusicPlayMode::InOrder || count == 1) return (currentTrackIndex_ + 1) % count;
  if (currentTrackIndex_ < 0) return Random::Below(count);
  // Skips the present track: with 4 clips and track 2 playing, 3 plus 0 to 2 gives 3, 0 or 1.
  return (currentTrackIndex_ + 1 + Random::Below(count - 1)) % count;
}

void GameplayBackgroundMusicController::OnUpdate() {
  if (!isPaused_ && !fade_.IsActive() && CanControlMusic() && !MusicSource->IsPlaying()) PlayNextTrack();
}

void GameplayBackgroundMusicController::SetPlaylist(const std::vector<Ref<SoundClip>>& clips) {
  constexpr float FadeSeconds = 2.5f;
  MusicClips = clips;
  currentTrackIndex_ = -1;
  // A fade under way runs on and is followed by the newest list. Starting another would take the
  // half-faded volume for the full one.
  if (!MusicSource || fade_.IsActive() || !MusicSource->IsPlaying()) return;
  const float volume = MusicSource->volume;
  const auto silence = [source = MusicSource, volume] {
    if (!source) return;
    source->Stop();
    // Restored after the stop, so the next track has its usual loudness.
    source->volume = volume;
  };
  fade_ = Tween(volume, 0.0f, FadeSeconds).EndsWith(MusicSource).OnEnd(silence).Run([source = MusicSource](float now) {
    source->volume = now;
  });
}

}  // namespace game
