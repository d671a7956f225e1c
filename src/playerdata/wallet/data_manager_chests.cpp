/*
 * Counts the player's unopened chests in his record, and keeps the state of the bags in a save of
 * its own. InitChestRollSystem loads that state and builds the manager on it. Because an opening
 * touches both saves, BeginToOpenChests first notes the bags as they were, and
 * FitChestRollsToRecord puts them back when it finds an opening undone.
 */
#include "playerdata/wallet/data_manager_chests.h"

#include "config/config_holder.h"
#include "config/records/equipment.h"
#include "config/records/maps.h"
#include "core/game_events.h"
#include "engine/base/log.h"
#include "engine/base/numbers.h"
#include "engine/base/per_run.h"
#include "engine/base/records.h"
#include "playerdata/chests/chest_roll_manager.h"
#include "playerdata/data_manager.h"
#include "playerdata/joint_change.h"
#include "playerdata/saved_lists.h"
#include "save/local_database_manager.h"
#include "save/records/chest_roll_save_data.h"
#include "save/records/player_data.h"

namespace game {

static Saved<ChestSaveData> FindChest(int chestId) {
  if (!DataManager::PlayerData) return nullptr;
  return Find(DataManager::PlayerData->OwnedChests, &ChestSaveData::ChestId, chestId);
}

int DataManager::GetOwnedChestCount(int chestId) {
  const Saved<ChestSaveData> chest = FindChest(chestId);
  return chest ? chest->Count : 0;
}

// A count below one is ignored. The first chest of a kind gets a new entry, and listeners hear the
// new total, not the number added.
void DataManager::AddOwnedChest(int chestId, int count) {
  if (count < 1 || !PlayerData) return;
  Saved<ChestSaveData> chest = FindChest(chestId);
  if (!chest) chest = PlayerData->OwnedChests.emplace_back(ChestSaveData{.ChestId = chestId});
  chest->Count = SaturatingAdd(chest->Count, count);
  SaveData();
  GameEvents::OnOwnedChestChanged(chestId, chest->Count);
}

bool DataManager::ConsumeOwnedChest(int chestId, int count) {
  const Saved<ChestSaveData> chest = FindChest(chestId);
  // FindChest gives nothing without a player, so this covers that case too. A count below one must
  // be refused, since subtracting a negative one would add chests.
  if (!chest || count < 1 || chest->Count < count) return false;
  // An entry that falls to 0 stays in the list, and AddOwnedChest uses it again.
  chest->Count -= count;
  SaveData();
  GameEvents::OnOwnedChestChanged(chestId, chest->Count);
  return true;
}

std::vector<int> DataManager::GetEquipmentsInChest(const EquipmentUnlockData& equipmentUnlockData) {
  std::vector<int> ids;
  for (const WeaponType type : equipmentUnlockData.UnlockedWeaponTypes)
    for (const WeaponConfig& weapon : Config().GetWeaponConfigs())
      if (weapon.WeaponType == type) ids.push_back(weapon.Id);
  // Armour is chosen by the stat of its DefenseBonus, not by a type of its own. The ids follow the
  // order of the unlocked kinds, weapons before armour.
  for (const ArmorUnlockData& unlocked : equipmentUnlockData.UnlockedArmorTypes)
    for (const ArmorConfig& armor : Config().GetArmorConfigs())
      if (armor.DefenseBonus.StatType == unlocked.DefenseDamageType) ids.push_back(armor.Id);
  return ids;
}

// ---- the bags ----

constinit Saved<ChestRollSaveData> DataManager::ChestRollSaveData;
constinit std::shared_ptr<ChestRollManager> DataManager::ChestRollManager;

static const struct : RunState {
  void Reset() override {
    DataManager::ChestRollManager = nullptr;
    DataManager::ChestRollSaveData = nullptr;
  }
} forgetBags;

// What comes out of a bag, and what it cost, are in two files.
static constexpr JointChange opening("Chests_BeforeOpening");

// Needs a manager, so it may be called only when InitChestRollSystem could build one.
void DataManager::BeginToOpenChests() { opening.Begin(ToJson(*ChestRollManager->GetSaveData())); }

void DataManager::FitChestRollsToRecord() {
  if (const std::optional<std::string> before = opening.FindUndone()) try {
      LocalDatabaseManager::LoadChestRollData();  // as before each file's first save
      // Text that can't be parsed throws before SaveChestRollData is entered, so the loaded bags
      // are left alone.
      SaveChestRollData(FromJson<game::ChestRollSaveData>(*before));
    } catch (const JsonError&) {
      Log::Exception("[DataManager] the chests stay as they are");
    }
  // Also reached after unreadable text, so the same note isn't tried again.
  opening.Forget();
}

void DataManager::InitChestRollSystem() {
  ChestRollSaveData = LocalDatabaseManager::LoadChestRollData();
  // Without a saved state the bags begin with a fresh one. This comes before the check of the
  // configuration, so ChestRollSaveData is there even when the manager is not.
  Present(ChestRollSaveData);
  const ConfigHolder& config = Config();
  if (!config.ChestRollConfig || !config.ChestDataSO) {
    ChestRollManager = nullptr;
    Log::Warning("[DataManager] ChestRollConfig or ChestDataSO is missing. Chest roll system disabled.");
    return;
  }
  ChestRollManager = std::make_shared<game::ChestRollManager>(*config.ChestRollConfig, *config.ChestDataSO);
  ChestRollManager->Initialize(ChestRollSaveData);
}

void DataManager::SaveChestRollData(Saved<game::ChestRollSaveData> data) {
  ChestRollSaveData = std::move(data);
  LocalDatabaseManager::TryCacheChestRollData(ChestRollSaveData);
}

}  // namespace game
