// With what a new player begins.
#include "config/config_holder.h"
#include "core/date_time_helper.h"
#include "core/game_config.h"
#include "engine/base/random.h"
#include "engine/base/time.h"
#include "save/equipment_instance_factory.h"
#include "save/local_database_manager.h"
#include "save/records/player_data.h"
#include "save/records/player_stats_config.h"
#include "services/platform/cloud_services_manager.h"

namespace game {
namespace {

constexpr int FirstWeapon = 111, SlotInHand = 1, Shovels = 10, PetEggs = 5;

// Builds the whole record in memory and saves nothing. Any exception on the way passes to
// CreateNewAcc, so a half-filled player never gets out.
PlayerData MakeNewPlayer() {
  const OwnedWeapon weapon = EquipmentInstanceFactory::CreateWeapon(FirstWeapon);
  SlotEquipment slot = EquipmentInstanceFactory::CreateSlot(SlotInHand);
  // The slot refers to the weapon by both ids. They must be those of the very item put into
  // OwnedWeapons below, or the slot would point at something the player doesn't own.
  slot.EquipmentId = weapon.EquipmentId;
  slot.EquipmentInsId = weapon.InstanceID;

  PlayerData player;
  player.DeviceId = GameConfig::DeviceId();
  player.CreateTimeString = DateTimeHelper::ToDefaultString({Clock::UtcTicks()});
  player.UpdatedAt = Clock::UtcMilliseconds();
  // Four characters of prefix and five of the identifier, nine in all.
  player.NickName = "RPG_" + Random::DashedIdentifier().substr(0, 5);
  player.OwnedWeapons = {weapon};
  player.OwnedArmors = Empty;
  player.SlotEquipments = {slot};
  player.PlayerStats = LocalDatabaseManager::InitPlayerStats();
  player.TutorialProgresses = Empty;
  player.RelicSaveData = RelicSaveData{.DiggingShovelRemaining = Shovels};
  player.PetSaveData = PetSaveData{.RemainingPetEggCount = PetEggs};
  return player;
}

}  // namespace

// Turns any standard exception into a report and an absent record, so callers must check for null.
Saved<PlayerData> LocalDatabaseManager::CreateNewAcc() {
  try {
    return MakeNewPlayer();
  } catch (const std::exception& error) {
    CloudServicesManager::ReportFailure(Format("[LocalDatabaseManager] no new account: {0}", error.what()));
    return nullptr;
  }
}

SavedList<Saved<PlayerStat>> LocalDatabaseManager::InitPlayerStats() {
  SavedList<Saved<PlayerStat>> stats = Empty;
  const auto& config = Config().PlayerStatsConfig;
  // Without the configuration the player begins with an empty list of stats; this isn't treated as
  // a failure.
  if (!config) return stats;
  for (const StatValue& stat : config->BaseStats)
    stats.push_back(PlayerStat{.StatType = stat.StatType, .Value = stat.Value});
  return stats;
}

}  // namespace game
