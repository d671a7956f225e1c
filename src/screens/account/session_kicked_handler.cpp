#include "screens/account/session_kicked_handler.h"

#include "core/game_config.h"
#include "engine/base/register.h"
#include "playerdata/data_manager.h"
#include "save/player_json.h"
#include "screens/account/account_steps.h"
#include "server/account_link_manager.h"
#include "server/session_manager.h"
#include "server/two_saves/server_copy.h"
#include "server/two_saves/which_save.h"
#include "services/purchases.h"
#include "ui/ask.h"
#include "ui/text_utility.h"

COMPONENT(game::SessionKickedHandler)

namespace game {
namespace {

// A cross looks as if everything stayed as it is, but a new game begins here: the player must mean it.
Task<WhichSave> AskWhoGoesOn(SessionManager::Session lost) {
  while (true) {
    const WhichSave choice =
        co_await AskWhichSave(TextUtility::GetI2("ui_external_session_kicked_content"), lost, nullptr);
    if (choice != WhichSave::Neither) co_return choice;
    const bool isSure = co_await Ask("ui_unlink_noti");
    if (isSure) co_return choice;
  }
}

// Signs in for one of the choices, which takes the session back. Says why when it cannot, as when the phone is signed in
// to another account by now: the player has not seen what that one holds.
Task<AccountLinkResult> Reclaim(ExternalAuthProvider provider, const char* failureTerm) {
  if (GameConfig::NoInternet()) {
    TellPlayer("ui_no_internet");
    co_return AccountLinkResult{.Status = AccountLinkStatus::NetworkError};
  }
  const std::string lost = SessionManager::LostSession().value_or(SessionManager::Session()).externalId;
  AccountLinkResult result = co_await AccountLinkManager::SignInExternalAsync(provider, true, lost);
  if (result.Status != AccountLinkStatus::Success) TellPlayer(failureTerm);
  co_return result;
}

}  // namespace

void SessionKickedHandler::OnCreated() {
  SessionManager::OnSessionKicked.Add(this, &SessionKickedHandler::OnSessionKicked);
  if (const auto lost = SessionManager::LostSession()) OnSessionKicked(*lost->provider, lost->externalId);
}
void SessionKickedHandler::OnDestroyed() {
  SessionManager::OnSessionKicked.Remove(this, &SessionKickedHandler::OnSessionKicked);
}

void SessionKickedHandler::OnSessionKicked(ExternalAuthProvider provider, const std::string& externalId) {
  if (std::exchange(isAsking_, true)) return;
  const SessionManager::Session lost{provider, externalId};
  Start(AskPlayer(lost));
}

// Until the choice is carried out, a new start asks again.
Task<> SessionKickedHandler::AskPlayer(SessionManager::Session lost) {
  const ExternalAuthProvider provider = *lost.provider;
  const WhichSave choice = co_await AskWhoGoesOn(lost);
  switch (choice) {
    case WhichSave::Local: co_await OverwriteWithLocal(provider); break;
    case WhichSave::Server: co_await LoadFromServer(provider); break;
    case WhichSave::Neither: co_await CancelAndUnlink(provider); break;
  }
  if (!isAsking_) SessionManager::ForgetLostSession();
}

Task<> SessionKickedHandler::LoadFromServer(ExternalAuthProvider provider) {
  isAsking_ = false;
  const AccountLinkResult result = co_await Reclaim(provider, "ui_session_load_server_fail");
  if (result.Status != AccountLinkStatus::Success) co_return;
  if (!AccountLinkManager::ApplyRemotePlayerData(result.RemotePlayerJson)) {
    // With a session the next save would replace the very record that the player wants.
    AccountLinkManager::EndLocalLink(provider);
    TellPlayer("ui_session_load_server_fail");
    co_return;
  }
  Start(DataManager::FlushPendingServerSaveAsync());
}

Task<> SessionKickedHandler::OverwriteWithLocal(ExternalAuthProvider provider) {
  isAsking_ = false;
  const AccountLinkResult result = co_await Reclaim(provider, "ui_session_reclaim_fail");
  if (result.Status != AccountLinkStatus::Success) co_return;
  ServerCopy::Settle();  // the player said so
  if (const auto givenUp = TryPlayerFromJson(result.RemotePlayerJson)) Purchases::TakeAlong(*givenUp);
  const bool isSaved = co_await SaveUnderAccount(provider, SessionManager::LinkedExternalId());
  TellPlayer(isSaved ? "ui_session_load_server_success" : "ui_session_reclaim_fail");
  Start(DataManager::FlushPendingServerSaveAsync());
}

Task<> SessionKickedHandler::CancelAndUnlink(ExternalAuthProvider provider) {
  isAsking_ = false;
  co_await AccountLinkManager::UnlinkAsync(provider);
  co_await StartNewAccount(false);  // the account goes on with the other device's save
}

}  // namespace game
