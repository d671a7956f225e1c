// The light, the sky and the haze of a place: content/atmospheres/meadow.json. Between two places they change softly.
//
//   "Sky": {"atmosphere": "meadow"}                 // in a scene: from the moment it is switched on
//   Sky::ChangeTo(Atmosphere::Load("snow"), 3);
#pragma once
#include <string>
#include <string_view>

#include "engine/base/component.h"
#include "engine/base/math.h"

namespace engine {

struct Daylight {
  Color sun{1.0f, 0.93f, 0.78f};
  float sunStrength = 0.85f;
  float sunHeight = 46, sunHeading = -38;  // degrees above the horizon, and the way the light goes: 0 is z
  Color above{0.50f, 0.58f, 0.74f};        // light from the whole sky, and from the ground below
  Color below{0.42f, 0.38f, 0.34f};
  float shadows = 0.85f;  // how much of the sun they take away
  Color skyTop{0.30f, 0.58f, 0.88f}, skyMiddle{0.66f, 0.85f, 0.95f}, skyEdge{1.0f, 0.93f, 0.80f};
  float clouds = 0.5f;
  Color haze{0.80f, 0.89f, 0.92f};  // what far things fade into
  float hazeFrom = 25, hazeTo = 140, hazeMost = 0.85f;
  DESCRIBE(Daylight, sun, sunStrength, sunHeight, sunHeading, above, below, shadows, skyTop, skyMiddle, skyEdge, clouds,
           haze, hazeFrom, hazeTo, hazeMost)

  Vector3 SunDirection() const;  // the way its light goes
  static Daylight Between(const Daylight& from, const Daylight& to, float part);
};

class Atmosphere final : public Asset {
 public:
  static Ref<Atmosphere> Load(std::string_view address);
  Daylight light;
};

class Sky final : public Component {
 public:
  static Daylight Now();
  static void ChangeTo(Ref<Atmosphere> atmosphere, float seconds = 2);

  Ref<Atmosphere> atmosphere;
  float seconds = 0;
  DESCRIBE(Sky, atmosphere, seconds)
  void Show(std::string address) { ChangeTo(Atmosphere::Load(address), seconds); }
  CALLABLE(Sky, Show)

  void OnEnabled() override { ChangeTo(atmosphere, seconds); }
};

}  // namespace engine
