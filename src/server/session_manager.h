// While the player's save is tied to an account elsewhere, it is kept under that account, on whichever device holds the
// account's session. This device's session lasts across runs.
#pragma once
#include <optional>
#include <string>

#include "core/game_event.h"
#include "server/records/payloads.h"

namespace game {

class SessionManager {
 public:
  struct Session {
    std::optional<ExternalAuthProvider> provider{};
    std::string externalId{};
    bool operator==(const Session&) const = default;
  };

  static void Restore();  // at the start
  static void EnableSession(ExternalAuthProvider provider, const std::string& externalId);
  static void Clear();
  // Another device took it over: ends it here and tells OnSessionKicked.
  static void HandleSessionKicked();
  static void ForgetLink(ExternalAuthProvider provider);  // in the live record

  // The one that was taken over last, also in an earlier run, as long as the player hasn't said how to go on.
  static std::optional<Session> LostSession();
  static void ForgetLostSession();

  static bool IsActive();
  static Session Current();  // without a provider when there is none
  static std::optional<ExternalAuthProvider> LinkedProvider();
  static std::string LinkedExternalId();  // empty when there is none

  static inline constinit GameEvent<ExternalAuthProvider, const std::string&> OnSessionKicked;
};

}  // namespace game
