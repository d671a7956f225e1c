/*
 * Keeps the player's record for the running season: experience comes in, turns into levels, and
 * each level opens a free and an elite reward. The functions that touch the record fetch it
 * through GetOrCreateBattlePassData, which first swaps it for a new one when the season has
 * changed. A claim then compares the requested level with the record's Level, its list of claimed
 * levels and the season's rows of rewards. The two rows share one path, told apart by a Track.
 */
#include "playerdata/quests/data_manager_battle_pass.h"

#include <algorithm>

#include "config/assets/battle_pass_config_so.h"
#include "config/config_holder.h"
#include "config/records/battle_pass.h"
#include "core/game_events.h"
#include "engine/base/format.h"
#include "engine/base/numbers.h"
#include "playerdata/data_manager.h"
#include "playerdata/saved_lists.h"
#include "playerdata/wallet/data_manager_rewards.h"
#include "save/records/player_data.h"

namespace game {
namespace {

std::optional<SeasonInfo> ActiveSeason() { return Config().GetActiveSeasonInfo(); }

// The static empty list gives callers something to refer to outside a season, when every level
// lookup finds no rows.
const std::vector<BattlePassLevelConfig>& Levels() {
  static const std::vector<BattlePassLevelConfig> none;
  const BattlePassData* season = Config().GetBattlePassData();
  return season ? season->Levels : none;
}

// The two rows of rewards.
struct Track {
  // The member pointers pick the list of claimed levels and the column of rewards, so IsClaimed,
  // CanClaim and TryClaim need no branch for the elite row. In source, {0} takes the level: 5
  // gives "battlepass_free_m5".
  bool isElite;
  SavedList<int> BattlePassSaveData::*claimed;
  RewardItems BattlePassLevelConfig::*rewards;
  const char* source;
};
const Track Free{false, &BattlePassSaveData::ClaimedFreeLevels, &BattlePassLevelConfig::FreeRewards,
                 "battlepass_free_m{0}"};
const Track Elite{true, &BattlePassSaveData::ClaimedEliteLevels, &BattlePassLevelConfig::EliteRewards,
                  "battlepass_elite_m{0}"};

bool IsClaimed(const Track& track, int level) {
  const Saved<BattlePassSaveData> pass = DataManager::GetOrCreateBattlePassData();
  return pass && Contains((*pass).*track.claimed, level);
}

// Levels count from 1 and rows from 0, so level 3 pays row 2. The range checks have to come before
// the row is read: level 0 would index far outside the list. A level without rewards in this track
// can't be claimed.
bool CanClaim(const Track& track, int level) {
  const Saved<BattlePassSaveData> pass = DataManager::GetOrCreateBattlePassData();
  return pass && level >= 1 && level <= pass->Level && static_cast<size_t>(level) <= Levels().size() &&
         !IsClaimed(track, level) && !(Levels()[level - 1].*track.rewards).empty();
}

bool TryClaim(const Track& track, int level) {
  if (!CanClaim(track, level)) return false;
  const Saved<BattlePassSaveData> pass = DataManager::GetOrCreateBattlePassData();
  const RewardItems& rewards = Levels()[level - 1].*track.rewards;
  ((*pass).*track.claimed).push_back(level);
  // The level is already in the claimed list here, so a claim made again while the rewards are
  // being paid would be refused.
  DataManager::ClaimRewards(rewards, Format(track.source, level));
  DataManager::SavePlayerDataByCooldown();
  GameEvents::OnBattlePassRewardClaimed(level, track.isElite);
  return true;
}

}  // namespace

// ---- one season after the other ----

Saved<BattlePassSaveData> DataManager::GetOrCreateBattlePassData() {
  if (!PlayerData) return nullptr;
  Saved<BattlePassSaveData>& pass = PlayerData->BattlePassData;
  const std::optional<SeasonInfo> season = ActiveSeason();
  // Without a running season an existing record stays as it is. Only a different start time ends
  // it.
  const bool isOver = pass && season && pass->SeasonStartEpoch != season->Start;
  if (!pass || isOver)
    pass = BattlePassSaveData{.SeasonID = season ? season->Group->SeasonGroupID : 1,
                              .SeasonStartEpoch = season ? season->Start : 0};
  // Done for a kept record as well as a new one, because the callers use these lists without
  // checking them.
  pass->ClaimedFreeLevels.MakePresent();
  pass->ClaimedEliteLevels.MakePresent();
  pass->ActiveTasks.MakePresent();
  pass->RecentRegionIds.MakePresent();
  if (isOver) SavePlayerDataByCooldown();
  return pass;
}

// The season's first: players are not told apart by what they spend, and their record has no place for a tier.
int DataManager::GetUserTierID() {
  const std::optional<SeasonInfo> season = ActiveSeason();
  return season && !season->Group->Tiers.empty() ? season->Group->Tiers[0].TierID : 1;
}

// ---- levels ----

int DataManager::GetBattlePassMaxLevel() { return std::max(static_cast<int>(Levels().size()), 1); }

// The first row counts twice, for the levels 1 and 2. The last one only limits what is collected at the top.
int DataManager::GetBattlePassExpRequired(int level) {
  // With rows of 100, 150 and 200, levels 0 and 1 both ask for 100, level 2 asks for 150 and level
  // 3, the top, has 200 as its limit. Beyond the rows the answer is 0, which callers take as "no
  // further level".
  const auto& levels = Levels();
  const auto row = static_cast<size_t>(std::max(level - 1, 0));
  return row < levels.size() ? levels[row].ExpRequired : 0;
}

// One amount can cross several levels. With rows of 100, 150 and 200, 300 points at level 0 pay
// 100 twice, reach level 2 and leave 100, short of the 150 needed next.
bool DataManager::AddBattlePassExp(int amount) {
  const Saved<BattlePassSaveData> pass = GetOrCreateBattlePassData();
  if (!pass || amount < 1) return false;
  const int before = pass->Level, top = GetBattlePassMaxLevel();
  pass->CurrentExp = SaturatingAdd(pass->CurrentExp, amount);
  while (pass->Level < top) {
    const int needed = GetBattlePassExpRequired(pass->Level);
    // A requirement of 0 stops the climb; otherwise levels would be passed for nothing.
    if (needed < 1 || pass->CurrentExp < needed) break;
    pass->CurrentExp -= needed;
    ++pass->Level;
  }
  // At the top, experience piles up no further than the last row's amount. A limit of 0 leaves it
  // uncapped.
  const int limit = GetBattlePassExpRequired(top);
  if (pass->Level >= top && limit > 0) pass->CurrentExp = std::min(pass->CurrentExp, limit);
  SavePlayerDataByCooldown();
  const bool isHigher = pass->Level > before;
  // Raised once with the final level, even when several were gained, and before the change in
  // experience is announced.
  if (isHigher) GameEvents::OnBattlePassLevelUp(pass->Level);
  GameEvents::OnBattlePassExpChanged(pass->CurrentExp, GetBattlePassExpRequired(pass->Level));
  return isHigher;
}

bool DataManager::IsBattlePassFreeLevelClaimed(int level) { return IsClaimed(Free, level); }
bool DataManager::IsBattlePassEliteLevelClaimed(int level) { return IsClaimed(Elite, level); }
bool DataManager::TryClaimBattlePassFreeReward(int level) { return TryClaim(Free, level); }
bool DataManager::TryClaimBattlePassEliteReward(int level) { return TryClaim(Elite, level); }

bool DataManager::HasClaimableBattlePassLevel() {
  for (int level = 1; level <= static_cast<int>(Levels().size()); ++level)
    if (CanClaim(Free, level) || CanClaim(Elite, level)) return true;
  return false;
}

}  // namespace game
