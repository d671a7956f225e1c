// One thing that the player has just got, on its way to where it is kept: it grows before his eyes, glides there and
// vanishes into it. For what was bought or won alone; whole lists leave by the RewardFlyManager.
//
//   const auto flights = RewardItemFlyEffectController::Instance();
//   Start(flights->PlayAddItemToDesiredPositionAnimation(boost, popup->Place()));
#pragma once
#include <functional>

#include "core/mono_singleton.h"
#include "engine/base/event.h"
#include "engine/screen/canvas.h"
#include "ui/items/reward_item_ui.h"

namespace game {

class RewardItemFlyEffectController : public MonoSingleton<RewardItemFlyEffectController> {
 public:
  // Where a kind flies, until the controller is gone; once for each. The others go where the RewardFlyManager has them.
  static void SetTargetPosition(RewardType rewardType, Ref<RectTransform> position);
  // Called whenever one of the kind leaves, or has arrived.
  static void RegisterStartTask(RewardType rewardType, const Handler<>& task);
  static void RegisterEndTask(RewardType rewardType, const Handler<>& task);

  Task<> PlayAddItemToInventoryAnimation(RewardItem item, Vector3 startPosition);  // into the bag, whatever it is
  Task<> PlayAddItemToDesiredPositionAnimation(RewardItem item, Vector3 startPosition,
                                               std::function<void()> onSuccess = {});

  void OnDestroyed() override;

 private:
  Task<> Fly(RewardItem item, Vector3 start, Ref<RectTransform> target) const;

  Ref<Canvas> ParrentCanvas;  // lies above all screens meanwhile
  Ref<CanvasGroup> ParrentCanvasGroup;
  Ref<RewardItemUI> _iconTemplate;
  float scaleUpFactor = 1.2f;
  float scaleDuration = 0.15f, moveDuration = 0.5f, scaleDownDuration = 0.2f;
  DESCRIBE(RewardItemFlyEffectController, ParrentCanvas, ParrentCanvasGroup, _iconTemplate, scaleUpFactor,
           scaleDuration, moveDuration, scaleDownDuration)
};

}  // namespace game
