// Pets: what they give, how they grow, and what an egg can hold.
#pragma once
#include <optional>
#include <string>
#include <vector>

#include "config/records/equipment_kinds.h"
#include "config/records/stat_bonus.h"

namespace game {

struct PetConfig {
  std::string Name;
  int Id = 0;  // above 0
  game::Rarity Rarity{};
  std::vector<EquipmentStatBonus> StatBonuses;  // grow with the pet's level
  std::vector<LevelStatBonus> LevelStatBonuses;
  DESCRIBE(PetConfig, Name, Id, Rarity, StatBonuses, LevelStatBonuses)
};

struct PetGachaConfig {
  int Level = 0;
  int GachaCount = 0;                   // summons at the level below that lead here
  std::vector<RarityRate> RarityRates;  // fractions of 1
  DESCRIBE(PetGachaConfig, Level, GachaCount, RarityRates)
};

struct PetStoneUpgradeConfig {
  int BaseCostLevel2 = 10;
  float R_Parameter = 1.087f;
  DESCRIBE(PetStoneUpgradeConfig, BaseCostLevel2, R_Parameter)
};

struct PetStatScaleConfig {
  float LevelBonusRatio = 0;
  float BalanceParamA = 0;
  DESCRIBE(PetStatScaleConfig, LevelBonusRatio, BalanceParamA)
};

struct PetUnlockCondition {  // carried; pets open with the boss below
  int DayPlay = 2;
  int BiomeId = 4;
  DESCRIBE(PetUnlockCondition, DayPlay, BiomeId)
};

struct PetSystemConfig {
  std::vector<PetConfig> PetConfigs;
  std::vector<PetGachaConfig> GachaConfigs;
  std::vector<LevelUpgrade> LevelUpgrades;  // the last row's LevelMax is the highest level
  std::optional<PetStoneUpgradeConfig> StoneUpgradeConfig;
  std::optional<PetStatScaleConfig> StatScaleConfig;
  std::optional<PetUnlockCondition> UnlockCondition;
  int MaxAdsRewardPerDay = 0;
  int GachaCostPerOne = 0;
  int DuplicatePetFragmentReward = 0;
  int BossIdUnlock = 0;
  DESCRIBE(PetSystemConfig, PetConfigs, GachaConfigs, LevelUpgrades, StoneUpgradeConfig, StatScaleConfig,
           UnlockCondition, MaxAdsRewardPerDay, GachaCostPerOne, DuplicatePetFragmentReward, BossIdUnlock)
};

}  // namespace game
