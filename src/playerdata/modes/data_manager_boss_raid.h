// What the boss raid leaves behind: the season's damage, missions and milestones, runs and their settlement, tokens and
// the raid's shop.
//
//   DataManager::CheckAndMigrateBossRaidSeason();       // whenever the raid or its lobby opens
//   DataManager::ConsumeBossRaidTickets(1);             // a run begins
//   DataManager::UpdatePendingBossRaidSession(...);     // with every hit
//   DataManager::SavePendingBossRaidSessionToDisk(...); // when the app may end
//   DataManager::OnBossRaidMatchEnd(...);               // the time is up
//   const RewardItems rewards = DataManager::SettleBossRaidSession(...);     // the player leaves
//
// A run that the app didn't survive is settled by the lobby: CheckAndResolvePendingBossRaidSession.
// Nothing in the game calls SetBossRaidLastSeasonId, AddBossRaidAccumulatedDamage, ResetBossRaidAccumulatedDamage,
// GetClaimedBossRaidRewardMilestoneIds, GetCurrentBossRaidMissions, AddBossRaidTokens, HasEnoughBossRaidTokens and
// GetBossRaidShopData yet.
#pragma once
#include <string>
#include <vector>

#include "config/records/reward_item.h"
#include "core/prelude.h"
#include "engine/base/saved.h"
#include "save/records/boss_raid_pending_session.h"

namespace game {

struct BossRaidMissionConfig;
struct BossRaidSeason;
struct BossRaidShopData;
struct BossRaidSystemConfig;

namespace DataManager {

const BossRaidSystemConfig* GetBossRaidSystemConfig();  // none without configuration

// ---- the season that the player's record belongs to ----
// Takes the record into the season that runs, and clears what the new season wants cleared; a run that is still to be
// settled keeps it in its own. Answers the record's season.
const BossRaidSeason* CheckAndMigrateBossRaidSeason();
int GetBossRaidCurrentSeason();  // its number, 0 before the first
int GetBossRaidLastSeasonId();
void SetBossRaidLastSeasonId(int seasonId);
int GetBossRaidCurrentBossId();

// ---- damage of the season ----
float GetBossRaidAccumulatedDamage();
void SetBossRaidAccumulatedDamage(float damage);
void AddBossRaidAccumulatedDamage(float damage);
void ResetBossRaidAccumulatedDamage();
float GetBossRaidDamageByType(DamageType damageType);
int GetBossRaidSeasonPlayCount();
float GetBossRaidBestSingleMatchDamage();

// ---- milestones are paid by the settlement, missions by whoever marks them as claimed ----
bool IsBossRaidRewardMilestoneClaimed(int milestoneId);
void ClaimBossRaidRewardMilestone(int milestoneId);
const SavedList<int>& GetClaimedBossRaidRewardMilestoneIds();
const std::vector<BossRaidMissionConfig>& GetCurrentBossRaidMissions();
double GetBossRaidMissionProgress(const BossRaidMissionConfig& mission);
double GetBossRaidMissionProgress(int missionId);
bool IsBossRaidMissionClaimed(int missionId);
void ClaimBossRaidMission(int missionId);

// ---- runs ----
void StartBossRaidSession();
void UpdatePendingBossRaidSession(float sessionDamage, const DamageByType& damageByType, bool matchEndRecorded);
void SavePendingBossRaidSessionToDisk(float sessionDamage, const DamageByType& damageByType, bool matchEndRecorded);
bool HasPendingBossRaidSession();
void ClearPendingBossRaidSession();
void OnBossRaidMatchEnd(float matchTotalDamage, const DamageByType& matchDamageByType);
// Pays a run and stores that at once; answers what was granted. Without damage the ticket comes back.
RewardItems SettleBossRaidSession(float matchTotalDamage, const DamageByType& matchDamageByType,
                                  bool isMatchEndAlreadyRecorded);
RewardItems CheckAndResolvePendingBossRaidSession();  // empty when nothing was pending
// Right after the record is loaded: a run is pending if it was when that was stored, even if the app ended in between.
void FitPendingBossRaidSessionToRecord();

// ---- tokens, and the shop that takes them ----
int GetBossRaidTokens();
void SetBossRaidTokens(int tokens);
void AddBossRaidTokens(int count);
bool HasEnoughBossRaidTokens(int count);
bool SpendBossRaidTokens(int count, const std::string& source);
Saved<BossRaidShopData> GetBossRaidShopData();  // none without a player
int GetBossRaidTokenUsed();                     // in the shop, this season
void SetBossRaidTokenUsed(int count);
void AddBossRaidTokenUsed(int count);
int GetBossRaidShopItemPurchasedCount(int itemId);
void AddBossRaidShopItemPurchased(int itemId, int count);
void ResetBossRaidShopData();

}  // namespace DataManager
}  // namespace game
