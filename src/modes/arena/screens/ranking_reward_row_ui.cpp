/*
 * Fills one row of the reward list and slides it in. SetData shows a medal for a single place that
 * has one and the places as text otherwise. Enter and Stay share motion_, so a row never has two
 * slides at once.
 */
#include "modes/arena/screens/ranking_reward_row_ui.h"

#include "config/records/arena.h"
#include "engine/base/format.h"
#include "engine/base/register.h"

COMPONENT(game::RankingRewardRowUI)

namespace game {

std::string RankingRewardRowUI::PlacesOf(const ArenaLeaderboardRewardConfig& bracket) {
  // A MaxRank below 1 means no upper end: 101 and 0 give "101+", 4 and 10 give "4-10", 3 and 3
  // give "3".
  if (bracket.MaxRank < 1) return Format("{0}+", bracket.MinRank);
  return Format(bracket.MinRank == bracket.MaxRank ? "{0}" : "{0}-{1}", bracket.MinRank, bracket.MaxRank);
}

void RankingRewardRowUI::SetData(const ArenaLeaderboardRewardConfig& bracket, bool isSeasonReward, bool isCurrentRank) {
  const bool isOnePlace = bracket.MinRank == bracket.MaxRank && bracket.MinRank > 0;
  // Place 1 takes medal 0. For MinRank 0 the cast wraps to a huge index, which isOnePlace keeps
  // from use.
  const auto medal = static_cast<size_t>(bracket.MinRank - 1);
  const bool hasMedal = isOnePlace && medal < medals.size();
  Owner().SetActive(true);
  rankText->Owner().SetActive(!hasMedal);
  rankText->SetText(PlacesOf(bracket));
  rankIconImage->Owner().SetActive(hasMedal);
  if (hasMedal) rankIconImage->SetSprite(medals[medal]);
  currentRankHighlight->SetActive(isCurrentRank);
  rewardGroup->SetRewards(isSeasonReward ? bracket.SeasonRewards : bracket.DailyRewards);
}

void RankingRewardRowUI::Clear() { Owner().SetActive(false); }

void RankingRewardRowUI::Enter(float delay) {
  Stay();
  const auto place = [this](float x) { body->SetAnchoredPosition({x, 0}); };
  // Set at once, as the tween first waits for the delay and the row would be seen at rest until
  // then.
  place(enterOffset);
  motion_ =
      Tween(enterOffset, 0.0f, enterDuration).With(Ease::OutCubic).After(delay).Unscaled().EndsWith(this).Run(place);
}

void RankingRewardRowUI::Stay() {
  motion_.Cancel();
  if (body) body->SetAnchoredPosition({});
}

}  // namespace game
