/*
 * Switches music, sound and vibration, checks that the listeners are told, and that the choices
 * survive a kill once InitData reads them again.
 */
#include "save/game_setting_data.h"

#include <gtest/gtest.h>

#include "core/game_events.h"
#include "tests/support/stepped_game.h"

using namespace game;

TEST(GameSettingData, RemembersWhatWasSwitched) {
  SteppedGame game;
  // -1 is no volume a switch sends, so it shows that a listener has not been called.
  float music = -1, sound = -1;
  const auto listener = SceneObject::Make("listener");
  GameEvents::OnChangeSound.Add(listener.Get(), [&](float volume) { music = volume; });
  GameEvents::OnChangeSoundFx.Add(listener.Get(), [&](float volume) { sound = volume; });

  GameSettingData::InitData();
  EXPECT_TRUE(GameSettingData::IsPlayMusic() && GameSettingData::IsPlaySound() && GameSettingData::IsPlayVibration());
  GameSettingData::SetPlayMusic(false);
  EXPECT_EQ(music, 0);
  EXPECT_EQ(sound, -1);
  GameSettingData::SetPlaySound(true);
  EXPECT_EQ(sound, 1);
  GameSettingData::SetVibration(false);

  game.Kill();  // they are on the disk already
  // Until InitData runs again, the switch reads as on, whatever was stored.
  EXPECT_TRUE(GameSettingData::IsPlayMusic());
  // A stored value other than 1, here 2, reads as off.
  Preferences::SetInt("IsPlaySound", 2);
  GameSettingData::InitData();
  EXPECT_FALSE(GameSettingData::IsPlayMusic());
  EXPECT_FALSE(GameSettingData::IsPlaySound());
  EXPECT_FALSE(GameSettingData::IsPlayVibration());
}
