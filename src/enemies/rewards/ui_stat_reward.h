// "+12" with a picture: rises over the game when the player has got something, and fades.
#pragma once
#include "core/prelude.h"
#include "engine/base/component.h"

namespace engine {
class CanvasGroup;
class Image;
class Text;
}  // namespace engine

namespace game {

enum class RewardType;

class UIStatReward : public Component {
 public:
  void SetStatReward(RewardType rewardType, float statValue, float yOffset);
  bool IsOver() const { return age_ >= _popDuration + _totalDuration; }

  void OnCreated() override;
  void OnUpdate() override;

 private:
  Ref<Text> _statValueText;
  Ref<Image> _statIcon;
  Ref<CanvasGroup> _canvasGroup;
  float _totalDuration = 2;  // seconds, after it popped up
  float _floatDistance = 80;
  float _fadeStartNormalized = 0.5f;  // of its duration
  float _popScale = 1.2f, _popDuration = 0.15f;
  DESCRIBE(UIStatReward, _statValueText, _statIcon, _canvasGroup, _totalDuration, _floatDistance, _fadeStartNormalized,
           _popScale, _popDuration)

  Vector2 basePosition_;
  float slotOffset_ = 0, age_ = 0;
};

}  // namespace game
