/*
 * Turns rewards into drops that fly and books them into the player's data. DropReward picks one of
 * three pooled templates by type, takes the drop under this object and starts it with
 * SetRewardData. The booking comes later, when the drop's Grant calls back into LootReward.
 * GrantAll brings that forward for the drops it finds, before a save, on a pause and on quitting.
 */
#include "enemies/rewards/reward_drop_manager.h"

#include <algorithm>
#include <array>

#include "config/game_constant.h"
#include "core/game_events.h"
#include "core/pool_extensions.h"
#include "enemies/rewards/reward_drop.h"
#include "engine/base/register.h"
#include "playerdata/data_manager.h"
#include "playerdata/wallet/data_manager_rewards.h"
#include "save/records/player_data.h"

COMPONENT(game::RewardDropManager)

namespace game {
namespace {

// Rewards that fly as their picture, and how large; weapons fly as they are, and all others as a light.
struct PictureSize {
  RewardType type;
  float scale;
};
constexpr std::array PictureSizes{PictureSize{RewardType::Gem, 0.5f}, PictureSize{RewardType::Armor, 0.7f},
                                  PictureSize{RewardType::UpgradeStone, 0.5f}, PictureSize{RewardType::Chest, 0.7f},
                                  PictureSize{RewardType::TeleportTicket, 0.5f}};

// The instance that a list has gained since it had `before` entries.
template <class Items>
std::string NewestOf(const Items& items, size_t before) {
  // This relies on the claim adding at the end of the list. If the list hasn't grown the answer is
  // empty, and the drop then announces nothing.
  return items.size() > before ? std::string(items.back()->InstanceID) : std::string();
}

}  // namespace

void RewardDropManager::OnInstanceCreated() { DataManager::OnBeforeSave.Add(this, &RewardDropManager::GrantAll); }

void RewardDropManager::DropRewards(const RewardItems& rewards, Vector3 rootPosition) {
  for (const RewardItem& reward : rewards) DropReward(reward, rootPosition);
}

void RewardDropManager::DropRewardsVisualOnly(const RewardItems& rewards, Vector3 rootPosition) {
  // The mark must follow DropReward, because SetRewardData in there declares the reward owed.
  for (const RewardItem& reward : rewards) DropReward(reward, rootPosition)->MarkAsVisualOnly();
}

Ref<RewardDrop> RewardDropManager::DropReward(const RewardItem& reward, Vector3 rootPosition) {
  // A type that is not in the table gives the end, and unless it is a weapon it then flies as a
  // light.
  const auto picture = std::ranges::find(PictureSizes, reward.RewardType, &PictureSize::type);
  Ref<RewardDrop> drop;
  if (reward.RewardType == RewardType::Weapon) {
    drop = PoolExtensions::GetFromPool(_rewardEquipmentDrop, true);
  } else if (picture != PictureSizes.end()) {
    drop = PoolExtensions::GetFromPool(_rewardGemScrollDrop, true);
    // Set at every drop, since one template serves types of different sizes: a Gem at 0.5, a Chest
    // at 0.7.
    drop->Owner().SetLocalScale(Vector3::One() * picture->scale);
  } else {
    drop = PoolExtensions::GetFromPool(_rewardItemTemplate, true);
  }
  drop->Owner().SetParent(Owner());  // it ends with the world, and is granted then
  drop->SetRewardData(reward, rootPosition);
  return drop;
}

void RewardDropManager::GrantAll() {
  // The drops fly on afterwards. One that has been granted owes nothing more, so a pause followed
  // by a save doesn't pay twice.
  for (const Ref<RewardDrop>& drop : FindAll<RewardDrop>()) drop->Grant();
}

std::string RewardDropManager::LootReward(const RewardItem& reward) {
  if (!DataManager::PlayerData) return {};
  const auto& weapons = DataManager::PlayerData->OwnedWeapons;
  const auto& armors = DataManager::PlayerData->OwnedArmors;
  // Both lists are references and grow with the claim, so their sizes must be read before it: with
  // 4 weapons before and 5 after, the last one is new.
  const size_t weaponCount = weapons.size(), armorCount = armors.size();
  DataManager::ClaimReward(reward, GameConstant::enemy, true);
  if (reward.RewardType == RewardType::Weapon) return NewestOf(weapons, weaponCount);
  return reward.RewardType == RewardType::Armor ? NewestOf(armors, armorCount) : std::string();
}

void RewardDropManager::TellNewEquipment(RewardType type, const std::string& instanceId) {
  // Whatever is not a weapon is told as armour. That holds because LootReward names an instance
  // for these two types only.
  if (type == RewardType::Weapon)
    GameEvents::OnEnemyWeaponRewardReceived(instanceId);
  else
    GameEvents::OnEnemyArmorRewardReceived(instanceId);
}

}  // namespace game
