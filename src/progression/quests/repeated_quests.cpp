/*
 * Runs the daily and the weekly quests with the same code, where a QuestPeriod table supplies the
 * functions and the record of each set. Deeds arrive in UpdateProgressByType, which advances the
 * matching quests and raises events for what shows them. Claims pass through the table's claim
 * function first, and rewards, activity points and events follow only if it accepts. The progress
 * itself lies in DataManager's PlayerData, and the quests come from the config, so the managers
 * keep neither.
 */
#include "progression/quests/repeated_quests.h"

#include <algorithm>

#include "config/assets/quest_assets.h"
#include "config/config_answers.h"
#include "config/config_holder.h"
#include "core/game_events.h"
#include "engine/base/numbers.h"
#include "engine/base/register.h"
#include "engine/base/time.h"
#include "kinds/stat_type.h"
#include "playerdata/collection/data_manager_pets.h"
#include "playerdata/data_manager.h"
#include "playerdata/data_manager_stats.h"
#include "playerdata/data_manager_time.h"
#include "playerdata/quests/data_manager_quests.h"
#include "playerdata/saved_lists.h"
#include "playerdata/wallet/data_manager_rewards.h"
#include "progression/quests/quest_chest_chain_handler.h"
#include "progression/quests/quest_rules.h"
#include "save/records/player_data.h"

COMPONENT(game::DailyQuestManager)
COMPONENT(game::WeeklyQuestManager)

