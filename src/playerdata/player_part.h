// A part of the player's record with a record of its own, such as what the arena keeps.
//
//   constexpr PlayerPart<&PlayerData::ArenaSaveData> arena;
//   int DataManager::GetArenaTokens() { return arena->ArenaToken; }
//   arena.Change([](ArenaSaveData& record) { ++record.ArenaToken; });
#pragma once
#include "playerdata/data_manager.h"
#include "playerdata/saved_lists.h"
#include "save/records/player_data.h"

namespace game {

template <auto Member>
class PlayerPart {
 public:
  using Record = typename std::remove_cvref_t<decltype(PlayerData().*Member)>::element_type;

  // An empty record stands in while there is none.
  const Record& operator*() const {
    static const Record none;
    return DataManager::PlayerData && (*DataManager::PlayerData).*Member ? *((*DataManager::PlayerData).*Member) : none;
  }
  const Record* operator->() const { return &**this; }

  // Makes the record when it is absent, and saves. Does nothing without a player.
  template <class Action>
  void Change(Action action) const {
    if (!DataManager::PlayerData) return;
    action(Present((*DataManager::PlayerData).*Member));
    DataManager::SaveData();
  }
};

}  // namespace game
