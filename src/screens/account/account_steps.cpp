#include "screens/account/account_steps.h"

#include "modes/match/match_hero.h"
#include "playerdata/data_manager.h"
#include "save/kept_saves.h"
#include "save/local_database_manager.h"
#include "save/player_json.h"
#include "save/records/map_state_data.h"
#include "server/account_link_manager.h"
#include "server/request_response_handler.h"
#include "server/session_manager.h"
#include "server/two_saves/server_copy.h"
#include "ui/ask.h"
#include "ui/layer_manager.h"
#include "ui/text_utility.h"

namespace game {

void TellPlayer(std::string_view term) {
  if (const auto screens = LayerManager::Instance()) screens->ShowFeedbackLayer(TextUtility::GetI2(term));
}

Task<bool> SaveUnderAccount(ExternalAuthProvider provider, std::string externalId) {
  co_await DataManager::SavePlayerData();  // an older save that is still on its way arrives first
  if (!DataManager::PlayerData || !ServerCopy::IsSettled()) co_return false;
  const int64_t status =
      co_await RequestResponseHandler::ExternalSaveAsync(provider, externalId, ToJson(*DataManager::PlayerData));
  co_return status == 200 || status == 204;
}

// The files may be older than what is played.
static bool KeepAllAside() {
  return LocalDatabaseManager::TryCachePlayerData(DataManager::PlayerData) && KeepSaveAside();
}

Task<> StartNewAccount(bool isSavedElsewhere) {
  if (!isSavedElsewhere && !KeepAllAside()) co_return TellPlayer("ui_unlink_failed");
  {
    const WaitingOverlay waiting;  // nobody links the account that is about to go
    co_await LocalDatabaseManager::ResetAllData();
    DataManager::MapStateData = MapStateData{};
    DataManager::OneTimeEnemySaveData = OneTimeEnemySaveData{};
    MatchHero().Hold();  // until the new account is saved he would fight for it
    DataManager::SetPlayerDataOverride(LocalDatabaseManager::CreateNewAcc(), true);
    ServerCopy::Settle();
    SessionManager::ForgetLostSession();  // of the player of before
    co_await DataManager::SavePlayerData();
  }
  AskForRestart();
}

}  // namespace game
