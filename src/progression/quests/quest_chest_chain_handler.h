// Opens the chests among rewards, one kind after the other. The player owns them before (ClaimRewards), so that those
// which are still shut when the game ends wait in the shop.
//
//   DataManager::ClaimRewards(quest.NormalRewards, "quest");
//   QuestChestChainHandler::ShowRewards(quest.NormalRewards, "quest");
#pragma once
#include <deque>
#include <functional>
#include <string>
#include <vector>

#include "config/records/reward_item.h"
#include "core/prelude.h"
#include "core/subscriptions.h"

namespace game {

enum class LayerType;

class QuestChestChainHandler {
 public:
  // Lists what the player got, and opens the chests in it afterwards. For whoever needs no more than that.
  static void ShowRewards(const std::vector<RewardItem>& rewards, const std::string& source);

  // `hasNonChestRewards`: the first one waits until the screen that lists the rewards has closed.
  void StartChain(const std::vector<RewardItem>& chestRewards, const std::string& source, bool hasNonChestRewards,
                  std::function<void()> onComplete);
  void Stop() { EndChain(); }
  bool IsActive() const { return state_ != ChainState::Idle; }

 private:
  enum class ChainState { Idle, WaitingForRewardClose, WaitingForChestClose };
  void TryOpenNextChest();
  void OnHideLayer(LayerType layerType);
  void EndChain();

  ChainState state_ = ChainState::Idle;
  std::deque<RewardItem> chests_;
  std::string source_;
  std::function<void()> onComplete_;
  Subscriptions heard_;
};

}  // namespace game
