/*
 * Renders recipes into samples and measures their pitch and loudness, plays clips through a source
 * on a stepped clock, and watches through weak pointers who still holds samples. The fixture
 * supplies the engine, one source and the list of names that the loudspeaker reports as begun.
 * Tests of clips and sources move time with the engine, while those that start channels directly
 * sleep in real time. Whoever opens the loudspeaker closes it at the end of the test.
 */
#include "engine/sound/sound.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <cmath>
#include <filesystem>
#include <fstream>
#include <thread>

#include "engine/content/files.h"
#include "engine/sound/audio_source.h"
#include "engine/sound/loudspeaker.h"
#include "tests/support/stepped_engine.h"

using namespace engine;
using testing::ElementsAre;

namespace {

// Points the content at the test's own folder and puts the game's folder back afterwards, since
// that setting outlives the fixture. The engine is declared first, so it stands before the source
// is made and goes after the other members.
struct Sounds : testing::Test {
  Sounds() {
    ContentFiles::SetFolders({"tests/engine/sound/content"});
    source = SceneObject::Make("Bell")->Add<AudioSource>();
    Loudspeaker::Began().Add(nullptr, [this](const std::string& name) { heard.push_back(name); });
  }
  ~Sounds() override { ContentFiles::SetFolders({"content"}); }
  SteppedEngine engine;
  Ref<AudioSource> source;
  std::vector<std::string> heard;
};

// How often the left side swings in a second, between two moments.
double HertzOf(const std::vector<int16_t>& samples, double from, double to) {
  // Moments in seconds become frame numbers; a frame is two values, left and then right.
  const auto first = static_cast<size_t>(from * Recipe::Rate), last = static_cast<size_t>(to * Recipe::Rate);
  int rises = 0;
  // Counts the steps from below zero to zero or above, with 2 * i as the left value of frame i. A
  // tone of 440 over 0.3 seconds rises about 132 times. One rise more or less shifts the result by
  // 3.3, which is why the tests allow 4.
  for (size_t i = first + 1; i < last; ++i) rises += samples[2 * i - 2] < 0 && samples[2 * i] >= 0;
  return rises / (to - from);
}
// The mean distance of the left side from zero, where 1 stands for 16383, half of the 16 bit
// range. A steady sine that peaks there gives 2 / pi, about 0.64. The span must hold at least one
// frame, or the division is by zero.
double LoudnessOf(const std::vector<int16_t>& samples, double from, double to) {
  double sum = 0;
  const auto first = static_cast<size_t>(from * Recipe::Rate), last = static_cast<size_t>(to * Recipe::Rate);
  for (size_t i = first; i < last; ++i) sum += std::abs(samples[2 * i]) / 16383.0;
  return sum / static_cast<double>(last - first);
}

}  // namespace

TEST_F(Sounds, RecipesSoundAsWritten) {
  const auto tone = Recipe::Read("tone").Render();
  EXPECT_EQ(tone.size(), size_t{Recipe::Rate});  // half a second, left and right
  EXPECT_NEAR(HertzOf(tone, 0.05, 0.35), 440, 4);
  EXPECT_NEAR(LoudnessOf(tone, 0.05, 0.35), 2 / std::numbers::pi, 0.02);
  EXPECT_LT(LoudnessOf(tone, 0.49, 0.5), 0.05);
  EXPECT_NEAR(HertzOf(Recipe::Read("high_tone").Render(), 0.05, 0.35), 880, 4);

  Recipe swing{.tones = {{.wave = Wave::Noise, .cut = 900}}};
  const auto asWritten = swing.Render();
  swing.tune = 0.8f;
  EXPECT_NE(swing.Render(), asWritten) << "noise has a height, too";

  const Recipe tune = Recipe::Read("tune");
  EXPECT_EQ(tune.Length(), 2);  // eight steps
  const auto samples = tune.Render();
  // Eight steps in two seconds are a quarter of a second each, so the third begins at 0.5. The
  // jump in loudness shows that a note starts right there.
  EXPECT_GT(LoudnessOf(samples, 0.5, 0.6), 3 * LoudnessOf(samples, 0.45, 0.5));
  EXPECT_GT(LoudnessOf(samples, 0, 0.005), 0);  // what rings beyond the end is heard at the beginning

  // The last three names are no pitches and give 0 instead of an exception: an unknown letter, a
  // missing octave and a missing letter.
  for (const auto& [note, hertz] :
       {std::pair{"A4", 440.0}, {"C4", 261.63}, {"Bb2", 116.54}, {"F#5", 739.99}, {"H4", 0}, {"C", 0}, {" 4", 0}})
    EXPECT_NEAR(Pitch::OfNote(note), hertz, 0.01) << note;
}

