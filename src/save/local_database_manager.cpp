/*
 * Maps each kind of record to one SaveFile and passes saving and loading on to it. The public
 * methods differ only in record type and file; the templates Save, SaveNow and Load do the shared
 * work, turning records into binary and back. All files live in one per-run set, which is also
 * walked as a whole to settle them at pause and end and to reset them. Save waits within a task,
 * whereas SaveNow answers at once.
 */
#include "save/local_database_manager.h"

#include <array>

#include "engine/base/binary.h"
#include "engine/base/log.h"
#include "engine/base/loop.h"
#include "engine/base/per_run.h"
#include "engine/device/files.h"
#include "save/records/chest_roll_save_data.h"
#include "save/records/fake_leaderboard_save_data.h"
#include "save/records/map_state_data.h"
#include "save/records/player_data.h"
#include "save/records/popup_stat_save_data.h"
#include "save/save_file.h"

// The one place where these two are instantiated; kept_saves.cpp declares them extern and fails to
// link without them.
template std::string engine::ToBinary(const game::PlayerData&);
template engine::Saved<game::PlayerData> engine::FromBinary(std::string_view);

namespace game {
namespace {

struct SaveFiles {
  // Its temporary and backup names don't follow the pattern of Named, so it can't be built that
  // way without losing sight of existing backups.
  SaveFile player{"playerData.dat", "playerData_FN.dat.tmp", "playerData_FN.dat.bak"};
  SaveFile mapState = Named("mapStateData.dat");
  SaveFile oneTimeEnemies = Named("oneTimeEnemyState.dat");
  SaveFile chestRolls = Named("chestRollState.dat");
  SaveFile popupStat = Named("popupStatState.dat");
  SaveFile popupStatGem = Named("popupStatGemState.dat");
  SaveFile fakeLeaderboard = Named("fakeLeaderboardData.dat");

