// Hands out what chests hold. Each chest has a bag that was filled ahead and is kept in a file, so that closing the game
// never rolls again. A new bag has what the player's map unlocks by then.
// Nothing in the game calls RollOne yet.
#pragma once
#include <optional>
#include <vector>

#include "engine/base/saved.h"
#include "playerdata/chests/chest_roll_generator.h"

namespace game {

class ChestDataSO;
struct ChestData;
struct ChestRollSaveData;
struct ChestRollState;

// Of one rarity: each of the items is as likely as the others.
struct ChestOdds {
  game::Rarity Rarity{};
  float Share = 0;  // of all that comes out
  EquipmentPool Items;
};

class ChestRollManager {
 public:
  // Both stay as long as the configuration does.
  ChestRollManager(const ChestRollConfig& config, const ChestDataSO& chests) : config_(config), chests_(chests) {}

  void Initialize(Saved<ChestRollSaveData> saveData);
  void Cleanup() {}  // when the world ends; the bags stay

  // What comes out next. It is stored at once that it came. None for a chest that nobody knows.
  std::optional<ChestRollResult> RollOne(int chestId);
  std::vector<ChestRollResult> RollBatch(int chestId, int count);
  void FillBag(int chestId);  // when it is empty: then it is known what comes out next

  bool HasRemainingRolls(int chestId) const;
  int GetRemainingRollCount(int chestId) const;  // in this bag, or in the next one when it is empty

  int GetBatchSize(const ChestData& chest) const;  // what a new bag of it holds
  // What the player's bags are filled with on his map, from common upwards. The rest are stones. It holds for a bag as a
  // whole: what is rare comes late in each.
  std::vector<ChestOdds> OddsOf(const ChestData& chest) const;

  const Saved<ChestRollSaveData>& GetSaveData() const { return saveData_; }

 private:
  std::optional<ChestRollResult> RollOneInternal(const ChestData& chest);
  ChestRollState& GetOrCreateState(int chestId);
  void RegeneratePool(const ChestData& chest, ChestRollState& state) const;

  const ChestRollConfig& config_;
  const ChestDataSO& chests_;
  Saved<ChestRollSaveData> saveData_;
};

}  // namespace game
