/*
 * Computes enemy multipliers for tower floors and maps floors beyond the configured ones back into
 * a repeating range. A cached multiplier wins; otherwise one is built from the table's rows.
 */
#include "config/tower_growth.h"

#include <algorithm>
#include <cmath>

#include "config/records/tower.h"
#include "kinds/stat_type.h"

namespace game {

float InfinityHelper::GetPowerMultiplierByFloorId(int floorId,
                                                  const std::vector<TowerPowerMultiplierConfig>& powerMultipliers,
                                                  const PowerMultiplierCache& powerMultiplierCache, StatType statType) {
  const auto next = powerMultiplierCache.lower_bound(floorId);
  if (next != powerMultiplierCache.end() && next->first == floorId) return next->second;

  const bool isHealth = statType == StatType::MaxHealth;
  const TowerPowerMultiplierConfig* last = nullptr;
  float stepSum = 0;
  int passed = 0;
  for (const TowerPowerMultiplierConfig& row : powerMultipliers) {
    // Rows may come in any order: the one with the highest EndFloor not above floorId gives the
    // base.
    if (row.EndFloor <= floorId && (!last || row.EndFloor > last->EndFloor)) last = &row;
    if (row.EndFloor >= floorId) continue;
    stepSum += isHealth ? row.HpMultiplierStep : row.DamageMultiplierStep;
    ++passed;
  }
  const float base = !last ? 1 : isHealth ? last->HpMultiplier : last->DamageMultiplier;
  const float step = passed ? stepSum / static_cast<float>(passed) : 0;
  // Counted from the nearest cached floor below, or 1 without one. Floor 103 after cached 100
  // gives 3; base 2 and step 0.1 then make 2.3.
  const int distance = next == powerMultiplierCache.begin() ? 1 : floorId - std::prev(next)->first;
  return CalculatePowerMultiplier(base, distance, step);
}

float InfinityHelper::CalculatePowerMultiplier(float baseMultiplier, int steps, float stepSize) {
  return std::max(baseMultiplier + static_cast<float>(steps) * stepSize, 1.0f);
}

int InfinityHelper::CalulateRealFloorConfig(int floorMax, int startLoop, int currentFloor) {
  if (currentFloor <= floorMax) return currentFloor;
  // With floorMax 100 and startLoop 91 the length is 10: floor 101 becomes 91, 110 becomes 100,
  // 111 is 91 again.
  const int loopLength = std::abs(floorMax - startLoop + 1);
  return loopLength ? startLoop + (currentFloor - floorMax - 1) % loopLength : currentFloor;
}

}  // namespace game
