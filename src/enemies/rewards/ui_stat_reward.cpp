/*
 * Plays one stat gain: it pops up in size, then rises, and fades towards the end. All of this
 * follows from `age_`, which SetStatReward sets back for each use.
 */
#include "enemies/rewards/ui_stat_reward.h"

#include <algorithm>

#include "config/config_holder.h"
#include "core/number_texts.h"
#include "engine/base/ease.h"
#include "engine/base/register.h"
#include "engine/base/time.h"
#include "engine/screen/canvas.h"
#include "engine/screen/image.h"
#include "engine/screen/text.h"

COMPONENT(game::UIStatReward)

namespace game {

// Read once, before OnUpdate moves it; read at each use, a pooled display would start from where
// its last rise ended.
void UIStatReward::OnCreated() { basePosition_ = RectTransform::Of(Owner())->AnchoredPosition(); }

void UIStatReward::SetStatReward(RewardType rewardType, float statValue, float yOffset) {
  const Color green{0, 1, 0, 1};
  if (_statValueText)
    _statValueText->SetText(InfinityHelper::BuildStringColor("+" + InfinityHelper::FormatValue(statValue), green));
  if (_statIcon) _statIcon->SetSprite(Config().GetStatIcon(rewardType));
  slotOffset_ = yOffset, age_ = 0;
  Owner().MoveToFront();
  // Applies the first frame at once, so that the size, height and alpha of its last use are not
  // seen.
  OnUpdate();
}

void UIStatReward::OnUpdate() {
  const float popped = std::min(age_ / _popDuration, 1.0f);
  const float risen = std::clamp((age_ - _popDuration) / _totalDuration, 0.0f, 1.0f);
  // If the fade starts at 0.6, a rise of 0.8 is half faded. The start must stay below 1, since the
  // rest is divided by.
  const float faded = std::clamp((risen - _fadeStartNormalized) / (1 - _fadeStartNormalized), 0.0f, 1.0f);
  age_ += Time::Delta();
  // The clamp cuts off what OutBack adds beyond 1, so the size stops at full.
  const float size = Lerp(_popScale, 1.0f, std::clamp(Apply(Ease::OutBack, popped), 0.0f, 1.0f));
  Owner().SetLocalScale({size, size, 1});
  const float height = slotOffset_ + Apply(Ease::OutQuad, risen) * _floatDistance;
  RectTransform::Of(Owner())->SetAnchoredPosition(basePosition_ + Vector2{0, height});
  if (_canvasGroup) _canvasGroup->SetAlpha(1 - Apply(Ease::InQuad, faded));
}

}  // namespace game
