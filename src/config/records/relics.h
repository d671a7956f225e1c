// Relics: what they give, their sets, and the board from which they are dug.
// Nothing in the game calls ContainsOffset, ToggleOffset and GetDefaultShapes yet.
#pragma once
#include <optional>
#include <string>
#include <vector>

#include "config/records/equipment_kinds.h"
#include "config/records/reward_item.h"
#include "config/records/stat_bonus.h"
#include "core/prelude.h"
#include "engine/base/math.h"

namespace game {

struct RelicConfig {
  std::string Name;
  int Id = 0;
  game::Rarity Rarity{};
  int RelicSetId = 0;                           // 0 or less: none
  std::vector<EquipmentStatBonus> StatBonuses;  // grow with the relic's level
  std::vector<LevelStatBonus> LevelStatBonuses;
  DESCRIBE(RelicConfig, Name, Id, Rarity, RelicSetId, StatBonuses, LevelStatBonuses)
};

// Active while `Count` relics of the set have reached `Level`. Lower tiers stay active.
struct RelicSetBonusConfig {
  int Count = 0;
  int Level = 0;
  std::vector<EquipmentStatBonus> StatsBonus;
  DESCRIBE(RelicSetBonusConfig, Count, Level, StatsBonus)
};

struct RelicSetConfig {
  std::string Name;
  int Id = 0;
  std::vector<RelicSetBonusConfig> RelicSetBonusConfigs;
  DESCRIBE(RelicSetConfig, Name, Id, RelicSetBonusConfigs)
};

struct RelicHuntingConfig {
  int Count = 0;
  int Level = 0;
  std::vector<EquipmentStatBonus> StatsBonus;
  DESCRIBE(RelicHuntingConfig, Count, Level, StatsBonus)
};

struct RelicGachaConfig {
  int Level = 0;
  int DigCount = 0;  // digs at the level below that lead here
  std::vector<RarityRate> RarityRates;
  DESCRIBE(RelicGachaConfig, Level, DigCount, RarityRates)
};

struct RelicDustUpgradeConfig {
  int BaseCostLevel2 = 10;
  float R_Parameter = 1.087f;
  DESCRIBE(RelicDustUpgradeConfig, BaseCostLevel2, R_Parameter)
};

struct RelicStatScaleConfig {
  float LevelBonusRatio = 0;
  float BalanceParamA = 0;
  int DuplicateRelicFragmentReward = 0;
  DESCRIBE(RelicStatScaleConfig, LevelBonusRatio, BalanceParamA, DuplicateRelicFragmentReward)
};

// The cells that a hidden relic covers: columns from the left, then rows.
struct RelicShapeConfig {
  std::vector<Vector2Int> Offsets;
  DESCRIBE(RelicShapeConfig, Offsets)

  int CellCount() const { return static_cast<int>(Offsets.size()); }
  Vector2Int GetSize() const;
  bool ContainsOffset(int x, int y) const;
  void ToggleOffset(int x, int y);
  void Normalize();  // moves it to the corner (0, 0)
  void RotateClockwise();
  static std::vector<RelicShapeConfig> GetDefaultShapes();
};

struct RelicMinigameConfig {
  // Boards that players have begun count their cells by it, so a document from outside never changes it.
  struct BoardSize : Vector2Int {
    static constexpr bool OutsideJson = true;
  };
  BoardSize TableSize{{7, 7}};
  int RelicCount = 0;
  std::vector<RelicShapeConfig> Shapes;
  int ResetCost = 50;  // gems
  RewardItems RewardsDigging;
  int RewardCountMax = 5;
  DESCRIBE(RelicMinigameConfig, TableSize, RelicCount, Shapes, ResetCost, RewardsDigging, RewardCountMax)
};

struct DiggingShovelConfig {
  int GemCostPerTicket = 0;
  int MaxRewardAdsPerDay = 0;  // 0 or less: no limit, as below
  int RewardCountPerAds = 1;
  int MaxRewardBuyGemX5PerDay = 0;
  int MaxRewardBuyGemX10PerDay = 0;
  DESCRIBE(DiggingShovelConfig, GemCostPerTicket, MaxRewardAdsPerDay, RewardCountPerAds, MaxRewardBuyGemX5PerDay,
           MaxRewardBuyGemX10PerDay)
};

struct RelicSystemConfig {
  std::vector<RelicConfig> RelicConfigs;
  std::vector<LevelUpgrade> LevelUpgrades;  // the last row's LevelMax is the highest level
  std::vector<RelicSetConfig> RelicSetConfigs;
  std::vector<RelicGachaConfig> RelicGachaConfigs;
  std::optional<game::RelicDustUpgradeConfig> RelicDustUpgradeConfig;
  std::optional<game::RelicStatScaleConfig> RelicStatScaleConfig;
  std::optional<game::RelicMinigameConfig> RelicMinigameConfig;
  std::optional<game::DiggingShovelConfig> DiggingShovelConfig;
  int BossIdUnlockFeature = 0;  // 0 or less: open from the start
  DESCRIBE(RelicSystemConfig, RelicConfigs, LevelUpgrades, RelicSetConfigs, RelicGachaConfigs, RelicDustUpgradeConfig,
           RelicStatScaleConfig, RelicMinigameConfig, DiggingShovelConfig, BossIdUnlockFeature)
};

}  // namespace game
