// Whoever tells the player that a place for equipment has opened. It lies somewhere below the HUD.
#pragma once

namespace game {

class ISlotUnlockPrompts {
 public:
  virtual ~ISlotUnlockPrompts() = default;
  virtual void QueueInventorySlotUnlockPrompt(int slotId) = 0;
  virtual void HideInventorySlotUnlockPrompt() = 0;  // the player has seen it elsewhere
};

}  // namespace game
