/*
 * Advances the main quest whose turn it is and pays for completed ones. Deeds arrive in
 * UpdateProgressByType, which finds the quest through CurrentTurn, checks that the deed fits and
 * moves the progress through Advance. A completion is reported, settles the stat quests that
 * follow directly, and brings enemies for the next quest of the same group. Progress lives in
 * DataManager and the manager keeps no current quest, so the turn is found anew for each deed.
 */
#include "progression/quests/quest_manager.h"

#include <algorithm>

#include "analytics/tracking_service.h"
#include "config/config_holder.h"
#include "config/game_constant.h"
#include "core/game_events.h"
#include "enemies/spawning/enemies_monitor.h"
#include "engine/base/numbers.h"
#include "engine/base/register.h"
#include "engine/device/preferences.h"
#include "kinds/stat_type.h"
#include "playerdata/data_manager.h"
#include "playerdata/data_manager_stats.h"
#include "playerdata/quests/data_manager_quests.h"
#include "playerdata/wallet/data_manager_rewards.h"
#include "progression/quests/quest_rules.h"
#include "save/records/player_data.h"

COMPONENT(game::QuestManager)

namespace game {
namespace {

// ---- reports of how long a quest took, in play time ----

constexpr const char* StartKey = GameConstant::QuestStartPlaytimeKey;

float PlayTime() { return DataManager::PlayerData ? DataManager::PlayerData->LifetimePlaytimeSeconds : 0; }

// All quests share one start key, which works because only one main quest advances at a time; a
// new start overwrites the old.
void ReportStart(int questId) {
  Preferences::SetFloat(StartKey, PlayTime());
  Preferences::Flush();
  TrackingService::TrackMainQuestStageStart(questId);
}
void ReportEnd(int questId) {
  // -1 stands for a missing start and yields a duration of 0. A start at 120.5 and an end at
  // 180.75 seconds report 60250 milliseconds.
  const float start = Preferences::GetFloat(StartKey, -1);
  const double seconds = start < 0 ? 0 : double{PlayTime()} - double{start};
  TrackingService::TrackMainQuestStageEnd(questId, static_cast<int64_t>(seconds * 1000));
  // Removed so that a later end without a start of its own doesn't measure from this one.
  Preferences::Remove(StartKey);
}

// ---- quests ----

int ReachedValue(int stat) { return Truncate(DataManager::GetPlayerStat(static_cast<StatType>(stat))); }

// The stat whose value counts, and needs no deed.
bool AsksForAStat(const QuestData& quest) {
  // Only the first target is looked at, and it has to be above 0.
  return quest.QuestType == QuestType::FarmStat && !quest.TargetIDs.empty() && quest.TargetIDs[0] > 0;
}

// Enemies of the regions that the player is sent to don't let him wait.
void BringEnemiesFor(const QuestData& quest) {
  const auto monitor = EnemiesMonitor::Instance();
  if (quest.QuestType != QuestType::KillEnemy || quest.MapID < 0 || !monitor) return;
  // A target of -1 fits any region, so there is none in particular to fill.
  if (std::ranges::count(quest.TargetIDs, -1)) return;
  for (auto region = quest.TargetIDs.begin(); region != quest.TargetIDs.end(); ++region) {
    // Skips negative regions and those already seen earlier in the list: {3, 3, 5} handles 3 and 5
    // once each.
    if (*region < 0 || std::find(quest.TargetIDs.begin(), region, *region) != region) continue;
    // Respawns only where no enemy is active, so regions that still have some stay as they are.
    if (!monitor->GetClosestActiveEnemyByRegion(*region, {}, quest.MapID))
      monitor->ForceRespawnRegion(quest.MapID, *region);
  }
}

}  // namespace

void QuestManager::OnInstanceCreated() {
  CountDeeds(this, Deeds::All);
  GameEvents::OnServerTimeSynced.Add(this, &QuestManager::OnServerTimeSynced);
}

void QuestManager::OnServerTimeSynced(int64_t epoch) { DataManager::CheckAndResetDailyWeeklyQuests(epoch); }

// ---- advancing ----

const QuestData& QuestManager::Turn::Quest() const { return *Config().GetSortedQuestsForGroup(group->GroupID)[index]; }

// Goes through the groups in their configured order and returns the first quest that has progress
// and isn't completed. Empty when there is none. The result points into the configuration and is
// meant for use within the call.
std::optional<QuestManager::Turn> QuestManager::CurrentTurn() const {
  for (const QuestGroupData& group : Config().GetQuestGroups()) {
    const auto& quests = Config().GetSortedQuestsForGroup(group.GroupID);
    for (size_t index = 0; index < quests.size(); ++index) {
      const auto progress = DataManager::GetOrCreateMainQuestProgress(quests[index]->ID);
      if (progress && !progress->IsCompleted) return Turn{&group, index};
    }
  }
  return {};
}

void QuestManager::UpdateProgressByType(QuestType questType, int targetId, int mapId, int count) {
  // A count of 0 or less is no deed and changes nothing.
  const auto turn = count > 0 ? CurrentTurn() : std::nullopt;
  if (!turn || !IsAskedFor(turn->Quest(), questType, targetId, mapId)) return;
  const QuestData& quest = turn->Quest();
  // Needs no test for null, because CurrentTurn returns only quests whose progress exists.
  const auto progress = DataManager::GetOrCreateMainQuestProgress(quest.ID);
  // Read before Advance, which changes the value.
  const bool isNew = progress->Progress == 0;
  const bool isComplete = Advance(quest, targetId, count);
  // Reported before Complete, whose end report measures from this start.
  if (isNew && progress->Progress > 0) ReportStart(quest.ID);
  GameEvents::OnQuestProgressUpdated(quest.ID);
  if (!isComplete) return;

  Complete(quest);
  SettleStatQuestsAfter(*turn);
  const auto next = CurrentTurn();
  // Both pointers lead into the same configured groups, so comparing them tells whether the group
  // has changed.
  if (next && next->group == turn->group) BringEnemiesFor(next->Quest());
}

bool QuestManager::Advance(const QuestData& quest, int targetId, int count) const {
  // A stat quest takes over the value the player has reached instead of adding to it, so count
  // plays no part.
  if (quest.QuestType == QuestType::FarmStat)
    return DataManager::SetMainQuestProgressToValue(quest.ID, ReachedValue(targetId), quest.TargetCount);
  // Stops at completion and drops the rest: 5 deeds on a quest at 8 of 10 use two, and the other
  // three don't carry over to the next quest.
  for (; count > 0; --count)
    if (DataManager::IncrementMainQuestProgress(quest.ID, quest.TargetCount)) return true;
  return false;
}

void QuestManager::Complete(const QuestData& quest) const {
  ReportEnd(quest.ID);
  GameEvents::OnQuestCompleted(quest.ID);
}

// What the player reached already asks for nothing more.
void QuestManager::SettleStatQuestsAfter(Turn turn) const {
  const auto& quests = Config().GetSortedQuestsForGroup(turn.group->GroupID);
  // Steps on before looking, so the quest just completed is left out. If two stat quests and a
  // kill quest follow, it can settle the two and ends at the third.
  while (++turn.index < quests.size() && AsksForAStat(turn.Quest())) {
    const QuestData& quest = turn.Quest();
    const auto progress = DataManager::GetOrCreateMainQuestProgress(quest.ID);
    if (!progress) return;
    if (progress->IsCompleted) continue;
    const bool isNew = progress->Progress == 0;
    const bool isComplete = Advance(quest, quest.TargetIDs[0], 1);
    if (isNew) ReportStart(quest.ID);
    GameEvents::OnQuestProgressUpdated(quest.ID);
    // The first one not yet reached now has its turn, so those behind it must wait.
    if (!isComplete) return;
    Complete(quest);
  }
}

// ---- claiming ----

bool QuestManager::ClaimReward(int questId, bool isVip) {
  const QuestData* const quest = Config().GetQuestByID(questId);
  if (!quest || !IsCompleted(questId) || (isVip && !DataManager::IsQuestVipUnlocked(questId))) return false;
  const RewardItems rewards = isVip ? quest->VipRewards : quest->NormalRewards;
  // The claim is recorded before anything is paid, so a repeated call fails here and pays nothing.
  // A track without rewards returns before it is marked as claimed.
  if (rewards.empty() || !DataManager::TryClaimMainQuestReward(questId, isVip)) return false;
  DataManager::ClaimRewards(rewards, "quest");
  GameEvents::OnQuestClaimed(questId);
  return true;
}

bool QuestManager::IsCompleted(int questId) const {
  const auto progress = DataManager::GetOrCreateMainQuestProgress(questId);
  return progress && progress->IsCompleted;
}

QuestState QuestManager::GetQuestState(int questId) const {
  // An unknown ID counts as locked, and is sorted out before its progress is asked for.
  if (!Config().GetQuestByID(questId)) return QuestState::Locked;
  return StateOf(DataManager::GetOrCreateMainQuestProgress(questId));
}

}  // namespace game
