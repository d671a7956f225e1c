// The player in the arena: points and rank, tokens and the shop that takes them, the last fights, and the rewards for
// the place on the rank's leaderboard.
//
//   const ArenaRewards rewards = co_await DataManager::CheckAndClaimArenaRewardsAsync();     // when the lobby opens
//
// When its seasons run: data_manager_seasons.h.
// Nothing in the game calls GetArenaRankConfig, GetArenaRankForPoints, TryPromoteArenaRank and GetArenaShopData yet.
#pragma once
#include <cstdint>
#include <string>

#include "config/records/reward_item.h"
#include "core/prelude.h"
#include "engine/base/saved.h"
#include "engine/base/task.h"
#include "kinds/rank_type.h"

namespace game {

struct ArenaBattleData;
struct ArenaBattlePlayerInfo;
struct ArenaSeason;
struct ArenaShopData;
struct RankConfig;

struct ArenaRewards {
  RewardItems Granted;
  bool IsNewSeason = false;            // points, shop and fights began anew, and the rank may have changed
  RankType LastRank = RankType::None;  // in the season before it
};

namespace DataManager {

// ---- points and rank ----
int GetArenaPoints();
void SetArenaPoints(int points);
void AddArenaPoints(int points);  // or takes them, down to 0
RankType GetArenaRank();          // None until the lobby first opens
void SetArenaRank(RankType rank);
const RankConfig* GetArenaRankConfig();
RankType GetArenaRankForPoints(int points);
bool TryPromoteArenaRank();  // by one, when the points suffice; doesn't save

// ---- the first day in the arena, as a day index; 0 until there is one ----
int GetStartDayPlayArena();
void SetStartDayPlayArena(int dayIndex);
void TrySetStartDayPlayArena();  // to today, the first time

// ---- rewards: once a day and once a season, from the second day on ----
// Pays what is due by the standing that the game's server knows, and takes the player into the new season. What the
// server didn't answer is paid on a later visit.
Task<ArenaRewards> CheckAndClaimArenaRewardsAsync();
const ArenaSeason* CheckAndMigrateArenaSeason();  // the same without waiting; answers the season
bool CanClaimArenaDailyReward();
bool TryClaimArenaDailyReward(const RankConfig* rankConfig, int rankPosition, RewardItems& claimedRewards);
bool TryClaimArenaSeasonReward(const RankConfig* rankConfig, int rankPosition, RewardItems& claimedRewards);
void ResetLastDailyRewardClaimDayIndex();

// ---- tokens and shop ----
int GetArenaTokens();
void SetArenaTokens(int tokens);
void AddArenaTokens(int count);
bool HasEnoughArenaTokens(int count);
bool SpendArenaTokens(int count, const std::string& source);
Saved<ArenaShopData> GetArenaShopData();  // none without a player
int GetArenaShopItemPurchasedCount(int itemId);
void AddArenaShopItemPurchased(int itemId, int count);
void ResetArenaShopData();

// ---- the last 30 fights, newest first ----
Saved<ArenaBattleData> GetArenaBattleData();  // none without a player
const SavedList<Saved<ArenaBattlePlayerInfo>>& GetArenaBattlePlayerInfos();
void AddArenaBattleRecord(const std::string& opponentName, int opponentCharacterId, int pointChange);
void AddArenaBattleRecord(const Saved<ArenaBattlePlayerInfo>& record);
void ResetArenaBattleData();

}  // namespace DataManager
}  // namespace game
