// Keeps the game's records on this device, each in a file of its own. It never decides when: DataManager, the spawner
// and a few screens do.
//
//   co_await LocalDatabaseManager::SavePlayerData(player);   // or Start(...): nobody needs to wait
//
// Save...      in the background, the record as it is when its turn comes. A failure is reported, not thrown; then the
//              answer is false, and the change is still unsaved.
// TryCache...  at once, for pause and quit and what must not be lost. False when it failed.
// Load...      the newest whole copy, the file or its backup; absent when there is none that can be read. Throws
//              NewerRecordError for a save of a later version of the game, which must not be played over.
// A record that is absent is never written.
// Nothing in the game calls TryCacheFakeLeaderboardData yet.
#pragma once
#include "core/prelude.h"
#include "engine/base/saved.h"
#include "engine/base/task.h"

namespace game {

struct ChestRollSaveData;
struct FakeLeaderboardSaveData;
struct MapStateData;
struct OneTimeEnemySaveData;
struct PlayerData;
struct PlayerStat;
struct PopupStatGemSaveData;
struct PopupStatSaveData;

class LocalDatabaseManager {
 public:
  static Task<bool> SavePlayerData(Saved<PlayerData> record);
  static bool TryCachePlayerData(const Saved<PlayerData>& record);
  static Saved<PlayerData> LoadPlayerData();
  static bool IsPlayerDataNewest();  // false: what was saved after the loaded one is damaged; the server may have it

  static Task<bool> SaveMapStateData(Saved<MapStateData> record);
  static bool TryCacheMapStateData(const Saved<MapStateData>& record);  // leaves the backup alone
  static Saved<MapStateData> LoadMapStateData();

  static Task<bool> SaveOneTimeEnemyData(Saved<OneTimeEnemySaveData> record);
  static bool TryCacheOneTimeEnemyData(const Saved<OneTimeEnemySaveData>& record);
  static Saved<OneTimeEnemySaveData> LoadOneTimeEnemyData();

  static Task<bool> SaveChestRollData(Saved<ChestRollSaveData> record);
  static bool TryCacheChestRollData(const Saved<ChestRollSaveData>& record);
  static Saved<ChestRollSaveData> LoadChestRollData();

  static Task<bool> SavePopupStatData(Saved<PopupStatSaveData> record);
  static bool TryCachePopupStatData(const Saved<PopupStatSaveData>& record);
  static Saved<PopupStatSaveData> LoadPopupStatData();

  static Task<bool> SavePopupStatGemData(Saved<PopupStatGemSaveData> record);
  static bool TryCachePopupStatGemData(const Saved<PopupStatGemSaveData>& record);
  static Saved<PopupStatGemSaveData> LoadPopupStatGemData();

  static Task<bool> SaveFakeLeaderboardData(Saved<FakeLeaderboardSaveData> record);
  static bool TryCacheFakeLeaderboardData(const Saved<FakeLeaderboardSaveData>& record);
  static Saved<FakeLeaderboardSaveData> LoadFakeLeaderboardData();

  // The record of a player who begins; not saved yet. Absent when it can't be made.
  static Saved<PlayerData> CreateNewAcc();
  static SavedList<Saved<PlayerStat>> InitPlayerStats();

  // Deletes every file at the top of the game's folder, once the writes under way are over. Records in memory and the
  // preferences stay.
  static Task<> ResetAllData();
};

}  // namespace game
