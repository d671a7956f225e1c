// What a place looks and sounds like while the player is there: its light, its weather, its music. Each map has one;
// until the player's biome is known, that of the first counts. The hall of a game mode has one without a biome, which
// counts for as long as it is switched on.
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
  bool Counts() const;
  void Show(bool isHere);

  int biomeID = 0;
  Ref<Atmosphere> atmosphere;
  float blendSeconds = 3;    // on the way from one map to another
  Ref<SceneObject> weather;  // hangs over the player
  std::vector<Ref<SoundClip>> music;
  DESCRIBE(BiomeMood, biomeID, atmosphere, blendSeconds, weather, music)

  bool isHere_ = false;
  Ref<SceneObject> fallingWeather_;
};

}  // namespace game
