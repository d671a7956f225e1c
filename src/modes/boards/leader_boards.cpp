/*
 * Keeps the last board of each type with the time it came and the saves of its first three
 * players. A request gets the kept board while it is young enough; else a new one is fetched,
 * cleaned and stored, and either is synced with the local player before it is handed out. Other
 * code can run while the server is awaited, so what was read before such a wait is checked or
 * looked up again after it.
 */
#include "modes/boards/leader_boards.h"

#include <algorithm>
#include <cmath>
#include <map>

#include "engine/base/per_run.h"
#include "engine/base/time.h"
#include "kinds/leaderboard_type.h"
#include "modes/boards/standings.h"
#include "playerdata/data_manager.h"
#include "playerdata/modes/data_manager_arena.h"
#include "playerdata/modes/data_manager_boss_raid.h"
#include "playerdata/modes/data_manager_seasons.h"
#include "save/records/player_data.h"
#include "save/seen_by_others.h"
#include "server/request_response_handler.h"

namespace game {
namespace {

struct LeaderboardCacheData {
  Saved<LeaderboardResponse> Response;
  double TimeReset = 0;  // when it came
  // The id tells whose data this is, so it is reused only while the same player holds the place.
  struct TopPlayer {
    std::string DeviceId;
    Saved<PlayerData> Data;
  };
  std::array<TopPlayer, 3> TopPlayerDatas;
};
PerRun<std::map<LeaderboardType, LeaderboardCacheData>> boards;
// Counted apart from the boards, since erasing a board would take a counter inside it along.
PerRun<std::map<LeaderboardType, int>> invalidations;  // so far

LeaderboardCacheData* Known(LeaderboardType type) {
  const auto board = boards->find(type);
  return board == boards->end() || !board->second.Response ? nullptr : &board->second;
}

Task<Saved<LeaderboardResponse>> Fetch(LeaderboardType type) {
  constexpr int Top = PlacesOnABoard, CacheMinutes = 5;
  using Server = RequestResponseHandler;
  switch (type) {
    case LeaderboardType::FloorTower: return Server::GetLeaderboardTowerAsync(Top, true, CacheMinutes);
    case LeaderboardType::DamageBossRaid:
      return Server::GetLeaderboardBossRaidSeasonAsync(Top, DataManager::GetBossRaidCurrentSeason(), true,
                                                       CacheMinutes);
    case LeaderboardType::ArenaRank: break;
  }
  return Server::GetLeaderboardArenaAsync(static_cast<int>(DataManager::GetArenaRank()),
                                          std::max(DataManager::GetCurrentArenaSeasonNumber(), 1), Top, true,
                                          CacheMinutes);
}

// Developers have an arena of their own, without a server.
bool HasOwnArena(LeaderboardType type) {
  return type == LeaderboardType::ArenaRank && DataManager::PlayerData && DataManager::PlayerData->IsNative;
}

int PlaceOf(const LeaderboardResponse& board, const std::string& deviceId) {
  const auto entry = std::ranges::find_if(
      board.Entries, [&](const auto& each) { return std::string_view(each->DeviceId) == deviceId; });
  // Places count from 1: index 0 is place 1, and -1 means that the id isn't on the board.
  return entry == board.Entries.end() ? -1 : static_cast<int>(entry - board.Entries.begin()) + 1;
}

// What others wrote is cleaned here, before anybody sees it.
void Clean(LeaderboardResponse& board) {
  board.Entries.MakePresent();
  // Empty entries go before the cut to size, so they use up no place, and the loop below can read
  // each entry unchecked.
  std::erase(board.Entries, nullptr);
  if (board.Entries.size() > PlacesOnABoard) board.Entries.resize(PlacesOnABoard);
  for (const Saved<LeaderboardEntry>& entry : board.Entries) {
    entry->DisplayName = NameForOthers(entry->DisplayName);
    if (entry->DisplayName.empty()) entry->DisplayName = "Player";
    if (!std::isfinite(entry->Score)) entry->Score = 0;
  }
}

PlayerData MadeUpPlayer(const LeaderboardEntry& entry) {
  PlayerData player{
      .DeviceId = entry.DeviceId, .NickName = entry.DisplayName, .SelectedCharacterId = entry.SelectedCharacterId};
  if (DataManager::PlayerData) player.PlayerStats = DataManager::PlayerData->PlayerStats;
  return player;
}

}  // namespace

// ---- boards ----

Task<Saved<LeaderboardResponse>> LeaderBoards::GetLeaderboardDataAsync(LeaderboardType type, bool forceRefresh,
                                                                       int cacheLifetimeSeconds) {
  if (forceRefresh || !HasValidCache(type, cacheLifetimeSeconds)) {
    const int before = (*invalidations)[type];
    Saved<LeaderboardResponse> answer = co_await Fetch(type);
    // If the count went from 4 to 5 during the wait, the answer belongs to a board that was thrown
    // away, and the request starts over. It isn't forced this time, so a newer board that another
    // caller has stored meanwhile will do.
    if ((*invalidations)[type] != before) {  // it tells of what is over
      Task<Saved<LeaderboardResponse>> present = GetLeaderboardDataAsync(type, false, cacheLifetimeSeconds);
      co_return co_await present;
    }
    // When the fetch fails, a developer's arena gets an empty board, which is stored like any
    // other. For the rest the failure is returned and the stored board stays untouched.
    if (!answer && HasOwnArena(type)) answer = LeaderboardResponse{.Type = static_cast<int>(type)};
    if (!answer) co_return answer;
    Clean(*answer);
    (*boards)[type] = {.Response = answer, .TimeReset = Time::Now()};
  }
  // Can't be null here: either the cache was valid or a board has just been stored, with no wait
  // in between.
  const Saved<LeaderboardResponse> board = Known(type)->Response;
  SyncLocalPlayerDataToLeaderboard(*board, type);
  co_return board;
}

bool LeaderBoards::HasValidCache(LeaderboardType type, int cacheLifetimeSeconds) {
  const LeaderboardCacheData* const board = Known(type);
  // An age equal to the lifetime still counts: with 60, a board 60 seconds old is used, one of 61
  // is not.
  return board && Time::Now() - board->TimeReset <= cacheLifetimeSeconds;
}

void LeaderBoards::InvalidateCache(LeaderboardType type) {
  boards->erase(type);
  ++(*invalidations)[type];
}

// ---- places ----

int LeaderBoards::GetRank(LeaderboardType type, const std::string& deviceId) {
  const LeaderboardCacheData* const board = deviceId.empty() ? nullptr : Known(type);
  if (!board) return -1;
  SyncLocalPlayerDataToLeaderboard(*board->Response, type);
  return PlaceOf(*board->Response, deviceId);
}

Task<int> LeaderBoards::GetRankAsync(LeaderboardType type, std::string deviceId, bool forceRefresh,
                                     int cacheLifetimeSeconds) {
  if (deviceId.empty()) co_return -1;
  const auto board = co_await GetLeaderboardDataAsync(type, forceRefresh, cacheLifetimeSeconds);
  co_return board ? PlaceOf(*board, deviceId) : -1;
}

// ---- who is there ----

Task<LeaderBoards::TopPlayers> LeaderBoards::GetTopPlayersAsync(LeaderboardType type) {
  TopPlayers players;
  // Held here, so the loop goes on with one board even if the cache gets another during a wait.
  const Saved<LeaderboardResponse> board = Known(type) ? Known(type)->Response : nullptr;
  for (size_t place = 0; board && place < std::min(players.size(), board->Entries.size()); ++place) {
    const Saved<LeaderboardEntry> entry = board->Entries[place];
    const LeaderboardCacheData* const known = Known(type);
    if (known && known->TopPlayerDatas[place].DeviceId == entry->DeviceId)
      players[place] = known->TopPlayerDatas[place].Data;
    else if (IsMadeUp(entry->DeviceId))
      players[place] = MadeUpPlayer(*entry);
    // A kept record without data ends up here too, so a player who couldn't be had is asked for
    // again next time.
    if (!players[place]) players[place] = co_await GetPlayerAsync(entry->DeviceId);
    // Looked up again, since the record may have been erased or replaced during the wait. The data
    // is kept only if the record still has this very board, and not for the player himself, whose
    // present save is at hand without a request.
    LeaderboardCacheData* const present = Known(type);
    if (present && present->Response == board && players[place] != DataManager::PlayerData)
      present->TopPlayerDatas[place] = {entry->DeviceId, players[place]};
  }
  co_return players;
}

Task<Saved<PlayerData>> LeaderBoards::GetPlayerAsync(std::string deviceId) {
  const Saved<PlayerData> own = DataManager::PlayerData;
  if (deviceId.empty()) co_return nullptr;
  // The player himself needs no request and gets his full save; what the server sends of others
  // passes through SeenByOthers first.
  if (own && own->DeviceId == deviceId) co_return own;
  const auto answer = co_await RequestResponseHandler::GetPlayerDataAsync(deviceId);
  if (!answer.Data) co_return answer.Data;
  PlayerData seen = SeenByOthers(*answer.Data);
  seen.DeviceId = deviceId;
  co_return seen;
}

}  // namespace game
