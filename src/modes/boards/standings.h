// Who stands on a board, best first: the real players that the game's server names, the player where he is by now, and
// made-up ones where a developer's board has too few.
#pragma once
#include <set>
#include <string>
#include <string_view>

#include "core/prelude.h"
#include "engine/base/saved.h"

namespace game {

enum class LeaderboardType;
struct LeaderboardEntry;
struct LeaderboardResponse;
struct PlayerData;

constexpr size_t PlacesOnABoard = 100;

// ---- the player among others ----
float GetLocalScore(LeaderboardType type);
// Brings the board up to what he has reached, and cuts it to its places.
void SyncLocalPlayerDataToLeaderboard(LeaderboardResponse& board, LeaderboardType type);
// Whether one of the names that a server gives is his: by default, of who plays here.
bool IsLocalPlayer(std::string_view deviceId, std::string_view accountId, std::string_view displayName,
                   const PlayerData* localPlayer = nullptr);

// ---- places ----
using Standings = SavedList<Saved<LeaderboardEntry>>;
// Before made-up players of the same score, behind real ones.
void InsertPlayerIntoSortedList(Standings& list, const Saved<LeaderboardEntry>& entry);
void InsertIntoSortedList(Standings& list, const Saved<LeaderboardEntry>& entry);  // behind all of the same score

// ---- made-up players ----
struct IgnoringCase {
  bool operator()(std::string_view one, std::string_view other) const;
};
using UsedNames = std::set<std::string, IgnoringCase>;
inline bool IsMadeUp(std::string_view deviceId) { return deviceId.starts_with("bot_"); }
std::string MakeUpIdentity();
std::string GetRandomFakeUserName(UsedNames& usedNames);
void FillFakeBotsForArena(Standings& entries, const std::string& playerDeviceId);  // until the board is full

}  // namespace game