TEST_F(Sounds, AreMadeAnewAfterMemoryWasShort) {
  const Ref<SoundClip> tone = SoundClip::Load("tone");
  // TakeSamples gives null while there is nothing to hand out yet, so the engine runs until it
  // gives something.
  const auto take = [&] {
    std::shared_ptr<const SoundClip::Samples> samples;
    engine.RunUntil([&] { return (samples = tone->TakeSamples()) != nullptr; });
    return samples;
  };
  // The shared pointer from take() is gone at the end of this line. If the samples outlived
  // SaveMemory, somebody other than this test would be holding them.
  const std::weak_ptr<const SoundClip::Samples> first = take();
  App::SaveMemory();
  EXPECT_TRUE(first.expired());
  EXPECT_NE(take(), nullptr);
}

TEST_F(Sounds, AllOfTheGamesCanBeMade) {
  ContentFiles::SetFolders({"content"});
  const auto files = ContentFiles::List("sounds", ".json");
  EXPECT_GT(files.size(), 20u);
  // Cuts "sounds/" (7 letters) from the front and ".json" (5) from the end: "sounds/tone.json" has
  // 16 letters, and the 4 from the seventh on are "tone".
  for (const std::string& file : files) EXPECT_NO_THROW(SoundClip::Load(file.substr(7, file.size() - 12))) << file;
}

TEST_F(Sounds, ASourcePlaysByTheGamesClock) {
  source->clip = SoundClip::Load("tone");
  source->Play();
  EXPECT_TRUE(source->IsPlaying());
  // The tone lasts half a second. It plays 0.3, rests through the pause of one second, and has
  // reached 0.48 after the next run and 0.52 after the last. Going on after a pause is no new
  // beginning, so it is heard once.
  engine.Run(0.3);
  source->Pause();
  EXPECT_FALSE(source->IsPlaying());
  engine.Run(1);
  source->Play();  // goes on
  engine.Run(0.18);
  EXPECT_TRUE(source->IsPlaying());
  engine.Run(0.04);
  EXPECT_FALSE(source->IsPlaying());
  EXPECT_THAT(heard, ElementsAre("tone"));

  source->loop = true;
  source->Play();
  Time::SetScale(0);  // a pause of the game is none of the music
  engine.Run(5);
  EXPECT_TRUE(source->IsPlaying());
  source->PlayOneShot(SoundClip::Load("high_tone"), 0.5f);
  source->Owner().SetActive(false);
  source->Owner().SetActive(true);
  EXPECT_TRUE(source->IsPlaying());  // the short one
  source->Pause();
  source->clip = SoundClip::Load("high_tone");
  source->Play();  // another one begins
  // In order: the first play, the looped one, the single shot, and the new clip. Switching the
  // object off and on has added none.
  EXPECT_THAT(heard, ElementsAre("tone", "tone", "high_tone", "high_tone"));
  source->Stop();
  EXPECT_FALSE(source->IsPlaying());
  source->clip = nullptr;
  source->Play();
  source->PlayOneShot(nullptr);
  EXPECT_FALSE(source->IsPlaying());
  EXPECT_EQ(heard.size(), 4u);
}

