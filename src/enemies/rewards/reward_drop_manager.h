// Pays the player for a fallen enemy: each reward becomes a thing that flies to the character.
//
//   if (const auto drops = RewardDropManager::Instance()) drops->DropRewards(rewards, enemy->Position());
//
// No save is made without them: what is still in the air is granted before.
#pragma once
#include <string>

#include "config/records/reward_item.h"
#include "core/mono_singleton.h"

namespace game {

class RewardDrop;
class RewardEquipmentDrop;
class RewardGemScrollDrop;
class RewardItemDrop;

class RewardDropManager : public MonoSingleton<RewardDropManager> {
 public:
  void DropRewards(const RewardItems& rewards, Vector3 rootPosition);
  void DropRewardsVisualOnly(const RewardItems& rewards, Vector3 rootPosition);  // they were granted elsewhere

  // For the things that fly.
  static std::string LootReward(const RewardItem& reward);  // a new piece of equipment's instance, else nothing
  static void TellNewEquipment(RewardType type, const std::string& instanceId);

  void OnInstanceCreated() override;
  void OnAppPaused(bool paused) override {
    if (paused) GrantAll();
  }
  void OnAppQuit() override { GrantAll(); }

 private:
  Ref<RewardDrop> DropReward(const RewardItem& reward, Vector3 rootPosition);
  void GrantAll();

  Ref<RewardItemDrop> _rewardItemTemplate;
  Ref<RewardEquipmentDrop> _rewardEquipmentDrop;
  Ref<RewardGemScrollDrop> _rewardGemScrollDrop;
  DESCRIBE(RewardDropManager, _rewardItemTemplate, _rewardEquipmentDrop, _rewardGemScrollDrop)
};

}  // namespace game
