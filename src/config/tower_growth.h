// How the tower's enemies grow with its floors, and what comes above the highest one that is configured.
#pragma once
#include <map>
#include <vector>

namespace game {

enum class StatType;
struct TowerPowerMultiplierConfig;

namespace InfinityHelper {

using PowerMultiplierCache = std::map<int, float>;  // by floor
// Beyond the configured floors enemies grow by the average step.
float GetPowerMultiplierByFloorId(int floorId, const std::vector<TowerPowerMultiplierConfig>& powerMultipliers,
                                  const PowerMultiplierCache& powerMultiplierCache, StatType statType);
float CalculatePowerMultiplier(float baseMultiplier, int steps, float stepSize);
// Above the highest configured floor, those from startLoop on repeat.
int CalulateRealFloorConfig(int floorMax, int startLoop, int currentFloor);

}  // namespace InfinityHelper
}  // namespace game
