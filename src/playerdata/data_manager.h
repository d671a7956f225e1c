// Owns the player's state. Screens, modes and managers read and change it through here, and nowhere else.
//
//   if (DataManager::HasEnoughGem(cost)) DataManager::SpendGem(cost, "revive_player");
//
// Each theme has a header and a source file; callers include the themes that they use:
//   data_manager.h            the live records, how the run begins, saving
//   data_manager_time.h       game time, days and weeks
//   data_manager_*.h          what the player has and has done
//
// A new theme is another pair of such files, whose functions join this namespace. A change always goes like this:
//
//   bool DataManager::TrySpendSkipAdsTicket(int amount, const std::string& source) {
//     if (!PlayerData || amount < 1 || PlayerData->SkipAdsTicketCount < amount) return false;   // refused: no change
//     PlayerData->SkipAdsTicketCount -= amount;          // the live record, in place
//     SaveData();                                        // stores the whole turn, once it is over
//     GameEvents::OnSkipAdsTicketChange();               // last, since listeners call back
//     return true;
//   }
//
// State of a theme that is not saved is a PerRun in its source file. What it remembers about the live record must know
// whose it is: the record is replaced by another during the run. saved_lists.h finds entries and makes absent records.
//
// Tests play on tests/support/player_game.h.
#pragma once
#include <functional>
#include <string>

#include "core/game_event.h"
#include "core/prelude.h"
#include "engine/base/saved.h"
#include "engine/base/task.h"

namespace game {

struct FakeLeaderboardSaveData;
struct MapStateData;
struct OneTimeEnemySaveData;
struct PlayerData;

namespace DataManager {

// ---- the live records, shared with every caller ----
// There from InitData on; absent again once the account is removed. Don't keep them: another record may take the place.
extern constinit Saved<game::PlayerData> PlayerData;
extern constinit Saved<game::MapStateData> MapStateData;
extern constinit Saved<game::OneTimeEnemySaveData> OneTimeEnemySaveData;
extern constinit Saved<game::FakeLeaderboardSaveData> FakeLeaderboardData;

// ---- how a run begins, in this order ----
bool InitData();  // true: this device has a save. Else there is a new account now; nothing is written
// Asks the game's server for the player's save and calls one of the two. The status 404: the server has none. Every
// other one, and a record that is absent, is a failed load, and says nothing about what the server has. Neither is
// called without a network or without a server, so go on after the await, not in a callback.
Task<> GetPlayerData(std::function<void(Saved<game::PlayerData>)> onDone, std::function<void(int64_t status)> onFail);
struct ServerSave {
  bool IsKnown = false;              // what the next save would replace there
  Saved<game::PlayerData> Record{};  // absent: nothing. While that isn't known, it may be an older copy to play from
};
Task<ServerSave> FindServerSave();  // the same as an answer
// Makes it the live record; a new account's when it is absent.
void SetPlayerDataOverride(Saved<game::PlayerData> playerData, bool saveLocalData);
void InitializeResolvedPlayerData();  // once it is settled which record is played

bool InitPlayerDataLocal();
void ValidatePlayerData();  // gives an older record what it lacks
void ClearDataForRemoveAccount();

// ---- saving: on this device, then on the game's server, once it is settled which of two saves goes on there ----
// A save stores what a turn of the game leaves behind, not what it is at the call. So a reward and its mark "claimed"
// are stored together, whichever comes first, as long as no wait lies between them. Many saves in a turn cost as much
// as one.
void SaveData();                  // for every change that the player would miss
void SavePlayerDataByCooldown();  // for what changes every few seconds: 10 s after the last call, 30 s after the first
Task<> SavePlayerData();          // SaveData for those who need to know when it is done
Task<> SavePlayerDataImmediately();  // in this frame: for moments after which the app may end
Task<> SavePlayerDataForce();
bool IsPlayerDataStored();  // on this device; false also when a save has failed

// Before anything is stored: whoever still owes the player something, such as rewards that fly through the air, grants
// it now. So no save has the end of a fight without what it earned.
inline constinit GameEvent<> OnBeforeSave;

// Set while the server lacks what this device has stored: after the await, no mark means that the server has it.
inline constexpr const char* PendingServerSaveKey = "PendingServerSave_FN";
Task<> FlushPendingServerSaveAsync();  // sends what the server lacks

// ---- what is counted for as long as the account lives; each answers the new total ----
int IncrementLifetimeAdImpressionCount();
int IncrementLifetimeRewardedAdCount();
float AddLifetimePlaytime(float deltaTime);
float AddLifetimeGameplayTime(float deltaTime);

void RecordUserLogin();
void SetSelectedCharacterId(int id);

// True once on this device for each event.
bool TryMarkLifetimeEventTracked(const std::string& eventName);
std::string GetLifetimeEventTrackedKey(const std::string& eventName);

}  // namespace DataManager
}  // namespace game
