/*
 * Turns the saved fights into rows for a recycling list, and paints one such row into a cell.
 * InitLayer builds the rows and hands them to the scroll; SetData gets them back as the general
 * row type and casts them to the kind made here.
 */
#include "modes/arena/screens/arena_history_layer.h"

#include "engine/base/format.h"
#include "engine/base/register.h"
#include "playerdata/modes/data_manager_arena.h"
#include "save/records/arena_save_data.h"
#include "ui/items/portrait.h"
#include "ui/layer_manager.h"
#include "ui/lists/row_records.h"

COMPONENT(game::ArenaHistoryLayer)
COMPONENT(game::ArenaHistoryElement)

namespace game {

void ArenaHistoryLayer::InitLayer(std::function<void()> onHideLayer) {
  CallOnceHidden(std::move(onHideLayer));
  std::vector<RecyclerRow> rows;
  for (const auto& fight : DataManager::GetArenaBattlePlayerInfos()) {
    const auto row = std::make_shared<ArenaHistoryRowData>(_recyclerScroll->GetHeightData(CellType::SimpleRow));
    row->BattleInfo = fight;
    // Empty records are left out, which lets SetData use BattleInfo without a check.
    if (fight) rows.push_back(row);
  }
  // Has to be asked before the rows are moved into the scroll.
  _emptyStateObject->SetActive(rows.empty());
  _recyclerScroll->Initialize(std::move(rows));
  _recyclerScroll->JumpToIndex(0);
}

void ArenaHistoryElement::SetData(const IRecyclerData& row) {
  const ArenaBattlePlayerInfo& fight = *static_cast<const ArenaHistoryRowData&>(row).BattleInfo;
  // A change of 0 counts as lost and reads "0" in the losing colour; 15 reads "+15", and -8 keeps
  // its own minus.
  const bool isWon = fight.PointChange > 0;
  _nameText->SetText(fight.OpponentName.empty() ? SavedText("Opponent") : fight.OpponentName);
  _avatarImage->SetSprite(PortraitOf(fight.OpponentCharacterId));
  _resultImage->SetSprite(isWon ? _winSprite : _loseSprite);
  _pointText->SetText(Format(isWon ? "+{0}" : "{0}", fight.PointChange));
  _pointText->SetColor(isWon ? _winColor : _loseColor);
}

void LayerManager::ShowArenaHistoryLayer(Callback onHideLayer) {
  Open<ArenaHistoryLayer>(LayerType::ArenaHistoryLayer, std::move(onHideLayer));
}

}  // namespace game
