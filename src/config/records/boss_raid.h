// The boss raid: one boss a season, damage milestones, buffs to choose, missions and a shop.
#pragma once
#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "config/records/equipment_kinds.h"
#include "config/records/mode_economy.h"
#include "config/records/reward_item.h"
#include "config/records/stat_bonus.h"

namespace game {

// Its fields all come from ModeTicketConfig; a change there reaches the arena's tickets too.
struct BossRaidTicketConfig : ModeTicketConfig {
  DESCRIBE_MORE(BossRaidTicketConfig, ModeTicketConfig)
};

struct BossRaidSeason {
  int Id = 0;
  std::string Name;
  int Duration = 0;  // seconds
  int GapToNextSeason = 0;
  // With a season value of 0 and a raid BossId of 12, the season's boss is 12.
  int BossId = 0;  // 0 or less: the raid's own
  // On by default, whereas an ArenaSeason keeps progress unless told otherwise.
  bool ResetProgressOnStart = true;
  DESCRIBE(BossRaidSeason, Id, Name, Duration, GapToNextSeason, BossId, ResetProgressOnStart)
};

struct BossRaidSeasonConfig {
  int64_t FirstSeasonStartEpoch = 0;  // Unix seconds
  bool LoopSeasons = true;
  std::vector<BossRaidSeason> Seasons;
  DESCRIBE(BossRaidSeasonConfig, FirstSeasonStartEpoch, LoopSeasons, Seasons)
};

struct BossRaidRewardMilestoneConfig {
  int Id = 0;
  float DamageThreshold = 0;
  // The default of 0 lets a milestone give rewards without touching the boss's attack.
  float StatEnemyScaleValue = 0;  // of the boss's attack from here on; 0 or less: unchanged
  RewardItems Rewards;
  DESCRIBE(BossRaidRewardMilestoneConfig, Id, DamageThreshold, StatEnemyScaleValue, Rewards)
};

struct BossRaidTimeMilestoneConfig {
  float TimeThreshold = 0;              // seconds into the match
  // An empty list lifts the restriction rather than forbidding everything, so removing the last id
  // widens the choice to all buffs. The same holds for the rarities below.
  std::vector<int> BuffIds;             // none: every buff
  std::vector<RarityRate> RarityRates;  // none: every rarity
  DESCRIBE(BossRaidTimeMilestoneConfig, TimeThreshold, BuffIds, RarityRates)
};

// The numbers are written out, so a kind inserted between two others leaves their values alone.
enum class BossRaidMissionType { PlayCount = 0, TotalDamage = 1, DamageByType = 2, SingleMatchDamage = 3 };
DESCRIBE_ENUM(BossRaidMissionType, PlayCount, TotalDamage, DamageByType, SingleMatchDamage)

struct BossRaidMissionConfig {
  int Id = 0;
  std::string TitleKey;
  BossRaidMissionType MissionType{};
  DamageType TargetDamageType = DamageType::None;
  // A double counts whole numbers exactly up to 2^53, where a float stops at 2^24; large damage
  // totals need that room.
  double TargetValue = 0;
  RewardItems Rewards;
  DESCRIBE(BossRaidMissionConfig, Id, TitleKey, MissionType, TargetDamageType, TargetValue, Rewards)
};

struct BossRaidShopItem : TokenOffer {
  // Set in the constructor because Currency belongs to the base, which a default member
  // initializer here can't reach.
  BossRaidShopItem() { Currency = RewardType::BossRaidToken; }
  DESCRIBE_MORE(BossRaidShopItem, TokenOffer)
};

struct BossRaidSubShopConfig {
  int Id = 0;
  std::string ShopName;
  // At 0 the shop asks for no spending first.
  int RequiredSpendToken = 0;  // tokens to spend in the season before it opens
  std::vector<BossRaidShopItem> ShopItems;
  DESCRIBE(BossRaidSubShopConfig, Id, ShopName, RequiredSpendToken, ShopItems)
};

// One level deeper than the arena's shop: offers sit in sub-shops, each with its own spending
// requirement.
struct BossRaidShopConfig {
  std::vector<BossRaidSubShopConfig> SubShops;
  DESCRIBE(BossRaidShopConfig, SubShops)
};

struct BossRaidSystemConfig {
  int BossIdUnlock = 0;
  // Stands in for a season whose own BossId is 0 or less.
  int BossId = 0;
  float InitialWaitTime = 0;  // seconds
  float BossSpawnWaitTime = 0;
  int MatchDuration = 0;
  int RerollCost = 0;  // gems
  int BuffChoiceCount = 3;
  int BossRaidTokenReward = 0;
  int MaxClaimAllBuff = 1;
  // Qualified with game:: because the member has the same name as its type; SeasonConfig below
  // differs from its type and needs no prefix.
  std::optional<game::BossRaidTicketConfig> BossRaidTicketConfig;
  // An optional tells a section left out from one filled with defaults, so test it before reading.
  std::optional<BossRaidSeasonConfig> SeasonConfig;
  std::vector<BossRaidRewardMilestoneConfig> RewardMilestones;
  std::vector<BossRaidTimeMilestoneConfig> TimeMilestoneConfigs;
  std::vector<BossRaidMissionConfig> Missions;
  std::optional<game::BossRaidShopConfig> BossRaidShopConfig;
  DESCRIBE(BossRaidSystemConfig, BossIdUnlock, BossId, InitialWaitTime, BossSpawnWaitTime, MatchDuration, RerollCost,
           BuffChoiceCount, BossRaidTokenReward, MaxClaimAllBuff, BossRaidTicketConfig, SeasonConfig, RewardMilestones,
           TimeMilestoneConfigs, Missions, BossRaidShopConfig)
};

}  // namespace game