  // A new file must be added here too, and the array's size raised, or it is neither settled at
  // pause nor locked and forgotten in a reset.
  std::array<SaveFile*, 7> All() {
    return {&player, &mapState, &oneTimeEnemies, &chestRolls, &popupStat, &popupStatGem, &fakeLeaderboard};
  }
  static SaveFile Named(const std::string& name) { return {name, name + ".tmp", name + ".bak"}; }
};
PerRun<SaveFiles> files;

template <class T>
SaveFile::Encoder EncoderOf(const Saved<T>& record) {
  // The capture is by value, so the encoder can outlive the caller's variable. Encoding happens
  // when it is called, not when it is made.
  return [record] { return ToBinary(*record); };
}

// Takes the record by value because a coroutine's reference parameter could dangle once the caller
// has moved on. An absent record counts as success here, since there is nothing to write; SaveNow
// answers false for it.
template <class T>
Task<bool> Save(SaveFile& file, Saved<T> record) {
  if (!record) co_return true;
  co_return co_await file.Save(record.get(), EncoderOf(record));
}

template <class T>
bool SaveNow(SaveFile& file, const Saved<T>& record, SaveFile::Backup backup = SaveFile::Backup::Renewed) {
  return record && file.SaveNow(record.get(), EncoderOf(record), backup);
}

template <class T>
Saved<T> Load(SaveFile& file) {
  Saved<T> record;
  // The callback hands the decoded record out through the captured variable, which stays absent if
  // no bytes are ever passed in.
  file.Load([&](const std::string& bytes) { record = FromBinary<T>(bytes); });
  return record;
}

void EraseFiles() try {
  for (const std::string& name : Files::List()) {
    // The inner try lets the loop go on after a file that can't be removed; the outer one catches
    // a failure to list them.
    try {
      Files::Remove(name);
    } catch (const std::exception&) {
      Log::Exception("[LocalDatabaseManager] a file stays");
    }
  }
} catch (const std::exception&) {
  Log::Exception("[LocalDatabaseManager] nothing is erased");
}

void SettleAll() {
  for (SaveFile* file : files->All()) file->Settle();
}
// Initializing this constant registers SettleAll as the program starts; the comma discards the
// call's result and yields true.
const bool joined = (App::SaveAtPauseAndEnd(&SettleAll), true);

}  // namespace

using Manager = LocalDatabaseManager;

Task<bool> Manager::SavePlayerData(Saved<PlayerData> record) { return Save(files->player, record); }
bool Manager::TryCachePlayerData(const Saved<PlayerData>& record) { return SaveNow(files->player, record); }
Saved<PlayerData> Manager::LoadPlayerData() {
  const Saved<PlayerData> player = Load<PlayerData>(files->player);
  // Done on every load, so callers get the record with its former members already moved.
  if (player) MoveFormerMembers(*player);
  return player;
}
bool Manager::IsPlayerDataNewest() { return files->player.IsNewest(); }

Task<bool> Manager::SaveMapStateData(Saved<MapStateData> record) { return Save(files->mapState, record); }
bool Manager::TryCacheMapStateData(const Saved<MapStateData>& record) {
  // Unlike the other immediate saves, which use the default and renew the backup.
  return SaveNow(files->mapState, record, SaveFile::Backup::LeftAlone);
}
Saved<MapStateData> Manager::LoadMapStateData() { return Load<MapStateData>(files->mapState); }

Task<bool> Manager::SaveOneTimeEnemyData(Saved<OneTimeEnemySaveData> record) {
  return Save(files->oneTimeEnemies, record);
}
bool Manager::TryCacheOneTimeEnemyData(const Saved<OneTimeEnemySaveData>& record) {
  return SaveNow(files->oneTimeEnemies, record);
}
Saved<OneTimeEnemySaveData> Manager::LoadOneTimeEnemyData() {
  return Load<OneTimeEnemySaveData>(files->oneTimeEnemies);
}

Task<bool> Manager::SaveChestRollData(Saved<ChestRollSaveData> record) { return Save(files->chestRolls, record); }
bool Manager::TryCacheChestRollData(const Saved<ChestRollSaveData>& record) {
  return SaveNow(files->chestRolls, record);
}
Saved<ChestRollSaveData> Manager::LoadChestRollData() { return Load<ChestRollSaveData>(files->chestRolls); }

Task<bool> Manager::SavePopupStatData(Saved<PopupStatSaveData> record) { return Save(files->popupStat, record); }
bool Manager::TryCachePopupStatData(const Saved<PopupStatSaveData>& record) {
  return SaveNow(files->popupStat, record);
}
Saved<PopupStatSaveData> Manager::LoadPopupStatData() { return Load<PopupStatSaveData>(files->popupStat); }

Task<bool> Manager::SavePopupStatGemData(Saved<PopupStatGemSaveData> record) {
  return Save(files->popupStatGem, record);
}
bool Manager::TryCachePopupStatGemData(const Saved<PopupStatGemSaveData>& record) {
  return SaveNow(files->popupStatGem, record);
}
Saved<PopupStatGemSaveData> Manager::LoadPopupStatGemData() { return Load<PopupStatGemSaveData>(files->popupStatGem); }

Task<bool> Manager::SaveFakeLeaderboardData(Saved<FakeLeaderboardSaveData> record) {
  return Save(files->fakeLeaderboard, record);
}
bool Manager::TryCacheFakeLeaderboardData(const Saved<FakeLeaderboardSaveData>& record) {
  return SaveNow(files->fakeLeaderboard, record);
}
Saved<FakeLeaderboardSaveData> Manager::LoadFakeLeaderboardData() {
  return Load<FakeLeaderboardSaveData>(files->fakeLeaderboard);
}

Task<> Manager::ResetAllData() {
  // Holds the turn of every file until the function ends, so no queued save can write between the
  // forgetting and the erasing and bring old data back. The turns are taken one after another in
  // the order of All().
  std::vector<AsyncLock::Turn> turns;
  for (SaveFile* file : files->All()) {
    AsyncLock::Turn turn = co_await file->TakeTurn();
    turns.push_back(std::move(turn));
  }
  // The SaveFile objects outlive the erased files, so what they remember of them has to go as
  // well.
  for (SaveFile* file : files->All()) file->Forget();
  EraseFiles();
}

}  // namespace game
