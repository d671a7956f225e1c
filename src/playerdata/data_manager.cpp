#include "playerdata/data_manager.h"

#include "engine/base/per_run.h"
#include "save/records/map_state_data.h"
#include "save/records/player_data.h"

namespace game {

Saved<PlayerData> DataManager::PlayerData;
Saved<MapStateData> DataManager::MapStateData;
Saved<OneTimeEnemySaveData> DataManager::OneTimeEnemySaveData;

static const struct : RunState {
  void Reset() override {
    DataManager::PlayerData = nullptr;
    DataManager::MapStateData = nullptr;
    DataManager::OneTimeEnemySaveData = nullptr;
  }
} forgetRecords;

}  // namespace game
