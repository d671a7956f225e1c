#include "server/session_manager.h"

#include "engine/base/log.h"
#include "engine/device/preferences.h"
#include "playerdata/data_manager.h"
#include "save/records/player_data.h"

namespace game {
namespace {

constexpr const char* ProviderKey = "ActiveSessionProvider_FN";
constexpr const char* ExternalIdKey = "ActiveSessionExternalId_FN";

struct Session {
  std::optional<ExternalAuthProvider> provider;
  std::string externalId;
};
PerRun<Session> session;

void ForgetExternalId(ExternalAuthProvider provider) {
  if (!DataManager::PlayerData) return;
  (provider == ExternalAuthProvider::Google ? DataManager::PlayerData->GoogleId
                                            : DataManager::PlayerData->GameCenterId) = {};
}

}  // namespace

void SessionManager::Restore() {
  if (!Preferences::Has(ExternalIdKey)) return;
  session->externalId = Preferences::GetText(ExternalIdKey);
  const int provider = Preferences::GetInt(ProviderKey, -1);
  session->provider.reset();
  if (provider >= 0) session->provider = static_cast<ExternalAuthProvider>(provider);
}

void SessionManager::EnableSession(ExternalAuthProvider provider, const std::string& externalId) {
  *session = {provider, externalId};
  Preferences::SetInt(ProviderKey, static_cast<int>(provider));
  Preferences::SetText(ExternalIdKey, externalId);
  Preferences::Flush();
}

void SessionManager::Clear() {
  *session = {};
  Preferences::Remove(ProviderKey);
  Preferences::Remove(ExternalIdKey);
  Preferences::Flush();
}

void SessionManager::HandleSessionKicked() {
  if (!IsActive()) return;
  const Session lost = *session;
  ForgetExternalId(*lost.provider);
  Clear();
  try {
    OnSessionKicked(*lost.provider, lost.externalId);
  } catch (...) {
    Log::Exception("[SessionManager] a listener failed");
  }
}

bool SessionManager::IsActive() { return session->provider && !session->externalId.empty(); }
std::optional<ExternalAuthProvider> SessionManager::LinkedProvider() { return session->provider; }
std::string SessionManager::LinkedExternalId() { return session->externalId; }

}  // namespace game
