// Another device took over the account that this one's save is tied to. The player chooses which of the two saves goes
// on, or leaves the account to the other device.
#pragma once
#include "core/prelude.h"
#include "engine/base/component.h"
#include "server/session_manager.h"

namespace game {

class SessionKickedHandler : public Component {
 public:
  void OnCreated() override;
  void OnDestroyed() override;
  void OnSessionKicked(ExternalAuthProvider provider, const std::string& externalId);

  // The choices. Each ends by itself and tells the player how.
  Task<> LoadFromServer(ExternalAuthProvider provider);
  Task<> OverwriteWithLocal(ExternalAuthProvider provider);
  Task<> CancelAndUnlink(ExternalAuthProvider provider);

 private:
  Task<> AskPlayer(SessionManager::Session lost);

  bool isAsking_ = false;  // further takeovers are no news
};

}  // namespace game
