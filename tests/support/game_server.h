// The game's server as a test has it: over real HTTP on this machine, with all that it holds at hand, and in trouble
// when told to.
//
//   SteppedGame game;
//   game.UseNetwork();
//   GameServer server;
//   server.Serve();                                              // the game's settings now point here
//   server.TroubleAt(3, GameServer::Trouble::LosesAnswer);       // the third request from now
#pragma once
#include <atomic>

#include "devserver/dev_server.h"
#include "devserver/http_loopback.h"
#include "engine/device/device.h"
#include "save/player_json.h"

namespace game {

// The JSON of a player who stands at that stage. The same `account` is the same player.
inline std::string SaveAt(int stage, const char* account = "2025-12-01 10:00:00", int64_t updatedAt = 1) {
  return ToJson(
      PlayerData{.DeviceId = "some device", .CreateTimeString = account, .MapStage = stage, .UpdatedAt = updatedAt});
}

class GameServer : public DevServer {
 public:
  enum class Trouble {
    None,
    Fails,        // status 500, and nothing is done
    Rubbish,      // it is done, but the answer is a text that says nothing
    Silent,       // no whole answer, and nothing is done
    Empty,        // a good status without a word
    LosesAnswer,  // it is done, but no whole answer comes
  };

  GameServer() : http_([this](const Request& request) { return Answered(request); }) {
    key = Key, epoch = 1'767'225'600;
  }

  std::string Address() const { return http_.Address(); }
  void Serve() const {
    Deployment::Set("GameServer", Address());
    Deployment::Set("GameServerKey", Key);
  }
  static constexpr const char* Key = "11111111-2222-3333-4444-555555555555";

  void TroubleAt(int requestFromNow, Trouble trouble) { troubleAt_ = served_ + requestFromNow, trouble_ = trouble; }
  void TroubleAlways(Trouble trouble) { troubleAt_ = -1, trouble_ = trouble; }
  int Served() const { return served_; }
  std::vector<std::string> TakePaths() {  // of the requests since the last call
    const std::lock_guard lock(pathsMutex_);
    return std::exchange(paths_, {});
  }

  Saved<PlayerData> Player(const std::string& device) const {
    const auto found = players.find(device);
    return found == players.end() ? Saved<PlayerData>() : PlayerFromJson(found->second);
  }

 private:
  std::optional<Answer> Answered(const Request& request) {
    int number;
    {
      const std::lock_guard lock(pathsMutex_);
      paths_.push_back(request.path);
      number = ++served_;
    }
    const Trouble trouble = troubleAt_ == -1 || troubleAt_ == number ? trouble_.load() : Trouble::None;
    if (trouble == Trouble::Fails) return Answer{.status = 500};
    if (trouble == Trouble::Silent) return {};
    if (trouble == Trouble::Empty) return Answer{};
    const Answer answer = Reply(request);
    if (trouble == Trouble::LosesAnswer) return {};
    if (trouble == Trouble::Rubbish) return Answer{.status = answer.status, .text = "<html>"};
    return answer;
  }

  std::mutex pathsMutex_;
  std::vector<std::string> paths_;
  std::atomic<int> served_ = 0, troubleAt_ = 0;
  std::atomic<Trouble> trouble_ = Trouble::None;
  HttpLoopback http_;  // last: ends first
};

}  // namespace game
