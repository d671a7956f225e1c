// What a place on the arena's boards pays, a day and at the season's end, in each of the ranks.
#pragma once
#include <vector>

#include "engine/screen/slider.h"
#include "kinds/rank_type.h"
#include "modes/arena/screens/ranking_reward_row_ui.h"
#include "ui/layer_base.h"
#include "ui/widgets/tab_bar.h"

namespace game {

class RankingRewardsLayer : public LayerBase {
 public:
  void InitLayer(RankType rankType, int playerRank);  // the player's, and his place on its board

  void OnCreated() override;
  void OnDisabled() override { trackMotion_.Cancel(); }

 private:
  // On the track of all ranks.
  struct RankMark {
    Ref<Button> Choose;
    Ref<Image> Sign;
    Ref<SceneObject> Selected;
    DESCRIBE(RankMark, Choose, Sign, Selected)
  };
  void ChooseRank(RankType rank);
  void OnTabChosen(int) { Refresh(); }
  void Refresh();
  void ShowOwnPlace(bool isSeason);
  void ShowTable(bool isSeason);
  void MoveTrack();

  Ref<SceneObject> currentRankContainer;
  Ref<Text> currentRankText, viewedRankText;
  Ref<RankingRewardRowUI> currentRankRewardRow;
  Ref<Slider> rankSlider;
  std::vector<RankMark> rankMarks;  // from the lowest rank up
  Ref<ScrollView> rankingScrollRect;
  Ref<RankingRewardRowUI> row;  // the first; the others are its copies
  Ref<TabBar> tabs;             // of a day, of the season
  float rowEnterStaggerDelay = 0.06f;
  DESCRIBE_MORE(RankingRewardsLayer, LayerBase, currentRankContainer, currentRankText, viewedRankText,
                currentRankRewardRow, rankSlider, rankMarks, rankingScrollRect, row, tabs, rowEnterStaggerDelay)
  std::vector<Ref<RankingRewardRowUI>> rows_;
  RankType own_{}, viewed_{};
  int place_ = 0;
  TweenHandle trackMotion_;
};

}  // namespace game
