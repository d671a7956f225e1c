/*
 * Works out which season a moment falls in, from a first start and a list of seasons with pauses
 * that repeats. CycleStart finds the beginning of the current round, LatestSeason walks the groups
 * from there, and SeasonAt and NextSeasonStart judge its result by the season's end. SeasonOfPass
 * relies on the pass's own start instead.
 */
#include "config/assets/battle_pass_config_so.h"

#include <algorithm>

namespace game {

std::optional<int64_t> BattlePassConfigSO::CycleDuration() const {
  int64_t sum = 0;
  for (const BattlePassSeasonGroup& group : SeasonGroups) {
    if (group.SeasonDuration < 1 || group.GapToNextSeason < 0) return {};
    sum += int64_t{group.SeasonDuration} + group.GapToNextSeason;
  }
  // An empty list gives none, which also keeps CycleStart from dividing by zero.
  return sum > 0 ? std::optional(sum) : std::nullopt;
}

std::optional<int64_t> BattlePassConfigSO::CycleStart(int64_t epoch) const {
  const std::optional<int64_t> duration = CycleDuration();
  if (!duration || epoch < FirstSeasonStartEpoch) return {};
  // With a first start of 1000 and a cycle of 100, moment 1250 gives 1200.
  return epoch - (epoch - FirstSeasonStartEpoch) % *duration;
}

std::optional<SeasonInfo> BattlePassConfigSO::LatestSeason(int64_t epoch) const {
  const std::optional<int64_t> cycle = CycleStart(epoch);
  if (!cycle) return {};
  SeasonInfo season{.End = *cycle};
  for (const BattlePassSeasonGroup& group : SeasonGroups) {
    // The first group starts with the cycle, never after the moment, so the result has a group.
    // With seasons of 30 and 50 and pauses of 10, second 35 still yields the first season, second
    // 45 the one from 40 to 90.
    const int64_t start = season.Group ? season.End + season.Group->GapToNextSeason : *cycle;
    if (start > epoch) break;
    season = {&group, start, start + group.SeasonDuration};
  }
  return season;
}

std::optional<SeasonInfo> BattlePassConfigSO::SeasonAt(int64_t epoch) const {
  const std::optional<SeasonInfo> season = LatestSeason(epoch);
  return season && epoch < season->End ? season : std::nullopt;
}

const BattlePassSeasonGroup* BattlePassConfigSO::GroupOfPass(int groupId) const {
  if (SeasonGroups.empty()) return nullptr;
  const auto own = std::ranges::find(SeasonGroups, groupId, &BattlePassSeasonGroup::SeasonGroupID);
  return own == SeasonGroups.end() ? &SeasonGroups.front() : &*own;
}

std::optional<SeasonInfo> BattlePassConfigSO::SeasonOfPass(int groupId, int64_t start, int64_t epoch) const {
  const BattlePassSeasonGroup* const group = GroupOfPass(groupId);
  // Zero without a group, and then the test below cannot hold. With duration 100 and start 1000,
  // the pass runs from 901 to 1099.
  const int64_t duration = group ? group->SeasonDuration : 0;
  // A clock that is late must not end it either.
  const bool runs = epoch - duration < start && start < epoch + duration;
  return runs ? std::optional(SeasonInfo{group, start, start + duration}) : std::nullopt;
}

std::optional<int64_t> BattlePassConfigSO::NextSeasonStart(int64_t epoch) const {
  if (SeasonGroups.empty()) return {};
  if (epoch < FirstSeasonStartEpoch) return FirstSeasonStartEpoch;
  const std::optional<SeasonInfo> season = LatestSeason(epoch);
  if (!season || epoch < season->End) return {};
  // After the last group this is the start of the next cycle.
  return season->End + season->Group->GapToNextSeason;
}

}  // namespace game
