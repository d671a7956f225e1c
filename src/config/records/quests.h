// Quests and the chests on the way: the main chain, and those of a day and a week.
#pragma once
#include <string>
#include <vector>

#include "config/records/reward_item.h"

namespace game {

enum class QuestType {
  None = 0,
  KillEnemy = 1,  // in one of the target regions
  KillAnyEnemy = 2,
  KillAnyBoss = 3,
  UpgradeSlot = 4,
  Merge = 5,
  FarmStat = 6,  // the target is the stat; its value counts
  Login = 7,
  BuyFreeShopStat = 8,
  OpenChestShop = 9,
  PlayTower = 10,
  OpenPetEgg = 11,
  UpgradePet = 12,
  PlayTimeMinutes = 13,
  PlayPetEvent = 14,
  DigTreasure = 15,
  UpgradeRelic = 16,
};
DESCRIBE_ENUM(QuestType, None, KillEnemy, KillAnyEnemy, KillAnyBoss, UpgradeSlot, Merge, FarmStat, Login,
              BuyFreeShopStat, OpenChestShop, PlayTower, OpenPetEgg, UpgradePet, PlayTimeMinutes, PlayPetEvent,
              DigTreasure, UpgradeRelic)

enum class MilestoneChestType { Iron = 0, Gold = 1, Diamond = 2 };
DESCRIBE_ENUM(MilestoneChestType, Iron, Gold, Diamond)

struct QuestData {
  int ID = 0;
  std::string Des;
  std::vector<int> TargetIDs;  // none, or with -1: any
  int MapID = -1;              // -1: any
  int TargetCount = 0;
  RewardItems NormalRewards;
  RewardItems VipRewards;
  game::QuestType QuestType{};
  int ActivityPointReward = 0;
  DESCRIBE(QuestData, ID, Des, TargetIDs, MapID, TargetCount, NormalRewards, VipRewards, QuestType, ActivityPointReward)
};

struct MilestoneRewardData {
  int RequiredPoints = 0;
  RewardItems Rewards;
  MilestoneChestType ChestType{};
  DESCRIBE(MilestoneRewardData, RequiredPoints, Rewards, ChestType)
};

struct QuestGroupData {
  int GroupID = 0;
  std::string GroupName;
  std::vector<QuestData> Quests;
  RewardItems CompletionBonusRewards;
  DESCRIBE(QuestGroupData, GroupID, GroupName, Quests, CompletionBonusRewards)
};

}  // namespace game
