// The quests of the game with their pictures, the calendar of gifts, and the letters that designers write.
// Nothing in the game calls HasIcon, HasGroupIcon, HasGroupBackground, GetAllWeeklyRewards, GetTotalWeeks,
// HasDailyReward and GetRewardItems yet.
#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "config/assets/lookup.h"
#include "config/records/quests.h"
#include "core/prelude.h"
#include "engine/content/address.h"
#include "engine/picture/sprite.h"

namespace game {

struct QuestConfigSO {
  std::vector<QuestGroupData> Groups;  // the main chain, chapter by chapter
  DESCRIBE(QuestConfigSO, Groups)
};
struct DailyQuestConfigSO {
  std::vector<QuestData> Quests;
  std::vector<MilestoneRewardData> MilestoneRewards;
  DESCRIBE(DailyQuestConfigSO, Quests, MilestoneRewards)
};
struct WeeklyQuestConfigSO {
  std::vector<QuestData> Quests;
  std::vector<MilestoneRewardData> MilestoneRewards;
  DESCRIBE(WeeklyQuestConfigSO, Quests, MilestoneRewards)
};

// ---- pictures ----

struct QuestIconMapping {
  game::QuestType QuestType{};
  int TargetID = 0;  // of a single quest, or 0 for all of the type
  Address<Sprite> Icon;
  DESCRIBE(QuestIconMapping, QuestType, TargetID, Icon)
};
struct QuestGroupIconMapping {
  int GroupID = 0;
  Address<Sprite> Icon;
  DESCRIBE(QuestGroupIconMapping, GroupID, Icon)
};
struct QuestBackgroundMapping {
  int GroupID = 0;
  Address<Sprite> Background;
  DESCRIBE(QuestBackgroundMapping, GroupID, Background)
};

class QuestIconConfigSO {
 public:
  std::vector<QuestIconMapping> Mappings;
  std::vector<QuestGroupIconMapping> GroupMappings;
  std::vector<QuestBackgroundMapping> BackgroundMappings;
  DESCRIBE(QuestIconConfigSO, Mappings, GroupMappings, BackgroundMappings)

  // The quest's own picture, else that of its type.
  Ref<Sprite> GetIcon(QuestType type, int questId) const;
  bool HasIcon(QuestType type, int questId) const { return FindIcon(type, questId); }
  Ref<Sprite> GetGroupIcon(int groupId) const;
  bool HasGroupIcon(int groupId) const { return byGroup_.Find(GroupMappings, groupId); }
  Ref<Sprite> GetGroupBackground(int groupId) const;
  bool HasGroupBackground(int groupId) const { return byBackground_.Find(BackgroundMappings, groupId); }
  void InvalidateCache() const {  // for designers, after rows were changed in place
    byQuest_.Rebuild(Mappings), byType_.Rebuild(Mappings);
    byGroup_.Rebuild(GroupMappings), byBackground_.Rebuild(BackgroundMappings);
  }

 private:
  // Rows without a picture count as absent.
  static std::optional<int> QuestOf(const QuestIconMapping& row) {
    return row.Icon && row.TargetID >= 1 ? std::optional(row.TargetID) : std::nullopt;
  }
  static std::optional<QuestType> TypeOf(const QuestIconMapping& row) {
    return row.Icon && row.TargetID < 1 ? std::optional(row.QuestType) : std::nullopt;
  }
  static std::optional<int> GroupOf(const QuestGroupIconMapping& row) {
    return row.Icon && row.GroupID > 0 ? std::optional(row.GroupID) : std::nullopt;
  }
  static std::optional<int> BackgroundOf(const QuestBackgroundMapping& row) {
    return row.Background && row.GroupID > 0 ? std::optional(row.GroupID) : std::nullopt;
  }
  const QuestIconMapping* FindIcon(QuestType type, int questId) const;

  Lookup<&QuestOf, Repeated::LastCounts> byQuest_;
  Lookup<&TypeOf, Repeated::LastCounts> byType_;
  Lookup<&GroupOf, Repeated::LastCounts> byGroup_;
  Lookup<&BackgroundOf, Repeated::LastCounts> byBackground_;
};

struct MilestoneChestVisual {
  MilestoneChestType ChestType{};
  Address<Sprite> LockedSprite, ClaimableSprite, ClaimedSprite;
  DESCRIBE(MilestoneChestVisual, ChestType, LockedSprite, ClaimableSprite, ClaimedSprite)
};

class MilestoneConfigSO {
 public:
  std::vector<MilestoneChestVisual> ChestVisuals;
  DESCRIBE(MilestoneConfigSO, ChestVisuals)

  const MilestoneChestVisual* GetVisual(MilestoneChestType type) const { return byType_.Find(ChestVisuals, type); }

 private:
  Lookup<&MilestoneChestVisual::ChestType> byType_;
};

// ---- daily gifts ----

struct DailyReward {
  int DayNumber = 0;
  game::RewardItems RewardItems;
  DESCRIBE(DailyReward, DayNumber, RewardItems)
};
struct WeeklyReward {
  int ID = 0;
  std::vector<DailyReward> DailyRewards;
  DESCRIBE(WeeklyReward, ID, DailyRewards)
};

class DailyGiftConfigSO {
 public:
  int LevelOpen = 1;
  std::vector<WeeklyReward> weeklyRewards;
  DESCRIBE(DailyGiftConfigSO, LevelOpen, weeklyRewards)

  const std::vector<WeeklyReward>& GetAllWeeklyRewards() const { return weeklyRewards; }
  int GetTotalWeeks() const { return static_cast<int>(weeklyRewards.size()); }
  const WeeklyReward* GetWeeklyReward(int weekId) const { return byWeek_.Find(weeklyRewards, weekId); }
  const DailyReward* GetDailyReward(int weekId, int dayNumber) const;
  bool HasDailyReward(int weekId, int dayNumber) const { return GetDailyReward(weekId, dayNumber); }
  // Empty where there is no such day or week.
  const RewardItems& GetRewardItems(int weekId, int dayNumber) const;
  const std::vector<DailyReward>& GetDailyRewardsForWeek(int weekId) const;
  void ResetCache() const { byWeek_.Rebuild(weeklyRewards); }  // for designers, after weeks were changed in place

 private:
  Lookup<&WeeklyReward::ID, Repeated::LastCounts> byWeek_;
};

}  // namespace game
