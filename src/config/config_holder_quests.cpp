#include <algorithm>

#include "config/assets/quest_assets.h"
#include "config/config_answers.h"
#include "config/config_holder.h"

namespace game {

const std::vector<QuestGroupData>& ConfigHolder::GetQuestGroups() const {
  return ListOf(QuestConfigSO.Get(), &game::QuestConfigSO::Groups);
}

ConfigHolder::QuestPlaces ConfigHolder::PlacesOf(const std::vector<QuestGroupData>& groups) {
  QuestPlaces places;
  for (const QuestGroupData& group : groups) {
    std::vector<const QuestData*> sorted;
    for (const QuestData& quest : group.Quests) sorted.push_back(&quest);
    std::ranges::stable_sort(sorted, {}, &QuestData::ID);
    for (const QuestData* quest : sorted)
      places.questById[quest->ID] = quest, places.groupByQuestId[quest->ID] = group.GroupID;
    places.sortedQuestsByGroup[group.GroupID] = std::move(sorted);
  }
  return places;
}
const ConfigHolder::QuestPlaces& ConfigHolder::Quests() const { return quests_.From(GetQuestGroups(), PlacesOf); }

const QuestData* ConfigHolder::GetQuestByID(int id) const {
  const auto found = Quests().questById.find(id);
  return found == Quests().questById.end() ? nullptr : found->second;
}
int ConfigHolder::GetQuestGroupID(int questId) const {
  const auto found = Quests().groupByQuestId.find(questId);
  return found == Quests().groupByQuestId.end() ? -1 : found->second;
}
const std::vector<const QuestData*>& ConfigHolder::GetSortedQuestsForGroup(int groupId) const {
  static const std::vector<const QuestData*> none;
  const auto found = Quests().sortedQuestsByGroup.find(groupId);
  return found == Quests().sortedQuestsByGroup.end() ? none : found->second;
}
void ConfigHolder::ForEachQuest(const std::function<void(const QuestData&)>& action) const {
  for (const QuestGroupData& group : GetQuestGroups())
    for (const QuestData& quest : group.Quests) action(quest);
}

}  // namespace game
