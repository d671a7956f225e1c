/*
 * Looks up arena settings by rank or leaderboard place, giving pointers into the config's own
 * lists, or null.
 */
#include "config/records/arena.h"

#include <algorithm>

namespace game {
namespace {

template <class List, class Condition>
auto* FirstWhere(const List& list, Condition condition) {
  const auto found = std::ranges::find_if(list, condition);
  return found == list.end() ? nullptr : &*found;
}

}  // namespace

const ArenaLeaderboardRewardConfig* RankConfig::GetRewardConfig(int rankPosition) const {
  // The first match wins: an open-ended bracket hides those after it.
  return FirstWhere(LeaderboardRewards, [&](const auto& bracket) { return bracket.IsInRange(rankPosition); });
}

const RankConfig* ArenaSystemConfig::GetRankConfig(RankType rank) const {
  return FirstWhere(RankConfigs, [&](const RankConfig& entry) { return entry.Rank == rank; });
}

const RankConfig* ArenaSystemConfig::GetNextRankConfig(RankType rank) const {
  if (RankConfigs.empty()) return nullptr;
  const RankConfig* current = GetRankConfig(rank);
  // The list is contiguous, so current + 1 is the next entry; the last one has none.
  if (current && current != &RankConfigs.back()) return current + 1;
  // For the last or an unlisted rank, tries the next enum value instead.
  return GetRankConfig(static_cast<RankType>(static_cast<int>(rank) + 1));
}

int ArenaSystemConfig::PlacesThatRise(const RankConfig* rank) const {
  constexpr int UsualPlaces = 100;
  // Rank 0 and general 50 give 50; 0 in both gives 100.
  if (rank && rank->TopToPromoteRank > 0) return rank->TopToPromoteRank;
  return GeneralConfig && GeneralConfig->TopToPromoteRank > 0 ? GeneralConfig->TopToPromoteRank : UsualPlaces;
}

}  // namespace game
