// The assets that hold one record each. A remote configuration may put another record in its place: ask ConfigHolder.
// Nothing in the game calls DefenseConstant, MinDamage and KnockbackDuration yet.
#pragma once
#include <vector>

#include "config/assets/lookup.h"
#include "config/records/advertising.h"
#include "config/records/arena.h"
#include "config/records/boss_raid.h"
#include "config/records/combat.h"
#include "config/records/economy.h"
#include "config/records/essence_hunt.h"
#include "config/records/feature_flags.h"
#include "config/records/pets.h"
#include "config/records/relics.h"
#include "config/records/tower.h"

namespace game {

struct CombatGlobalAttributeConfig {
  game::CombatGlobalAttribute CombatGlobalAttribute;
};
struct PlayerRespawnConfigSO {
  PlayerRespawnConfig config;
};
struct TowerClimbingConfigSO {
  TowerClimbingData Data;
};
struct EssenceHuntSystemConfigSO {
  game::EssenceHuntSystemConfig EssenceHuntSystemConfig;
};
struct BossRaidSystemConfigSO {
  game::BossRaidSystemConfig BossRaidSystemConfig;
};
struct ArenaSystemConfigSO {
  game::ArenaSystemConfig ArenaSystemConfig;
};
struct PetSystemConfigSO {
  game::PetSystemConfig PetSystemConfig;
};
struct RelicSystemConfigSO {
  game::RelicSystemConfig RelicSystemConfig;
};
struct PopupStatAdsConfig {
  PopupStatAdsData Data;
};
struct PopupStatGemConfig {
  PopupStatGemData Data;
};
struct InterstitialAdsRuleConfigSO {
  InterstitialAdsRuleConfigData Data;
};
struct FeatureFlagConfig {
  FeatureFlagData Data;
};

class BuffConfigSO {
 public:
  std::vector<BuffConfig> BuffConfigs;

  const BuffConfig* GetBuffConfig(int id) const { return byId_.Find(BuffConfigs, id); }
  std::vector<const BuffConfig*> GetBuffConfigs(
      const std::vector<int>& ids) const;  // in their order, unknown ones left out

 private:
  Lookup<&BuffConfig::Id> byId_;
};

// Of hits in general; the damage itself follows other rules.
struct CombatConfig {
  float _defenseConstant = 100;
  float _minDamage = 1;
  float _knockbackForce = 3;
  float _knockbackDuration = 0.15f;
  DESCRIBE(CombatConfig, _defenseConstant, _minDamage, _knockbackForce, _knockbackDuration)

  float DefenseConstant() const { return _defenseConstant; }
  float MinDamage() const { return _minDamage; }
  float KnockbackForce() const { return _knockbackForce; }
  float KnockbackDuration() const { return _knockbackDuration; }
};

}  // namespace game
