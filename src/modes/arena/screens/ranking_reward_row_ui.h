// What some places of a board pay.
#pragma once
#include "engine/base/tween.h"
#include "engine/screen/image.h"
#include "engine/screen/scroll_view.h"
#include "engine/screen/text.h"
#include "ui/items/reward_group_ui.h"

namespace game {

struct ArenaLeaderboardRewardConfig;

class RankingRewardRowUI : public Component {
 public:
  void SetData(const ArenaLeaderboardRewardConfig& bracket, bool isSeasonReward, bool isCurrentRank);
  void Clear();             // it is gone
  void Enter(float delay);  // it comes in from the side, also while the game stands still

  static std::string PlacesOf(const ArenaLeaderboardRewardConfig& bracket);  // 1, 4-10, 51+

  void OnDisabled() override { Stay(); }

 private:
  void Stay();

  Ref<Text> rankText;
  Ref<RewardGroupUI> rewardGroup;
  Ref<SceneObject> currentRankHighlight;
  Ref<Image> rankIconImage;
  std::vector<Ref<Sprite>> medals;  // of the first three places
  Ref<RectTransform> body;          // which moves
  float enterOffset = 1000, enterDuration = 0.35f;
  DESCRIBE(RankingRewardRowUI, rankText, rewardGroup, currentRankHighlight, rankIconImage, medals, body, enterOffset,
           enterDuration)
  TweenHandle motion_;
};

}  // namespace game
