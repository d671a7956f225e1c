// Tells the player what is new, one thing after the other: better equipment first, then new places for it. What comes
// within two frames is put in that order; what comes later waits its turn. When many items wait, as after a while of auto
// play, the best of them stands for all.
#pragma once
#include <string>
#include <vector>

#include "core/prelude.h"
#include "screens/hud/slot_unlock_prompts.h"
#include "screens/prompts/new_equipment_prompt.h"
#include "screens/prompts/slot_unlock_prompt.h"

namespace game {

class UIPromptCoordinator : public Component, public ISlotUnlockPrompts {
 public:
  void QueueInventorySlotUnlockPrompt(int slotId) override;
  void HideInventorySlotUnlockPrompt() override;

  void OnEnabled() override;
  void OnDisabled() override;

 private:
  enum class Priority { Slot = 50, Armor = 90, Weapon = 100 };
  struct Prompt {
    game::UIPromptCoordinator::Priority Priority{};
    std::string InstanceId;  // of an item,
    int SlotId = -1;         // or a slot
    int Others = 0;          // items that it stands for
  };
  void OnWeaponReceived(const std::string& instanceId);
  void OnArmorReceived(const std::string& instanceId);
  void Enqueue(Prompt prompt);
  Prompt TakeNext();
  Task<> ShowAll(CancelToken cancellation);

  Ref<NewWeaponUpgradePromptView> weaponUpgradePromptView;
  Ref<InventorySlotUnlockPromptView> inventorySlotUnlockPromptView;
  DESCRIBE(UIPromptCoordinator, weaponUpgradePromptView, inventorySlotUnlockPromptView)
  std::vector<Prompt> prompts_;
  bool isShowing_ = false;
  CancelSource enabled_;
};

}  // namespace game
