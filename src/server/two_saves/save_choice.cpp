#include "server/two_saves/save_choice.h"

#include "core/date_time_helper.h"
#include "core/game_config.h"
#include "engine/base/log.h"
#include "engine/base/waiting.h"
#include "engine/device/preferences.h"
#include "playerdata/data_manager.h"
#include "save/kept_saves.h"
#include "save/local_database_manager.h"
#include "save/records/player_data.h"
#include "screens/account/ui_select_account_layer.h"
#include "server/account_link_manager.h"
#include "server/session_manager.h"
#include "server/two_saves/server_copy.h"
#include "services/purchases.h"

namespace game {

SaveChoice ChooseSave(LocalSave kind, const PlayerData& local, const PlayerData* server) {
  if (!server) return SaveChoice::Local;
  if (kind == LocalSave::None) return SaveChoice::Server;
  const bool isOne = ServerCopy::AreOfOneAccount(local, *server), isLater = server->UpdatedAt >= local.UpdatedAt;
  if (kind == LocalSave::Older && isOne && isLater) return SaveChoice::Server;
  if (isOne && !isLater && ServerCopy::IsAsLeft(*server)) return SaveChoice::Local;  // he played on without a network
  if (!ServerCopy::AreCopies(local, *server)) return SaveChoice::AskPlayer;
  if (server->UpdatedAt <= local.UpdatedAt) return SaveChoice::Local;
  // Another device may be played at the same time: a later save doesn't hold what was never sent.
  return kind == LocalSave::Unsent ? SaveChoice::AskPlayer : SaveChoice::Server;
}

static LocalSave KindOfLocalSave(bool hasLocalFile) {
  if (!hasLocalFile) return LocalSave::None;
  if (Preferences::Has(DataManager::PendingServerSaveKey)) return LocalSave::Unsent;
  return LocalDatabaseManager::IsPlayerDataNewest() ? LocalSave::Sent : LocalSave::Older;
}

// A record comes along with the links that it had where it was saved.
static void ForgetLinks() {
  for (const auto provider : {ExternalAuthProvider::Google, ExternalAuthProvider::GameCenter})
    SessionManager::ForgetLink(provider);
}
static void LinkToSession() {
  if (!AccountLinkManager::IsLinkedToSession())
    AccountLinkManager::SetLocalExternalId(*SessionManager::LinkedProvider(), SessionManager::LinkedExternalId());
}

static Task<> AskPlayer(Ref<UISelectAccountLayer> question, Saved<PlayerData> onServer) {
  const Saved<PlayerData> local = DataManager::PlayerData;
  const int64_t seen = onServer->UpdatedAt;
  co_await question->Ask(onServer);
  const Saved<PlayerData> givenUp = DataManager::PlayerData == local ? onServer : local;
  if (givenUp == local) Purchases::TakeNews();  // of what came along to it when he was asked before
  Purchases::TakeAlong(*givenUp);  // the app may end before the server answers
  const Saved<PlayerData> now = co_await AccountLinkManager::TakeSession();
  if (!now || now->UpdatedAt == seen) co_return;
  // Another device went on while the player thought. From here on it can't.
  if (DataManager::PlayerData == local) co_return co_await AskPlayer(question, now);
  DataManager::SetPlayerDataOverride(now, true);
  Purchases::TakeNews();  // of the record that has just gone again
  Purchases::TakeAlong(*givenUp);
}

// Who has a save here can play it: a server that takes long is asked again before anything is sent there.
static Task<DataManager::ServerSave> AskServer(bool hasLocalFile) {
  constexpr double Patience = 4;
  Task<DataManager::ServerSave> asking = DataManager::FindServerSave();
  if (!hasLocalFile) co_return co_await asking;
  Task<std::optional<DataManager::ServerSave>> answer = Within(std::move(asking), Patience);
  co_return (co_await answer).value_or(DataManager::ServerSave());
}

Task<bool> FindSaveToPlay(bool hasLocalFile, Ref<UISelectAccountLayer> question) {
  const bool isOffline = GameConfig::NoInternet();
  Task<DataManager::ServerSave> asking = AskServer(hasLocalFile);
  const DataManager::ServerSave found = co_await asking;
  Log::Info("[Start] last saved here {0}, at the server {1}",
            DateTimeHelper::FormatEpochToDateTimeString(DataManager::PlayerData->UpdatedAt),
            DateTimeHelper::FormatEpochToDateTimeString(found.Record ? found.Record->UpdatedAt : 0));
  bool isSettled = found.IsKnown;
  switch (ChooseSave(KindOfLocalSave(hasLocalFile), *DataManager::PlayerData, found.Record.get())) {
    case SaveChoice::Local: DataManager::SetPlayerDataOverride(DataManager::PlayerData, true); break;
    case SaveChoice::Server:
      if (hasLocalFile) KeepAside(DataManager::PlayerData);  // another phone may have gone on from an earlier one
      DataManager::SetPlayerDataOverride(found.Record, true);
      break;
    case SaveChoice::AskPlayer:
      isSettled = found.IsKnown && question;  // else it is asked in the game, before the first save is sent
      if (isSettled) co_await AskPlayer(question, found.Record);
  }
  const bool isOfAccount = SessionManager::IsActive() && (hasLocalFile || found.IsKnown);
  if (!isOfAccount) ForgetLinks();
  if (isOfAccount && isSettled && found.Record) LinkToSession();
  if (isSettled) co_await ServerCopy::SettleHere();
  co_return !hasLocalFile && !found.Record && (found.IsKnown || isOffline);
}

}  // namespace game
