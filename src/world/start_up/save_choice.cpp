/*
 * Decides between the local and the server's save by a pure rule, then makes the chosen record the
 * live one. The rule looks only at which saves exist, whether they are copies of one another and
 * which is newer. The question to the player and the settling with the server are left to the
 * coroutine around it.
 */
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
  // Two copies with the same time count as a draw, which the local one wins.
  return server->UpdatedAt > local.UpdatedAt ? SaveChoice::Server : SaveChoice::Local;
}

Task<bool> FindSaveToPlay(bool hasLocalFile, Ref<UISelectAccountLayer> question) {
  const bool isOffline = GameConfig::NoInternet();
  const DataManager::ServerSave found = co_await DataManager::FindServerSave();
  bool isSettled = found.IsKnown;
  switch (ChooseSave(hasLocalFile, *DataManager::PlayerData, found.Record.get())) {
    case SaveChoice::Local: DataManager::SetPlayerDataOverride(DataManager::PlayerData, true); break;
    case SaveChoice::Server: DataManager::SetPlayerDataOverride(found.Record, true); break;
    case SaveChoice::AskPlayer:
      if (question) {
        co_await question->Ask(found.Record);
        co_await AccountLinkManager::TakeSession();
      } else {
        isSettled = false;  // it is asked in the game, before the first save is sent
      }
  }
  // Skipped while the server's answer is unknown or the player's choice is still open.
  if (isSettled) ServerCopy::Settle();
  // Without any save, silence from the server means a new account only when the device was offline
  // at the start; online, it stays false.
  co_return !hasLocalFile && !found.Record && (found.IsKnown || isOffline);
}

}  // namespace game
