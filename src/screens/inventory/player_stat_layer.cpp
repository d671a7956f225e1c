/*
 * Fills a list of rows with a player's combat power, followed by the stats in _statLoadOrder with
 * their base and final values from PlayerNumbers. Rows are kept in a pool, so opening the layer
 * again reuses them.
 */
#include "screens/inventory/player_stat_layer.h"

#include "engine/base/register.h"
#include "kinds/stat_type.h"
#include "playerdata/data_manager.h"
#include "save/records/player_data.h"
#include "screens/inventory/player_numbers.h"
#include "ui/layer_manager.h"

COMPONENT(game::PlayerStatLayer)

namespace game {

void PlayerStatLayer::InitLayer() {
  if (DataManager::PlayerData) InitLayer(*DataManager::PlayerData);
}

void PlayerStatLayer::InitLayer(const PlayerData& player) {
  if (_statItemPool.empty()) return;
  size_t place = 0;
  NextRow(place++)->SetData(StatType::Attack, PlayerNumbers::CombatPower(player), 0, false);
  for (const StatType stat : _statLoadOrder)
    NextRow(place++)->SetData(stat, PlayerNumbers::BaseStat(player, stat), PlayerNumbers::FinalStat(player, stat),
                              PlayerNumbers::IsPercent(stat));
}

Ref<StatItem> PlayerStatLayer::NextRow(size_t place) {
  // Works only if places are asked for in order from 0. With one row in the pool and three stats,
  // places 1 to 3 each add a copy.
  if (place == _statItemPool.size())
    _statItemPool.push_back(Instantiate(_statItemPool[0], _statItemPool[0]->Owner().Parent()));
  return _statItemPool[place];
}

void LayerManager::ShowStatInfoLayer() { Open<PlayerStatLayer>(LayerType::PlayerStatInfo); }
void LayerManager::ShowStatInfoLayer(const PlayerData& playerData) {
  Open<PlayerStatLayer>(LayerType::PlayerStatInfo, playerData);
}

}  // namespace game
