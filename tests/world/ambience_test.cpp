// What makes a place alive: birds, music, weather.
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <cmath>
#include <set>

#include "engine/content/files.h"
#include "engine/content/templates.h"
#include "engine/picture/atmosphere.h"
#include "engine/picture/particle_effect.h"
#include "engine/sound/audio_source.h"
#include "engine/sound/recipe.h"
#include "tests/support/made_object.h"
#include "tests/support/stepped_engine.h"
#include "world/ambience/bird_flight_system.h"
#include "world/ambience/gameplay_background_music_controller.h"
#include "world/ambience/random_snow_weather_controller.h"
#include "world/biomes/biome_manager.h"

using namespace game;

namespace {

struct Ambience : testing::Test {
  engine::SteppedEngine engine;
};

// In decibels below the loudest there is, from a speaker as small as a phone's, which has no bass.
float LoudnessOnAPhone(const std::string& sound) {
  // Each pass keeps 0.96 of its previous output plus the change in its input, so a steady level
  // dies away while quick changes get through. Two passes in a row cut the bass more steeply than
  // one would.
  constexpr float KeptOfBass = 0.96f;  // a step later: it falls off below 300 Hertz
  const std::vector<int16_t> samples = engine::Recipe::Read(sound).Render();
  double power = 0;
  float last = 0, once = 0, lastOnce = 0, twice = 0;
  for (size_t i = 0; i < samples.size(); i += 2) {
    // Left and right lie next to each other, so the loop goes by pairs and needs an even count.
    // Their sum over 65536 is the mean of both on a scale from -1 to 1: 16384 and 16384 give 0.5.
    const float now = static_cast<float>(samples[i] + samples[i + 1]) / 65536;
    // The exchange returns the value of the step before and stores the present one for the next.
    // The second pass takes this result, so the two lines cannot change places.
    once = KeptOfBass * (once + now - std::exchange(last, now));
    twice = KeptOfBass * (twice + once - std::exchange(lastOnce, once));
    power += twice * twice;
  }
  // There are half as many steps as samples, hence the 2 that makes this a mean per step. A mean
  // of 0.001 gives -30; pure silence gives minus infinity and fails the test.
  return static_cast<float>(10 * std::log10(2 * power / static_cast<double>(samples.size())));
}

}  // namespace

TEST_F(Ambience, NoMusicIsMuchLouderThanTheOthers) {
  // Dropping 7 characters in front and 5 behind turns sounds/music/a.json into music/a, the name a
  // recipe is read by. Two tracks that pass differ by 4 decibels at most.
  for (const std::string& file : engine::ContentFiles::List("sounds/music", ".json"))
    EXPECT_NEAR(LoudnessOnAPhone(file.substr(7, file.size() - 12)), -30, 2) << file;
}

TEST_F(Ambience, BirdsCrossTheSkyAndVanishAtTheEnd) {
  // The way is 50 long and flown at 5 a second, so a flight takes 10 seconds; the times below are
  // counted from that.
  const auto flock = engine::MakeObject(R"({"components": {"BirdFlightSystem": {
      "birdObjects": ["#Bird"], "flightPaths": [{"startPoint": "#A", "endPoint": "#B"}], "minSpawnInterval": 1, "maxSpawnInterval": 1,
      "minSpeed": 5, "maxSpeed": 5, "arcHeight": 3}},
    "children": [{"name": "Bird", "scale": 2}, {"name": "A", "position": [-25, 5, 0]}, {"name": "B", "position": [25, 5, 0]}]})");
  const auto bird = flock->FindChild("Bird");
  EXPECT_FALSE(bird->IsActive());
  std::set<bool> arches;
  for (int flight = 0; flight < 12; ++flight) {
    ASSERT_TRUE(engine.RunUntil([&] { return bird->IsActive(); }, 3));
    engine.Run(5);
    EXPECT_NEAR(bird->Position().x, 0, 0.3f);
    EXPECT_GT(bird->Forward().x, 0.99f);
    EXPECT_NEAR(bird->Scale().x, 2, 0.01f);
    // Both ends lie at height 5, so an arch of 3 passes the middle at 8 and a flat flight stays
    // below 7.9. The set holds two values at the end only if both kinds were flown.
    arches.insert(bird->Position().y > 7.9f);
    // At 9.7 seconds the bird is close to its end and must already be shrinking, so that it
    // doesn't pop out of sight at full size.
    engine.Run(4.7);
    EXPECT_LT(bird->Scale().x, 1.95f);
    ASSERT_TRUE(engine.RunUntil([&] { return !bird->IsActive(); }, 0.5));
    EXPECT_NEAR(bird->Position().x, 25, 0.3f);
  }
  EXPECT_EQ(arches.size(), 2u);

  ASSERT_TRUE(engine.RunUntil([&] { return bird->IsActive(); }, 3));
  // Switched off in mid-flight, the flock has to put its bird away at once and give it back its
  // exact scale, or the next flight would start from a wrong size.
  flock->SetActive(false);
  EXPECT_FALSE(bird->IsActive());
  EXPECT_EQ(bird->LocalScale(), Vector3(2, 2, 2));
}

