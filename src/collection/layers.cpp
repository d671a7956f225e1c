/*
 * Registers the relic screens and opens them for LayerManager. The relic list and the page of one
 * relic call for the top bar as well, after their own screen; the other two don't.
 */
#include "collection/layers.h"

#include "engine/base/register.h"
#include "ui/layer_manager.h"

COMPONENT(game::RelicLayer)
COMPONENT(game::RelicInfoLayer)
COMPONENT(game::RelicDiggingRateLayer)

namespace game {

void LayerManager::ShowRelicLayer() {
  Open<RelicLayer>(LayerType::RelicLayer);
  ShowTopbarLayer();
}
void LayerManager::ShowRelicInfoLayer(int relicId) {
  Open<RelicInfoLayer>(LayerType::RelicInfoLayer, relicId);
  ShowTopbarLayer();
}
void LayerManager::ShowSoulOrbGuideLayer() { ShowLayer(LayerType::SoulOrbGuide); }
void LayerManager::ShowRelicDiggingRateLayer() { Open<RelicDiggingRateLayer>(LayerType::RelicDiggingRate); }

}  // namespace game
