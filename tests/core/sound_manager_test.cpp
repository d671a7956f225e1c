/*
 * Checks that the sound manager carries the settings over to the mixer, stays the only one and
 * shuffles its music. Each test starts with a fresh game and one manager made from its template;
 * volumes are read back from the mixer.
 */
#include "core/sound_manager.h"

#include <gmock/gmock.h>

#include <set>

#include "config/assets/economy_assets.h"
#include "core/game_events.h"
#include "engine/content/templates.h"
#include "save/game_setting_data.h"
#include "tests/support/stepped_game.h"

using namespace game;

namespace {

struct Sounds : testing::Test {
  // The game is declared last but is ready here, as members are built before the constructor's
  // body runs.
  Sounds() { Make(); }
  Ref<SoundManager> Make() {
    const Ref<SceneObject> made = Instantiate(Templates::Get("managers/sound"));
    // Gives the manager a frame to start, or a duplicate time to disappear.
    game.Frame();
    return made ? made->Get<SoundManager>() : nullptr;
  }
  static float Music() { return AudioMixer::Load()->GetFloat("BGMusic"); }
  static float Effects() { return AudioMixer::Load()->GetFloat("SoundFx"); }
  SteppedGame game;
};

}  // namespace

TEST_F(Sounds, VolumesFollowTheSettings) {
  // Twice the amplitude in decibels: 20 * log10(2).
  constexpr float Twice = 6.0206f;
  EXPECT_FLOAT_EQ(Music(), 0);
  EXPECT_NEAR(Effects(), Twice, 0.001f);
  GameSettingData::SetPlayMusic(false);
  GameSettingData::SetPlaySound(false);
  EXPECT_FLOAT_EQ(Music(), -100);
  EXPECT_FLOAT_EQ(Effects(), -100);
  GameSettingData::SetPlaySound(true);
  SoundManager::Instance()->MuteAll();
  EXPECT_FLOAT_EQ(Music(), -80);
  EXPECT_FLOAT_EQ(Effects(), -80);
  SoundManager::Instance()->RestoreSoundFromSettings();
  // Restoring follows the settings, so the music that was switched off stays off.
  EXPECT_FLOAT_EQ(Music(), -100);
  EXPECT_NEAR(Effects(), Twice, 0.001f);
}

TEST_F(Sounds, ASecondManagerTakesNothingOver) {
  const Ref<SoundManager> first = SoundManager::Instance();
  EXPECT_EQ(Make(), nullptr);
  EXPECT_EQ(SoundManager::Instance(), first);
  // The first manager must still be listening after the duplicate has gone.
  GameEvents::OnChangeSound(0);
  EXPECT_FLOAT_EQ(Music(), -100);
}

TEST_F(Sounds, MusicPlaysEachTrackOnceBeforeAnyComesAgain) {
  const Ref<AudioSource> source = SoundManager::Instance()->Owner().FindChild("Music")->Get<AudioSource>();
  game.Run(1);
  EXPECT_FALSE(source->IsPlaying());
  SoundManager::Instance()->PlayBackGroundMusic();
  // Each round must play both tracks; stopping one makes the manager choose the next on the
  // following frame.
  for (int round = 0; round < 3; ++round) {
    std::set<std::string> heard;
    for (int track = 0; track < 2; ++track) {
      game.Frame();
      ASSERT_TRUE(source->IsPlaying());
      heard.insert(source->clip->Name());
      source->Stop();
    }
    EXPECT_EQ(heard.size(), 2u);
  }
  game.Frame();
  SoundManager::Instance()->StopBackGroundMusic();
  game.Frame();
  // A deliberate stop must not be taken for the end of a track.
  EXPECT_FALSE(source->IsPlaying());
}
