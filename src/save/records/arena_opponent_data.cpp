/*
 * Builds a player record from an arena opponent, with a new record's defaults wherever the
 * opponent has nothing to give, such as gems or quests.
 */
#include "save/records/arena_opponent_data.h"

#include "engine/base/random.h"
#include "save/records/player_data.h"

namespace game {

PlayerData ArenaOpponentData::ToPlayerData() const {
  constexpr int AllIsOpen = 999;
  PlayerData player;
  player.DeviceId = DeviceId;
  // A made-up opponent gets a new random id on every call, so two records of the same one differ
  // here; another player's stays empty.
  player.AccountId = IsFake ? GenerateFakeAccountId() : std::string();
  player.NickName = Name;
  player.MapStage = AllIsOpen;
  player.SelectedCharacterId = SelectedCharacterId;
  player.PlayerStats = PlayerStats;
  player.SlotEquipments = SlotEquipments;
  player.PetSaveData = game::PetSaveData{.PetSlots = PetSlots, .OwnPets = Empty};
  player.RelicSaveData = game::RelicSaveData{.RelicDatas = RelicDatas};
  return player;
}

std::string ArenaOpponentData::GenerateFakeAccountId() {
  constexpr size_t Length = 24;
  constexpr std::string_view Characters = "abcdefghijklmnopqrstuvwxyz0123456789";
  std::string id(Length, ' ');
  for (char& character : id) character = Random::Pick(Characters);
  return id;
}

}  // namespace game
