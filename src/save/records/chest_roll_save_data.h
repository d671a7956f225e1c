// The bags from which chests draw: made ahead and kept, so that closing the game never rolls again.
#pragma once
#include "config/records/reward_item.h"
#include "core/prelude.h"
#include "engine/base/describe.h"
#include "engine/base/saved.h"

namespace game {

struct ChestRollResult {
  game::RewardType RewardType = game::RewardType::None;
  int ItemId = 0;
  int Quantity = 0;
  game::Rarity Rarity = game::Rarity::Common;
  DESCRIBE(ChestRollResult, RewardType, ItemId, Quantity, Rarity)
};

struct ChestRollState {
  int ChestId = 0;
  SavedList<Saved<ChestRollResult>> CurrentPool = Empty;
  int NextRollIndex = 0;
  SavedList<int> RareHistory = Empty;  // handed out in this round, none twice
  SavedList<int> EpicHistory = Empty;
  bool IsPoolExhausted() const { return NextRollIndex >= static_cast<int>(CurrentPool.size()); }
  DESCRIBE(ChestRollState, ChestId, CurrentPool, NextRollIndex, RareHistory, EpicHistory, IsPoolExhausted)
};

struct ChestRollSaveData {
  SavedList<Saved<ChestRollState>> States = Empty;
  DESCRIBE(ChestRollSaveData, States)

  Saved<ChestRollState> GetState(int chestId) const;
  void SetState(Saved<ChestRollState> state);  // in place of the chest's old one
};

}  // namespace game
