// Somebody to fight in the arena, with all that a player can wear.
#pragma once
#include "config/config_holder.h"
#include "config/records/equipment.h"
#include "config/records/relics.h"
#include "playerdata/data_manager.h"
#include "playerdata/data_manager_time.h"
#include "playerdata/modes/data_manager_arena.h"
#include "save/records/arena_opponent_data.h"
#include "save/records/player_data.h"
#include "tests/support/moody_servers.h"
#include "tests/support/stepped_game.h"

namespace game {

// Provides the arena tests with an opponent and a starting state. WeaponFor looks up configured
// weapons, Rival hangs three of them, a helmet, pets and a relic on the player's own stats, and
// JoinTheArena puts the game online with a novice's points. Rival reads the player and the config
// at the moment of the call, so both must be loaded by then.
inline SlotEquipment WeaponFor(int slotId, WeaponType kind, Rarity rarity = Rarity::Rare) {
  const auto& all = Config().GetWeaponConfigs();
  // The first match in config order is taken and read at once, so the config must hold a weapon of
  // this kind and rarity.
  const auto weapon = std::ranges::find_if(
      all, [&](const WeaponConfig& each) { return each.WeaponType == kind && each.Rarity == rarity; });
  return {.EquipmentInsId = std::string(NameOf(kind)), .EquipmentId = weapon->Id, .SlotID = slotId, .Level = 10};
}

// As strong as the player without his weapons.
inline ArenaOpponentData Rival() {
  // The power is a fixed number, not reckoned from the gear below. WinPoint and LosePoint set the
  // totals that tests expect.
  return {.Name = "Brunhild the Great",
          .SelectedCharacterId = 4,
          .PlayerStats = DataManager::PlayerData->PlayerStats,
          .SlotEquipments = {WeaponFor(1, WeaponType::Hammer), WeaponFor(101, WeaponType::Bow),
                             WeaponFor(102, WeaponType::Staff, Rarity::Epic),
                             SlotEquipment{.EquipmentInsId = std::string("helmet"),
                                           .EquipmentId = Config().GetArmorConfigs().front().Id,
                                           .SlotID = 201,
                                           .Level = 5}},
          .PetSlots = {PetSlotData{.SlotID = 1, .PetID = 1}, PetSlotData{.SlotID = 2, .PetID = 2}},
          .RelicDatas = {RelicData{.Id = Config().GetRelicConfigsByRarity(Rarity::Common).front()->Id, .Level = 3}},
          .CombatPower = 1234,
          .WinPoint = 12,
          .LosePoint = 8};
}

// A novice, and the server that the lobby asks for others.
inline void JoinTheArena(SteppedGame& game) {
  game.Phone().isOnline = true;
  MoodyServers::Begin();
  DataManager::ApplyServerTimeSnapshot(Clock::UtcSeconds());
  DataManager::SetArenaRank(RankType::Novice);
  DataManager::SetArenaPoints(1000);
}

}  // namespace game
