#include "world/biomes/biome_manager.h"

#include "core/game_events.h"
#include "engine/base/register.h"

COMPONENT(game::BiomeManager)

namespace game {

void BiomeManager::SetCurrentBiome(int biomeID) {
  if (std::exchange(currentBiome_, biomeID) != biomeID) GameEvents::OnBiomeChanged(biomeID);
}

}  // namespace game
