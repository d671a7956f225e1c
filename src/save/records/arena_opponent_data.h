// One opponent of the arena: another player, or a made-up one. Never saved.
#pragma once
#include <string>
#include <vector>

#include "save/records/equipment.h"
#include "save/records/pet_save_data.h"
#include "save/records/relic_save_data.h"

namespace game {

struct PlayerData;

struct ArenaOpponentData {
  std::string Name;
  int SelectedCharacterId = 0;
  SavedList<Saved<PlayerStat>> PlayerStats;
  SavedList<Saved<SlotEquipment>> SlotEquipments;
  SavedList<Saved<PetSlotData>> PetSlots;
  SavedList<Saved<RelicData>> RelicDatas;
  int ArenaPoint = 0;
  float CombatPower = 0;
  int WinPoint = 0, LosePoint = 0;  // what the player gains by winning, and loses by losing
  SavedText DeviceId;               // opens its player's save: it is neither shown nor told to anybody
  bool IsFake = false;

  PlayerData ToPlayerData() const;  // for screens that show a player: all slots are open
  static std::string GenerateFakeAccountId();
};

}  // namespace game
