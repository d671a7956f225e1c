// A new place for equipment has opened: its sign shines for a moment and jumps into the bag. The word for it stays longer.
#pragma once
#include "engine/screen/image.h"
#include "screens/prompts/item_reward_animator.h"

namespace game {

class InventorySlotUnlockPromptView : public Component {
 public:
  Task<> ShowAndAnimateAsync(int slotId, CancelToken cancellation);  // until it is gone
  void HidePrompt() { rootObject->SetActive(false); }
  bool IsPromptVisible() const { return rootObject->IsActive(); }

  void OnCreated() override { HidePrompt(); }
  void OnUpdate() override;
  void OnDisabled() override { HidePrompt(); }

 private:
  Ref<Sprite> TryResolveIcon(int slotId) const;  // none: nobody is told of that slot
  float autoHideDelaySeconds = 5;
  Ref<SceneObject> rootObject;
  Ref<Image> iconImage;
  Ref<Sprite> weaponIcon, helmetIcon, chestplateIcon;
  Ref<ItemRewardAnimator> itemRewardAnimator;
  DESCRIBE(InventorySlotUnlockPromptView, autoHideDelaySeconds, rootObject, iconImage, weaponIcon, helmetIcon,
           chestplateIcon, itemRewardAnimator)
  double hideAt_ = 0;
};

}  // namespace game
