// A stand-in for the game's server, over real HTTP on this machine. It keeps players and accounts, lets a second device
// take a session over, and gets into trouble when told to.
//
//   SteppedGame game;
//   game.UseNetwork();
//   GameServer server;
//   server.Serve();                                              // the game's settings now point here
//   server.TroubleAt(3, GameServer::Trouble::LosesAnswer);       // the third request from now
#pragma once
#include <atomic>
#include <map>
#include <mutex>
#include <optional>

#include "engine/base/binary.h"
#include "engine/base/records.h"
#include "engine/device/device.h"
#include "save/records/player_data.h"
#include "server/records/answers.h"
#include "server/records/payloads.h"
#include "tests/support/local_server.h"

namespace game {

class GameServer {
 public:
  enum class Trouble {
    None,
    Fails,        // status 500, and nothing is done
    Rubbish,      // it is done, but the answer is a text that says nothing
    Silent,       // no whole answer, and nothing is done
    LosesAnswer,  // it is done, but no whole answer comes
  };
  struct Account {
    std::string player;    // as JSON
    std::string holder;    // the device that has the session
    std::string writer{};  // the device whose save it is
  };

  GameServer() {
    const auto post = [this](const char* path, std::string (GameServer::*answer)(const httplib::Request&, int&)) {
      server_->Post(path, [=, this](const httplib::Request& request, httplib::Response& response) {
        Answer(request, response, answer);
      });
    };
    const auto get = [this](const char* path, std::string (GameServer::*answer)(const httplib::Request&, int&)) {
      server_->Get(path, [=, this](const httplib::Request& request, httplib::Response& response) {
        Answer(request, response, answer);
      });
    };
    post("/api/player/get", &GameServer::GetPlayer);
    post("/api/player/getbyid", &GameServer::GetPlayerById);
    post("/api/player/save", &GameServer::SavePlayer);
    post("/api/player/time", &GameServer::TellTime);
    post("/api/player/find-by-nickname", &GameServer::FindByNickname);
    post("/api/player/remove", &GameServer::RemovePlayer);
    post("/api/player/external-signin", &GameServer::SignIn);
    post("/api/player/external-link-v2", &GameServer::Link);
    post("/api/player/external-unlink", &GameServer::Unlink);
    post("/api/player/external-save", &GameServer::SaveAccount);
    post("/api/player/external-get", &GameServer::GetAccount);
    get("/api/leaderboard/tower", &GameServer::TowerBoard);
    get("/api/leaderboard/bossraid", &GameServer::BossRaidBoard);
    get("/api/leaderboard/arena", &GameServer::ArenaBoard);
    get("/api/arena/reward/rank", &GameServer::ArenaStanding);
  }

  std::string Address() const { return server_.Address() + "/"; }
  void Serve() const {
    Deployment::Set("GameServer", Address());
    Deployment::Set("GameServerKey", Key);
  }
  static constexpr const char* Key = "11111111-2222-3333-4444-555555555555";
  static constexpr const char* AdminKey = "0123456789abcdef0123456789abcdef";

  // What it keeps. Ask and change only while no request is under way.
  std::map<std::string, std::string> players;                                // by device, as JSON
  std::map<std::pair<ExternalAuthProvider, std::string>, Account> accounts;  // by their identity elsewhere
  std::atomic<int64_t> epoch = 1'767'225'600;

  void TroubleAt(int requestFromNow, Trouble trouble) { troubleAt_ = served_ + requestFromNow, trouble_ = trouble; }
  void TroubleAlways(Trouble trouble) { troubleAt_ = -1, trouble_ = trouble; }
  int Served() const { return served_; }
  std::vector<std::string> TakePaths() {  // of the requests since the last call
    const std::lock_guard lock(mutex_);
    return std::exchange(paths_, {});
  }

  Saved<PlayerData> Player(const std::string& device) const {
    const auto found = players.find(device);
    return found == players.end() ? Saved<PlayerData>() : FromJson<Saved<PlayerData>>(found->second);
  }

