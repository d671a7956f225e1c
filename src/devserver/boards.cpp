#include "devserver/boards.h"

#include <algorithm>
#include <cstdlib>

#include "kinds/leaderboard_type.h"
#include "save/player_json.h"
#include "server/records/answers.h"

namespace game {
namespace {

constexpr int Places = 100;

int Number(const DevServer::Request& request, const char* name, int otherwise) {
  const auto found = request.query.find(name);
  return found == request.query.end() ? otherwise : std::atoi(found->second.c_str());
}

// Nobody is there twice: who plays the save of an account is there with what the account holds.
std::map<std::string, std::string> Everybody(const DevServer& server) {
  std::map<std::string, std::string> everybody = server.players;
  for (const auto& [key, account] : server.accounts)
    if (!account.holder.empty()) everybody[account.holder] = account.player;
  everybody.insert(server.rivals.begin(), server.rivals.end());
  return everybody;
}

struct BoardRules {
  LeaderboardType type;
  std::function<float(const PlayerData&)> score;
  std::function<bool(const PlayerData&)> takesPart;  // asked of real players only
};

LeaderboardResponse MakeBoard(const DevServer& server, const BoardRules& rules, int places = Places) {
  LeaderboardResponse board{.Type = static_cast<int>(rules.type), .Entries = Empty, .GeneratedAt = "now"};
  for (const auto& [device, json] : Everybody(server)) {
    const Saved<PlayerData> player = TryPlayerFromJson(json);
    if (!player || (!server.rivals.contains(device) && !rules.takesPart(*player))) continue;
    board.Entries.push_back(LeaderboardEntry{.DeviceId = device,
                                             .AccountId = player->AccountId,
                                             .DisplayName = player->NickName,
                                             .Score = rules.score(*player),
                                             .SelectedCharacterId = player->SelectedCharacterId});
  }
  std::ranges::stable_sort(board.Entries, std::greater(), [](const auto& entry) { return entry->Score; });
  if (std::ssize(board.Entries) > places) board.Entries.resize(static_cast<size_t>(places));
  for (size_t i = 0; i < board.Entries.size(); ++i) board.Entries[i]->Rank = static_cast<int>(i) + 1;
  return board;
}

std::string Answer(const DevServer& server, const DevServer::Request& request, const BoardRules& rules) {
  return ToJson(MakeBoard(server, rules, std::clamp(Number(request, "top", Places), 0, Places)));
}

int RankOf(const PlayerData& player) {
  return player.ArenaSaveData ? std::max(static_cast<int>(player.ArenaSaveData->ArenaRank), 1) : 1;
}

// Players meet those of their own rank and season.
BoardRules Arena(int rank, int season) {
  return {.type = LeaderboardType::ArenaRank,
          .score = [](const PlayerData& player) -> float {
            return player.ArenaSaveData ? player.ArenaSaveData->ArenaPoint : 0;
          },
          .takesPart =
              [=](const PlayerData& player) {
                return player.ArenaSaveData && RankOf(player) == rank &&
                       std::max(player.ArenaSaveData->CurrentSeason, 1) == season;
              }};
}

}  // namespace

std::string TowerBoard(DevServer& server, const DevServer::Request& request, int&) {
  const BoardRules rules{.type = LeaderboardType::FloorTower,
                         .score = [](const PlayerData& player) -> float {
                           return player.TowerModeData ? player.TowerModeData->CurrentFloor : 0;
                         },
                         .takesPart = [](const PlayerData&) { return true; }};
  return Answer(server, request, rules);
}

std::string BossRaidBoard(DevServer& server, const DevServer::Request& request, int&) {
  const int season = Number(request, "season", 0);  // none: of whichever they played last
  const BoardRules rules{.type = LeaderboardType::DamageBossRaid,
                         .score = [](const PlayerData& player) -> float {
                           return player.BossRaidData ? player.BossRaidData->BestSingleMatchDamage : 0;
                         },
                         .takesPart =
                             [=](const PlayerData& player) {
                               return player.BossRaidData &&
                                      (season == 0 || player.BossRaidData->CurrentSeason == season);
                             }};
  return Answer(server, request, rules);
}

std::string ArenaBoard(DevServer& server, const DevServer::Request& request, int&) {
  return Answer(server, request, Arena(Number(request, "rank", 1), Number(request, "season", 1)));
}

std::string ArenaStanding(DevServer& server, const DevServer::Request& request, int&) {
  const auto device = request.query.find("deviceId"), date = request.query.find("date");
  const auto everybody = Everybody(server);
  const auto asked = device == request.query.end() ? everybody.end() : everybody.find(device->second);
  const Saved<PlayerData> player = asked == everybody.end() ? nullptr : TryPlayerFromJson(asked->second);
  if (!player) return ToJson(RewardResponse{});
  const int rank = RankOf(*player), season = Number(request, "season", 1);
  RewardResponse standing{
      .ArenaRank = rank, .Season = season, .Period = date == request.query.end() ? "today" : date->second};
  for (const auto& entry : MakeBoard(server, Arena(rank, season)).Entries)
    if (entry->DeviceId == asked->first)
      standing.InTop = true, standing.Rank = entry->Rank, standing.ArenaPoint = static_cast<int>(entry->Score);
  return ToJson(standing);
}

}  // namespace game
