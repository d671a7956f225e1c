#include "modes/tower/tower_floors.h"

#include <algorithm>

#include "config/assets/system_assets.h"
#include "config/config_holder.h"
#include "config/tower_growth.h"
#include "playerdata/modes/data_manager_tower.h"

namespace game::Tower {

const TowerClimbingData& Rules() {
  static const TowerClimbingData usual;
  const TowerClimbingConfigSO* const tower = Config().TowerClimbingConfigSO.Get();
  return tower ? tower->Data : usual;
}

int FloorToClimb() { return std::max(DataManager::GetTowerCurrentFloor(), 1); }

// Whoever was put on a high floor still climbs all of them once.
int RealFloorToClimb() {
  const int lastFloor = Rules().Floors.empty() ? 0 : Rules().Floors.back().FloorNumber;
  const int highest = DataManager::GetTowerMaxRealFloorPlayed();
  return highest < lastFloor
             ? highest + 1
             : InfinityHelper::CalulateRealFloorConfig(lastFloor, Config().GetTowerStartLoop(), FloorToClimb());
}

int RealFloor(int floor) {
  const int lastFloor = Config().GetMaxFloorId();
  return InfinityHelper::CalulateRealFloorConfig(lastFloor, std::clamp(Config().GetTowerStartLoop(), 1, lastFloor),
                                                 floor);
}

}  // namespace game::Tower
