// Presents something new over the world: it pops up, shines, and jumps into the bag, which gives a start.
#pragma once
#include "core/prelude.h"
#include "engine/base/task.h"
#include "engine/screen/rect_transform.h"

namespace game {

class ItemRewardAnimator : public Component {
 public:
  Task<> PlayRewardAnimationAsync(CancelToken cancellation);

 private:
  Task<> JumpIntoBag(CancelToken cancellation) const;
  Ref<SceneObject> item, fxGlow;
  Ref<RectTransform> pos1, pos2;     // where it comes from, and where it shines
  Ref<RectTransform> inventoryIcon;  // without it the item is gone after it shone
  float arcHeight = 100;
  DESCRIBE(ItemRewardAnimator, item, fxGlow, pos1, pos2, inventoryIcon, arcHeight)
};

}  // namespace game
