/*
 * Answers questions about quests from tables derived from the configured quest groups. PlacesOf
 * builds all the tables together, and the getters by quest or group reach them through the same
 * tables_->quests. ForEachQuest needs no table and visits the quests in their configured order.
 */
#include <algorithm>

#include "config/assets/quest_assets.h"
#include "config/config_answers.h"
#include "config/config_tables.h"

namespace game {

const std::vector<QuestGroupData>& ConfigHolder::GetQuestGroups() const {
  return ListOf(QuestConfigSO.Get(), &game::QuestConfigSO::Groups);
}

// The pointers lead into `groups`, so they hold only while those vectors stay in place. When an ID
// occurs twice, the later quest wins in both maps by quest; a repeated GroupID keeps only the last
// group's list.
static QuestPlaces PlacesOf(const std::vector<QuestGroupData>& groups) {
  QuestPlaces places;
  for (const QuestGroupData& group : groups) {
    std::vector<const QuestData*> sorted;
    for (const QuestData& quest : group.Quests) sorted.push_back(&quest);
    std::ranges::stable_sort(sorted, {}, &QuestData::ID);
    for (const QuestData* quest : sorted)
      places.questById[quest->ID] = quest, places.groupByQuestId[quest->ID] = group.GroupID;
    // The move empties `sorted`, so it has to come after the loop that reads it.
    places.sortedQuestsByGroup[group.GroupID] = std::move(sorted);
  }
  return places;
}

const QuestData* ConfigHolder::GetQuestByID(int id) const {
  const auto& quests = tables_->quests.From(GetQuestGroups(), PlacesOf).questById;
  const auto found = quests.find(id);
  return found == quests.end() ? nullptr : found->second;
}
int ConfigHolder::GetQuestGroupID(int questId) const {
  const auto& groups = tables_->quests.From(GetQuestGroups(), PlacesOf).groupByQuestId;
  const auto found = groups.find(questId);
  return found == groups.end() ? -1 : found->second;
}
// An unknown group gets the static empty list, so the returned reference stays valid.
const std::vector<const QuestData*>& ConfigHolder::GetSortedQuestsForGroup(int groupId) const {
  static const std::vector<const QuestData*> none;
  const auto& groups = tables_->quests.From(GetQuestGroups(), PlacesOf).sortedQuestsByGroup;
  const auto found = groups.find(groupId);
  return found == groups.end() ? none : found->second;
}
void ConfigHolder::ForEachQuest(const std::function<void(const QuestData&)>& action) const {
  for (const QuestGroupData& group : GetQuestGroups())
    for (const QuestData& quest : group.Quests) action(quest);
}

}  // namespace game
