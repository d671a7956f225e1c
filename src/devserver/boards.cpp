/*
 * Builds the leaderboards and one player's arena standing from all the saves that the server
 * knows. A board is a type and a score function: MakeBoard runs the function over Everybody,
 * leaves out those without a score, sorts and ranks. Answer then replaces the devices before the
 * board is sent. ArenaStanding goes through MakeBoard too, so its ranks agree with the arena
 * board.
 */
#include "devserver/boards.h"

#include <algorithm>
#include <cstdlib>
#include <optional>

#include "devserver/rivals.h"
#include "kinds/leaderboard_type.h"
#include "save/player_json.h"
#include "server/records/answers.h"

namespace game {
namespace {

// Also decides who is in the top for ArenaStanding.
constexpr int Places = 100;

int Number(const DevServer::Request& request, const char* name, int otherwise) {
  const auto found = request.query.find(name);
  // The fallback serves only a missing name. Text that isn't a number gives 0, so top=abc asks for
  // no entries.
  return found == request.query.end() ? otherwise : std::atoi(found->second.c_str());
}

struct Standing {
  // Refers to a save that lives for one turn of MakeBoard's loop; a score function must not keep
  // it.
  const PlayerData& player;
  bool isRival;
};
struct BoardRules {
  LeaderboardType type;
  std::function<std::optional<float>(const Standing&)> score;  // none: he takes no part
};

// Still by device, which only the one who asks may hear of himself.
LeaderboardResponse MakeBoard(const DevServer& server, const BoardRules& rules, int places = Places) {
  LeaderboardResponse board{.Type = static_cast<int>(rules.type), .Entries = Empty, .GeneratedAt = "now"};
  for (const auto& [device, json] : Everybody(server)) {
    const Saved<PlayerData> player = TryPlayerFromJson(json);
    const auto score = player ? rules.score({*player, server.rivals.contains(device)}) : std::nullopt;
    if (score)
      board.Entries.push_back(LeaderboardEntry{.DeviceId = device,
                                               .AccountId = Empty,
                                               .DisplayName = player->NickName,
                                               .Score = *score,
                                               .SelectedCharacterId = player->SelectedCharacterId});
  }
  // Equal scores stay in the order of their devices. Scores of 50, 80 and 50 for a, b and c give
  // b, a, c with ranks 1, 2 and 3; nobody shares a rank.
  std::ranges::stable_sort(board.Entries, std::greater(), [](const auto& entry) { return entry->Score; });
  if (std::ssize(board.Entries) > places) board.Entries.resize(static_cast<size_t>(places));
  for (size_t i = 0; i < board.Entries.size(); ++i) board.Entries[i]->Rank = static_cast<int>(i) + 1;
  return board;
}

// A save keeps the name of the phone on which it began, also on the next one.
std::string NameInOwnSave(const DevServer& server, const std::string& device) {
  const auto everybody = Everybody(server);
  const auto own = everybody.find(device);
  // Everybody is asked and not server.players, so a device that holds an account gets the name in
  // that account's save.
  const Saved<PlayerData> player = own == everybody.end() ? nullptr : TryPlayerFromJson(own->second);
  return player ? std::string(player->DeviceId) : device;
}

std::string Answer(DevServer& server, const DevServer::Request& request, const BoardRules& rules) {
  // top=500 gives 100 places, top=-3 none.
  const LeaderboardResponse board = MakeBoard(server, rules, std::clamp(Number(request, "top", Places), 0, Places));
  // Done last, because ranking and ties go by the real device. GetPlayer turns what the seats give
  // back into a device.
  for (const auto& entry : board.Entries)
    entry->DeviceId =
        entry->DeviceId == request.device ? NameInOwnSave(server, request.device) : server.seats.Of(entry->DeviceId);
  return ToJson(board);
}

// Players meet those of their own rank and season. Rivals whose place is far from where everybody begins play in
// another rank.
BoardRules Arena(int rank, int season) {
  constexpr float LowestRival = 700, HighestRival = 1900;
  const auto score = [=](const Standing& one) -> std::optional<float> {
    const auto& arena = one.player.ArenaSaveData;
    // A stored season below 1 counts as the first.
    const bool isHere = arena && RankOf(one.player) == rank && std::max(arena->CurrentSeason, 1) == season;
    if (!one.isRival) return isHere ? std::optional<float>(arena->ArenaPoint) : std::nullopt;
    // A rival's season isn't asked. His points are counted from where the rank begins: at rank 3,
    // someone with 1000 more than twice PointsBetweenRanks appears with 1000. Below 700 or above
    // 1900 he is left out of this rank.
    const auto points = static_cast<float>(arena->ArenaPoint - PointsBetweenRanks * (std::max(rank, 1) - 1));
    return points >= LowestRival && points <= HighestRival ? std::optional(points) : std::nullopt;
  };
  return {.type = LeaderboardType::ArenaRank, .score = score};
}

}  // namespace

int RankOf(const PlayerData& player) {
  return player.ArenaSaveData ? std::max(static_cast<int>(player.ArenaSaveData->ArenaRank), 1) : 1;
}

std::map<std::string, std::string> Everybody(const DevServer& server) {
  std::map<std::string, std::string> everybody = server.players;
  for (const auto& [key, account] : server.accounts)
    if (!account.holder.empty()) everybody[account.holder] = account.player;
  // Does not overwrite: a rival under a device that is already there is left out.
  everybody.insert(server.rivals.begin(), server.rivals.end());
  return everybody;
}

std::string TowerBoard(DevServer& server, const DevServer::Request& request, int&) {
  const auto floor = [](const Standing& one) -> std::optional<float> {
    // Players without tower data take part with 0 and aren't left out.
    return one.player.TowerModeData ? static_cast<float>(one.player.TowerModeData->CurrentFloor) : 0;
  };
  const BoardRules rules{.type = LeaderboardType::FloorTower, .score = floor};
  return Answer(server, request, rules);
}

std::string BossRaidBoard(DevServer& server, const DevServer::Request& request, int&) {
  const int season = Number(request, "season", 0);  // none: of whichever they played last
  const auto damage = [=](const Standing& one) -> std::optional<float> {
    const auto& raid = one.player.BossRaidData;
    // Rivals appear in every season, as long as they have raid data.
    const bool isHere = raid && (season == 0 || raid->CurrentSeason == season || one.isRival);
    return isHere ? std::optional(raid->BestSingleMatchDamage) : std::nullopt;
  };
  const BoardRules rules{.type = LeaderboardType::DamageBossRaid, .score = damage};
  return Answer(server, request, rules);
}

std::string ArenaBoard(DevServer& server, const DevServer::Request& request, int&) {
  return Answer(server, request, Arena(Number(request, "rank", 1), Number(request, "season", 1)));
}

std::string ArenaStanding(DevServer& server, const DevServer::Request& request, int&) {
  const auto device = request.query.find("deviceId"), date = request.query.find("date");
  const auto everybody = Everybody(server);
  // If B plays a save that began on A, B asks for A, and this makes the lookup go to B's own
  // entry.
  const bool isOwn = device != request.query.end() && device->second == NameInOwnSave(server, request.device);
  const auto asked =
      device == request.query.end() ? everybody.end() : everybody.find(isOwn ? request.device : device->second);
  const Saved<PlayerData> player = asked == everybody.end() ? nullptr : TryPlayerFromJson(asked->second);
  // Nobody found is an empty standing, not an error status.
  if (!player) return ToJson(RewardResponse{});
  // The rank comes from the save, the season from the request.
  const int rank = RankOf(*player), season = Number(request, "season", 1);
  RewardResponse standing{
      .ArenaRank = rank, .Season = season, .Period = date == request.query.end() ? "today" : date->second};
  // Outside the top, or with another season in the save, InTop, Rank and ArenaPoint keep their
  // defaults.
  for (const auto& entry : MakeBoard(server, Arena(rank, season)).Entries)
    if (entry->DeviceId == asked->first)
      standing.InTop = true, standing.Rank = entry->Rank, standing.ArenaPoint = static_cast<int>(entry->Score);
  return ToJson(standing);
}

}  // namespace game
