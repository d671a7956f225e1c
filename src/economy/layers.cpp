#include "economy/layers.h"

#include "engine/base/register.h"
#include "ui/layer_manager.h"

COMPONENT(game::StarterPackLayer)

namespace game {

void LayerManager::ShowStarterPackLayer(const std::string& source) {
  Open<StarterPackLayer>(LayerType::StarterPack, source);
}

}  // namespace game
