// A boss on the minimap: its picture, what it carries, and while it is away how long that takes.
#pragma once
#include "config/records/reward_item.h"
#include "core/prelude.h"
#include "engine/base/component.h"

namespace engine {
class Image;
class Sprite;
class Text;
}  // namespace engine

namespace game {

class UI_MinimapItemDisplay : public Component {
 public:
  void SetBossSprite(Ref<Sprite> picture);
  void SetRewardItem(const RewardItem& reward);  // only equipment is shown
  void SetActiveItem(bool alive);
  void UpdateCountdownText(int64_t seconds);  // below 1: none

 private:
  Ref<Image> _mainImage, _rarityImage, _typeImage;  // the boss; the frame of what it carries, and that itself
  Ref<SceneObject> _rewardContainer, _cooldownContainer;
  Ref<Text> _respawnCountdownText;
  DESCRIBE(UI_MinimapItemDisplay, _mainImage, _rarityImage, _typeImage, _rewardContainer, _cooldownContainer,
           _respawnCountdownText)

  int64_t lastShownSeconds_ = -1;
};

}  // namespace game
