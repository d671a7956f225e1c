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

// What plays it when the floors from the loop's start to the last one repeat for ever.
static int Repeated(int floor, int lastFloor) {
  const int loopStart = std::clamp(Config().GetTowerStartLoop(), 1, std::max(lastFloor, 1));
  return InfinityHelper::CalulateRealFloorConfig(lastFloor, loopStart, floor);
}

// Whoever was put on a high floor still climbs all of them once.
int RealFloorToClimb() {
  const int lastFloor = Rules().Floors.empty() ? 0 : Rules().Floors.back().FloorNumber;
  const int highest = DataManager::GetTowerMaxRealFloorPlayed();
  return highest < lastFloor ? highest + 1 : Repeated(FloorToClimb(), lastFloor);
}

int RealFloor(int floor) { return Repeated(floor, Config().GetMaxFloorId()); }

}  // namespace game::Tower