TEST_F(Ambience, MusicGoesOnWithAnotherTrackAndFollowsTheBiome) {
  const auto player = engine::MakeObject(
      R"({"components": {"AudioSource": {"group": "BGMusic", "volume": 0.8}, "GameplayBackgroundMusicController": {
      "MusicSource": ".", "MusicClips": ["button_click", "button_close", "drop_item"]}}})");
  const auto music = player->Get<GameplayBackgroundMusicController>();
  const auto source = player->Get<AudioSource>();
  std::set<std::string> heard;
  Ref<SoundClip> last;
  for (int track = 0; track < 20; ++track) {
    music->PlayNextTrack();
    // In the first round this compares with null, so it also proves that a clip was chosen at all.
    EXPECT_NE(source->clip, last);
    last = source->clip;
    heard.insert(last->Name());
  }
  EXPECT_EQ(heard.size(), 3u);
  engine.Run(10);
  EXPECT_TRUE(source->IsPlaying()) << "one follows the other";

  music->PauseMusic();
  // A paused source is as silent as one whose track has ended. The second that passes here shows
  // that the pause isn't taken for an end and answered with the next track.
  engine.Run(1);
  EXPECT_FALSE(source->IsPlaying());
  music->PlayMusic();
  EXPECT_TRUE(source->IsPlaying());

  const auto sky = SceneObject::Make("biomes")->Add<BiomeManager>();
  engine::MakeObject(
      R"({"components": {"BiomeMood": {"biomeID": 2, "atmosphere": "snow", "music": ["gate_sink"], "blendSeconds": 1}}})");
  engine.Run(0.5);
  EXPECT_NE(source->clip->Name(), "gate_sink") << "it lies ahead";
  // Three seconds are more than the blend of one, so by then the new track has replaced the old
  // and the volume must be back at exactly 0.8, not left somewhere within a fade.
  sky->SetCurrentBiome(2);
  engine.Run(3);
  EXPECT_EQ(source->clip->Name(), "gate_sink");
  EXPECT_EQ(source->volume, 0.8f);
  EXPECT_EQ(Sky::Now().clouds, Atmosphere::Load("snow")->light.clouds);
}

TEST_F(Ambience, ItSnowsOrStorms) {
  const auto weather = engine::MakeObject(R"({"components": {"RandomSnowWeatherController": {
      "normalSnowParticle": "#Snow", "blizzardParticle": "#Storm", "checkInterval": 1}},
    "children": [{"name": "Snow", "from": "effects/snow"}, {"name": "Storm", "from": "effects/snow"}]})");
  const auto sky = weather->Get<RandomSnowWeatherController>();
  const auto plays = [&](const char* name) { return weather->FindChild(name)->Get<ParticleEffect>()->IsPlaying(); };
  int storms = 0;
  for (int i = 0; i < 200; ++i) {
    // One second is one check interval, so the weather may change between any two rounds, and
    // exactly one of the two effects has to play after each.
    engine.Run(1);
    const bool isStorm = sky->CurrentWeather() == WeatherMode::Blizzard;
    ASSERT_EQ(plays("Storm"), isStorm);
    ASSERT_EQ(plays("Snow"), !isStorm);
    storms += isStorm;
  }
  // Passing counts run from 46 to 94, around a middle of 70 in 200, or 35 in 100. At that rate
  // chance strays by about 7, so the bounds leave room for more than three times as much.
  EXPECT_GT(storms, 45);
  EXPECT_LT(storms, 95);
  sky->SetWeather(WeatherMode::None);
  EXPECT_FALSE(plays("Storm") || plays("Snow"));
}