 private:
  static constexpr int Ok = 200, Done = 204, Bad = 400, TakenOver = 401, Forbidden = 403, NotFound = 404,
                       Conflict = 409;
  using Request = httplib::Request;

  void Answer(const Request& request, httplib::Response& response,
              std::string (GameServer::*answer)(const Request&, int&)) {
    const std::lock_guard lock(mutex_);
    paths_.push_back(request.path);
    const int number = ++served_;
    const Trouble trouble = troubleAt_ == -1 || troubleAt_ == number ? trouble_.load() : Trouble::None;
    const bool isDone = trouble != Trouble::Fails && trouble != Trouble::Silent;
    int status = request.get_header_value("X-API-Key") == Key ? Ok : Forbidden;
    std::string text;
    try {
      if (isDone && status == Ok) text = (this->*answer)(request, status);
    } catch (const std::exception& error) {
      status = Bad, text = error.what();
    }
    if (trouble == Trouble::Fails) status = 500;
    if (trouble == Trouble::Rubbish) text = "<html>";
    response.status = status;
    if (trouble == Trouble::Silent || trouble == Trouble::LosesAnswer)
      response.set_content_provider(1000, "text/plain", [](size_t, size_t, httplib::DataSink&) { return false; });
    else if (!text.empty())
      response.set_content(text, "application/json");
  }

  template <class T>
  static T Body(const Request& request) {
    return *FromBinary<T>(request.body);
  }
  static std::string Sender(const Request& request) { return request.get_header_value("DeviceId"); }
  static std::string Or404(const std::string* text, int& status) {
    if (!text) status = NotFound;
    return text ? *text : std::string();
  }

  // ---- players ----

  std::string GetPlayer(const Request& request, int& status) {
    const auto found = players.find(Body<PayloadData>(request).DeviceId);
    return Or404(found == players.end() ? nullptr : &found->second, status);
  }
  std::string GetPlayerById(const Request& request, int& status) {
    const std::string id(JsonDocument::Parse(request.body).Root()["_id"].AsText());
    for (const auto& [device, json] : players)
      if (FromJson<PlayerData>(json).AccountId == id) return json;
    return Or404(nullptr, status);
  }
  std::string SavePlayer(const Request& request, int&) {
    const PayloadData body = Body<PayloadData>(request);
    PlayerData player = FromJson<PlayerData>(body.Json, {.null = JsonReading::Null::Empties});
    if (player.AccountId.empty()) player.AccountId = "account-" + std::to_string(++lastAccount_);
    players[body.DeviceId] = ToJson(player);
    return {};
  }
  std::string TellTime(const Request&, int&) { return ToJson(ServerTimeResponse{.ServerTime = "now", .Epoch = epoch}); }
  std::string FindByNickname(const Request& request, int&) {
    const bool isJson = request.get_header_value("Content-Type") == "application/json";
    const std::string name = isJson ? std::string(JsonDocument::Parse(request.body).Root()["nickname"].AsText())
                                    : std::string(Body<PayloadData>(request).Json);
    std::vector<std::string> found;
    for (const auto& [device, json] : players)
      if (const auto player = FromJson<PlayerData>(json); player.NickName == name) found.push_back(player.AccountId);
    return ToJson(found);
  }
  std::string RemovePlayer(const Request& request, int& status) {
    const auto body = FromJson<PayloadData>(request.body);
    if (body.Json != AdminKey)
      status = Forbidden;
    else
      players.erase(body.DeviceId);
    return {};
  }

  // ---- accounts ----

