// Hands out what chests hold, from bags that are made ahead.
#pragma once
#include "core/prelude.h"
#include "engine/base/saved.h"

namespace game {

class ChestDataSO;
struct ChestRollConfig;
struct ChestRollSaveData;

class ChestRollManager {
 public:
  // Both stay as long as the configuration does.
  ChestRollManager(const ChestRollConfig& config, const ChestDataSO& chests) : config_(config), chests_(chests) {}

  void Initialize(Saved<ChestRollSaveData> saveData) { saveData_ = std::move(saveData); }
  void Cleanup() {}  // when the world ends

 private:
  [[maybe_unused]] const ChestRollConfig& config_;
  [[maybe_unused]] const ChestDataSO& chests_;
  Saved<ChestRollSaveData> saveData_;
};

}  // namespace game
