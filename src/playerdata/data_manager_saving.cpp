// How the player's record gets into this device's files and to the game's server.
#include <algorithm>

#include "core/game_config.h"
#include "engine/base/log.h"
#include "engine/base/loop.h"
#include "engine/base/per_run.h"
#include "engine/base/time.h"
#include "engine/device/preferences.h"
#include "playerdata/data_manager.h"
#include "playerdata/data_manager_time.h"
#include "playerdata/shared_work.h"
#include "save/local_database_manager.h"
#include "save/player_json.h"
#include "save/records/map_state_data.h"
#include "server/request_response_handler.h"
#include "server/session_manager.h"
#include "server/two_saves/server_copy.h"
#include "ui/layer_manager.h"
#include "ui/text_utility.h"

namespace game {

static Task<> WriteFiles();
static Task<> SavePlayerDataToServer();

namespace {

constexpr double QuietTime = 10, MaximumWait = 30, RetryGap = 5;  // seconds

// Changes that may wait a while, in the time of the device's own clock.
struct CooldownSave {
  bool isPending = false, isLooping = false;
  double firstRequest = 0, lastRequest = 0;
  double earliest = 0;  // after a failure

  double Delay() const {
    const double due = std::min(lastRequest + QuietTime, firstRequest + MaximumWait);
    return std::max(due, earliest) - Time::RealNow();
  }
};

struct Saving {
  SharedWork files{&WriteFiles};
  SharedWork server{&SavePlayerDataToServer};
  bool isUnwritten = false;  // a change was to be saved, and no write has begun that will hold it
  bool isOnItsWay = false;   // one has begun, and isn't done
  int failures = 0;          // one after the other
  double toldAt = 0;         // that they fail
  CooldownSave cooldown;
};
PerRun<Saving> saving;

// Later than the last one even in the same millisecond, so that it tells which record has a change. A clock that was set
// back is followed.
void UpdatePlayerDataTimestamp() {
  constexpr int64_t SetBack = 1000;
  int64_t& last = DataManager::PlayerData->UpdatedAt;
  const int64_t now = Clock::UtcMilliseconds();
  last = now > last || now < last - SetBack ? now : last + 1;
}

// False when there is no player to save.
bool NoteChange() {
  if (!DataManager::PlayerData) return false;
  UpdatePlayerDataTimestamp();
  saving->isUnwritten = true;
  return true;
}

// Everything as it is now. What fails stays to be saved. The player comes first: a world that knows of a kill without
// what it earned would be a loss, the other way round it is none.
bool WriteFilesNow() {
  DataManager::OnBeforeSave();
  bool isWritten = LocalDatabaseManager::TryCachePlayerData(DataManager::PlayerData);
  if (isWritten && DataManager::MapStateData)
    isWritten = LocalDatabaseManager::TryCacheMapStateData(DataManager::MapStateData);
  if (isWritten && DataManager::OneTimeEnemySaveData)
    isWritten = LocalDatabaseManager::TryCacheOneTimeEnemyData(DataManager::OneTimeEnemySaveData);
  saving->isUnwritten = !isWritten;
  saving->isOnItsWay &= !isWritten;
  return isWritten;
}

// The app may be gone before the next frame, in which a write under way would get its place.
void WriteWhatWaits() {
  const bool waits = saving->isUnwritten || saving->files.IsUnderWay() || saving->cooldown.isPending;
  if (DataManager::PlayerData && waits) WriteFilesNow();
}
constexpr int BeforeFilesSettle = -10;
const bool joined = (App::SaveAtPauseAndEnd(&WriteWhatWaits, BeforeFilesSettle), true);

Task<> Store() {
  if (saving->isUnwritten) co_await saving->files.Done();
  co_await saving->server.Done();
}

}  // namespace

// A full phone, most often: whoever doesn't know plays on for hours that are lost. Nor may he look at it just now.
static void TellFailures(bool isWritten) {
  constexpr int Patience = 2;
  constexpr double Interval = 600;  // seconds
  saving->failures = isWritten ? 0 : saving->failures + 1;
  const bool isNews = saving->failures == Patience || Time::RealNow() - saving->toldAt > Interval;
  const auto layers = LayerManager::Instance();
  if (saving->failures < Patience || !isNews || !layers) return;
  saving->toldAt = Time::RealNow();
  layers->ShowFeedbackLayer(TextUtility::GetI2("ui_save_no_room"));
}

// In the same order, and as far as it works. What fails is tried again soon: there may be room by then.
Task<> WriteFiles() {
  DataManager::OnBeforeSave();
  saving->isOnItsWay |= std::exchange(saving->isUnwritten, false);
  bool isWritten = co_await LocalDatabaseManager::SavePlayerData(DataManager::PlayerData);
  if (isWritten) isWritten = co_await LocalDatabaseManager::SaveMapStateData(DataManager::MapStateData);
  if (isWritten) isWritten = co_await LocalDatabaseManager::SaveOneTimeEnemyData(DataManager::OneTimeEnemySaveData);
  TellFailures(isWritten);
  saving->isOnItsWay = false;
  if (isWritten) co_return;
  saving->isUnwritten = true;
  DataManager::SavePlayerDataByCooldown();
}

// ---- the server ----

namespace {

constexpr int64_t TakenOver = 401;

bool IsStored(int64_t status) { return status >= 200 && status < 300; }

void OweServerSave(bool isOwed) {
  if (isOwed) {
    Preferences::SetInt(DataManager::PendingServerSaveKey, 1);
  } else {
    Preferences::Remove(DataManager::PendingServerSaveKey);
  }
}

Task<> AskForAccountId(Saved<PlayerData> player) {
  const auto take = [player](const Saved<PlayerData>& onServer) {
    if (!onServer || onServer->AccountId.empty() || DataManager::PlayerData != player) return;
    player->AccountId = onServer->AccountId;
    Start(LocalDatabaseManager::SavePlayerData(player));
  };
  co_await DataManager::GetPlayerData(take, {});
}

Task<bool> SendUnderDevice(std::string json) {
  const int64_t status =
      co_await RequestResponseHandler::SaveToApiWithStatus("api/player/save", GameConfig::DeviceId(), std::move(json));
  if (!IsStored(status)) co_return false;
  if (DataManager::PlayerData && DataManager::PlayerData->AccountId.empty())
    co_await AskForAccountId(DataManager::PlayerData);
  co_return true;
}

// The account keeps the player's save as long as the session lasts. When its server has trouble, a copy under the
// device is better than nothing, but the account is still owed its save.
Task<bool> SendUnderAccount(std::string json) {
  const SessionManager::Session session = SessionManager::Current();
  const int64_t status =
      co_await RequestResponseHandler::ExternalSaveAsync(*session.provider, session.externalId, json);
  if (SessionManager::Current() != session) co_return false;  // the answer is about an account that he has left
  if (IsStored(status)) co_return true;
  if (status == TakenOver) {
    SessionManager::HandleSessionKicked();
    DataManager::SaveData();  // under the device: what it holds there may be ages old
  } else {
    co_await SendUnderDevice(std::move(json));
  }
  co_return false;
}

}  // namespace

Task<> SavePlayerDataToServer() {
  if (!DataManager::PlayerData) co_return;
  OweServerSave(true);  // until the server has it: the app may end before
  if (GameConfig::NoInternet()) co_return;
  const bool mayBeReplaced = co_await ServerCopy::MayBeReplaced();
  if (!mayBeReplaced || !DataManager::PlayerData) co_return;
  DataManager::OnBeforeSave();
  std::string json = ToJson(*DataManager::PlayerData);
  const int64_t updatedAt = DataManager::PlayerData->UpdatedAt;
  Task<bool> sending =
      SessionManager::IsActive() ? SendUnderAccount(std::move(json)) : SendUnderDevice(std::move(json));
  const bool isStored = co_await sending;
  if (!isStored) co_return;
  ServerCopy::Remember(updatedAt);
  OweServerSave(false);
  if (!DataManager::HasServerTimeSnapshot()) Start(DataManager::RefreshServerTimeAsync(false));
}

Task<> DataManager::FlushPendingServerSaveAsync() {
  if (Preferences::Has(PendingServerSaveKey) && !GameConfig::NoInternet()) co_await SavePlayerData();
}

// ---- saves ----

void DataManager::SaveData() { Start(SavePlayerData()); }

Task<> DataManager::SavePlayerData() {
  if (NoteChange()) co_await Store();
}

Task<> DataManager::SavePlayerDataImmediately() {
  if (!NoteChange()) co_return;
  co_await NextPass();  // when the app pauses or ends before, WriteWhatWaits steps in
  if (WriteFilesNow()) saving->cooldown.isPending = false;
  Preferences::Flush();
  co_await Store();
}

Task<> DataManager::SavePlayerDataForce() { return SavePlayerDataImmediately(); }

bool DataManager::IsPlayerDataStored() { return !saving->isUnwritten && !saving->isOnItsWay; }

// ---- changes that may wait ----

static Task<> RunCooldownSaveLoop() {
  CooldownSave& save = saving->cooldown;
  save.isLooping = true;
  while (save.isPending) {
    const double delay = save.Delay();
    if (delay > 0) {
      co_await RealSeconds(delay);
      continue;
    }
    save.isPending = false;  // a request during the save is one for the next
    try {
      if (NoteChange()) co_await saving->files.Done();
      Start(saving->server.Done());  // a server that takes its time keeps no later change from this device's files
    } catch (const std::exception&) {
      Log::Exception("[DataManager] a save failed and is tried again");
      save.isPending = true;
      save.earliest = Time::RealNow() + RetryGap;
    }
  }
  save.isLooping = false;
}

void DataManager::SavePlayerDataByCooldown() {
  if (!PlayerData) return;
  CooldownSave& save = saving->cooldown;
  const double now = Time::RealNow();
  if (!save.isPending) save.firstRequest = now, save.earliest = 0;
  save.lastRequest = now;
  save.isPending = true;
  if (!save.isLooping) Start(RunCooldownSaveLoop());
}

}  // namespace game
