#pragma once
#include "config/records/reward_item.h"
#include "core/prelude.h"
#include "engine/base/describe.h"
#include "engine/base/saved.h"

namespace game {

struct RelicData {
  int Id = 0;
  int Level = 0;
  int FragmentCount = 0;
  DESCRIBE(RelicData, Id, Level, FragmentCount)
};

// A relic hidden on the digging board. Cells are numbered x + width * y.
struct ShapeData {
  int Id = 0;        // which of the configured shapes
  int Index = 0;     // the cell of its anchor
  int Rotation = 0;  // quarter turns
  game::Rarity Rarity = game::Rarity::Common;
  bool IsClaimed = false;
  DESCRIBE(ShapeData, Id, Index, Rotation, Rarity, IsClaimed)
};

// A reward buried in a cell that no relic covers.
struct RewardSaveData {
  int Index = 0;
  game::RewardType RewardType = game::RewardType::None;
  int ItemId = 0;
  float Quantity = 0;  // once claimed: what was really granted
  game::Rarity Rarity = game::Rarity::Common;
  bool IsClaimed = false;
  DESCRIBE(RewardSaveData, Index, RewardType, ItemId, Quantity, Rarity, IsClaimed)

  RewardItem ToRewardItem() const { return {RewardType, ItemId, Quantity, Rarity}; }
};

// The digging board.
struct MinigameData {
  SavedList<int> UnlockedIndexs;  // the cells dug so far
  SavedList<Saved<ShapeData>> ShapeDatas;
  SavedList<Saved<RewardSaveData>> RewardSaveDatas;
  DESCRIBE(MinigameData, UnlockedIndexs, ShapeDatas, RewardSaveDatas)
};

struct RelicSaveData {
  SavedList<Saved<RelicData>> RelicDatas;
  Saved<game::MinigameData> MinigameData;
  int DiggedCount = 0;  // cells dug towards the next summon level
  int GachaLevel = 0;   // below 1 counts as 1
  int DiggingShovelRemaining = 0;
  int RelicDustCount = 0;
  DESCRIBE(RelicSaveData, RelicDatas, MinigameData, DiggedCount, GachaLevel, DiggingShovelRemaining, RelicDustCount)
};

}  // namespace game
