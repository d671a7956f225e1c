// Knows in which biome the player is.
#pragma once
#include "core/mono_singleton.h"

namespace game {

class BiomeManager : public MonoSingleton<BiomeManager> {
 public:
  void SetCurrentBiome(int biomeID);

 private:
  int currentBiome_ = 0;  // none yet
};

}  // namespace game
