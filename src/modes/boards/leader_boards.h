// The boards of the game's server as this run knows them, with the player where he stands by now.
//
//   const auto board = co_await LeaderBoards::GetLeaderboardDataAsync(LeaderboardType::FloorTower, false, 60);
//   const int place = LeaderBoards::GetRank(LeaderboardType::FloorTower, player.DeviceId);    // -1: on none
//
// Other players' identities open their whole saves at the server. They stay in here: nothing stores them, logs them or
// hands them to analytics.
// Nothing in the game calls GetRankAsync yet.
#pragma once
#include <array>
#include <string>

#include "core/prelude.h"
#include "engine/base/saved.h"
#include "engine/base/task.h"

namespace game {

enum class LeaderboardType;
struct LeaderboardResponse;
struct PlayerData;

struct LeaderBoards {
  // Seconds for which a screen may be covered while the server is asked: as long as it may take for one answer.
  static constexpr double Patience = 15;

  // The known board while it is that young, else a new one; none when it can't be had, and then the old one stays.
  static Task<Saved<LeaderboardResponse>> GetLeaderboardDataAsync(LeaderboardType type, bool forceRefresh,
                                                                  int cacheLifetimeSeconds);
  static bool HasValidCache(LeaderboardType type, int cacheLifetimeSeconds);
  static void InvalidateCache(LeaderboardType type);

  // From 1; -1 for who is on no place, or while there is no board.
  static int GetRank(LeaderboardType type, const std::string& deviceId);
  static Task<int> GetRankAsync(LeaderboardType type, std::string deviceId, bool forceRefresh,
                                int cacheLifetimeSeconds);

  // What the first three wear; none for who can't be asked for, or isn't there.
  using TopPlayers = std::array<Saved<PlayerData>, 3>;
  static Task<TopPlayers> GetTopPlayersAsync(LeaderboardType type);
  // Somebody of a board, with what others may see of him. None when he can't be had.
  static Task<Saved<PlayerData>> GetPlayerAsync(std::string deviceId);
};

}  // namespace game
