// The arena: ranks, seasons, opponents, tickets and its shop.
#pragma once
#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "config/records/mode_economy.h"
#include "config/records/reward_item.h"
#include "kinds/rank_type.h"

namespace game {

// What the places MinRank to MaxRank of a leaderboard win; a MaxRank below 1 leaves the end open.
struct ArenaLeaderboardRewardConfig {
  // Both ends are included. Left at 0 and 0, the bracket takes every place from 0 up.
  int MinRank = 0, MaxRank = 0;
  RewardItems DailyRewards;
  RewardItems SeasonRewards;
  DESCRIBE(ArenaLeaderboardRewardConfig, MinRank, MaxRank, DailyRewards, SeasonRewards)

  bool IsInRange(int rankPosition) const { return MinRank <= rankPosition && (MaxRank >= rankPosition || MaxRank < 1); }
};

struct RankConfig {
  // Starts as the enum's value 0, whether or not that value has a name.
  RankType Rank{};
  int RequiredPoints = 0;
  int MaintainPoints = 0;      // fewer at the season's end cost a rank
  // Since the default is 100, the general setting counts only for a rank that sets this below 1.
  int TopToPromoteRank = 100;  // below 1: the general setting
  std::vector<ArenaLeaderboardRewardConfig> LeaderboardRewards;
  DESCRIBE(RankConfig, Rank, RequiredPoints, MaintainPoints, TopToPromoteRank, LeaderboardRewards)

  const ArenaLeaderboardRewardConfig* GetRewardConfig(int rankPosition) const;
};

struct ArenaSeason {
  int Id = 0;
  std::string Name;
  int Duration = 0;  // seconds
  int GapToNextSeason = 0;
  bool ResetProgressOnStart = false;
  DESCRIBE(ArenaSeason, Id, Name, Duration, GapToNextSeason, ResetProgressOnStart)
};

struct ArenaSeasonConfig {
  // 64 bits, as Unix seconds outgrow a signed 32-bit number in 2038.
  int64_t FirstSeasonStartEpoch = 0;  // Unix seconds
  bool LoopSeasons = true;
  std::vector<ArenaSeason> Seasons;
  DESCRIBE(ArenaSeasonConfig, FirstSeasonStartEpoch, LoopSeasons, Seasons)
};

struct ArenaShopItem : TokenOffer {
  // Runs after TokenOffer has set its own defaults, so this currency replaces whatever the base
  // starts with.
  ArenaShopItem() { Currency = RewardType::ArenaToken; }
  DESCRIBE_MORE(ArenaShopItem, TokenOffer)
};

struct ArenaShopConfig {
  std::vector<ArenaShopItem> ShopItems;
  DESCRIBE(ArenaShopConfig, ShopItems)
};

struct ArenaGeneralConfig {
  float StartDelay = 1;  // seconds
  int WinTokenRewardCount = 0;
  int LoseTokenRewardCount = 0;
  int MatchDuration = 0;  // seconds
  float ScaleStatRealUser = 1;
  int ScaleStatPlayer = 0;
  RankType StartRankType{};
  int StartScore = 0;
  // Reached through PlacesThatRise when the rank is null or its own number is below 1. A value
  // below 1 here leads on to the fixed 100.
  int TopToPromoteRank = 100;
  DESCRIBE(ArenaGeneralConfig, StartDelay, WinTokenRewardCount, LoseTokenRewardCount, MatchDuration, ScaleStatRealUser,
           ScaleStatPlayer, StartRankType, StartScore, TopToPromoteRank)
};

struct ArenaCompetitor {
  int Id = 0;
  int WinPoint = 0;
  int LosePoint = 0;
  DESCRIBE(ArenaCompetitor, Id, WinPoint, LosePoint)
};

struct ArenaCompetitorConfig {
  int NumberOfCompetitors = 0;
  // Each pair is held as given: this record neither orders the two ends nor compares them.
  int MinWinPoint = 0, MaxWinPoint = 0;
  int MinLosePoint = 0, MaxLosePoint = 0;
  std::vector<ArenaCompetitor> ArenaCompetitors;  // by place in the list of opponents
  DESCRIBE(ArenaCompetitorConfig, NumberOfCompetitors, MinWinPoint, MaxWinPoint, MinLosePoint, MaxLosePoint,
           ArenaCompetitors)
};

// Adds no fields of its own, but stays a distinct type from the other modes' tickets.
struct ArenaTicketConfig : ModeTicketConfig {
  DESCRIBE_MORE(ArenaTicketConfig, ModeTicketConfig)
};

struct ArenaSystemConfig {
  int EnemyIdUnlock = 0;
  // Keep these in rising order of rank, as GetNextRankConfig steps to the neighbouring entry. If a
  // rank is listed twice, GetRankConfig finds the first.
  std::vector<RankConfig> RankConfigs;
  std::optional<ArenaSeasonConfig> SeasonConfig;
  std::optional<ArenaShopConfig> ShopConfig;
  // May be absent; PlacesThatRise tests for that before it reads the setting.
  std::optional<ArenaGeneralConfig> GeneralConfig;
  // The member bears its type's name, so the type needs game:: in front; C++ doesn't let a name
  // change its meaning within a class.
  std::optional<game::ArenaCompetitorConfig> ArenaCompetitorConfig;
  std::optional<game::ArenaTicketConfig> ArenaTicketConfig;
  DESCRIBE(ArenaSystemConfig, EnemyIdUnlock, RankConfigs, SeasonConfig, ShopConfig, GeneralConfig,
           ArenaCompetitorConfig, ArenaTicketConfig)

  const RankConfig* GetRankConfig(RankType rank) const;
  // Null when there is no next rank. The pointer leads into RankConfigs and dies when that list is
  // changed or destroyed.
  const RankConfig* GetNextRankConfig(RankType rank) const;  // the next in the list
  // Accepts null and gives at least 1.
  int PlacesThatRise(const RankConfig* rank) const;          // on its board, at the season's end
};

}  // namespace game
