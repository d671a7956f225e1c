// Hands out what chests hold. Each chest has a bag that was filled ahead and is kept in a file, so that closing the game
// never rolls again. A new bag has what the player's map unlocks by then.
#pragma once
#include <optional>
#include <vector>

#include "core/prelude.h"
#include "engine/base/saved.h"

namespace game {

class ChestDataSO;
struct ChestData;
struct ChestRollConfig;
struct ChestRollResult;
struct ChestRollSaveData;
struct ChestRollState;

class ChestRollManager {
 public:
  // Both stay as long as the configuration does.
  ChestRollManager(const ChestRollConfig& config, const ChestDataSO& chests) : config_(config), chests_(chests) {}

  void Initialize(Saved<ChestRollSaveData> saveData);
  void Cleanup() {}  // when the world ends; the bags stay

  // What comes out next. It is stored at once that it came. None for a chest that nobody knows.
  std::optional<ChestRollResult> RollOne(int chestId);
  std::vector<ChestRollResult> RollBatch(int chestId, int count);

  bool HasRemainingRolls(int chestId) const;
  int GetRemainingRollCount(int chestId) const;  // in this bag, or in the next one when it is empty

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
