// The stats that the player has bought and won for good, and what the stat shop gives away every day.
// Nothing in the game calls ModifyPlayerStat yet.
#pragma once
#include <cstdint>

#include "core/prelude.h"
#include "engine/base/saved.h"

namespace game {

enum class StatType;
struct DailyClaimState;
struct PlayerStat;
struct PopupStatGemSaveData;
struct PopupStatSaveData;
struct StatProduct;

namespace DataManager {

const SavedList<Saved<PlayerStat>>& GetPlayerStats();
float GetPlayerStat(StatType type);  // 0 when it was never raised
void ModifyPlayerStat(StatType type, float amount);
bool TryModifyPlayerStat(StatType type, float amount, float& newValue);  // doesn't save

// ---- products of the stat shop that are free a few times a day, or for watching an ad ----
// They only count it: the caller grants the reward in the same turn. Nothing is free without a known game time.
const StatProduct* GetStatProduct(int packId);
bool IsStatProductDailyFree(int packId);
bool CanClaimFreeStatProduct(int packId);
bool TryClaimFreeStatProduct(int packId);
bool CanClaimAdsStatProduct(int packId);
bool TryClaimAdsStatProduct(int packId);
int GetAdsClaimCount(int packId);  // today
bool GetFreeStatResetRemainingSeconds(int64_t& remainingSeconds);
bool HasAnyDailyFreeStatProductInConfig();
bool HasAnyClaimableFreeStatProduct();  // that the reached map has unlocked
void TryRefreshFreeStatStateAfterInit();

Saved<DailyClaimState> GetDailyClaimState(int packId);  // none when it was never claimed
Saved<DailyClaimState> GetOrCreateDailyClaimState(int packId);

// ---- the free reward of the day: the same ----
bool CanClaimDailyFreeReward();
bool TryClaimDailyFreeReward();

// ---- what the offers of stats remember, in files of their own ----
extern constinit Saved<game::PopupStatSaveData> PopupStatSaveData;
extern constinit Saved<game::PopupStatGemSaveData> PopupStatGemSaveData;
void InitPopupStatSystem();
void InitPopupStatGemSystem();
void SavePopupStatData(Saved<game::PopupStatSaveData> data);
void SavePopupStatGemData(Saved<game::PopupStatGemSaveData> data);

}  // namespace DataManager
}  // namespace game
