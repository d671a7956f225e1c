/*
 * Shows what the places of each rank earn, for a day or for a season. Refresh rebuilds the list of
 * ranks and settles which one is selected; Select and ShowTab change one of the two choices and
 * have the rows drawn again. ShowRows reads both, selected_ and tab_, and makes its rows from
 * them. Ranks are handled as pointers into the configuration and compared by address.
 */
#include "modes/arena/screens/arena_rank_reward_layer.h"

#include <algorithm>

#include "config/config_holder.h"
#include "config/records/arena.h"
#include "engine/base/register.h"
#include "modes/arena/rank_looks.h"
#include "modes/arena/screens/ranking_reward_row_ui.h"

COMPONENT(game::ArenaRankRewardLayer)
COMPONENT(game::ArenaRankRewardRankItem)
COMPONENT(game::ArenaRankRewardRow)

namespace game {
namespace {

// The pointers lead into the configuration's own list and hold only as long as that list stays in
// place. Without a configuration the result is empty.
std::vector<const RankConfig*> AllRanks() {
  std::vector<const RankConfig*> ranks;
  if (const ArenaSystemConfig* const arena = Config().GetArenaSystemConfig())
    for (const RankConfig& rank : arena->RankConfigs)
      if (rank.Rank != RankType::None) ranks.push_back(&rank);
  std::ranges::stable_sort(ranks, {}, &RankConfig::Rank);
  return ranks;
}

template <class Component>
void DestroyAll(std::vector<Ref<Component>>& copies) {
  // The list is emptied before the first copy goes, and the whole object is destroyed, not just
  // its component.
  for (const Ref<Component>& copy : std::exchange(copies, {})) Destroy(Ref<SceneObject>(copy->Owner()));
}

}  // namespace

// ---- the panel ----

void ArenaRankRewardLayer::OnCreated() {
  _todayRewardTabButton->onClick.Add(this, &ArenaRankRewardLayer::ShowTodayRewards);
  _seasonRewardTabButton->onClick.Add(this, &ArenaRankRewardLayer::ShowSeasonRewards);
}

void ArenaRankRewardLayer::Refresh() {
  const std::vector<const RankConfig*> ranks = AllRanks();
  // A selection that is still in the list is kept. Otherwise the lowest rank takes its place, or
  // none if there are no ranks; ShowRows then shows nothing.
  if (std::ranges::find(ranks, selected_) == ranks.end()) selected_ = ranks.empty() ? nullptr : ranks.front();
  DestroyAll(items_);
  for (const RankConfig* const rank : ranks) {
    items_.push_back(Instantiate(rankItem, _rankContent));
    items_.back()->SetData(*rank, rank == selected_, [this](const RankConfig& chosen) { Select(chosen); });
  }
  ShowRows();
  ShowTabs();
}

void ArenaRankRewardLayer::Select(const RankConfig& rank) {
  // Choosing the same rank again would destroy and rebuild the same rows.
  if (&rank == selected_) return;
  selected_ = &rank;
  for (const Ref<ArenaRankRewardRankItem>& item : items_) item->SetSelected(item->RankConfig() == selected_);
  ShowRows();
}

void ArenaRankRewardLayer::ShowTab(ArenaRewardTab tab) {
  // The exchange gives back the former tab, so the rows are rebuilt only for a real change. The
  // tabs are redrawn in either case.
  if (std::exchange(tab_, tab) != tab) ShowRows();
  ShowTabs();
}

void ArenaRankRewardLayer::ShowTabs() {
  const bool isToday = tab_ == ArenaRewardTab::Today;
  _todayRewardTabSelected->SetActive(isToday);
  _seasonRewardTabSelected->SetActive(!isToday);
  // The button of the open tab is locked, and the other one is free.
  _todayRewardTabButton->SetInteractable(!isToday);
  _seasonRewardTabButton->SetInteractable(isToday);
}

void ArenaRankRewardLayer::ShowRows() {
  DestroyAll(rows_);
  if (!selected_) return;
  // A copy, because sorting must not reorder the configuration. Brackets that begin at places 11,
  // 1 and 4 are shown as 1, 4, 11.
  std::vector<ArenaLeaderboardRewardConfig> brackets = selected_->LeaderboardRewards;
  std::ranges::stable_sort(brackets, {}, &ArenaLeaderboardRewardConfig::MinRank);
  for (const ArenaLeaderboardRewardConfig& bracket : brackets) {
    rows_.push_back(Instantiate(rewardRow, _rewardContent));
    rows_.back()->SetData(bracket, tab_ == ArenaRewardTab::Today ? bracket.DailyRewards : bracket.SeasonRewards);
  }
}

// ---- its parts ----

void ArenaRankRewardRankItem::OnCreated() {
  // Reads the rank and the callback at the moment of the click, so SetData must have run by then;
  // Refresh calls it right after making the item.
  _button->onClick.Add(this, [this] { onSelected_(*rank_); });
}
void ArenaRankRewardRankItem::SetData(const game::RankConfig& rank, bool isSelected,
                                      std::function<void(const game::RankConfig&)> onSelected) {
  // Keeps the address and not a copy, since Select finds the chosen item by comparing addresses.
  rank_ = &rank, onSelected_ = std::move(onSelected);
  _rankNameText->SetText(RankName(rank.Rank));
  SetSelected(isSelected);
}

void ArenaRankRewardRow::SetData(const ArenaLeaderboardRewardConfig& bracket, const RewardItems& rewards) {
  _rankRangeText->SetText(RankingRewardRowUI::PlacesOf(bracket));
  _rewardGroup->SetRewards(rewards);
}

}  // namespace game