namespace game {

// Where the progress of a set lies, and as what its rewards are reported.
struct QuestPeriod {
  bool (*getRemainingSeconds)(int64_t& seconds);
  const char *questSource, *milestoneSource;
  // A pointer to the member rather than to a record: Progress() applies it to the current
  // PlayerData at each call, so it holds also when that data is replaced.
  Saved<QuestSaveData> PlayerData::*progress;
  Saved<QuestProgressData> (*getOrCreate)(int questId);
  bool (*increment)(int questId, int target);
  bool (*setToValue)(int questId, int value, int target);
  bool (*tryClaim)(int questId, bool isVip);
  bool (*tryClaimMilestone)(int index, int requiredPoints);
  void (*addPoints)(int points);
};

namespace {

// RepeatedQuests keeps a reference to its table, not a copy, so the tables must live as long as
// the program.
constexpr QuestPeriod Daily{.getRemainingSeconds = &DataManager::GetRemainingSecondsUntilNewDay,
                            .questSource = "daily_quest",
                            .milestoneSource = "daily_quest_milestone",
                            .progress = &PlayerData::DailyQuestData,
                            .getOrCreate = &DataManager::GetOrCreateDailyQuestProgress,
                            .increment = &DataManager::IncrementDailyQuestProgress,
                            .setToValue = &DataManager::SetDailyQuestProgressToValue,
                            .tryClaim = &DataManager::TryClaimDailyQuestReward,
                            .tryClaimMilestone = &DataManager::TryClaimDailyMilestoneReward,
                            .addPoints = &DataManager::AddDailyActivityPoints};
constexpr QuestPeriod Weekly{.getRemainingSeconds = &DataManager::GetRemainingSecondsUntilNewWeek,
                             .questSource = "weekly_quest",
                             .milestoneSource = "weekly_quest_milestone",
                             .progress = &PlayerData::WeeklyQuestData,
                             .getOrCreate = &DataManager::GetOrCreateWeeklyQuestProgress,
                             .increment = &DataManager::IncrementWeeklyQuestProgress,
                             .setToValue = &DataManager::SetWeeklyQuestProgressToValue,
                             .tryClaim = &DataManager::TryClaimWeeklyQuestReward,
                             .tryClaimMilestone = &DataManager::TryClaimWeeklyMilestoneReward,
                             .addPoints = &DataManager::AddWeeklyActivityPoints};

}  // namespace

Ref<RepeatedQuests> RepeatedQuests::Of(bool isDaily) {
  if (isDaily) return DailyQuestManager::Instance();
  return WeeklyQuestManager::Instance();
}

// The derived manager passes itself as the Object that the deed counter and the handlers are bound
// to. It runs from OnInstanceCreated, when the virtual CountLogin already resolves to the derived
// class.
void RepeatedQuests::Begin(Object* self) {
  CountDeeds(self, Deeds::All);
  const Handler<> login{self, 2, [this] { CountLogin(); }};
  GameEvents::OnPlayerLogin.Add(login);
  // A reset counts as a login as well, so a player who is in the game when the set begins anew
  // need not log in again.
  GameEvents::OnDailyWeeklyQuestReset.Add(login);
}

// ---- what there is to do ----

bool RepeatedQuests::IsQuestAvailable(const QuestData& quest) {
  const bool isForPets = quest.QuestType == QuestType::OpenPetEgg || quest.QuestType == QuestType::UpgradePet;
  return !isForPets || DataManager::IsPetSystemUnlocked();
}

// The result points into the config's list and must not be kept beyond it.
const QuestData* RepeatedQuests::GetQuestConfig(int questId) const {
  const auto found = std::ranges::find(Quests(), questId, &QuestData::ID);
  return found == Quests().end() ? nullptr : &*found;
}

bool RepeatedQuests::GetRemainingSeconds(int64_t& seconds) const { return period_.getRemainingSeconds(seconds); }

// ---- how far it has come ----

Saved<QuestSaveData> RepeatedQuests::Progress() const {
  return DataManager::PlayerData ? (*DataManager::PlayerData).*period_.progress : nullptr;
}
Saved<QuestProgressData> RepeatedQuests::GetProgress(int questId) const { return period_.getOrCreate(questId); }
QuestState RepeatedQuests::GetQuestState(int questId) const {
  // An ID from another set gives Locked and never reaches the progress lookup.
  return GetQuestConfig(questId) ? StateOf(GetProgress(questId)) : QuestState::Locked;
}
bool RepeatedQuests::IsCompleted(int questId) const {
  const auto progress = GetProgress(questId);
  return progress && progress->IsCompleted;
}

int RepeatedQuests::GetActivityPoints() const {
  const auto progress = Progress();
  return progress ? progress->CurrentActivityPoints : 0;
}
bool RepeatedQuests::IsMilestoneClaimed(int milestoneIndex) const {
  const auto progress = Progress();
  return progress && Contains(progress->ClaimedMilestoneIndexes, milestoneIndex);
}

bool RepeatedQuests::HasClaimableQuests() const {
  return std::ranges::any_of(Quests(), [this](const QuestData& quest) { return IsClaimable(GetProgress(quest.ID)); });
}
bool RepeatedQuests::HasClaimableMilestones() const {
  int index = 0;
  return std::ranges::any_of(Milestones(), [&](const MilestoneRewardData& milestone) {
    // The index moves on within the test, so IsMilestoneClaimed has to stay first. Behind the
    // points check, && would skip the increment for a milestone out of reach and shift the later
    // ones.
    return !IsMilestoneClaimed(index++) && milestone.RequiredPoints <= GetActivityPoints();
  });
}

// ---- advancing ----

void RepeatedQuests::UpdateProgressByType(QuestType questType, int targetId, int mapId, int count) {
  // Zero or negative counts change nothing and raise no events.
  if (count < 1) return;
  for (const QuestData& quest : Quests()) {
    // One deed may advance several quests of the set. Completed ones are passed over, so their
    // completion is not announced again.
    if (!IsAskedFor(quest, questType, targetId, mapId) || !IsQuestAvailable(quest) || IsCompleted(quest.ID)) continue;
    const bool isComplete = Advance(quest, targetId, count);
    // Raised once for each advanced quest, not once per step, and before the completion event.
    GameEvents::OnQuestProgressUpdated(quest.ID);
    if (isComplete) GameEvents::OnQuestCompleted(quest.ID);
  }
}

bool RepeatedQuests::Advance(const QuestData& quest, int targetId, int count) const {
  if (quest.QuestType == QuestType::FarmStat) {
    // A stat quest takes over the player's present value instead of adding count. The stat comes
    // from the deed's target, so the caller must name a real one.
    const float value = DataManager::GetPlayerStat(static_cast<StatType>(targetId));
    return period_.setToValue(quest.ID, Truncate(value), quest.TargetCount);
  }
  // Goes step by step and stops when a step reports completion. If the second of 5 steps completes
  // the quest, the other 3 are dropped.
  for (; count > 0; --count)
    if (period_.increment(quest.ID, quest.TargetCount)) return true;
  return false;
}

// ---- claiming ----

bool RepeatedQuests::ClaimReward(int questId, bool isVip) {
  const QuestData* const quest = GetQuestConfig(questId);
  // The claim must succeed before anything is given, since this is what keeps a reward from being
  // paid for a refused claim.
  if (!quest || !period_.tryClaim(questId, isVip)) return false;
  DataManager::ClaimRewards(isVip ? quest->VipRewards : quest->NormalRewards, period_.questSource);
  const auto progress = GetProgress(questId);
  // Read after the claim, so the flag just claimed is set. After the first of the two rewards one
  // flag is still false and the points are added; after the second both are true and no points
  // follow. The order of normal and VIP does not matter.
  const bool isFirst = !progress->IsClaimedNormal || !progress->IsClaimedVip;
  if (isFirst && quest->ActivityPointReward > 0) period_.addPoints(quest->ActivityPointReward);
  GameEvents::OnQuestClaimed(questId);
  return true;
}

void RepeatedQuests::ClaimAllRewards() {
  // Gathers the normal rewards of the quests whose claim succeeded, to show them in one go.
  // ClaimReward has already given them, so this list is for display; VIP rewards are left for a
  // claim of their own.
  RewardItems rewards;
  for (const QuestData& quest : Quests())
    if (IsClaimable(GetProgress(quest.ID)) && ClaimReward(quest.ID, false))
      rewards.insert(rewards.end(), quest.NormalRewards.begin(), quest.NormalRewards.end());
  QuestChestChainHandler::ShowRewards(rewards, period_.questSource);
}

bool RepeatedQuests::ClaimMilestoneReward(int milestoneIndex) {
  // The index comes from the caller and is checked before the cast: with 5 milestones, 0 to 4
  // pass.
  if (milestoneIndex < 0 || milestoneIndex >= std::ssize(Milestones())) return false;
  const MilestoneRewardData& milestone = Milestones()[static_cast<size_t>(milestoneIndex)];
  // The required points go along so that the claim function can weigh them; this method does not
  // compare them itself.
  if (!period_.tryClaimMilestone(milestoneIndex, milestone.RequiredPoints)) return false;
  DataManager::ClaimRewards(milestone.Rewards, period_.milestoneSource);
  // Unlike ClaimReward, which leaves showing to its caller, a milestone shows its rewards here.
  QuestChestChainHandler::ShowRewards(milestone.Rewards, period_.milestoneSource);
  GameEvents::OnQuestGroupClaimed();
  return true;
}

// ---- a day ----

DailyQuestManager::DailyQuestManager() : RepeatedQuests(Daily) {}
const std::vector<QuestData>& DailyQuestManager::Quests() const {
  return ListOf(Config().DailyQuestConfigSO.Get(), &DailyQuestConfigSO::Quests);
}
const std::vector<MilestoneRewardData>& DailyQuestManager::Milestones() const {
  return ListOf(Config().DailyQuestConfigSO.Get(), &DailyQuestConfigSO::MilestoneRewards);
}
// A login has no target, so it counts for quests whose target list is empty or holds -1.
void DailyQuestManager::CountLogin() { UpdateProgressByType(QuestType::Login, -1, -1, 1); }

// ---- a week ----

WeeklyQuestManager::WeeklyQuestManager() : RepeatedQuests(Weekly) {}
const std::vector<QuestData>& WeeklyQuestManager::Quests() const {
  return ListOf(Config().WeeklyQuestConfigSO.Get(), &WeeklyQuestConfigSO::Quests);
}
const std::vector<MilestoneRewardData>& WeeklyQuestManager::Milestones() const {
  return ListOf(Config().WeeklyQuestConfigSO.Get(), &WeeklyQuestConfigSO::MilestoneRewards);
}
void WeeklyQuestManager::CountLogin() {
  if (!DataManager::PlayerData) return;
  int64_t now;
  // The device's clock steps in while the server's time is unknown.
  if (!DataManager::TryGetCurrentServerEpoch(now)) now = Clock::UtcSeconds();
  const int64_t today = DataManager::GetDayIndex(now);
  // Stores today and compares the day stored before. With 200 stored and today 201 the login
  // counts; a second one finds 201 and leaves.
  if (std::exchange(DataManager::PlayerData->LastWeeklyLoginQuestDayIndex, today) == today) return;
  UpdateProgressByType(QuestType::Login, -1, -1, 1);
  // Saved after the update, so that the new day mark and the progress it stands for are written
  // together.
  DataManager::SaveData();
}

}  // namespace game
