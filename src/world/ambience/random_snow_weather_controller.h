// Light snow or a blizzard, and another throw of the dice from time to time.
#pragma once
#include "core/prelude.h"
#include "engine/base/component.h"

namespace engine {
class ParticleEffect;
}

namespace game {

enum class WeatherMode { None, NormalSnow, Blizzard };
DESCRIBE_ENUM(WeatherMode, None, NormalSnow, Blizzard)

class RandomSnowWeatherController : public Component {
 public:
  void RollRandomWeather();
  void SetWeather(WeatherMode weatherMode);
  WeatherMode CurrentWeather() const { return currentWeather; }

  void OnChecked() override;
  void OnEnabled() override;
  void OnStarted() override { SetWeather(currentWeather); }  // effects may have begun by themselves
  void OnUpdate() override;
  void OnDisabled() override;

 private:
  void ScheduleNextCheck();

  Ref<ParticleEffect> normalSnowParticle, blizzardParticle;
  float blizzardChance = 0.35f;
  bool rollOnEnable = true, rerollOverTime = true;
  float checkInterval = 10;
  bool stopAndClearInactiveSystem = true;  // else what is in the air still falls
  WeatherMode currentWeather = WeatherMode::None;
  DESCRIBE(RandomSnowWeatherController, normalSnowParticle, blizzardParticle, blizzardChance, rollOnEnable,
           rerollOverTime, checkInterval, stopAndClearInactiveSystem, currentWeather)
  double nextCheckTime_ = 0;
};

}  // namespace game
