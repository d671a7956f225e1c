#include "modes/tower/tower_floors.h"

#include <algorithm>

#include "config/config_holder.h"
#include "config/assets/system_assets.h"
#include "config/tower_growth.h"
#include "playerdata/modes/data_manager_tower.h"

namespace game::Tower {

int FloorToClimb() { return std::max(DataManager::GetTowerCurrentFloor(), 1); }

// Whoever was put on a high floor still climbs all of them once.
int RealFloorToClimb() {
  const TowerClimbingConfigSO* const tower = Config().TowerClimbingConfigSO.Get();
  const int lastFloor = tower && !tower->Data.Floors.empty() ? tower->Data.Floors.back().FloorNumber : 0;
  const int highest = DataManager::GetTowerMaxRealFloorPlayed();
  return highest < lastFloor ? highest + 1
                             : InfinityHelper::CalulateRealFloorConfig(lastFloor, Config().GetTowerStartLoop(), FloorToClimb());
}

int RealFloor(int floor) {
  const int lastFloor = Config().GetMaxFloorId();
  return InfinityHelper::CalulateRealFloorConfig(lastFloor, std::clamp(Config().GetTowerStartLoop(), 1, lastFloor), floor);
}

}  // namespace game::Tower
