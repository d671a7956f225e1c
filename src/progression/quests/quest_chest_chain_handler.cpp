/*
 * Lists rewards and opens the chests among them one entry at a time. StartChain queues the chests
 * and listens for closing layers, and TryOpenNextChest takes the front one. After that,
 * OnHideLayer drives the chain: the chest layer has to close, then a reward layer, before the next
 * chest opens. Each way out leads through EndChain, which empties the queue, stops listening and
 * calls the callback.
 */
#include "progression/quests/quest_chest_chain_handler.h"

#include <algorithm>

#include "config/assets/economy_assets.h"
#include "config/config_holder.h"
#include "core/game_events.h"
#include "core/game_mode.h"
#include "economy/chests/chest_opening.h"
#include "engine/base/numbers.h"
#include "engine/base/per_run.h"
#include "ui/layer_manager.h"

namespace game {

static PerRun<QuestChestChainHandler> chain;

static bool IsChest(const RewardItem& reward) { return reward.RewardType == RewardType::Chest; }

void QuestChestChainHandler::ShowRewards(const std::vector<RewardItem>& rewards, const std::string& source) {
  const auto layers = LayerManager::Instance();
  if (!layers || rewards.empty()) return;
  const bool areAllChests = std::ranges::all_of(rewards, IsChest);
  // Chests alone get no list first; the chain then opens the first one without waiting for a layer
  // to close.
  if (!areAllChests) layers->ShowRewardLayer(rewards);
  chain->StartChain(rewards, source, !areAllChests, {});
}

void QuestChestChainHandler::StartChain(const std::vector<RewardItem>& chestRewards, const std::string& source,
                                        bool hasNonChestRewards, std::function<void()> onComplete) {
  // Comes before the new callback is stored: it finishes a chain still running and calls that
  // chain's own callback, not the new one.
  EndChain();
  source_ = source;
  onComplete_ = std::move(onComplete);
  for (const RewardItem& reward : CombineRewards(chestRewards))
    if (IsChest(reward)) chests_.push_back(reward);
  // Without chests the new callback runs at once.
  if (chests_.empty()) return EndChain();
  heard_.Add(GameEvents::OnHideLayer, this, &QuestChestChainHandler::OnHideLayer);
  state_ = ChainState::WaitingForRewardClose;
  if (!hasNonChestRewards) TryOpenNextChest();
}

void QuestChestChainHandler::TryOpenNextChest() {
  const auto layers = LayerManager::Instance();
  const auto& configured = Config().ChestDataSO;
  while (!chests_.empty() && layers && configured) {
    const RewardItem next = chests_.front();
    // Removed before it is opened, so a chest without data or content is skipped once and not
    // tried again.
    chests_.pop_front();
    const ChestData* const chest = configured->GetChestDataByID(next.ItemId);
    if (!chest) continue;
    // The whole quantity of an entry is opened in one go, without its fraction: 2.7 counts as 2.
    const std::vector<RewardItem> found = OpenOwnedChests(*chest, Truncate(next.Quantity), source_);
    if (found.empty()) continue;
    state_ = ChainState::WaitingForChestClose;
    return layers->ShowOpenChestLayer(found, IsGolden(*chest));
  }
  // Reached when nothing is left to open, or when the layers or the chest data aren't there.
  EndChain();
}

// The way into a game mode closes all pages: then the next chest waits for the next rewards.
void QuestChestChainHandler::OnHideLayer(LayerType layerType) {
  if (state_ == ChainState::WaitingForChestClose && layerType == LayerType::OpenChest)
    state_ = ChainState::WaitingForRewardClose;
  else if (state_ == ChainState::WaitingForRewardClose && layerType == LayerType::Reward && !GameMode::IsAway())
    TryOpenNextChest();
}

void QuestChestChainHandler::EndChain() {
  state_ = ChainState::Idle;
  chests_.clear();
  heard_.Clear();
  // The member is emptied and the state reset before the call, so the callback may start a new
  // chain without being run twice.
  if (const auto onComplete = std::exchange(onComplete_, {})) onComplete();
}

}  // namespace game
