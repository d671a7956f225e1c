/*
 * Ties the player's record to an outside account and keeps the local link, the session and the
 * server in step. Signing in yields an external id, which is sent to the server; on success
 * BeginSession notes it in the record, fetches the display name and enables the session. A record
 * that comes back is merely returned: the caller decides whether ApplyRemotePlayerData puts it in
 * place of the live one. Unlinking undoes the local side whatever the server answers.
 */
#include "server/account_link_manager.h"

#include <array>

#include "core/game_config.h"
#include "engine/base/log.h"
#include "engine/base/loop.h"
#include "engine/base/per_run.h"
#include "engine/base/time.h"
#include "playerdata/data_manager.h"
#include "save/local_database_manager.h"
#include "save/player_json.h"
#include "server/request_response_handler.h"
#include "server/session_manager.h"
#include "server/two_saves/server_copy.h"
#include "services/purchases.h"
#include "ui/ask.h"

namespace game {
namespace {

struct Kind {
  std::shared_ptr<IExternalAuthProvider> provider;
  std::string displayName;
};
// The enum's value is the index, so another provider needs a larger array.
PerRun<std::array<Kind, 2>> kinds;
Kind& Of(ExternalAuthProvider provider) { return (*kinds)[static_cast<size_t>(provider)]; }

AccountLinkResult Only(AccountLinkStatus status) { return {.Status = status}; }

// Status 0 stands for no answer at all and becomes NetworkError; a 500, say, becomes ServerError
// and keeps its number.
AccountLinkResult Failed(int64_t httpStatus) {
  return {.Status = httpStatus == 0 ? AccountLinkStatus::NetworkError : AccountLinkStatus::ServerError,
          .HttpStatusCode = static_cast<int>(httpStatus)};
}

// Empty when nobody signed in, also when the service itself failed.
Task<std::string> SignIn(std::shared_ptr<IExternalAuthProvider> provider, bool interactive) {
  try {
    Task<std::string> signIn = interactive ? provider->SignInInteractiveAsync() : provider->SignInSilentAsync();
    // Awaited inside the try, because an exception from the running sign-in surfaces here and not
    // where the task is made.
    co_return co_await signIn;
  } catch (const std::exception&) {
    Log::Exception("[AccountLinkManager] signing in failed");
    co_return std::string();
  }
}

// An empty id clears both the id and its time, so the two agree; any other id stamps the time
// anew.
void NoteLink(PlayerData& player, ExternalAuthProvider provider, const std::string& externalId) {
  const bool isGoogle = provider == ExternalAuthProvider::Google;
  (isGoogle ? player.GoogleId : player.GameCenterId) = externalId.empty() ? SavedText() : SavedText(externalId);
  (isGoogle ? player.GoogleLinkedAtUnixMs : player.GameCenterLinkedAtUnixMs) =
      externalId.empty() ? 0 : Clock::UtcMilliseconds();
}

Task<> BeginSession(ExternalAuthProvider provider, std::string externalId) {
  // The session is enabled last, after the wait for the name. With a player loaded, record and
  // session then hold the same id, which is what IsLinkedToSession compares.
  AccountLinkManager::SetLocalExternalId(provider, externalId);
  co_await AccountLinkManager::CacheDisplayNameAsync(provider);
  SessionManager::EnableSession(provider, externalId);
}

}  // namespace

// A null argument leaves the provider registered earlier in place.
void AccountLinkManager::Register(std::shared_ptr<IExternalAuthProvider> googleProvider,
                                  std::shared_ptr<IExternalAuthProvider> gameCenterProvider) {
  if (googleProvider) Of(ExternalAuthProvider::Google).provider = std::move(googleProvider);
  if (gameCenterProvider) Of(ExternalAuthProvider::GameCenter).provider = std::move(gameCenterProvider);
}

std::shared_ptr<IExternalAuthProvider> AccountLinkManager::Get(ExternalAuthProvider provider) {
  return Of(provider).provider;
}

std::string AccountLinkManager::GetLocalExternalId(ExternalAuthProvider provider) {
  const auto& player = DataManager::PlayerData;
  if (!player) return {};
  return provider == ExternalAuthProvider::Google ? player->GoogleId : player->GameCenterId;
}

bool AccountLinkManager::IsLinkedToSession() {
  // IsActive has to come first, as the provider is dereferenced next. The result is false when the
  // live record carries another id than the session.
  return SessionManager::IsActive() &&
         GetLocalExternalId(*SessionManager::LinkedProvider()) == SessionManager::LinkedExternalId();
}

// ---- signing in and linking ----

Task<AccountLinkResult> AccountLinkManager::SignInExternalAsync(ExternalAuthProvider provider, bool interactive,
                                                                std::string only) {
  const auto service = Get(provider);
  if (!service || !service->IsAvailable()) co_return Only(AccountLinkStatus::AuthUnavailable);
  const std::string externalId = co_await SignIn(service, interactive);
  // The same empty id means two things: a player who was asked has declined, while a silent
  // attempt just found no account.
  if (externalId.empty())
    co_return Only(interactive ? AccountLinkStatus::AuthCanceled : AccountLinkStatus::NotLinkedRemote);
  // With `only` set, another account is turned away before the server hears of it, so no session
  // begins for it.
  if (!only.empty() && externalId != only) co_return Only(AccountLinkStatus::AuthCanceled);
  co_return co_await SignInWithExternalIdAsync(provider, externalId);
}

Task<AccountLinkResult> AccountLinkManager::SignInWithExternalIdAsync(ExternalAuthProvider provider,
                                                                      std::string externalId) {
  GameConfig::TakeOwnDeviceId();  // the session belongs to a device
  const auto answer = co_await RequestResponseHandler::ExternalSignInAsync(provider, externalId);
  // A 404 is an expected answer, that no player is linked to this id, and is kept apart from real
  // failures.
  if (answer.Status == 404)
    co_return AccountLinkResult{.Status = AccountLinkStatus::NotLinkedRemote, .HttpStatusCode = 404};
  if (answer.Status != 200) co_return Failed(answer.Status);
  co_await BeginSession(provider, externalId);
  co_return AccountLinkResult{.RemotePlayerJson = answer.Text.value_or(""), .HttpStatusCode = 200};
}

Task<AccountLinkResult> AccountLinkManager::LinkAsync(ExternalAuthProvider provider, bool force) {
  const auto service = Get(provider);
  if (!service || !service->IsAvailable()) co_return Only(AccountLinkStatus::AuthUnavailable);
  const std::string externalId = co_await SignIn(service, true);
  // An empty id from a failed sign-in is passed on as it is, since the next method turns it into
  // AuthCanceled.
  co_return co_await LinkWithExternalIdAsync(provider, externalId, force);
}

Task<AccountLinkResult> AccountLinkManager::LinkWithExternalIdAsync(ExternalAuthProvider provider,
                                                                    std::string externalId, bool force) {
  if (externalId.empty()) co_return Only(AccountLinkStatus::AuthCanceled);
  co_await DataManager::SavePlayerData();  // the server ties the save that it has
  // Stops before the link request, so a server copy that is still in question does not get tied to
  // the account.
  if (!ServerCopy::IsSettled())            // which may be another one
    co_return AccountLinkResult{.Status = AccountLinkStatus::NetworkError, .ExternalId = externalId};
  const auto answer = co_await RequestResponseHandler::ExternalLinkAsync(provider, externalId, force);
  AccountLinkResult result{.ExternalId = externalId, .HttpStatusCode = static_cast<int>(answer.Status)};
  if (answer.Status == 204) {
    co_await BeginSession(provider, externalId);
    // The session and the new id are in place before this save starts, so the saved record
    // contains the link. Neither task is awaited: the result speaks of the link alone.
    Start(DataManager::SavePlayerData());
    Start(RequestResponseHandler::RemoveGuestPlayerOnServer(GameConfig::DeviceId()));
  } else if (answer.Status == 409) {
    // Nothing has changed locally at this point; the caller receives the server's record and can
    // let the player choose between the two.
    result.Status = AccountLinkStatus::Conflict;
    result.ConflictRemotePlayerJson = answer.Text.value_or("");
  } else {
    result.Status = Failed(answer.Status).Status;
  }
  co_return result;
}

// Without an active session the result is null and the server is not asked. The status of the
// sign-in is not passed on, so callers learn just whether there is a record.
Task<Saved<PlayerData>> AccountLinkManager::TakeSession() {
  if (!SessionManager::IsActive()) co_return Saved<PlayerData>();
  const AccountLinkResult result =
      co_await SignInWithExternalIdAsync(*SessionManager::LinkedProvider(), SessionManager::LinkedExternalId());
  co_return TryPlayerFromJson(result.RemotePlayerJson);
}

Task<AccountLinkResult> AccountLinkManager::UnlinkAsync(ExternalAuthProvider provider) {
  if (!DataManager::PlayerData) co_return Only(AccountLinkStatus::ServerError);
  // The server is told while the session still exists, because EndLocalLink clears it. Its answer
  // is ignored, and the provider's own sign-out comes last.
  if (IsLinkedLocally(provider))
    co_await RequestResponseHandler::ExternalUnlinkAsync(provider);  // here the link ends anyway
  EndLocalLink(provider);
  if (const auto service = Get(provider)) co_await service->SignOutAsync();
  co_return AccountLinkResult{};
}

void AccountLinkManager::EndLocalLink(ExternalAuthProvider provider) {
  SetLocalExternalId(provider, "");
  ClearLocalDisplayName(provider);
  SessionManager::Clear();
}

// ---- the server's record in place of the live one ----

bool AccountLinkManager::ApplyRemotePlayerData(const std::string& serverJson) {
  // Parsed before anything is touched: unreadable text gives false and leaves the live record as
  // it was.
  const Saved<PlayerData> player = TryPlayerFromJson(serverJson);
  if (player) PlayServersRecord(player);
  return player != nullptr;
}

void AccountLinkManager::PlayServersRecord(Saved<PlayerData> player) {
  // The link is written into the incoming record before it goes live, so the swap does not lose
  // the tie to the running session.
  if (SessionManager::IsActive())
    NoteLink(*player, *SessionManager::LinkedProvider(), SessionManager::LinkedExternalId());
  // Holds on to the old record, which the next call replaces, so that its purchases can still be
  // taken along. This happens before the local save is started and the restart is asked for.
  const Saved<PlayerData> givenUp = DataManager::PlayerData;
  DataManager::SetPlayerDataOverride(std::move(player), false);
  ServerCopy::Settle();
  if (givenUp) Purchases::TakeAlong(*givenUp);
  Start(LocalDatabaseManager::SavePlayerData(DataManager::PlayerData));
  AskForRestart();
}

void AccountLinkManager::QuitGame() { Loop::Quit(); }

// Reads a few figures for a comparison and applies nothing; text that gives no player yields
// nullopt.
std::optional<RemotePlayerSummary> AccountLinkManager::PeekRemoteSummary(const std::string& remoteJson) {
  const Saved<PlayerData> player = TryPlayerFromJson(remoteJson);
  if (!player) return std::nullopt;
  return RemotePlayerSummary{player->MapStage, player->Gem, player->UpgradeStone, player->NickName};
}

void AccountLinkManager::SetLocalExternalId(ExternalAuthProvider provider, const std::string& externalId) {
  // Without a loaded player the id is dropped silently, and just the session will know of it.
  if (!DataManager::PlayerData) return;
  NoteLink(*DataManager::PlayerData, provider, externalId);
}

// ---- the player's name there ----

Task<> AccountLinkManager::CacheDisplayNameAsync(ExternalAuthProvider provider) {
  const auto service = Get(provider);
  // Without a provider the name cached earlier stays; ClearLocalDisplayName is what removes it.
  if (service) Of(provider).displayName = co_await service->GetDisplayNameAsync();
}
void AccountLinkManager::ClearLocalDisplayName(ExternalAuthProvider provider) { Of(provider).displayName.clear(); }
std::string AccountLinkManager::GetLinkedDisplayName(ExternalAuthProvider provider) { return Of(provider).displayName; }

}  // namespace game
