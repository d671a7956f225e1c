#include "economy/layers.h"

#include "engine/base/register.h"
#include "ui/layer_manager.h"

COMPONENT(game::PopupStatGemLayer)
COMPONENT(game::DropRateLayer)
COMPONENT(game::StarterPackLayer)

namespace game {

void LayerManager::ShopPopupStatGemLayer(const PopupStatGemLayerData& data) {
  Open<PopupStatGemLayer>(LayerType::StatGemLayer, data);
}
void LayerManager::ShowDropRateLayer(const GenericDropRatePopupData& data) {
  Open<DropRateLayer>(LayerType::DropRateLayer, data);
}
void LayerManager::ShowStarterPackLayer(const std::string& source) {
  Open<StarterPackLayer>(LayerType::StarterPack, source);
}

}  // namespace game
