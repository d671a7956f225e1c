// What the game server answers, read from JSON.
#pragma once
#include "core/prelude.h"
#include "engine/base/describe.h"
#include "engine/base/saved.h"

namespace game {

struct ServerTimeResponse {
  SavedText ServerTime;
  int64_t Epoch = 0;  // seconds since 1970
  DESCRIBE(ServerTimeResponse, ServerTime, Epoch)
};

// ---- leaderboards ----

struct LeaderboardEntry {
  int Rank = 0;
  SavedText DeviceId;  // finds that player's record
  SavedText AccountId;
  SavedText DisplayName;
  float Score = 0;  // floor, damage or arena points
  int SelectedCharacterId = 0;
  DESCRIBE(LeaderboardEntry, Rank, DeviceId, AccountId, DisplayName, Score, SelectedCharacterId)
};

struct LeaderboardResponse {
  int Type = 0;                                // a LeaderboardType
  SavedList<Saved<LeaderboardEntry>> Entries;  // best first
  SavedText GeneratedAt;
  DESCRIBE(LeaderboardResponse, Type, Entries, GeneratedAt)
};

// ---- arena ----

// Where one player stood on a day.
struct RewardResponse {
  bool InTop = false;  // holds one of the ranked places
  int ArenaRank = 0;
  int Season = 0;
  SavedText Period;  // the day
  int Rank = 0;      // 1 is the first place
  int ArenaPoint = 0;
  DESCRIBE(RewardResponse, InTop, ArenaRank, Season, Period, Rank, ArenaPoint)
};

struct ArenaRankEntry {
  SavedText AccountId;
  SavedText DeviceId;
  int ArenaRank = 0;
  int Season = 0;
  SavedText Period;
  int Rank = 0;
  float ArenaPoint = 0;
  DESCRIBE(ArenaRankEntry, AccountId, DeviceId, ArenaRank, Season, Period, Rank, ArenaPoint)
};

// Everybody's standing in one arena rank on a day.
struct ArenaRewardCacheDaily {
  int ArenaRank = 0;
  int Season = 0;
  SavedText Period;
  int Count = 0;
  SavedList<Saved<ArenaRankEntry>> Entries;
  DESCRIBE(ArenaRewardCacheDaily, ArenaRank, Season, Period, Count, Entries)
};

struct ArenaRewardBackfillResponse {
  bool Ok = false;
  SavedText Date;
  DESCRIBE(ArenaRewardBackfillResponse, Ok, Date)
};

}  // namespace game
