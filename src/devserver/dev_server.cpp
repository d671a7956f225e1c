/*
 * Answers the game's requests for saves, linked accounts and leaderboards from tables in memory.
 * Reply finds the handler by path, checks the key, takes the lock and calls the handler, which
 * returns the body and sets the status when it isn't the default. Handlers that change the tables
 * end with Store, which tells onChange. ToBytes and FromBytes turn the lasting part of the tables
 * into one binary record and back.
 */
#include "devserver/dev_server.h"

#include <algorithm>
#include <ctime>

#include "devserver/boards.h"
#include "engine/base/binary.h"
#include "engine/base/format.h"
#include "save/player_json.h"
#include "server/records/answers.h"

namespace game {
namespace {

using Request = DevServer::Request;
// TakenOver tells a device that it doesn't hold the account, for example since another one signed
// in.
constexpr int Done = 204, TakenOver = 401, Forbidden = 403, NotFound = 404, Conflict = 409, Failed = 500;

template <class T>
T Body(const Request& request) {
  return *FromBinary<T>(request.body);
}

std::string Or404(const std::string* text, int& status) {
  // A text that was found leaves the status alone.
  if (!text) status = NotFound;
  return text ? *text : std::string();
}

template <class Map>
auto* Find(Map& map, const typename Map::key_type& key) {
  // Never inserts, unlike the map's own brackets. The pointer is good only until that entry is
  // erased.
  const auto found = map.find(key);
  return found == map.end() ? nullptr : &found->second;
}

void Store(const DevServer& server) {
  // Runs while Reply holds the lock, so the tables stand still while onChange reads them. ToBytes
  // takes no lock of its own.
  if (server.onChange) server.onChange();
}

// ---- players ----

std::string GetPlayer(DevServer& server, const Request& request, int& status) {
  const std::string name = Body<PayloadData>(request).DeviceId;
  const std::string* const device = server.seats.DeviceAt(name);
  // A name that the seats don't know is taken for a device and gets its whole save. One from a
  // leaderboard gets only what SeenByRivals leaves of it.
  if (!device) return Or404(Find(server.players, name), status);
  // Rivals and holders of accounts need not be in server.players.
  const auto everybody = Everybody(server);
  const std::string* const rival = Find(everybody, *device);
  return rival ? SeenByRivals(*rival, name) : Or404(nullptr, status);
}

std::string GetPlayerById(DevServer& server, const Request& request, int& status) {
  // This body is JSON, unlike the binary ones that Body reads.
  const std::string id(JsonDocument::Parse(request.body).Root()["_id"].AsText());
  for (const auto& [device, json] : server.players)
    if (PlayerFromJson(json)->AccountId == id) return json;
  return Or404(nullptr, status);
}

std::string SavePlayer(DevServer& server, const Request& request, int&) {
  const PayloadData body = Body<PayloadData>(request);
  const Saved<PlayerData> player = PlayerFromJson(body.Json);
  // The first save without an id becomes account-1. The counter is stored with the tables, so an
  // id isn't given out again after a restart. The reply is empty: the game sees its id when it
  // next gets the save.
  if (player->AccountId.empty()) player->AccountId = Format("account-{0}", ++server.accountsMade);
  server.players[body.DeviceId] = ToJson(*player);
  Store(server);
  return {};
}

std::string TellTime(DevServer& server, const Request&, int&) {
  // Read once, so that the test and the answer use the same value. 0 means the real clock.
  const int64_t epoch = server.epoch;
  return ToJson(ServerTimeResponse{.ServerTime = "now", .Epoch = epoch ? epoch : std::time(nullptr)});
}

std::string FindByNickname(DevServer& server, const Request& request, int&) {
  // The name comes as JSON, or in the Json field of a binary payload. No match gives an empty
  // list, not a 404.
  const std::string name = request.isJson ? std::string(JsonDocument::Parse(request.body).Root()["nickname"].AsText())
                                          : std::string(Body<PayloadData>(request).Json);
  std::vector<std::string> found;
  for (const auto& [device, json] : server.players)
    if (const auto player = PlayerFromJson(json); player->NickName == name) found.push_back(player->AccountId);
  return ToJson(found);
}

// Whoever asks removes what is his own: the record of his device, or "DEVICE_IDENTITY" for the account that it holds.
// What is gone already, because the answer was lost, is no failure.
std::string RemovePlayer(DevServer& server, const Request& request, int& status) {
  const std::string meant(FromJson<PayloadData>(request.body).DeviceId), own = request.device + "_";
  // Device d1 may remove d1 and what begins with d1_, but not d2. The comma sets the status first
  // and then returns the empty text.
  if (request.device.empty() || (meant != request.device && !meant.starts_with(own))) return status = Forbidden, "";
  if (meant == request.device) server.players.erase(meant);
  const auto account =
      std::ranges::find_if(server.accounts, [&](const auto& entry) { return meant == own + entry.first.second; });
  if (account != server.accounts.end()) {
    if (account->second.holder != request.device) return status = TakenOver, "";
    server.accounts.erase(account);
  }
  Store(server);
  return {};
}

// ---- accounts elsewhere ----

std::string SignIn(DevServer& server, const Request& request, int& status) {
  const auto body = Body<ExternalSignInPayload>(request);
  auto* const account = Find(server.accounts, {body.Provider, body.ExternalId});
  if (!account) return Or404(nullptr, status);
  // The device that held the account before is refused by SaveAccount from here on, and Everybody
  // lists this save under the new holder.
  account->holder = request.device;
  Store(server);
  return account->player;
}

std::string SaveOf(const DevServer& server, const std::string& device) {
  const auto* const player = Find(server.players, device);
  return player ? *player : std::string();
}

// The same link again, because its answer was lost, is no conflict.
bool HoldsSaveOf(const DevServer& server, const std::string& device, const DevServer::Account& account) {
  const auto idOf = [](const std::string& json) {
    const Saved<PlayerData> player = TryPlayerFromJson(json);
    return player ? std::string(player->AccountId) : std::string();
  };
  // The writer counts and not the holder, because signing in changes only the holder. A first link
  // stores this device as writer with a copy of its save, so the same link again finds equal ids
  // and passes.
  return account.writer == device && idOf(account.player) == idOf(SaveOf(server, device));
}

std::string Link(DevServer& server, const Request& request, int& status) {
  const auto body = Body<ExternalLinkPayload>(request);
  const std::string device = body.DeviceId;
  auto* const account = Find(server.accounts, {body.Provider, body.ExternalId});
  // The conflict carries the account's save as its body. Force skips the refusal and lets the
  // device's save replace it.
  if (account && !HoldsSaveOf(server, device, *account) && !body.Force) return status = Conflict, account->player;
  server.accounts[{body.Provider, body.ExternalId}] = {SaveOf(server, device), device, device};
  Store(server);
  status = Done;
  return {};
}

// The account keeps its save, for a later link.
std::string Unlink(DevServer& server, const Request& request, int& status) {
  const auto body = Body<ExternalUnlinkPayload>(request);
  for (auto& [key, account] : server.accounts)
    if (key.first == body.Provider && account.holder == body.DeviceId) account.holder.clear();
  Store(server);
  status = Done;
  return {};
}

std::string SaveAccount(DevServer& server, const Request& request, int& status) {
  const auto body = Body<ExternalSavePayload>(request);
  auto* const account = Find(server.accounts, {body.Provider, body.ExternalId});
  if (!account) return status = NotFound, "";
  if (account->holder != request.device) return status = TakenOver, "";
  // Noting the writer is what lets HoldsSaveOf see that another device has saved since the link.
  account->player = body.Json, account->writer = request.device;
  Store(server);
  return {};
}

std::string GetAccount(DevServer& server, const Request& request, int& status) {
  const auto body = Body<ExternalGetPayload>(request);
  auto* const account = Find(server.accounts, {body.Provider, body.ExternalId});
  // Reading does not take the account over, unlike SignIn.
  return Or404(account ? &account->player : nullptr, status);
}

// Matched by the whole path. The table never changes, so Reply can search it before it takes the
// lock.
const std::map<std::string_view, std::string (*)(DevServer&, const Request&, int& status)> Ways = {
    {"/api/player/get", &GetPlayer},
    {"/api/player/getbyid", &GetPlayerById},
    {"/api/player/save", &SavePlayer},
    {"/api/player/time", &TellTime},
    {"/api/player/find-by-nickname", &FindByNickname},
    {"/api/player/remove", &RemovePlayer},
    {"/api/player/external-signin", &SignIn},
    {"/api/player/external-link-v2", &Link},
    {"/api/player/external-unlink", &Unlink},
    {"/api/player/external-save", &SaveAccount},
    {"/api/player/external-get", &GetAccount},
    {"/api/leaderboard/tower", &TowerBoard},
    {"/api/leaderboard/bossraid", &BossRaidBoard},
    {"/api/leaderboard/arena", &ArenaBoard},
    {"/api/arena/reward/rank", &ArenaStanding},
};

// ---- what is stored ----

struct StoredAccount {
  ExternalAuthProvider Provider{};
  std::string ExternalId, Player, Holder, Writer;
  DESCRIBE(StoredAccount, Provider, ExternalId, Player, Holder, Writer)
};
struct StoredServer {
  // Accounts are keyed by a pair in memory and become a list here, with both parts of the key in
  // each entry. Rivals and seats are not stored.
  std::map<std::string, std::string> Players;
  std::vector<StoredAccount> Accounts;
  int AccountsMade = 0;
  DevServerData::ArenaBeginning ArenaBeginning;
  DESCRIBE(StoredServer, Players, Accounts, AccountsMade, ArenaBeginning)
};

}  // namespace

DevServer::Answer DevServer::Reply(const Request& request) {
  const auto way = Ways.find(request.path);
  if (way == Ways.end()) return {.status = NotFound};
  if (request.key != key) return {.status = Forbidden};
  const std::lock_guard lock(mutex_);
  Answer answer;
  try {
    answer.text = way->second(*this, request, answer.status);
  } catch (const std::exception& error) {
    // The whole answer is replaced, so nothing of a status that the handler had set remains. What
    // it had already changed in the tables stays changed.
    answer = {.status = Failed, .text = error.what()};
  }
  return answer;
}

std::string DevServerData::ToBytes() const {
  StoredServer stored{.Players = players, .AccountsMade = accountsMade, .ArenaBeginning = arenaBeginning};
  for (const auto& [key, account] : accounts)
    stored.Accounts.push_back(StoredAccount{key.first, key.second, account.player, account.holder, account.writer});
  return ToBinary(stored);
}

void DevServerData::FromBytes(std::string_view bytes) {
  // Read completely before a table is touched: if this throws, the old contents remain. No lock is
  // taken here, so it must not run alongside Reply.
  const StoredServer stored = *FromBinary<StoredServer>(bytes);
  players = stored.Players, accountsMade = stored.AccountsMade, arenaBeginning = stored.ArenaBeginning;
  accounts.clear();
  for (const StoredAccount& account : stored.Accounts)
    accounts[{account.Provider, account.ExternalId}] = {account.Player, account.Holder, account.Writer};
}

}  // namespace game
