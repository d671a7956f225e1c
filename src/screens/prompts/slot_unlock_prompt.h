// A new place for equipment has opened: its sign shines for a moment and jumps into the bag.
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
  void OnDisabled() override { HidePrompt(); }

 private:
  Ref<Sprite> TryResolveIcon(int slotId) const;  // none: nobody is told of that slot
  Ref<SceneObject> rootObject;
  Ref<Image> iconImage;
  Ref<Sprite> weaponIcon, helmetIcon, chestplateIcon;
  Ref<ItemRewardAnimator> itemRewardAnimator;
  DESCRIBE(InventorySlotUnlockPromptView, rootObject, iconImage, weaponIcon, helmetIcon, chestplateIcon,
           itemRewardAnimator)
};

}  // namespace game
