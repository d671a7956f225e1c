/*
 * Holds this device's account session in memory and mirrors it in the preferences, so that it
 * outlasts the run. A second stored place keeps a session that was taken over: a kick moves the
 * entry there, and a new session or the player's decision removes it. Restore has to run before
 * the stored session counts; until then there is none.
 */
#include "server/session_manager.h"

#include "engine/device/preferences.h"
#include "playerdata/data_manager.h"
#include "save/records/player_data.h"

namespace game {
namespace {

using Session = SessionManager::Session;

// Where a session is remembered across runs.
struct Place {
  const char *provider, *externalId;

  Session Read() const {
    Session session{.externalId = Preferences::GetText(externalId)};
    // -1 marks a missing entry, as 0 is a valid provider number. The provider then stays absent.
    const int number = Preferences::GetInt(provider, -1);
    if (number >= 0) session.provider = static_cast<ExternalAuthProvider>(number);
    return session;
  }
  void Write(const Session& session) const {
    // Needs a session with a provider; both callers make sure of it.
    Preferences::SetInt(provider, static_cast<int>(*session.provider));
    Preferences::SetText(externalId, session.externalId);
  }
  void Clear() const {
    Preferences::Remove(provider);
    Preferences::Remove(externalId);
  }
};
constexpr Place Active{"ActiveSessionProvider_FN", "ActiveSessionExternalId_FN"};
constexpr Place Lost{"LostSessionProvider", "LostSessionExternalId"};

PerRun<Session> session;

}  // namespace

void SessionManager::Restore() { *session = Active.Read(); }

void SessionManager::EnableSession(ExternalAuthProvider provider, const std::string& externalId) {
  *session = {provider, externalId};
  Active.Write(*session), Lost.Clear();
  Preferences::Flush();
}

void SessionManager::Clear() {
  *session = {};
  Active.Clear();
  Preferences::Flush();
}

void SessionManager::HandleSessionKicked() {
  if (!IsActive()) return;
  // A copy, because Clear empties the shared session while the event still hands out a reference
  // to the id.
  const Session lost = *session;
  ForgetLink(*lost.provider);
  // Stored before Clear, whose flush then covers both changes. Listeners come last and find the
  // session ended and the loss on record.
  Lost.Write(lost);
  Clear();
  OnSessionKicked(*lost.provider, lost.externalId);
}

void SessionManager::ForgetLink(ExternalAuthProvider provider) {
  // Without a live record there is nothing to unlink yet; SessionKickedHandler repeats this before
  // it asks the player.
  if (!DataManager::PlayerData) return;
  (provider == ExternalAuthProvider::Google ? DataManager::PlayerData->GoogleId
                                            : DataManager::PlayerData->GameCenterId) = {};
}

std::optional<Session> SessionManager::LostSession() {
  Session lost = Lost.Read();
  return lost.provider ? std::optional(std::move(lost)) : std::nullopt;
}
void SessionManager::ForgetLostSession() {
  Lost.Clear();
  Preferences::Flush();
}

Session SessionManager::Current() { return IsActive() ? *session : Session(); }
// Needs both halves, so a stored provider without an id doesn't count. LinkedProvider skips this
// test and may still name one.
bool SessionManager::IsActive() { return session->provider && !session->externalId.empty(); }
std::optional<ExternalAuthProvider> SessionManager::LinkedProvider() { return session->provider; }
std::string SessionManager::LinkedExternalId() { return session->externalId; }

}  // namespace game