TEST_F(Sounds, MixerLevelsLastAndAreGains) {
  const Ref<AudioMixer> mixer = AudioMixer::Load();
  // 20 * log10(2) is about 6.02 decibels, a gain of 2. The second Load sees it, so levels belong
  // to the mixer and not to the reference in hand.
  EXPECT_TRUE(mixer->SetFloat("SoundFx", 20 * std::log10(2.0f)));
  EXPECT_TRUE(mixer->SetFloat("BGMusic", -80));
  EXPECT_FALSE(mixer->SetFloat("Voices", 3));
  EXPECT_NEAR(AudioMixer::Load("main")->GainOf(AudioGroup::SoundFx), 2, 0.001);
  // By the formula -80 would still be a gain of 0.0001, but this level counts as silence and gives
  // exactly 0. GetFloat still returns the level as it was set.
  EXPECT_EQ(mixer->GainOf(AudioGroup::BGMusic), 0);
  EXPECT_EQ(mixer->GetFloat("BGMusic"), -80);
}

TEST_F(Sounds, AMachineWithoutADeviceIsSilentAndContent) {
  Loudspeaker::Open();
  const auto ears = SceneObject::Make("Ears")->Add<AudioListener>();
  source->reach = 10;
  source->clip = SoundClip::Load("tune");
  source->loop = true;
  source->Play();
  for (int i = 0; i < 200; ++i) {
    source->PlayOneShot(SoundClip::Load(i % 2 ? "tone" : "high_tone"), 1);
    // The ears wander from -10 to 9 and start again. At -10 the distance to the origin is about
    // 10.05, just beyond the reach of 10, so the source passes in and out of hearing.
    ears->Owner().SetPosition({static_cast<float>(i % 20 - 10), 0, 1});
    WaitForWorkers();
    engine.Frame();
  }
  // A loop that is switched off still plays to the end of its round. The tune takes two seconds,
  // so three are enough.
  source->loop = false;
  engine.Run(3);
  EXPECT_FALSE(source->IsPlaying());
  source->Play();
  ResetRun();  // while the device still reads
  Loudspeaker::Close();
}

// Music takes ten megabytes a minute, and its channel may not be needed again for long.
TEST_F(Sounds, WhatHasEndedIsNotKept) {
  Loudspeaker::Open();
  // Once this returns, the test holds the samples weakly, so they live as long as the sound side
  // keeps them.
  const auto play = [](size_t length) {
    const auto samples = std::make_shared<SoundClip::Samples>();
    samples->values.resize(length);
    Channel::Start(samples, false, false, 1);
    return std::weak_ptr(samples);
  };
  for (int i = 0; i < 8; ++i) play(2);  // the next sounds take these channels again
  const auto music = play(2000);
  // Waits up to five seconds of real time, in 100 rounds of 50 milliseconds, and stops as soon as
  // the music is let go.
  for (int i = 0; i < 100 && !music.expired(); ++i) {
    std::this_thread::sleep_for(std::chrono::milliseconds(50));
    play(2);
  }
  EXPECT_TRUE(music.expired());
  Loudspeaker::Close();
}

// What began before the call came, and what begins meanwhile, is heard afterwards.
TEST_F(Sounds, WaitWhileTheAppIsAway) {
  Loudspeaker::Open();
  std::vector<std::weak_ptr<SoundClip::Samples>> played;
  const auto play = [&] {
    const auto samples = std::make_shared<SoundClip::Samples>();
    samples->values.resize(2000);
    Channel::Start(samples, false, false, 1);
    played.push_back(samples);
  };
  // Looks at the first four alone, one begun before the pause and three during it. The sounds
  // added later to keep things going must not count. At least four must have been played before
  // this is called.
  const auto waiting = [&] {
    return std::count_if(played.begin(), played.begin() + 4, [](const auto& held) { return !held.expired(); });
  };
  play();
  Loudspeaker::SetPaused(true);
  for (int i = 0; i < 3; ++i) {
    play();
    std::this_thread::sleep_for(std::chrono::milliseconds(100));
  }
  EXPECT_EQ(waiting(), 4);
  Loudspeaker::SetPaused(false);
  for (int i = 0; i < 100 && waiting() > 0; ++i) {
    std::this_thread::sleep_for(std::chrono::milliseconds(50));
    play();
  }
  EXPECT_EQ(waiting(), 0);
  Loudspeaker::Close();
}

