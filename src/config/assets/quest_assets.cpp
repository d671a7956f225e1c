/*
 * Finds the pictures of quests and groups, and the gifts of a given week and day. Quest pictures
 * go through FindIcon, while gifts narrow from week to day to items, and each step passes on an
 * empty result when nothing matches.
 */
#include "config/assets/quest_assets.h"

#include <algorithm>

namespace game {

const QuestIconMapping* QuestIconConfigSO::FindIcon(QuestType type, int questId) const {
  // Ids below 1 skip this search, since byQuest_ holds only rows with a TargetID of 1 or more.
  const QuestIconMapping* own = questId > 0 ? byQuest_.Find(Mappings, questId) : nullptr;
  return own ? own : byType_.Find(Mappings, type);
}

Ref<Sprite> QuestIconConfigSO::GetIcon(QuestType type, int questId) const {
  const QuestIconMapping* row = FindIcon(type, questId);
  return row ? row->Icon.Load() : nullptr;
}

Ref<Sprite> QuestIconConfigSO::GetGroupIcon(int groupId) const {
  return byGroup_.Load(GroupMappings, groupId, &QuestGroupIconMapping::Icon);
}

Ref<Sprite> QuestIconConfigSO::GetGroupBackground(int groupId) const {
  return byBackground_.Load(BackgroundMappings, groupId, &QuestBackgroundMapping::Background);
}

const std::vector<DailyReward>& DailyGiftConfigSO::GetDailyRewardsForWeek(int weekId) const {
  // Outlives the call, so a reference to it can be returned.
  static const std::vector<DailyReward> none;
  const WeeklyReward* week = GetWeeklyReward(weekId);
  return week ? week->DailyRewards : none;
}

const DailyReward* DailyGiftConfigSO::GetDailyReward(int weekId, int dayNumber) const {
  const std::vector<DailyReward>& days = GetDailyRewardsForWeek(weekId);
  // Searched from the back, so the last row of a repeated day counts, as with repeated weeks.
  const auto last = std::ranges::find(days.rbegin(), days.rend(), dayNumber, &DailyReward::DayNumber);
  return last == days.rend() ? nullptr : &*last;
}

const RewardItems& DailyGiftConfigSO::GetRewardItems(int weekId, int dayNumber) const {
  static const RewardItems none;
  const DailyReward* day = GetDailyReward(weekId, dayNumber);
  return day ? day->RewardItems : none;
}

}  // namespace game
