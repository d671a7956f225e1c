/*
 * Stateless checks on quests: one matches a reported deed against a quest's type, map and targets,
 * the others read a saved progress record without changing it.
 */
#include "progression/quests/quest_rules.h"

#include <algorithm>

#include "save/records/quest_save_data.h"

namespace game {
namespace {

constexpr int Any = -1;

// The wildcard works from both sides: a deed with map -1 also fits a quest bound to map 3.
bool Fits(int wanted, int done) { return wanted == Any || done == Any || wanted == done; }

}  // namespace

bool IsAskedFor(const QuestData& quest, QuestType questType, int targetId, int mapId) {
  // Here just the quest's side has a wildcard. A deed with target -1 fits an empty list or one
  // that holds -1, not a list of {4}.
  const auto isTarget = [targetId](int target) { return target == Any || target == targetId; };
  return quest.QuestType == questType && Fits(quest.MapID, mapId) &&
         (quest.TargetIDs.empty() || std::ranges::any_of(quest.TargetIDs, isTarget));
}

QuestState StateOf(const Saved<QuestProgressData>& progress) {
  if (!progress) return QuestState::Available;
  // Both rewards must be taken for Claimed. With the normal one alone a completed quest stays
  // Completed, though IsClaimable is already false.
  if (progress->IsClaimedNormal && progress->IsClaimedVip) return QuestState::Claimed;
  if (progress->IsCompleted) return QuestState::Completed;
  return progress->Progress > 0 ? QuestState::InProgress : QuestState::Available;
}

bool IsClaimable(const Saved<QuestProgressData>& progress) {
  return progress && progress->IsCompleted && !progress->IsClaimedNormal;
}

}  // namespace game
