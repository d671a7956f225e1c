/*
 * Queues prompts for received items and opened slots and plays them one at a time. Events and
 * direct calls end in Enqueue, which starts ShowAll unless it is already running. That loop waits
 * out cutscenes, takes a prompt and awaits its view until it is gone. Disabling stops the
 * listening, drops the queue and cancels the loop.
 */
#include "screens/prompts/ui_prompt_coordinator.h"

#include <algorithm>

#include "core/flag_guard.h"
#include "core/game_events.h"
#include "engine/base/register.h"
#include "world/gates/cutscene_camera_manager.h"

COMPONENT(game::UIPromptCoordinator)

namespace game {

void UIPromptCoordinator::OnEnabled() {
  enabled_.Renew();
  GameEvents::OnEnemyWeaponRewardReceived.Add(this, &UIPromptCoordinator::OnWeaponReceived);
  GameEvents::OnEnemyArmorRewardReceived.Add(this, &UIPromptCoordinator::OnArmorReceived);
}

void UIPromptCoordinator::OnDisabled() {
  GameEvents::OnEnemyWeaponRewardReceived.Remove(this, &UIPromptCoordinator::OnWeaponReceived);
  GameEvents::OnEnemyArmorRewardReceived.Remove(this, &UIPromptCoordinator::OnArmorReceived);
  prompts_.clear();
  enabled_.Cancel();
}

void UIPromptCoordinator::OnWeaponReceived(const std::string& instanceId) {
  if (!instanceId.empty()) Enqueue({.Priority = Priority::Weapon, .InstanceId = instanceId});
}
void UIPromptCoordinator::OnArmorReceived(const std::string& instanceId) {
  if (!instanceId.empty()) Enqueue({.Priority = Priority::Armor, .InstanceId = instanceId});
}
void UIPromptCoordinator::QueueInventorySlotUnlockPrompt(int slotId) {
  Enqueue({.Priority = Priority::Slot, .InstanceId = "", .SlotId = slotId});
}
void UIPromptCoordinator::HideInventorySlotUnlockPrompt() {
  // Waiting slot prompts are dropped first; hiding the one on screen then lets its awaited view
  // finish, so ShowAll goes on with the items.
  std::erase_if(prompts_, [](const Prompt& prompt) { return prompt.Priority == Priority::Slot; });
  inventorySlotUnlockPromptView->HidePrompt();
}

void UIPromptCoordinator::Enqueue(Prompt prompt) {
  prompts_.push_back(std::move(prompt));
  if (!isShowing_) Start(ShowAll(enabled_.Token()));
}

// Needs a queue that is not empty. With 3 items waiting they go one by one; with 4, the worthiest
// is returned with Others = 3 and the other items are erased, while slots stay queued.
UIPromptCoordinator::Prompt UIPromptCoordinator::TakeNext() {
  constexpr int MostOneByOne = 3;
  const auto isItem = [](const Prompt& prompt) { return prompt.Priority != Priority::Slot; };
  const auto items = static_cast<int>(std::ranges::count_if(prompts_, isItem));
  auto next = prompts_.begin();
  const bool isSum = isItem(*next) && items > MostOneByOne;
  if (isSum)
    next = std::ranges::max_element(prompts_, {}, [&](const Prompt& prompt) {
      // A slot counts as -1, so an item worth 0 or more beats it.
      return isItem(prompt) ? NewWeaponUpgradePromptView::WorthOf(prompt.InstanceId) : -1;
    });
  Prompt prompt = *next;
  prompts_.erase(next);
  if (isSum) std::erase_if(prompts_, isItem), prompt.Others = items - 1;
  return prompt;
}

Task<> UIPromptCoordinator::ShowAll(CancelToken cancellation) {
  const FlagGuard showing(isShowing_);
  co_await Frames(2, cancellation);
  // Sorted once per run, and stably, so prompts of equal priority keep their order of arrival.
  std::ranges::stable_sort(prompts_, std::greater(), &Prompt::Priority);
  while (true) {
    co_await Until([] { return !CutsceneCameraManager::IsPlayingCutscene(); }, cancellation);
    // Tested after the wait, because the queue may have been emptied during a cutscene.
    if (prompts_.empty()) break;
    const Prompt prompt = TakeNext();
    if (prompt.Priority == Priority::Slot)
      co_await inventorySlotUnlockPromptView->ShowAndAnimateAsync(prompt.SlotId, cancellation);
    else
      co_await weaponUpgradePromptView->ShowAndAnimateAsync(prompt.InstanceId, prompt.Others, cancellation);
  }
}

}  // namespace game
