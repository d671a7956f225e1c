/*
 * Puts the local server together and points the deployment's settings at it. A request goes to the
 * analytics desk first, then to the letters, and what neither takes goes to the game server.
 * Stored data is loaded before the settings name the address; later changes are stored through
 * onChange, and a coroutine looks after the rivals once a second.
 */
#include "devserver/own_server.h"

#include <stdexcept>

#include "devserver/rivals.h"
#include "engine/base/random.h"
#include "engine/device/device.h"
#include "engine/device/files.h"

namespace game {

OwnServer::OwnServer()
    : http_([this](const DevServer::Request& request) {
        if (const auto taken = analytics_.Reply(request)) return *taken;
        const auto letter = letters_.Reply(request.path);
        return letter ? *letter : server_.Reply(request);
      }) {
  // http_ is a member and already listens when this body begins, so the data is filled in under
  // the lock.
  const auto lock = server_.Lock();
  file_.Load([this](const std::string& bytes) { server_.FromBytes(bytes); });
  server_.key = analytics_.key = Random::Identifier();
  server_.onChange = [this] { Store(); };
  Deployment::Set("GameServer", http_.Address());
  Deployment::Set("GameServerKey", server_.key);
  Deployment::Set("GameServerNeedsNetwork", "no");
  if (Deployment::Get("ContentServer").empty()) Deployment::Set("ContentServer", http_.Address());
  if (Deployment::Get("AnalyticsServer").empty()) {
    NoteEvents();
    Deployment::Set("AnalyticsServer", http_.Address() + "analytics/");
    Deployment::Set("AnalyticsServerKey", analytics_.key);
  }
  Start(InviteRivals(server_));
}

void OwnServer::NoteEvents() {
  constexpr const char* File = "server/events.txt";
  Files::Remove(File);
  // The lambda keeps the offset of the next line between calls, hence mutable: an event of 9 bytes
  // moves it by 10, with the newline.
  analytics_.onEvent = [at = int64_t{0}](const std::string& event) mutable {
    Files::WriteAt(File, at, event + "\n");
    at += static_cast<int64_t>(event.size()) + 1;
  };
}

void OwnServer::Store() {
  const bool isStored = file_.SaveNow(&server_, [this] { return server_.ToBytes(); });
  if (!isStored) throw std::runtime_error("the server has no room");
}

Task<> OwnServer::InviteRivals(DevServer& server) {
  for (Rivals rivals;;) {
    rivals.KeepUp(server);
    co_await RealSeconds(1);
  }
}

}  // namespace game
