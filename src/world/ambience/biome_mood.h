// What a biome looks and sounds like while the player is there: its light, its weather, its music. One a map; until the
// player's biome is known, that of the first map counts.
#pragma once
#include <vector>

#include "core/prelude.h"
#include "engine/base/component.h"

namespace engine {
class Atmosphere;
class SoundClip;
}  // namespace engine

namespace game {

class BiomeMood : public Component {
 public:
  void OnEnabled() override;
  void OnLateUpdate() override;
  void OnDisabled() override;

 private:
  void HandleBiome(int biomeId);

  int biomeID = 0;
  Ref<Atmosphere> atmosphere;
  float blendSeconds = 3;
  Ref<SceneObject> weather;  // hangs over the player
  std::vector<Ref<SoundClip>> music;
  DESCRIBE(BiomeMood, biomeID, atmosphere, blendSeconds, weather, music)

  bool isHere_ = false;
  Ref<SceneObject> fallingWeather_;
};

}  // namespace game
