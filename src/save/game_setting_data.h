// What the settings screen switches. It belongs to the device, not to the player's save.
#pragma once
#include <string_view>

namespace game {

class GameSettingData {
 public:
  static constexpr std::string_view IsPlayMusicKey = "IsPlayMusic";
  static constexpr std::string_view IsPlaySoundKey = "IsPlaySound";
  static constexpr std::string_view IsPlayVibrationKey = "IsPlayVibration";

  static void InitData();  // what this device remembers; until then all are on

  static bool IsPlayMusic();
  static bool IsPlaySound();
  static bool IsPlayVibration();

  static void SetPlayMusic(bool isPlay);  // tells OnChangeSound
  static void SetPlaySound(bool isPlay);  // tells OnChangeSoundFx
  static void SetVibration(bool isPlay);
};

}  // namespace game
