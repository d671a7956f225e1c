/*
 * Keeps the boss raid's part of the player's record: season, damage, claimed milestones and
 * missions, tokens and shop. CheckAndMigrateBossRaidSeason moves the record to the running season
 * and, if that season asks for it, clears progress and shop; tokens outlast the change. Mission
 * progress has no counter of its own but is read from the season's damage and play count, so
 * clearing those restarts the missions as well. Claiming a milestone or mission only notes its id
 * and pays nothing.
 */
#include "playerdata/modes/data_manager_boss_raid.h"

#include <algorithm>

#include "analytics/tracking_service.h"
#include "config/config_holder.h"
#include "config/records/boss_raid.h"
#include "core/game_events.h"
#include "engine/base/numbers.h"
#include "playerdata/data_manager_time.h"
#include "playerdata/modes/data_manager_seasons.h"
#include "playerdata/player_part.h"
#include "playerdata/wallet/season_shop.h"

namespace game {
namespace {

constexpr PlayerPart<&PlayerData::BossRaidData> raid;

void ClearSeason(BossRaidData& record) {
  record.AccumulatedDamage = record.BestSingleMatchDamage = 0;
  record.SeasonPlayCount = 0;
  record.AccumulatedDamageTypes = Empty;
  record.RewardMilestoneIdClaimed = record.ClaimedMissionIds = Empty;
  // Works on the player's record rather than on the parameter, so record has to be the one in
  // PlayerData.
  DataManager::ResetBossRaidShopData();
}

const BossRaidSeason* FindSeason(int id) { return Config().GetBossRaidSeason(id); }

}  // namespace

const BossRaidSystemConfig* DataManager::GetBossRaidSystemConfig() { return Config().GetBossRaidSystemConfig(); }

// ---- seasons ----

const BossRaidSeason* DataManager::CheckAndMigrateBossRaidSeason() {
  if (!PlayerData) return nullptr;
  BossRaidData& record = Present(PlayerData->BossRaidData);
  const BossRaidSeason *recorded = FindSeason(record.LastSeasonId), *current = GetCurrentBossRaidSeason();
  const int number = GetCurrentBossRaidSeasonNumber();
  // A pending session holds the move back, so its season's damage and claims aren't cleared before
  // it is settled.
  if (number == record.CurrentSeason || HasPendingBossRaidSession()) return recorded;
  int64_t now;
  if (!TryGetCurrentServerEpoch(now)) return recorded ? recorded : current;  // the device's clock may be wrong
  // Between seasons the record stays as it is, and the old progress can still be read until the
  // next one starts.
  if (!current) return nullptr;
  // A CurrentSeason of 0 means no season was recorded, so there is nothing to clear. A season
  // without ResetProgressOnStart carries on with the damage, claims and shop of the one before.
  if (record.CurrentSeason > 0 && current->ResetProgressOnStart) ClearSeason(record);
  record.CurrentSeason = number;
  record.LastSeasonId = current->Id;
  SaveData();
  return current;
}

int DataManager::GetBossRaidCurrentSeason() { return raid->CurrentSeason; }
int DataManager::GetBossRaidLastSeasonId() { return raid->LastSeasonId; }
void DataManager::SetBossRaidLastSeasonId(int seasonId) {
  raid.Change([&](BossRaidData& record) { record.LastSeasonId = seasonId; });
}

int DataManager::GetBossRaidCurrentBossId() {
  const BossRaidSystemConfig* config = GetBossRaidSystemConfig();
  if (!config) return 0;
  const int lastId = GetBossRaidLastSeasonId();
  // The recorded season comes first, so during a held-back move the boss stays that of the old
  // season. One that is unknown or has no BossId gives way to the running season, and then to the
  // general configuration.
  for (const BossRaidSeason* season : {lastId > 0 ? FindSeason(lastId) : nullptr, GetCurrentBossRaidSeason()})
    if (season && season->BossId > 0) return season->BossId;
  return config->BossId;
}

// ---- damage of the season ----

float DataManager::GetBossRaidAccumulatedDamage() { return raid->AccumulatedDamage; }
void DataManager::SetBossRaidAccumulatedDamage(float damage) {
  raid.Change([&](BossRaidData& record) { record.AccumulatedDamage = std::max(damage, 0.0f); });
}
void DataManager::AddBossRaidAccumulatedDamage(float damage) {
  // The comparison is also false for NaN, which would otherwise spoil the sum for the rest of the
  // season.
  if (damage > 0) SetBossRaidAccumulatedDamage(GetBossRaidAccumulatedDamage() + damage);
}
void DataManager::ResetBossRaidAccumulatedDamage() { SetBossRaidAccumulatedDamage(0); }

float DataManager::GetBossRaidDamageByType(DamageType damageType) {
  const auto entry = Find(raid->AccumulatedDamageTypes, &AccumulatedDamageType::DamageType, damageType);
  // A type that has no entry yet counts as 0 damage.
  return entry ? entry->Damage : 0;
}
int DataManager::GetBossRaidSeasonPlayCount() { return raid->SeasonPlayCount; }
float DataManager::GetBossRaidBestSingleMatchDamage() { return raid->BestSingleMatchDamage; }

// ---- milestones and missions ----

static void ClaimOnce(SavedList<int> BossRaidData::*claimed, int id) {
  // The member pointer lets milestones and missions share this. An id that is already listed
  // changes nothing, so repeated claims leave no duplicates.
  if (!Contains((*raid).*claimed, id)) raid.Change([&](BossRaidData& record) { (record.*claimed).push_back(id); });
}

bool DataManager::IsBossRaidRewardMilestoneClaimed(int milestoneId) {
  return Contains(raid->RewardMilestoneIdClaimed, milestoneId);
}
void DataManager::ClaimBossRaidRewardMilestone(int milestoneId) {
  ClaimOnce(&BossRaidData::RewardMilestoneIdClaimed, milestoneId);
}
const SavedList<int>& DataManager::GetClaimedBossRaidRewardMilestoneIds() { return raid->RewardMilestoneIdClaimed; }

const std::vector<BossRaidMissionConfig>& DataManager::GetCurrentBossRaidMissions() {
  return Config().GetAllMissionConfig();
}

// The result is a double because it holds both the int play count and the float damages exactly.
double DataManager::GetBossRaidMissionProgress(const BossRaidMissionConfig& mission) {
  switch (mission.MissionType) {
    case BossRaidMissionType::PlayCount: return GetBossRaidSeasonPlayCount();
    case BossRaidMissionType::TotalDamage: return GetBossRaidAccumulatedDamage();
    case BossRaidMissionType::DamageByType: return GetBossRaidDamageByType(mission.TargetDamageType);
    case BossRaidMissionType::SingleMatchDamage: return GetBossRaidBestSingleMatchDamage();
  }
  // Reached when the mission's type is none of the four above; such a mission makes no progress.
  return 0;
}
double DataManager::GetBossRaidMissionProgress(int missionId) {
  const BossRaidMissionConfig* mission = Config().GetBossRaidMissionById(missionId);
  return mission ? GetBossRaidMissionProgress(*mission) : 0;
}

bool DataManager::IsBossRaidMissionClaimed(int missionId) { return Contains(raid->ClaimedMissionIds, missionId); }
void DataManager::ClaimBossRaidMission(int missionId) { ClaimOnce(&BossRaidData::ClaimedMissionIds, missionId); }

// ---- tokens and shop ----

int DataManager::GetBossRaidTokens() { return raid->Tokens; }
void DataManager::SetBossRaidTokens(int tokens) {
  // Without a player nothing changes, so the event isn't raised either.
  if (!PlayerData) return;
  raid.Change([&](BossRaidData& record) { record.Tokens = std::max(tokens, 0); });
  GameEvents::OnBossRaidTokenChange();
}
void DataManager::AddBossRaidTokens(int count) {
  if (count > 0) SetBossRaidTokens(SaturatingAdd(GetBossRaidTokens(), count));
}
bool DataManager::HasEnoughBossRaidTokens(int count) { return GetBossRaidTokens() >= count; }

bool DataManager::SpendBossRaidTokens(int count, const std::string& source) {
  const int owned = GetBossRaidTokens();
  // The first test matters for negative counts: -5 would pass the balance check and then add 5
  // tokens.
  if (count < 1 || owned < count) return false;
  // Both balances come from owned, read before the change: spending 20 of 50 reports 50 and 30.
  TrackingService::TrackSpendVirtualCurrency("boss_raid_token", count, owned, owned - count, source);
  SetBossRaidTokens(owned - count);
  return true;
}

Saved<BossRaidShopData> DataManager::GetBossRaidShopData() {
  if (!PlayerData) return nullptr;
  Saved<game::BossRaidShopData>& shop = Present(PlayerData->BossRaidData).BossRaidShopData;
  Present(shop).ShopItems.MakePresent();
  return shop;
}

// The count is part of the shop's data, so it starts over whenever the shop is reset.
int DataManager::GetBossRaidTokenUsed() { return raid->BossRaidShopData ? raid->BossRaidShopData->TokenUsed : 0; }
void DataManager::SetBossRaidTokenUsed(int count) {
  raid.Change([&](BossRaidData& record) { Present(record.BossRaidShopData).TokenUsed = std::max(count, 0); });
}
void DataManager::AddBossRaidTokenUsed(int count) {
  if (count > 0) SetBossRaidTokenUsed(SaturatingAdd(GetBossRaidTokenUsed(), count));
}

int DataManager::GetBossRaidShopItemPurchasedCount(int itemId) {
  return raid->BossRaidShopData ? PurchasedCount(raid->BossRaidShopData->ShopItems, itemId) : 0;
}
void DataManager::AddBossRaidShopItemPurchased(int itemId, int count) {
  // Purchases can only grow here; the way back is ResetBossRaidShopData.
  if (count < 1) return;
  raid.Change([&](BossRaidData& record) { CountPurchase(Present(record.BossRaidShopData).ShopItems, itemId, count); });
}
void DataManager::ResetBossRaidShopData() {
  // Replaces the whole shop, so TokenUsed returns to its default along with the purchases, while
  // the tokens still owned lie outside it and stay.
  raid.Change([](BossRaidData& record) { record.BossRaidShopData = BossRaidShopData{.ShopItems = Empty}; });
}

}  // namespace game
