// Brings requests over HTTP to a server inside this program: on a free port, and from this machine only.
#pragma once
#include <functional>
#include <memory>
#include <optional>
#include <string>

#include "devserver/dev_server.h"

namespace game {

class HttpLoopback {
 public:
  // Called from threads of its own. None: the connection breaks off in the middle of the answer.
  using Replies = std::function<std::optional<DevServer::Answer>(const DevServer::Request&)>;

  explicit HttpLoopback(Replies replies);
  ~HttpLoopback();              // waits for what is under way
  std::string Address() const;  // "http://127.0.0.1:40123/"

 private:
  struct Listener;
  std::unique_ptr<Listener> listener_;
};

}  // namespace game
