/*
 * Lets the player decide how to go on once the account's session is lost. The loss arrives as an
 * event or, after a restart, from the stored lost session; the server's record is then fetched and
 * shown beside the live one. The choice either takes the session back, to keep one of the two
 * saves, or unlinks the account and starts a new one. A flag keeps this to one question at a time,
 * and the stored loss is forgotten only after the choice has run.
 */
#include "server/session_kicked_handler.h"

#include "core/game_config.h"
#include "engine/base/register.h"
#include "playerdata/data_manager.h"
#include "save/player_json.h"
#include "server/account_link_manager.h"
#include "server/account_steps.h"
#include "server/request_response_handler.h"
#include "server/session_manager.h"
#include "server/which_save.h"
#include "ui/text_utility.h"

COMPONENT(game::SessionKickedHandler)

namespace game {
namespace {

// Absent when it cannot be had.
Task<Saved<PlayerData>> FetchRecord(ExternalAuthProvider provider, std::string externalId) {
  if (GameConfig::NoInternet() || externalId.empty()) co_return Saved<PlayerData>();
  // Lives until the coroutine ends, so it spans the request and is gone before the player is
  // asked.
  const WaitingOverlay waiting;
  const auto answer = co_await RequestResponseHandler::ExternalGetAsync(provider, externalId);
  co_return answer.Status == 200 ? TryPlayerFromJson(answer.Text.value_or("")) : Saved<PlayerData>();
}

// Signs in for one of the choices, which takes the session back. Says why when it cannot.
Task<AccountLinkResult> Reclaim(ExternalAuthProvider provider, const char* failureTerm) {
  if (GameConfig::NoInternet()) {
    TellPlayer("ui_no_internet");
    co_return AccountLinkResult{.Status = AccountLinkStatus::NetworkError};
  }
  AccountLinkResult result = co_await AccountLinkManager::SignInExternalAsync(provider, true);
  // The failure is told here, so callers just return on anything but Success.
  if (result.Status != AccountLinkStatus::Success) TellPlayer(failureTerm);
  co_return result;
}

}  // namespace

void SessionKickedHandler::OnCreated() {
  SessionManager::OnSessionKicked.Add(this, &SessionKickedHandler::OnSessionKicked);
  // The session may have been lost before this component existed, even in an earlier run, and that
  // event was missed. LostSession gives a value only with a provider, so the dereference holds.
  if (const auto lost = SessionManager::LostSession()) OnSessionKicked(*lost->provider, lost->externalId);
}
void SessionKickedHandler::OnDestroyed() {
  // The event is static and outlives this component; a handler left in it would be called on a
  // destroyed object.
  SessionManager::OnSessionKicked.Remove(this, &SessionKickedHandler::OnSessionKicked);
}

void SessionKickedHandler::OnSessionKicked(ExternalAuthProvider provider, const std::string& externalId) {
  // Tests and sets in one step. A second loss while the question is open is dropped, and
  // lostExternalId_ keeps the first account.
  if (std::exchange(isAsking_, true)) return;
  lostExternalId_ = externalId;
  Start(AskPlayer(provider));
}

// Until the choice is carried out, a new start asks again.
Task<> SessionKickedHandler::AskPlayer(ExternalAuthProvider provider) {
  co_await ScreensAreSeen();
  if (!SessionManager::IsActive()) SessionManager::ForgetLink(provider);  // the app may have ended before it was stored
  // The kick has already cleared the session, so the id comes from the copy kept here.
  const Saved<PlayerData> fromServer = co_await FetchRecord(provider, lostExternalId_);
  const WhichSave choice = co_await AskWhichSave(DataManager::PlayerData, fromServer,
                                                 TextUtility::GetI2("ui_external_session_kicked_content"));
  switch (choice) {
    case WhichSave::Local: co_await OverwriteWithLocal(provider); break;
    case WhichSave::Server: co_await LoadFromServer(provider); break;
    case WhichSave::Neither: co_await CancelAndUnlink(provider); break;
  }
  // Each choice clears the flag as it begins. If it is set again by now, another loss came in
  // meanwhile, and its stored entry has to stay for a restart.
  if (!isAsking_) SessionManager::ForgetLostSession();
}

Task<> SessionKickedHandler::LoadFromServer(ExternalAuthProvider provider) {
  // Cleared before the first wait, so that a loss during the sign-in is asked about anew.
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
  const bool isSaved = co_await SaveUnderAccount(provider, SessionManager::LinkedExternalId());
  TellPlayer(isSaved ? "ui_session_load_server_success" : "ui_session_reclaim_fail");
  Start(DataManager::FlushPendingServerSaveAsync());
}

Task<> SessionKickedHandler::CancelAndUnlink(ExternalAuthProvider provider) {
  isAsking_ = false;
  // Saves before unlinking, under the lost id, since this path never takes the session back.
  // Whether that worked is passed on to the start of the new account.
  const bool isSaved = co_await SaveUnderAccount(provider, lostExternalId_);
  co_await AccountLinkManager::UnlinkAsync(provider);
  co_await StartNewAccount(isSaved);
}

}  // namespace game
