#include "modes/layers.h"

#include "engine/base/register.h"
#include "playerdata/modes/data_manager_seasons.h"
#include "ui/layer_manager.h"

COMPONENT(game::BossRaidLayer)
COMPONENT(game::BossRaidMissionLayer)
COMPONENT(game::BossRaidShopLayer)

namespace game {

void LayerManager::ShowBossRaidLayer() {
  if (int64_t secondsLeft; DataManager::IsBossRaidSeasonWaiting(secondsLeft)) return ShowSeasonWaiting(secondsLeft);
  Open<BossRaidLayer>(LayerType::BossRaidLayer);
  ShowTopbarLayer();
}
void LayerManager::ShowBossRaidMissionLayer(Callback onHideLayer) {
  Open<BossRaidMissionLayer>(LayerType::BossRaidMissionLayer, std::move(onHideLayer));
}
void LayerManager::ShowBossRaidShopLayer(Callback onHideLayer) {
  Open<BossRaidShopLayer>(LayerType::BossRaidShopLayer, std::move(onHideLayer));
  ShowTopbarLayer();
}

}  // namespace game
