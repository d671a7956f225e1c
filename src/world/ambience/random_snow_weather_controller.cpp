/*
 * Shows one of two particle effects, chosen by chance on enabling and again at intervals, if so
 * set. Each change goes through SetWeather, which remembers the mode and switches both effects, so
 * None stops both.
 */
#include "world/ambience/random_snow_weather_controller.h"

#include <algorithm>

#include "engine/base/random.h"
#include "engine/base/register.h"
#include "engine/base/time.h"
#include "engine/picture/particle_effect.h"

COMPONENT(game::RandomSnowWeatherController)

namespace game {
namespace {

void Switch(const Ref<ParticleEffect>& effect, bool on, bool clears) {
  if (!effect) return;
  if (on) {
    // Throwing the same weather again does not restart it.
    if (!effect->IsPlaying()) effect->Play();
    return;
  }
  effect->Stop();
  if (clears) effect->Clear();
}

}  // namespace

void RandomSnowWeatherController::OnChecked() {
  constexpr float ShortestInterval = 0.1f;
  blizzardChance = std::clamp(blizzardChance, 0.0f, 1.0f);
  // Keeps a zero or negative interval from throwing the dice every frame.
  checkInterval = std::max(checkInterval, ShortestInterval);
}

void RandomSnowWeatherController::OnEnabled() {
  if (rollOnEnable)
    RollRandomWeather();
  else
    SetWeather(currentWeather);
  ScheduleNextCheck();
}

void RandomSnowWeatherController::OnDisabled() {
  // Clears whatever the setting says, but currentWeather stays, so without rollOnEnable the same
  // weather returns.
  for (const auto& effect : {normalSnowParticle, blizzardParticle}) Switch(effect, false, true);
}

void RandomSnowWeatherController::OnUpdate() {
  if (!rerollOverTime || Time::Now() < nextCheckTime_) return;
  RollRandomWeather();
  ScheduleNextCheck();
}

void RandomSnowWeatherController::ScheduleNextCheck() { nextCheckTime_ = Time::Now() + checkInterval; }

void RandomSnowWeatherController::RollRandomWeather() {
  // With a chance of 0.35 a throw of 0.2 brings the blizzard and 0.6 light snow.
  SetWeather(Random::Between(0.0f, 1.0f) < blizzardChance ? WeatherMode::Blizzard : WeatherMode::NormalSnow);
}

void RandomSnowWeatherController::SetWeather(WeatherMode weatherMode) {
  currentWeather = weatherMode;
  Switch(normalSnowParticle, weatherMode == WeatherMode::NormalSnow, stopAndClearInactiveSystem);
  Switch(blizzardParticle, weatherMode == WeatherMode::Blizzard, stopAndClearInactiveSystem);
}

}  // namespace game
