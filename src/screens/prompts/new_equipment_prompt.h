// An enemy dropped a weapon or an armour: it is shown on its way into the bag. When it beats what the character wears,
// a touch puts it on.
#pragma once
#include <optional>

#include "core/subscriptions.h"
#include "engine/screen/button.h"
#include "engine/screen/text.h"
#include "playerdata/equipment/data_manager_equipment.h"
#include "screens/prompts/item_reward_animator.h"
#include "ui/items/equipment_picture.h"

namespace game {

// Where a new item would be worth wearing.
struct UpgradePlace {
  int SlotId = 0;
  OwnedItem Replaced;  // absent for an empty slot

  // The first empty slot, else the one that holds the lowest of all lower rarities. None for what is worn already.
  static std::optional<UpgradePlace> Find(const OwnedEquipmentData& item);
};

class NewWeaponUpgradePromptView : public Component {
 public:
  // Until both cards are gone. `others`: so many more items came with it.
  Task<> ShowAndAnimateAsync(std::string instanceId, int others, CancelToken cancellation);
  // Which of many items to show: one that is worth wearing before all others, then the rarest.
  static int WorthOf(const std::string& instanceId);
  void HidePrompt();
  bool IsPromptVisible() const { return rootObject->IsActive(); }
  bool IsReceivedWeaponPromptVisible() const { return receivedWeaponRootObject->IsActive(); }
  bool IsAnyPromptVisible() const { return IsPromptVisible() || IsReceivedWeaponPromptVisible(); }
  void OnEquipButtonClick();

  void OnCreated() override;
  void OnDisabled() override { HidePrompt(); }

 private:
  Task<> ShowReceived(OwnedItem item, CancelToken cancellation);
  void ShowUpgrade(const OwnedEquipmentData& item);
  void WithdrawOffer();

  float AutoHideDelaySeconds = 5;
  Ref<SceneObject> rootObject;
  Ref<EquipmentPicture> picture, oldPicture;
  Ref<SceneObject> emptySlotObject;  // instead of the old item
  Ref<Text> targetSlotLabelText;
  Ref<SceneObject> changeButtonObject, equipButtonObject;
  Ref<Button> clickAnywhereButton;
  Ref<SceneObject> receivedWeaponRootObject;
  Ref<EquipmentPicture> receivedPicture;
  Ref<Text> othersText;
  Ref<ItemRewardAnimator> itemRewardAnimator;
  DESCRIBE(NewWeaponUpgradePromptView, AutoHideDelaySeconds, rootObject, picture, oldPicture, emptySlotObject,
           targetSlotLabelText, changeButtonObject, equipButtonObject, clickAnywhereButton, receivedWeaponRootObject,
           receivedPicture, othersText, itemRewardAnimator)

  std::string offered_;  // the item that a touch puts on
  int slotId_ = -1;
  Routine received_;
  Subscriptions heard_;
};

}  // namespace game
