// The seasons of the battle pass and the boss raid, as game time has them.
#include "config/assets/battle_pass_config_so.h"
#include "config/config_holder.h"
#include "config/records/battle_pass.h"
#include "playerdata/data_manager.h"
#include "playerdata/data_manager_time.h"
#include "playerdata/modes/data_manager_seasons.h"
#include "playerdata/quests/data_manager_battle_pass.h"
#include "save/records/player_data.h"

namespace game {

// Gives nothing without the configuration or the server's time. The season of the player's saved
// pass goes first; SeasonAt(now) answers when there is no pass or SeasonOfPass finds none for it.
std::optional<SeasonInfo> ConfigHolder::GetActiveSeasonInfo() const {
  int64_t now;
  if (!BattlePassConfigSO || !DataManager::TryGetCurrentServerEpoch(now)) return {};
  const Saved<BattlePassSaveData> pass = DataManager::PlayerData ? DataManager::PlayerData->BattlePassData : nullptr;
  const auto own = pass ? BattlePassConfigSO->SeasonOfPass(pass->SeasonID, pass->SeasonStartEpoch, now) : std::nullopt;
  return own ? own : BattlePassConfigSO->SeasonAt(now);
}

std::optional<int64_t> ConfigHolder::GetNextSeasonStartEpoch() const {
  int64_t now;
  return BattlePassConfigSO && DataManager::TryGetCurrentServerEpoch(now) ? BattlePassConfigSO->NextSeasonStart(now)
                                                                          : std::nullopt;
}

// The first loop starts one cycle after the first season does: a start at 1000 and a cycle of 500
// give 1500. BattlePassConfigSO can be dereferenced here because the duration is found only when
// it is set.
std::optional<int64_t> ConfigHolder::GetBattlePassFirstLoopStartEpoch() const {
  int64_t duration;
  return TryGetBattlePassCycleDuration(duration) ? std::optional(BattlePassConfigSO->FirstSeasonStartEpoch + duration)
                                                 : std::nullopt;
}

// `duration` is written on failure too, as 0, so callers may pass a variable without a value.
bool ConfigHolder::TryGetBattlePassCycleDuration(int64_t& duration) const {
  const std::optional<int64_t> cycle = BattlePassConfigSO ? BattlePassConfigSO->CycleDuration() : std::nullopt;
  duration = cycle.value_or(0);
  return cycle.has_value();
}

// Both outputs are written on every path. When only the start is missing, the answer is false
// although `cycleDuration` already holds the real length.
bool ConfigHolder::TryGetBattlePassCycleTiming(int64_t epoch, int64_t& cycleStart, int64_t& cycleDuration) const {
  cycleStart = 0;
  if (!TryGetBattlePassCycleDuration(cycleDuration)) return false;
  const std::optional<int64_t> start = BattlePassConfigSO->CycleStart(epoch);
  cycleStart = start.value_or(0);
  return start.has_value();
}

// The result points into the season's group and is not the caller's to free. A player whose tier
// has no entry gets the first tier, which exists because an empty list has already returned null.
const BattlePassData* ConfigHolder::GetBattlePassData() const {
  const std::optional<SeasonInfo> season = GetActiveSeasonInfo();
  if (!season || season->Group->Tiers.empty()) return nullptr;
  const int tierId = DataManager::GetUserTierID();
  for (const BattlePassData& tier : season->Group->Tiers)
    if (tier.TierID == tierId) return &tier;
  return &season->Group->Tiers.front();
}

// Unlike the battle pass times above, this one comes from DataManager, and BattlePassConfigSO
// plays no part in it.
std::optional<int64_t> ConfigHolder::GetNextBossRaidSeasonStartEpoch() const {
  return DataManager::GetBossRaidNextSeasonStartEpoch();
}

}  // namespace game