TEST_F(Sounds, MistakesAndRecordings) {
  // The process number keeps test runs side by side out of each other's files.
  const std::filesystem::path folder = std::filesystem::temp_directory_path() / ("sounds_" + std::to_string(getpid()));
  std::filesystem::create_directories(folder / "sounds");
  ContentFiles::AddFolder(folder.string());
  for (const auto& [text, complaint] :
       {std::pair{R"({"tones": [{"pitch": "H3"}]})", "sounds/bad.json.tones[0].pitch: \"H3\" is no pitch"},
        {R"({"melodies": [{"notes": ["C4 X"]}]})", "\"X\" is no note"},
        {R"({})", "it has no tones"},
        {R"({"from": "bad"})", "builds on itself"}}) {
    // The stream is a temporary and closes at the end of this line, so the text is on disk before
    // Load reads it. The same name is used each time, so a failed load must not be remembered.
    std::ofstream(folder / "sounds/bad.json") << text;
    try {
      SoundClip::Load("bad");
      ADD_FAILURE() << text;
    } catch (const std::exception& error) {
      EXPECT_THAT(error.what(), testing::HasSubstr(complaint));
    }
  }
  std::ofstream(folder / "sounds/broken.wav") << "RIFF and nothing more";
  EXPECT_THROW(SoundClip::Load("broken"), std::runtime_error);

  // Takes the first bytes of the value as they lie in memory, at most four. On a little-endian
  // machine that is the order a WAV file wants.
  const auto number = [](uint32_t value, int bytes) {
    return std::string(reinterpret_cast<const char*>(&value), static_cast<size_t>(bytes));
  };
  constexpr uint32_t Rate = 22050, Size = Rate * 2;  // a second, one side, 16 bits
  // The first size counts what follows it: 4 for WAVE, 24 for the format part, 8 for the head of
  // the data, 36 in all, and then the data.
  std::ofstream(folder / "sounds/second.wav", std::ios::binary)
      << "RIFF" << number(36 + Size, 4) << "WAVEfmt " << number(16, 4) << number(1, 2) << number(1, 2)
      << number(Rate, 4) << number(Rate * 2, 4) << number(2, 2) << number(16, 2) << "data" << number(Size, 4)
      << std::string(Size, '\x10');
  EXPECT_NEAR(SoundClip::Load("second")->Length(), 1, 0.01);
  Loudspeaker::Close();
  std::filesystem::remove_all(folder);
}

// A phone has no room for all the music of a world.
TEST_F(Sounds, MusicIsHeldByWhoeverPlaysItAndShortSoundsForEver) {
  for (const auto& [name, lasts] : {std::pair("song", false), {"tune", true}}) {
    const auto clip = SoundClip::Load(name);
    std::shared_ptr<const SoundClip::Samples> samples;
    ASSERT_TRUE(engine.RunUntil([&] { return (samples = clip->TakeSamples()) != nullptr; }, 5));
    const std::weak_ptr<const SoundClip::Samples> held = samples;
    // With the test's own hold gone, the weak pointer tells whether the clip kept the samples: not
    // for the song, but for the tune.
    samples.reset();
    EXPECT_EQ(!held.expired(), lasts) << name;
    EXPECT_TRUE(engine.RunUntil([&] { return clip->TakeSamples() != nullptr; }, 5)) << "it can be played again";
  }
}
