/*
 * Turns the volumes that come from settings and events into decibels on the mixer, and plays
 * sounds through two sources. Short sounds go straight to one of them. Music is polled: OnUpdate
 * waits until the other source falls silent, then draws the next track from a bag that is refilled
 * from the full list.
 */
#include "core/sound_manager.h"

#include "config/assets/economy_assets.h"
#include "config/config_holder.h"
#include "core/game_events.h"
#include "engine/base/random.h"
#include "engine/base/register.h"
#include "engine/device/preferences.h"
#include "save/game_setting_data.h"

COMPONENT(game::SoundManager)

namespace game {

constexpr float Off = -100, Muted = -80;  // decibels

// The logarithm of 0 is minus infinity, so silence gets a number of its own. 1 gives 0 dB.
static float DecibelsOf(float volume) { return volume == 0 ? Off : 20 * std::log10(volume); }

void SoundManager::OnChecked() {
  if (!audioMixer) audioMixer = AudioMixer::Load();
}

void SoundManager::OnInstanceCreated() {
  GameEvents::OnChangeSound.Assign({this, &SoundManager::OnSoundChange});
  GameEvents::OnChangeSoundFx.Assign({this, &SoundManager::OnSoundFxChange});
}

// ---- volume ----

void SoundManager::RestoreSoundFromSettings() {
  // With nothing saved yet, both default to 1, which is on.
  OnSoundChange(static_cast<float>(Preferences::GetInt(GameSettingData::IsPlayMusicKey, 1)));
  OnSoundFxChange(static_cast<float>(Preferences::GetInt(GameSettingData::IsPlaySoundKey, 1)));
}

void SoundManager::OnSoundChange(float volume) {
  if (audioMixer) audioMixer->SetFloat(NameOf(AudioGroup::BGMusic), DecibelsOf(volume));
}
void SoundManager::OnSoundFxChange(float volume) {
  // On gives 20 * log10(2), about 6 dB; off stays 0 when doubled and so is still Off.
  if (audioMixer) audioMixer->SetFloat(NameOf(AudioGroup::SoundFx), DecibelsOf(2 * volume));  // above the music
}

void SoundManager::MuteAll() {
  if (!audioMixer) return;
  for (const auto& [name, group] : EnumNames(AudioGroup{})) audioMixer->SetFloat(name, Muted);
}

// ---- short sounds ----

void SoundManager::PlayOneShot(AudioClipName clipName) {
  const auto& sounds = Config().SoundDataSO;
  const SoundData* const sound = sounds ? sounds->GetSoundData(clipName) : nullptr;
  if (sound) PlayOneShot(sound->Clip.Load(), sound->VolumeDefault);
}
void SoundManager::PlayOneShot(const Ref<SoundClip>& clip, float volume) { fxMusicSource->PlayOneShot(clip, volume); }
void SoundManager::Play(AudioClipName clipName) {
  if (const auto sounds = Instance()) sounds->PlayOneShot(clipName);
}
void SoundManager::Play(const Ref<SoundClip>& clip) {
  if (const auto sounds = Instance(); sounds && clip) sounds->PlayOneShot(clip, 1);
}
void SoundManager::StopOneShot() { fxMusicSource->Stop(); }

// ---- music ----

void SoundManager::StopBackGroundMusic() {
  // Without this, OnUpdate would find the source silent and start the next track.
  musicLoopOn_ = false;
  bgMusicSource->Stop();
}

void SoundManager::OnUpdate() {
  if (!musicLoopOn_ || backgroundMusics.empty() || bgMusicSource->IsPlaying()) return;
  bgMusicSource->clip = TakeNextTrack();
  bgMusicSource->Play();
}

Ref<SoundClip> SoundManager::TakeNextTrack() {
  // The bag is a copy, so drawing leaves the list whole. OnUpdate has checked that the list is not
  // empty.
  if (shuffleBag_.empty()) shuffleBag_ = backgroundMusics;
  const auto next = shuffleBag_.begin() + Random::Below(static_cast<int>(shuffleBag_.size()));
  // Copied before the erase, which ends the iterator.
  const Ref<SoundClip> track = *next;
  shuffleBag_.erase(next);
  return track;
}

}  // namespace game
