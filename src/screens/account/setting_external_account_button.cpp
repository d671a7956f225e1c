/*
 * Links this device's save to an account of one external provider, or unlinks it, and shows which
 * of the two is possible. When linking meets an account with another save, the player chooses:
 * keeping the local one forces the link, taking the server's signs in and applies its record.
 * conflictExternalId_ carries the account from the conflict to the step that follows. givenUp_
 * keeps the other save when a forced link fails, so that a later link to that account can still
 * take its purchases along.
 */
#include "screens/account/setting_external_account_button.h"

#include "analytics/tracking_service.h"
#include "core/game_config.h"
#include "core/game_events.h"
#include "engine/base/register.h"
#include "playerdata/data_manager.h"
#include "save/player_json.h"
#include "screens/account/account_steps.h"
#include "server/session_manager.h"
#include "server/two_saves/which_save.h"
#include "services/purchases.h"
#include "ui/ask.h"
#include "ui/text_utility.h"

COMPONENT(game::SettingExternalAccountButton)

namespace game {

void SettingExternalAccountButton::OnStarted() {
  const auto service = AccountLinkManager::Get(_provider);
  // Without a service the button stays as it was set up and doesn't follow later changes; with one
  // that is unavailable it disappears.
  if (!service) return;
  if (!service->IsAvailable()) return Owner().SetActive(false);
  RefreshState();
  // What was asked or told may have been that another device has the account now.
  GameEvents::OnHideLayer.Add(this, [this](LayerType) { RefreshState(); });
}

void SettingExternalAccountButton::RefreshState() {
  const bool isLinked = AccountLinkManager::IsLinkedLocally(_provider);
  if (linkGroup) linkGroup->SetActive(!isLinked);
  if (unlinkGroup) unlinkGroup->SetActive(isLinked);
  if (displayNameText) displayNameText->SetText(isLinked ? AccountLinkManager::GetLinkedDisplayName(_provider) : "");
}

void SettingExternalAccountButton::OnButtonClicked() {
  if (GameConfig::NoInternet()) return TellPlayer("ui_no_internet");
  if (!AccountLinkManager::IsLinkedLocally(_provider)) return Start(Link());
  Start(AskToUnlink());
  RefreshState();
}

void SettingExternalAccountButton::Track(const char* event) const {
  // The event names are Google's, so other providers send nothing.
  if (_provider == ExternalAuthProvider::Google) TrackingService::TrackEventWithoutParam(event);
}

// ---- linking ----

Task<> SettingExternalAccountButton::Link() {
  AccountLinkResult result;
  {
    // Ends with this block, before the conflict is shown or the player hears the outcome.
    const WaitingOverlay waiting;
    result = co_await AccountLinkManager::LinkAsync(_provider, false);
  }
  switch (result.Status) {
    case AccountLinkStatus::Success:
      Track("link_google");
      // extract also removes the entry, so one save's purchases are taken along only once.
      if (const auto before = givenUp_.extract(result.ExternalId)) Purchases::TakeAlong(*before.mapped());
      TellPlayer("ui_link_success");
      break;
    case AccountLinkStatus::Conflict:
      conflictExternalId_ = result.ExternalId;
      co_await ShowConflictLayer(result.ConflictRemotePlayerJson);
      break;
    // The player broke it off and needs no message.
    case AccountLinkStatus::AuthCanceled: break;
    case AccountLinkStatus::AuthUnavailable: TellPlayer("ui_authentication_unavailable"); break;
    default: TellPlayer("ui_link_failed");
  }
  RefreshState();
}

Task<> SettingExternalAccountButton::ShowConflictLayer(std::string conflictJson) {
  Saved<PlayerData> onServer;  // absent when the account holds nothing yet
  try {
    onServer = PlayerFromJson(conflictJson);
  } catch (const JsonError&) {
    co_return TellPlayer("ui_link_failed");  // nobody can weigh what cannot be read
  }
  const SessionManager::Session account{_provider, conflictExternalId_};
  const WhichSave choice =
      co_await AskWhichSave(TextUtility::GetI2("ui_external_session_load_content"), account, onServer);
  // Neither choice matches when the player backs out: nothing is linked and both saves stay.
  if (choice == WhichSave::Local) co_await ForceLinkKeepLocal(onServer);
  if (choice == WhichSave::Server) co_await ForceLinkLoadServer();
}

Task<> SettingExternalAccountButton::ForceLinkKeepLocal(Saved<PlayerData> givenUp) {
  const AccountLinkResult result =
      co_await AccountLinkManager::LinkWithExternalIdAsync(_provider, conflictExternalId_, true);
  if (result.Status == AccountLinkStatus::Success) {
    Track("link_google");
    // Comes before the forced save, so that whatever it adds to the live record is saved with it.
    if (givenUp) Purchases::TakeAlong(*givenUp);
    co_await DataManager::SavePlayerDataForce();
    TellPlayer("ui_link_success");
  } else {
    // Kept under the account's id, where Link looks after its next success. A further failure with
    // the same account replaces the entry.
    if (givenUp) givenUp_[conflictExternalId_] = givenUp;
    TellPlayer("ui_link_failed");
  }
  RefreshState();
}

// Signing in brings the record along and leaves it as it is; a forced link would first put this device's in its place.
Task<> SettingExternalAccountButton::ForceLinkLoadServer() {
  const AccountLinkResult result =
      co_await AccountLinkManager::SignInWithExternalIdAsync(_provider, conflictExternalId_);
  if (result.Status == AccountLinkStatus::Success) {
    if (AccountLinkManager::ApplyRemotePlayerData(result.RemotePlayerJson)) co_return Track("link_google");
    // The sign-in has succeeded, but its record could not be applied. If the link stayed, the next
    // save could put this device's record in place of the one the player chose.
    AccountLinkManager::EndLocalLink(_provider);
  }
  TellPlayer("ui_link_failed");
  RefreshState();
}

// ---- unlinking ----

// When another device takes the account over meanwhile, the player is asked about that instead.
Task<> SettingExternalAccountButton::AskToUnlink() {
  const bool isSure = co_await Ask("ui_unlink_noti", EndOf(*this));
  // Looked up again, since the link may have ended while the question was open.
  if (isSure && AccountLinkManager::IsLinkedLocally(_provider)) co_await DoUnlink();
}

// Saves to the account, unlinks and then starts anew, in this order: the save needs the account's
// id, and nothing is erased here until the unlinking has succeeded.
Task<> SettingExternalAccountButton::DoUnlink() {
  AccountLinkResult result;
  bool isSaved;
  {
    const WaitingOverlay waiting;
    // Noted before the save, because a missing session afterwards means a takeover only if there
    // was one to lose.
    const bool hadSession = SessionManager::IsActive();
    // A failed save doesn't stop the unlinking. It is passed on to StartNewAccount, which then
    // keeps the save aside before it erases anything.
    isSaved = co_await SaveUnderAccount(_provider, AccountLinkManager::GetLocalExternalId(_provider));
    if (hadSession && !SessionManager::IsActive()) co_return;  // taken over just now: the player is asked about that
    result = co_await AccountLinkManager::UnlinkAsync(_provider);
  }
  if (result.Status != AccountLinkStatus::Success) co_return TellPlayer("ui_unlink_failed");
  Track("unlink_google");
  co_await StartNewAccount(isSaved);
}

}  // namespace game
