/*
 * Keeps three switches in memory for quick reading and mirrors each change to the device's
 * preferences. InitData fills the memory copy; after that the getters never touch the preferences.
 * Each setter updates memory, then the stored value, and for music and sound announces the change
 * last, so a listener that asks a getter already sees the new state.
 */
#include "save/game_setting_data.h"

#include "core/game_events.h"
#include "core/prelude.h"
#include "engine/base/per_run.h"
#include "engine/device/preferences.h"

namespace game {
namespace {

struct Flags {
  bool music = true, sound = true, vibration = true;
};
PerRun<Flags> flags;

// A key that was never stored reads as 1, hence on; any stored value other than 1 means off.
bool Remembered(std::string_view key) { return Preferences::GetInt(key, 1) == 1; }

void Remember(std::string_view key, bool isOn) {
  Preferences::SetInt(key, isOn ? 1 : 0);
  Preferences::Flush();
}

}  // namespace

void GameSettingData::InitData() {
  *flags = {.music = Remembered(IsPlayMusicKey),
            .sound = Remembered(IsPlaySoundKey),
            .vibration = Remembered(IsPlayVibrationKey)};
}

bool GameSettingData::IsPlayMusic() { return flags->music; }
bool GameSettingData::IsPlaySound() { return flags->sound; }
bool GameSettingData::IsPlayVibration() { return flags->vibration; }

void GameSettingData::SetPlayMusic(bool isPlay) {
  flags->music = isPlay;
  Remember(IsPlayMusicKey, isPlay);
  GameEvents::OnChangeSound(isPlay ? 1.0f : 0.0f);
}

void GameSettingData::SetPlaySound(bool isPlay) {
  flags->sound = isPlay;
  Remember(IsPlaySoundKey, isPlay);
  GameEvents::OnChangeSoundFx(isPlay ? 1.0f : 0.0f);
}

void GameSettingData::SetVibration(bool isPlay) {
  flags->vibration = isPlay;
  Remember(IsPlayVibrationKey, isPlay);
}

}  // namespace game
