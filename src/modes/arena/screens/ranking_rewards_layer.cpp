/*
 * Shows what an arena rank pays by place, together with the player's own row. Opening makes his
 * rank both the own and the viewed one and slides the track up to it; choosing another mark
 * changes the viewed rank alone. Marks and tabs both lead to one refresh, which fills the rows
 * anew from the viewed rank, the shown tab and the kept place.
 */
#include "modes/arena/screens/ranking_rewards_layer.h"

#include <algorithm>

#include "config/config_holder.h"
#include "config/records/arena.h"
#include "engine/base/format.h"
#include "engine/base/register.h"
#include "engine/text/unicode.h"
#include "modes/arena/rank_looks.h"
#include "ui/layer_manager.h"
#include "ui/text_utility.h"

COMPONENT(game::RankingRewardsLayer)

namespace game {
namespace {

constexpr int LastPlace = 100;  // that is told exactly

const RankConfig* ConfigOf(RankType rank) {
  const ArenaSystemConfig* const arena = Config().GetArenaSystemConfig();
  return arena ? arena->GetRankConfig(rank) : nullptr;
}
// Marks are matched to ranks by position alone: mark 0 is Novice, mark 2 lies two values above it.
// So they must stand in the enum's order, without gaps.
RankType RankAt(size_t mark) { return static_cast<RankType>(static_cast<int>(RankType::Novice) + mark); }

}  // namespace

void RankingRewardsLayer::OnCreated() {
  LayerBase::OnCreated();
  tabs->OnChosen.Add(this, &RankingRewardsLayer::OnTabChosen);
  for (size_t i = 0; i < rankMarks.size(); ++i) {
    rankMarks[i].Sign->SetSprite(RankSign(RankAt(i)));
    rankMarks[i].Choose->onClick.Add(this, [this, i] { ChooseRank(RankAt(i)); });
  }
}

void RankingRewardsLayer::InitLayer(RankType rankType, int playerRank) {
  own_ = viewed_ = KnownRank(rankType);
  place_ = playerRank;
  tabs->Show(0);
  MoveTrack();
  Refresh();
}

void RankingRewardsLayer::ChooseRank(RankType rank) {
  // A rank without a config can't be chosen; the table stays as it was.
  if (rank == viewed_ || !ConfigOf(rank)) return;
  viewed_ = rank;
  Refresh();
}

// The way that the player has come, from the lowest rank on.
void RankingRewardsLayer::MoveTrack() {
  constexpr float Seconds = 0.6f;
  const float steps = static_cast<float>(rankMarks.size()) - 1;
  // With five marks and the player in the third rank this is 2 / 4 = 0.5. The lower bound of 1
  // keeps a track with a single mark from dividing by zero.
  const float target = (static_cast<float>(own_) - static_cast<float>(RankType::Novice)) / std::max(steps, 1.0f);
  trackMotion_.Cancel();
  trackMotion_ = Tween(0.0f, target, Seconds).With(Ease::OutCubic).Unscaled().EndsWith(this).Run([this](float part) {
    rankSlider->SetNormalizedValue(part);
  });
}

void RankingRewardsLayer::Refresh() {
  const bool isSeason = tabs->Shown() == 1;
  for (size_t i = 0; i < rankMarks.size(); ++i) {
    const bool isViewed = RankAt(i) == viewed_;
    rankMarks[i].Selected->SetActive(isViewed);
    rankMarks[i].Choose->SetInteractable(!isViewed);
  }
  viewedRankText->SetText(ToUpper(RankName(viewed_)));
  ShowOwnPlace(isSeason);
  ShowTable(isSeason);
  // A scroll still under way would carry the content off again after it is put back.
  rankingScrollRect->StopMovement();
  rankingScrollRect->Content()->SetAnchoredPosition({});
  float delay = 0;
  const auto enter = [&](const Ref<RankingRewardRowUI>& each) {
    // Only active rows use up a delay: at 0.06 the first starts at 0, the next at 0.06, then 0.12.
    if (each->Owner().IsActiveInScene()) each->Enter(delay), delay += rowEnterStaggerDelay;
  };
  enter(currentRankRewardRow);
  std::ranges::for_each(rows_, enter);
}

void RankingRewardsLayer::ShowOwnPlace(bool isSeason) {
  // Place 100 reads "100", 101 reads "100+", and so does 0 or less. The bracket below needs just 1
  // or more, so place 250 can still have a reward.
  const bool isOwn = viewed_ == own_, isTold = place_ >= 1 && place_ <= LastPlace;
  currentRankContainer->SetActive(isOwn);
  currentRankText->SetText(TextUtility::GetI2("ui_current_rank") + ": " +
                           (isTold ? Format("{0}", place_) : Format("{0}+", LastPlace)));
  const RankConfig* const rank = ConfigOf(viewed_);
  const ArenaLeaderboardRewardConfig* const bracket =
      isOwn && rank && place_ >= 1 ? rank->GetRewardConfig(place_) : nullptr;
  if (bracket)
    currentRankRewardRow->SetData(*bracket, isSeason, true);
  else
    currentRankRewardRow->Clear();
}

void RankingRewardsLayer::ShowTable(bool isSeason) {
  // The laid-out row is the first one and the pattern for the rest. Rows are kept: after a rank
  // with six brackets, one with four clears rows 4 and 5.
  if (rows_.empty()) rows_.push_back(row);
  const RankConfig* const rank = ConfigOf(viewed_);
  const size_t count = rank ? rank->LeaderboardRewards.size() : 0;
  while (rows_.size() < count) rows_.push_back(Instantiate(row, row->Owner().Parent()));
  for (size_t i = 0; i < rows_.size(); ++i) {
    if (i >= count) {
      rows_[i]->Clear();
      continue;
    }
    const ArenaLeaderboardRewardConfig& bracket = rank->LeaderboardRewards[i];
    rows_[i]->SetData(bracket, isSeason, viewed_ == own_ && place_ > 0 && bracket.IsInRange(place_));
  }
}

void LayerManager::ShowRankingRewardsLayer(RankType rankType, int currentRank) {
  Open<RankingRewardsLayer>(LayerType::RankingRewards, rankType, currentRank);
}

}  // namespace game
