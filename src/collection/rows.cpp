/*
 * Turns relic or pet data into list rows: AddRowsOfFour appends to the caller's rows, RowsOfLevels
 * returns new ones.
 */
#include "collection/rows.h"

#include "ui/lists/row_records.h"

namespace game {

void AddRowsOfFour(std::vector<RecyclerRow>& rows, const std::vector<int>& ids, float height) {
  constexpr size_t PerRow = 4;
  for (size_t first = 0; first < ids.size(); first += PerRow) {
    const auto row = std::make_shared<FourRowData>(height);
    // Tells how many places of the row are filled: six ids give a row of 4 and a row of 2, and no
    // ids give no row.
    row->ValidCount = static_cast<int>(std::min(PerRow, ids.size() - first));
    std::copy_n(ids.begin() + static_cast<std::ptrdiff_t>(first), row->ValidCount, row->RowIds.begin());
    rows.push_back(row);
  }
}

std::vector<RecyclerRow> RowsOfLevels(const std::vector<LevelStatBonus>& bonuses, int level, float height) {
  std::vector<RecyclerRow> rows;
  for (const LevelStatBonus& bonus : bonuses) {
    const auto row = std::make_shared<PetLevelBonusRow>(height);
    row->LevelStatBonus = bonus;
    // The level of the bonus itself counts as reached.
    row->IsUnlocked = level >= bonus.Level;
    rows.push_back(row);
  }
  return rows;
}

}  // namespace game
