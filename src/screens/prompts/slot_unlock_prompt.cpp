/*
 * Shows the sign of a newly opened equipment slot and finishes once the prompt is hidden, be it by
 * the deadline in OnUpdate, by a caller or by disabling.
 */
#include "screens/prompts/slot_unlock_prompt.h"

#include "engine/base/register.h"
#include "engine/base/time.h"
#include "ui/items/slot_signs.h"

COMPONENT(game::InventorySlotUnlockPromptView)

namespace game {

Ref<Sprite> InventorySlotUnlockPromptView::TryResolveIcon(int slotId) const {
  return SlotSigns{weaponIcon, helmetIcon, chestplateIcon}.Of(slotId);
}

// Also while the game stands still.
void InventorySlotUnlockPromptView::OnUpdate() {
  if (IsPromptVisible() && Time::UnscaledNow() >= hideAt_) HidePrompt();
}

Task<> InventorySlotUnlockPromptView::ShowAndAnimateAsync(int slotId, CancelToken cancellation) {
  const Ref<Sprite> icon = TryResolveIcon(slotId);
  if (!icon) co_return;
  iconImage->SetSprite(icon);
  // Set before the root becomes active, since OnUpdate would otherwise measure a visible prompt
  // against an old deadline and hide it.
  hideAt_ = Time::UnscaledNow() + autoHideDelaySeconds;
  rootObject->SetActive(true);
  co_await itemRewardAnimator->PlayRewardAnimationAsync(cancellation);
  co_await Until([this] { return !IsPromptVisible(); }, cancellation);
}

}  // namespace game
