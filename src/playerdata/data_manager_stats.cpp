/*
 * Keeps the player's raised stats, the daily claim counts of shop products and the day of the last
 * free reward in PlayerData, and the offers' data in two globals with storage of their own. Both
 * kinds of shop claim share CanClaim and TryClaim, which differ only in the counter they are
 * handed. A Can function just reads; its Try partner repeats the check, changes the record and
 * saves. Days come from TryGetToday, so claims are refused while the time is unknown.
 */
#include "playerdata/data_manager_stats.h"

#include <algorithm>

#include "config/config_holder.h"
#include "config/map_growth.h"
#include "config/records/economy.h"
#include "engine/base/per_run.h"
#include "playerdata/data_manager.h"
#include "playerdata/data_manager_progress.h"
#include "playerdata/data_manager_time.h"
#include "playerdata/saved_lists.h"
#include "save/local_database_manager.h"
#include "save/records/player_data.h"
#include "save/records/popup_stat_save_data.h"

namespace game {

const SavedList<Saved<PlayerStat>>& DataManager::GetPlayerStats() {
  // The function returns a reference, so the empty list must outlive the call; a temporary would
  // dangle.
  static const SavedList<Saved<PlayerStat>> none;
  return PlayerData ? PlayerData->PlayerStats : none;
}

float DataManager::GetPlayerStat(StatType type) {
  const Saved<PlayerStat> stat = Find(GetPlayerStats(), &PlayerStat::StatType, type);
  return stat ? stat->Value : 0;
}

bool DataManager::TryModifyPlayerStat(StatType type, float amount, float& newValue) {
  newValue = 0;
  if (!PlayerData) return false;
  Saved<PlayerStat> stat = Find(PlayerData->PlayerStats, &PlayerStat::StatType, type);
  // The first raise of a stat creates its entry, so the list holds only stats that were changed at
  // some time.
  if (!stat) stat = PlayerData->PlayerStats.emplace_back(PlayerStat{.StatType = type});
  newValue = stat->Value += amount;
  return true;
}

void DataManager::ModifyPlayerStat(StatType type, float amount) {
  float newValue;
  // Saves through the cooldown variant, and only if there was player data to change.
  if (TryModifyPlayerStat(type, amount, newValue)) SavePlayerDataByCooldown();
}

// ---- what the stat shop gives away ----

namespace {

using Count = int DailyClaimState::*;

// The member pointer serves as the choice of limit: Count takes the free limit, the other counter
// the ads limit. Without config, one claim of each kind is allowed per day.
int LimitOf(Count count) {
  const FreeShopStatConfigData* limits = Config().GetFreeShopStatConfig();
  if (!limits) return 1;
  return count == &DailyClaimState::Count ? limits->maxFreeClaimPerDay : limits->maxAdsViewPerDay;
}

bool CanClaim(int packId, Count count) {
  int64_t today;
  if (!DataManager::IsStatProductDailyFree(packId) || !DataManager::TryGetToday(today)) return false;
  const Saved<DailyClaimState> claims = DataManager::GetDailyClaimState(packId);
  // A record of another day counts as 0 without being changed. With a limit of 2, a record of day
  // 100 with 2 claims refuses on day 100, but on day 101 it gives 0 < 2 and allows the claim.
  const bool hasBegun = claims && claims->DayIndex == today;
  return (hasBegun ? (*claims).*count : 0) < LimitOf(count);
}

bool TryClaim(int packId, Count count) {
  int64_t today;
  // PlayerData is checked here because CanClaim treats missing player data like a product that was
  // never claimed.
  if (!DataManager::PlayerData || !CanClaim(packId, count) || !DataManager::TryGetToday(today)) return false;
  DailyClaimState& claims = *DataManager::GetOrCreateDailyClaimState(packId);
  // Free and ads claims share one record and one DayIndex, so the first claim of either kind on a
  // new day starts both counters over. This must come before the increment, or the new claim would
  // be lost.
  if (claims.DayIndex != today) claims = {.PackId = packId, .DayIndex = today};
  ++(claims.*count);
  DataManager::SaveData();
  return true;
}

}  // namespace

const StatProduct* DataManager::GetStatProduct(int packId) { return Config().GetStatProductByPackID(packId); }

bool DataManager::IsStatProductDailyFree(int packId) {
  const StatProduct* product = GetStatProduct(packId);
  return product && product->IsDailyFree;
}

bool DataManager::CanClaimFreeStatProduct(int packId) { return CanClaim(packId, &DailyClaimState::Count); }
bool DataManager::TryClaimFreeStatProduct(int packId) { return TryClaim(packId, &DailyClaimState::Count); }
bool DataManager::CanClaimAdsStatProduct(int packId) { return CanClaim(packId, &DailyClaimState::AdsCount); }
bool DataManager::TryClaimAdsStatProduct(int packId) { return TryClaim(packId, &DailyClaimState::AdsCount); }

int DataManager::GetAdsClaimCount(int packId) {
  int64_t today;
  const Saved<DailyClaimState> claims = GetDailyClaimState(packId);
  // While the time is unknown the day can't be compared, and the stored count is returned as it
  // is.
  if (!claims || (TryGetToday(today) && claims->DayIndex != today)) return 0;
  return claims->AdsCount;
}

Saved<DailyClaimState> DataManager::GetDailyClaimState(int packId) {
  return PlayerData ? Find(PlayerData->DailyFreeStatClaims, &DailyClaimState::PackId, packId) : nullptr;
}

Saved<DailyClaimState> DataManager::GetOrCreateDailyClaimState(int packId) {
  if (!PlayerData) return nullptr;
  if (Saved<DailyClaimState> claims = GetDailyClaimState(packId)) return claims;
  // Day -1 never equals a real day, so TryClaim starts the new record over with today's index.
  return PlayerData->DailyFreeStatClaims.emplace_back(DailyClaimState{.PackId = packId, .DayIndex = -1});
}

bool DataManager::GetFreeStatResetRemainingSeconds(int64_t& remainingSeconds) {
  return GetRemainingSecondsUntilNewDay(remainingSeconds);
}

bool DataManager::HasAnyDailyFreeStatProductInConfig() {
  return std::ranges::any_of(Config().GetStatProducts(), &StatProduct::IsDailyFree);
}

bool DataManager::HasAnyClaimableFreeStatProduct() {
  const ConfigHolder& config = Config();
  if (config.GetMaps().empty()) return false;
  const auto& unlocked = InfinityHelper::GetAllUnlockedRewardStatsType(config.GetMaps(), GetCurrentLevel());
  return std::ranges::any_of(config.GetStatProducts(), [&](const StatProduct& product) {
    const RewardType type = product.Reward.RewardType;
    // Upgrade stones count whatever the level; other rewards must be among those unlocked by the
    // current level. Only free claims are considered, not those for ads.
    return (type == RewardType::UpgradeStone || Contains(unlocked, type)) && CanClaimFreeStatProduct(product.PackID);
  });
}

void DataManager::TryRefreshFreeStatStateAfterInit() {
  // The server is asked here only if the config has a product that depends on the day.
  if (HasAnyDailyFreeStatProductInConfig()) Start(RefreshServerTimeAsync(true));
}

// ---- the free reward of the day ----

bool DataManager::CanClaimDailyFreeReward() {
  int64_t today;
  // The mark holds the day of the last claim, so a mark of today or later refuses. Marks too far
  // ahead are pulled back in data_manager_time.cpp when the time is told.
  return PlayerData && TryGetToday(today) && PlayerData->DailyFreeRewardClaimDay < today;
}

bool DataManager::TryClaimDailyFreeReward() {
  if (!CanClaimDailyFreeReward()) return false;
  // Writes today straight into the saved mark. The result can be ignored because
  // CanClaimDailyFreeReward has just found the time known; otherwise this would write day 0.
  TryGetToday(PlayerData->DailyFreeRewardClaimDay);
  SaveData();
  return true;
}

// ---- what the offers remember ----

constinit Saved<PopupStatSaveData> DataManager::PopupStatSaveData;
constinit Saved<PopupStatGemSaveData> DataManager::PopupStatGemSaveData;

static const struct : RunState {
  // The globals would otherwise keep the old offers; after this they stay null until the Init or
  // Save functions fill them.
  void Reset() override {
    DataManager::PopupStatSaveData = nullptr;
    DataManager::PopupStatGemSaveData = nullptr;
  }
} forgetOffers;

void DataManager::InitPopupStatSystem() {
  PopupStatSaveData = LocalDatabaseManager::LoadPopupStatData();
  Present(PopupStatSaveData);
}
void DataManager::InitPopupStatGemSystem() {
  PopupStatGemSaveData = LocalDatabaseManager::LoadPopupStatGemData();
  Present(PopupStatGemSaveData);
}

// The type needs game:: because DataManager has a variable of the same name, which hides it in
// this parameter list.
void DataManager::SavePopupStatData(Saved<game::PopupStatSaveData> data) {
  PopupStatSaveData = std::move(data);
  // Passes the global, since data has been moved from by now.
  LocalDatabaseManager::TryCachePopupStatData(PopupStatSaveData);
}
void DataManager::SavePopupStatGemData(Saved<game::PopupStatGemSaveData> data) {
  PopupStatGemSaveData = std::move(data);
  LocalDatabaseManager::TryCachePopupStatGemData(PopupStatGemSaveData);
}

}  // namespace game
