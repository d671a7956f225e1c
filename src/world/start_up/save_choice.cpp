#include "world/start_up/save_choice.h"

#include "core/game_config.h"
#include "playerdata/data_manager.h"
#include "playerdata/server_copy.h"
#include "save/records/player_data.h"
#include "server/account_link_manager.h"
#include "server/ui_select_account_layer.h"

namespace game {

SaveChoice ChooseSave(bool hasLocalFile, const PlayerData& local, const PlayerData* server) {
  if (!server) return SaveChoice::Local;
  if (!hasLocalFile) return SaveChoice::Server;
  if (!ServerCopy::AreCopies(local, *server)) return SaveChoice::AskPlayer;
  return server->UpdatedAt > local.UpdatedAt ? SaveChoice::Server : SaveChoice::Local;
}

Task<bool> FindSaveToPlay(bool hasLocalFile, Ref<UISelectAccountLayer> question) {
  const bool isOffline = GameConfig::NoInternet();
  const DataManager::ServerSave found = co_await DataManager::FindServerSave();
  const SaveChoice choice = ChooseSave(hasLocalFile, *DataManager::PlayerData, found.Record.get());
  const bool canAsk = choice == SaveChoice::AskPlayer && question;
  if (canAsk) {
    co_await question->Ask(found.Record);
    co_await AccountLinkManager::TakeSession();
  } else {
    DataManager::SetPlayerDataOverride(choice == SaveChoice::Server ? found.Record : DataManager::PlayerData, true);
  }
  const bool isSettled = found.IsKnown && (canAsk || choice != SaveChoice::AskPlayer);
  if (isSettled) ServerCopy::Settle();
  co_return !hasLocalFile && !found.Record && (found.IsKnown || isOffline);
}

}  // namespace game
