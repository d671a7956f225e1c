// All that a player is good at, in numbers.
#pragma once
#include "ui/items/stat_item.h"
#include "ui/layer_base.h"

namespace game {

struct PlayerData;

class PlayerStatLayer : public LayerBase {
 public:
  void InitLayer();  // of the player at this device
  void InitLayer(const PlayerData& player);

 private:
  Ref<StatItem> NextRow(size_t place);
  std::vector<Ref<StatItem>> _statItemPool;  // the template places one or more; the others are copies of the first
  std::vector<StatType> _statLoadOrder;      // below the combat power
  DESCRIBE_MORE(PlayerStatLayer, LayerBase, _statItemPool, _statLoadOrder)
};

}  // namespace game
