// Over an enemy's head: what it leaves when it falls.
#pragma once
#include <vector>

#include "config/records/reward_item.h"
#include "core/prelude.h"
#include "engine/base/component.h"

namespace engine {
class Image;
class Text;
}  // namespace engine

namespace game {

struct RewardDisplay {
  Ref<SceneObject> Root;
  Ref<Text> RewardText;
  Ref<Image> RewardSprite;
  DESCRIBE(RewardDisplay, Root, RewardText, RewardSprite)
};

class EnemyReward : public Component {
 public:
  void SetReward(const RewardItems& rewardItems);  // the first of them; it hides when there are none

 private:
  void Fill(const RewardDisplay& row, const RewardItem& reward) const;

  std::vector<RewardDisplay> _rewardDisplays;  // rows
  int _maxRewardDisplay = 3;
  DESCRIBE(EnemyReward, _rewardDisplays, _maxRewardDisplay)
};

}  // namespace game
