/*
 * Applies the rules of the battle pass on top of DataManager, which keeps the player's level,
 * experience and tasks. Once a second a routine compares the season's start with the last one seen
 * and announces a change. Kills arrive through UpdateProgressByType, which has empty slots filled
 * and then advances the tasks they match. Season, unlock state and prices are worked out anew on
 * each call and not stored.
 */
#include "progression/battle_pass/battle_pass_manager.h"

#include <algorithm>

#include "analytics/tracking_service.h"
#include "config/assets/battle_pass_config_so.h"
#include "config/config_holder.h"
#include "config/game_constant.h"
#include "core/game_events.h"
#include "engine/base/format.h"
#include "engine/base/numbers.h"
#include "engine/base/register.h"
#include "engine/device/preferences.h"
#include "playerdata/data_manager.h"
#include "playerdata/data_manager_time.h"
#include "playerdata/wallet/data_manager_currencies.h"
#include "save/records/player_data.h"

COMPONENT(game::BattlePassManager)

namespace game {
namespace {

constexpr int Any = -1;

// Any on either side matches, as does a task without regions. A task for regions 2 and 3 with
// biome Any counts a kill in region 3 on every map, but none in region 4.
bool Counts(const BattlePassTaskConfig& task, QuestType questType, int regionId, int mapId) {
  const auto& regions = task.TargetRegionIDs;
  const bool isRegion = regions.empty() || regionId == Any || std::ranges::find(regions, regionId) != regions.end();
  const bool isMap = task.TargetBiomeID == Any || mapId == Any || task.TargetBiomeID == mapId;
  return task.QuestType == questType && isRegion && isMap;
}

// Gives 0 both when the moment has passed and when the server's time is unknown.
int64_t SecondsUntil(int64_t moment) {
  int64_t now;
  return DataManager::TryGetCurrentServerEpoch(now) ? std::max<int64_t>(moment - now, 0) : 0;
}

int64_t StartOfSeason() {
  const std::optional<SeasonInfo> season = Config().GetActiveSeasonInfo();
  return season ? season->Start : -1;
}

}  // namespace

void BattlePassManager::OnInstanceCreated() {
  CountDeeds(this, Deeds::Kills);
  GameEvents::OnPlayerLogin.Add(this, &BattlePassManager::OnPlayerLogin);
  StartRoutine(WatchSeason());
}

bool BattlePassManager::IsBattlePassUnlocked() const {
  const BattlePassCommonConfig* const rules = Config().GetBattlePassCommonConfig();
  if (!rules || Config().IsStoreChecking()) return true;
  const int mapStage = DataManager::PlayerData ? DataManager::PlayerData->MapStage : 0;
  // A requirement below 1 is switched off; with both set, both must be met.
  return (rules->RequiredBiomeID < 1 || mapStage >= rules->RequiredBiomeID) &&
         (rules->RequiredDaysPlayed < 1 || DataManager::GetDaysPlayedSinceCreation() >= rules->RequiredDaysPlayed);
}

bool BattlePassManager::HasAnyClaimable() const {
  return !IsSeasonExpired() &&
         (DataManager::HasClaimableBattlePassLevel() || DataManager::HasClaimableBattlePassTask());
}

void BattlePassManager::TryTrackStartBattlePass() const {
  const std::optional<SeasonInfo> season = Config().GetActiveSeasonInfo();
  if (!season || !IsBattlePassUnlocked()) return;
  const int id = season->Group->SeasonGroupID;
  const std::string key = Format("BP_StartTracked_Season_{0}_{1}", id, season->Start);
  if (Preferences::GetInt(key) == 1) return;
  // Noted and flushed before the report, so an app that ends in between doesn't report twice. It
  // also precedes the look at the older key, so the next call stops at the first test.
  Preferences::SetInt(key, 1);
  Preferences::Flush();
  // Devices that have seen the first seasons noted them without their start.
  const std::optional<int64_t> secondLoop = Config().GetBattlePassFirstLoopStartEpoch();
  // A season's id can return in a later loop, so the key without a start is heeded only for
  // seasons before this moment.
  const bool isOld = secondLoop && season->Start < *secondLoop;
  if (isOld && Preferences::GetInt(Format("BP_StartTracked_Season_{0}", id)) == 1) return;
  // Rounds up: a day and one second are told as 2 days.
  const int64_t days = (GetSeasonRemainingSeconds() + DataManager::SecondsPerDay - 1) / DataManager::SecondsPerDay;
  TrackingService::TrackStartFeature(GameConstant::FEATURE_BATTLE_PASS, id, static_cast<int>(days));
}

// ---- the season ----

bool BattlePassManager::IsSeasonExpired() const { return !Config().GetActiveSeasonInfo(); }

int BattlePassManager::GetSeasonRemainingSeconds() const {
  const std::optional<SeasonInfo> season = Config().GetActiveSeasonInfo();
  return season ? Saturate<int>(SecondsUntil(season->End)) : 0;
}

Task<> BattlePassManager::WatchSeason() {
  // The start is read once before the loop, so a season that already runs isn't announced.
  for (int64_t known = StartOfSeason();;) {
    co_await RealSeconds(1);
    const int64_t start = StartOfSeason();
    // Stores the new start and compares the old one: 100 to -1 tells of an end, -1 to 200 of a
    // beginning, and 100 to 200 gives one event for both.
    if (std::exchange(known, start) != start) GameEvents::OnBattlePassSeasonChanged();
  }
}

// ---- levels ----

int BattlePassManager::GetCurrentLevel() const {
  const auto pass = GetBattlePassState();
  return pass ? pass->Level : 1;
}
int BattlePassManager::GetNextLevel() const { return std::min(GetCurrentLevel() + 1, GetMaxLevel()); }
int BattlePassManager::GetCurrentExp() const {
  const auto pass = GetBattlePassState();
  return pass ? pass->CurrentExp : 0;
}

float BattlePassManager::GetExpProgressPercent() const {
  const int required = GetExpRequiredForNextLevel();
  // No requirement counts as a full bar, and the division below never meets a 0.
  if (required < 1) return 100;
  return std::clamp(static_cast<float>(GetCurrentExp()) / static_cast<float>(required), 0.0f, 1.0f) * 100;
}

int BattlePassManager::GetMissingExpForNextLevel() const {
  if (IsAtTheTop()) return 0;
  return std::max(GetExpRequiredForNextLevel() - GetCurrentExp(), 0);
}

int BattlePassManager::GetBuyLevelGemCost() const {
  const BattlePassCommonConfig* const rules = Config().GetBattlePassCommonConfig();
  const float price = rules ? rules->GemCostPerExp : BattlePassCommonConfig{}.GemCostPerExp;
  // Rounds up to whole gems: 7 missing at 0.3 each make 2.1, charged as 3.
  return RoundUp(std::max(price, 0.0f) * static_cast<float>(GetMissingExpForNextLevel()));
}

bool BattlePassManager::TryBuyNextLevelWithGem() {
  const int missing = GetMissingExpForNextLevel();
  const auto price = static_cast<float>(GetBuyLevelGemCost());
  // At the top missing is 0, so nothing is sold there. Both values are read before the spending
  // and cover just the step to the next level.
  if (missing < 1 || !DataManager::HasEnoughGem(price)) return false;
  DataManager::SpendGem(price, GameConstant::FEATURE_BATTLE_PASS);
  return DataManager::AddBattlePassExp(missing);
}

// ---- tasks ----

void BattlePassManager::OnPlayerLogin() {
  if (!IsSeasonExpired() && IsBattlePassUnlocked()) FillSlots();
}

void BattlePassManager::FillSlots() {
  CheckAndAutoRenewExpiredTasks();
  EnsureTasksAssigned();
}

void BattlePassManager::EnsureTasksAssigned() {
  for (int slot = 0; slot < SlotCount; ++slot) DataManager::EnsureBattlePassTaskAssignedForSlot(slot);
}

BattlePassQuestType BattlePassManager::GetTaskCategory(int taskId) const {
  return static_cast<BattlePassQuestType>(DataManager::GetBattlePassTaskCategory(taskId));
}

int BattlePassManager::GetTaskRenewCooldownRemaining(int taskId) const {
  const auto task = DataManager::GetBattlePassTaskByTaskId(taskId);
  // Only a claimed task waits. Claimed at 1000 with a wait of 600, it has 400 seconds left at
  // 1200.
  if (!task || !task->IsClaimed) return 0;
  const int wait = DataManager::GetBattlePassResetSeconds(DataManager::GetBattlePassTaskCategory(taskId));
  return Saturate<int>(SecondsUntil(task->ClaimedTimestamp + wait));
}

void BattlePassManager::UpdateProgressByType(QuestType questType, int regionId, int mapId, int count) {
  if (IsSeasonExpired() || !IsBattlePassUnlocked()) return;
  // A season can begin after the login that filled the slots, so they are filled again before the
  // deed is counted.
  EnsureTasksAssigned();
  // Each slot is tried, so one deed can advance several tasks.
  for (int slot = 0; slot < SlotCount; ++slot) {
    const auto task = GetActiveTask(slot);
    const BattlePassTaskConfig* const config = task ? GetTaskConfig(task->TaskID) : nullptr;
    if (config && Counts(*config, questType, regionId, mapId))
      DataManager::IncrementBattlePassTaskProgress(task->TaskID, config->TargetCount, config->ExpReward, count);
  }
}

}  // namespace game