  std::string SignIn(const Request& request, int& status) {
    const auto body = Body<ExternalSignInPayload>(request);
    const auto found = accounts.find({body.Provider, body.ExternalId});
    if (found == accounts.end()) return Or404(nullptr, status);
    found->second.holder = Sender(request);
    return found->second.player;
  }
  // The same link again, because its answer was lost, is no conflict.
  bool HoldsSaveOf(const std::string& device, const Account& account) {
    const auto accountId = [](const std::string& json) {
      return json.empty() ? std::string() : std::string(FromJson<PlayerData>(json).AccountId);
    };
    return account.writer == device && accountId(account.player) == accountId(players[device]);
  }
  std::string Link(const Request& request, int& status) {
    const auto body = Body<ExternalLinkPayload>(request);
    const std::string device = body.DeviceId;
    const auto found = accounts.find({body.Provider, body.ExternalId});
    if (found != accounts.end() && !HoldsSaveOf(device, found->second) && !body.Force) {
      status = Conflict;
      return found->second.player;
    }
    accounts[{body.Provider, body.ExternalId}] = {players[device], device, device};
    status = Done;
    return {};
  }
  // The account keeps its save, for a later link.
  std::string Unlink(const Request& request, int& status) {
    const auto body = Body<ExternalUnlinkPayload>(request);
    for (auto& [key, account] : accounts)
      if (key.first == body.Provider && account.holder == body.DeviceId) account.holder.clear();
    status = Done;
    return {};
  }
  std::string SaveAccount(const Request& request, int& status) {
    const auto body = Body<ExternalSavePayload>(request);
    const auto found = accounts.find({body.Provider, body.ExternalId});
    if (found == accounts.end())
      status = NotFound;
    else if (found->second.holder != Sender(request))
      status = TakenOver;
    else
      found->second.player = body.Json, found->second.writer = Sender(request);
    return {};
  }
  std::string GetAccount(const Request& request, int& status) {
    const auto body = Body<ExternalGetPayload>(request);
    const auto found = accounts.find({body.Provider, body.ExternalId});
    return Or404(found == accounts.end() ? nullptr : &found->second.player, status);
  }

  // ---- boards ----

  template <class Score>
  LeaderboardResponse Board(int type, Score score) {
    LeaderboardResponse board{.Type = type, .Entries = Empty, .GeneratedAt = "now"};
    for (const auto& [device, json] : players) {
      const auto player = FromJson<PlayerData>(json);
      board.Entries.push_back(LeaderboardEntry{.DeviceId = device,
                                               .AccountId = player.AccountId,
                                               .DisplayName = player.NickName,
                                               .Score = score(player),
                                               .SelectedCharacterId = player.SelectedCharacterId});
    }
    std::ranges::stable_sort(board.Entries, std::greater(), [](const auto& entry) { return entry->Score; });
    for (size_t i = 0; i < board.Entries.size(); ++i) board.Entries[i]->Rank = static_cast<int>(i) + 1;
    return board;
  }
  static float ArenaPoints(const PlayerData& player) {
    return player.ArenaSaveData ? float(player.ArenaSaveData->ArenaPoint) : 0;
  }

  std::string TowerBoard(const Request&, int&) {
    return ToJson(Board(0, [](const PlayerData& player) {
      return player.TowerModeData ? float(player.TowerModeData->CurrentFloor) : 0;
    }));
  }
  std::string BossRaidBoard(const Request&, int&) {
    return ToJson(Board(1, [](const PlayerData& player) {
      return player.BossRaidData ? float(player.BossRaidData->BestSingleMatchDamage) : 0;
    }));
  }
  std::string ArenaBoard(const Request&, int&) { return ToJson(Board(2, &ArenaPoints)); }
  std::string ArenaStanding(const Request& request, int&) {
    for (const auto& entry : Board(2, &ArenaPoints).Entries)
      if (entry->DeviceId == request.get_param_value("deviceId"))
        return ToJson(RewardResponse{.InTop = true,
                                     .ArenaRank = 1,
                                     .Season = 1,
                                     .Period = "today",
                                     .Rank = entry->Rank,
                                     .ArenaPoint = static_cast<int>(entry->Score)});
    return ToJson(RewardResponse{});
  }

  std::mutex mutex_;
  std::vector<std::string> paths_;
  int lastAccount_ = 0;
  std::atomic<int> served_ = 0, troubleAt_ = 0;
  std::atomic<Trouble> trouble_ = Trouble::None;
  LocalServer server_;  // last: ends first
};

}  // namespace game
