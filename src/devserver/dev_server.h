// A game server for whoever has none: small, but it speaks as the real one does. It keeps players and accounts, lets
// one device at a time save under an account, tells the time, and draws up the boards. http_loopback.h brings it the
// requests.
#pragma once
#include <atomic>
#include <functional>
#include <map>
#include <mutex>
#include <string>
#include <string_view>

#include "core/prelude.h"
#include "devserver/seats.h"
#include "server/records/payloads.h"

namespace game {

// Everything that it knows.
struct DevServerData {
  struct Account {
    std::string player{};  // as JSON
    std::string holder{};  // the device that has the session
    std::string writer{};  // the device whose save it is
  };
  std::map<std::string, std::string> players;                                // by device, as JSON
  std::map<std::pair<ExternalAuthProvider, std::string>, Account> accounts;  // by their identity elsewhere
  int accountsMade = 0;
  std::map<std::string, std::string> rivals;  // made-up players, who stand on every board; not stored
  // How strong those are who began the arena's season beside the player who is here. See rivals.h.
  struct ArenaBeginning {
    std::string Player;
    int Season = 0;
    int64_t Day = 0;
    float Power = 0;
    DESCRIBE(ArenaBeginning, Player, Season, Day, Power)
  } arenaBeginning;

  // What it stores, in one piece. Throws BinaryError for anything else.
  std::string ToBytes() const;
  void FromBytes(std::string_view bytes);
};

class DevServer : public DevServerData {
 public:
  struct Request {
    std::string path;  // "/api/player/get"
    std::map<std::string, std::string> query;
    std::string key, device;  // from its headers
    bool isJson = false;      // else the body is a record in its binary form
    std::string body;
  };
  struct Answer {
    int status = 200;
    std::string text;  // JSON, or nothing
  };
  Answer Reply(const Request& request);  // from any thread, one after the other

  Seats seats;
  std::string key;                 // of the game
  std::atomic<int64_t> epoch = 0;  // Unix seconds; 0: as this machine's clock tells them
  std::function<void()> onChange;  // something is to be stored; what it throws becomes the answer

  // For looking at the data and changing it from outside.
  std::unique_lock<std::mutex> Lock() { return std::unique_lock(mutex_); }

 private:
  std::mutex mutex_;
};

}  // namespace game
