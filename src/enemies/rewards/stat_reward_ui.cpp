/*
 * Puts each granted stat into the first free slot and lets it wait when there is none. Grants come
 * in by the event; OnUpdate returns displays that are over to the pool and gives their slots to
 * those that wait, the oldest first.
 */
#include "enemies/rewards/stat_reward_ui.h"

#include <algorithm>

#include "core/game_events.h"
#include "core/pool_extensions.h"
#include "enemies/rewards/ui_stat_reward.h"
#include "engine/base/register.h"
#include "engine/base/time.h"

COMPONENT(game::StatRewardUI)

namespace game {

void StatRewardUI::OnCreated() { GameEvents::OnPlayerRewardStatUI.Add(this, &StatRewardUI::ShowStatReward); }

void StatRewardUI::ShowStatReward(RewardType rewardType, float value) {
  if (Slot* const slot = FindFreeSlot())
    SpawnReward({rewardType, value}, *slot);
  else
    waitingRewards_.push_back({rewardType, value});
}

// The pointer leads into `slots_` and holds only until that grows, so it must be used at once.
// With StackAll a slot is always found.
StatRewardUI::Slot* StatRewardUI::FindFreeSlot() {
  const auto free = std::ranges::find_if(slots_, [](const Slot& slot) { return !slot.shown; });
  if (free != slots_.end()) return &*free;
  const bool isFull = _displayMode == DisplayMode::QueueWithLimit && std::ssize(slots_) >= _maxVisible;
  return isFull ? nullptr : &slots_.emplace_back();
}

void StatRewardUI::SpawnReward(Grant grant, Slot& slot) {
  slot.shown = PoolExtensions::GetFromPool(_uiStatRewardTemplate, true);
  slot.shown->Owner().SetParent(_rewardContainer, Keep::Local);
  // The slot's index comes from its address, so it must be an element of `slots_`. With a spacing
  // of 50, slot 2 sits at -100.
  slot.shown->SetStatReward(grant.type, grant.value, -_spacing * static_cast<float>(&slot - slots_.data()));
}

void StatRewardUI::OnUpdate() {
  for (Slot& slot : slots_) {
    if (slot.shown && slot.shown->IsOver()) {
      PoolExtensions::ReturnToPool(std::exchange(slot.shown, nullptr));
      slot.rest = _slotCooldown;
    } else if (!slot.shown && (slot.rest -= Time::Delta()) <= 0 && !waitingRewards_.empty()) {
      SpawnReward(waitingRewards_.front(), slot);
      waitingRewards_.pop_front();
    }
  }
}

}  // namespace game
