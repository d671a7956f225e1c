// Rows that the lists of pets and of relics have in common.
#pragma once
#include <vector>

#include "config/records/stat_bonus.h"
#include "ui/lists/advanced_recycler_scroll.h"

namespace game {

void AddRowsOfFour(std::vector<RecyclerRow>& rows, const std::vector<int>& ids, float height);

// What its levels add, with a lock on those that are still to come.
std::vector<RecyclerRow> RowsOfLevels(const std::vector<LevelStatBonus>& bonuses, int level, float height);

}  // namespace game
