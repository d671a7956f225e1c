// Ties the player's save to an account elsewhere, signs in with one, and replaces the live record by the one kept under
// it. It shows nothing but the restart that a replaced record needs; screens turn its results into words.
// Nothing in the game calls QuitGame and PeekRemoteSummary yet.
#pragma once
#include <memory>
#include <optional>
#include <string>

#include "engine/base/saved.h"
#include "server/external_auth_provider.h"

namespace game {

struct PlayerData;

enum class AccountLinkStatus {
  Success = 0,
  NotLinkedRemote = 1,  // no save is tied to that account
  Conflict = 2,         // another save is
  AuthCanceled = 3,
  AuthUnavailable = 4,
  NetworkError = 5,
  ServerError = 6
};

struct AccountLinkResult {
  AccountLinkStatus Status = AccountLinkStatus::Success;
  std::string ConflictRemotePlayerJson{};  // of a conflict: the record that the account holds
  std::string RemotePlayerJson{};          // of a sign-in: the record that the account holds
  std::string ExternalId{};                // of a link
  int HttpStatusCode = 0;                  // 0: the server was not asked, or did not answer
};

struct RemotePlayerSummary {
  int MapStage = 0, Gem = 0, UpgradeStone = 0;
  std::string NickName;
};

class AccountLinkManager {
 public:
  // At the start, once. An empty one leaves what was registered before.
  static void Register(std::shared_ptr<IExternalAuthProvider> googleProvider,
                       std::shared_ptr<IExternalAuthProvider> gameCenterProvider);
  static std::shared_ptr<IExternalAuthProvider> Get(ExternalAuthProvider provider);

  static std::string GetLocalExternalId(ExternalAuthProvider provider);  // empty while there is no link
  static bool IsLinkedLocally(ExternalAuthProvider provider) { return !GetLocalExternalId(provider).empty(); }
  static bool IsLinkedToSession();  // there is one, and the live record is tied to its account
  static std::string GetLinkedDisplayName(ExternalAuthProvider provider);  // empty until one is known in this run

  // Starts the session when a save is tied to the account. The caller decides about the record that comes along, in the
  // same turn: from now on saves go to that account. With `only`, any other account is left alone.
  static Task<AccountLinkResult> SignInExternalAsync(ExternalAuthProvider provider, bool interactive,
                                                     std::string only = "");
  static Task<AccountLinkResult> SignInWithExternalIdAsync(ExternalAuthProvider provider, std::string externalId);
  static Task<AccountLinkResult> LinkAsync(ExternalAuthProvider provider, bool force);
  static Task<AccountLinkResult> LinkWithExternalIdAsync(ExternalAuthProvider provider, std::string externalId,
                                                         bool force);
  static Task<AccountLinkResult> UnlinkAsync(ExternalAuthProvider provider);  // saves nothing
  // The player said on this device which save goes on: an active session comes here, whichever device has it now.
  // Ends with what the account holds, to which another device may have added meanwhile; absent when it can't be had.
  static Task<Saved<PlayerData>> TakeSession();

  // The server's record becomes the live one and is stored here; then the player can only restart the game. False, and
  // nothing changes, when it is no player's record.
  static bool ApplyRemotePlayerData(const std::string& serverJson);
  static void PlayServersRecord(Saved<PlayerData> player);  // the same with a record that was read already
  static void QuitGame();

  static std::optional<RemotePlayerSummary> PeekRemoteSummary(const std::string& remoteJson);
  static void EndLocalLink(ExternalAuthProvider provider);  // and the session; the server is not told
  // Notes the link in the live record, or removes it with an empty identity.
  static void SetLocalExternalId(ExternalAuthProvider provider, const std::string& externalId);
  static Task<> CacheDisplayNameAsync(ExternalAuthProvider provider);
  static void ClearLocalDisplayName(ExternalAuthProvider provider);
};

}  // namespace game
