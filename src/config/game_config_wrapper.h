// The document in which the content server sends new balance: any of these records, each whole. The files below
// content/config/ have the same shape.
#pragma once
#include <memory>
#include <vector>

#include "config/assets/system_assets.h"
#include "config/records/enemies.h"
#include "config/records/equipment.h"
#include "config/records/maps.h"

namespace game {

// Copying a wrapper shares its records instead of duplicating them, so a change made through one
// copy shows in the others.
struct GameConfigWrapper {
  template <class Record>
  using Part = std::shared_ptr<Record>;  // none: the document says nothing about it

  // The type is written with game:: because the member has the same name and would hide it inside
  // the struct.
  Part<game::MapConfigData> MapConfigData;
  // An empty list is not the same as none, and readers differ on it: ConfigHolder::Enemies falls
  // back to the built-in enemies.
  Part<std::vector<EnemyData>> EnemyDatas;
  Part<std::vector<WeaponConfig>> WeaponConfigs;
  Part<std::vector<ArmorConfig>> ArmorConfigs;
  Part<std::vector<StatProduct>> StatProductList;
  Part<SlotUpgradeConfigData> SlotUpgradeConfig;
  Part<game::CombatGlobalAttribute> CombatGlobalAttribute;
  Part<PopupStatAdsData> PopupStatAdsConfig;
  Part<PopupStatGemData> PopupStatGemConfig;
  Part<TowerClimbingData> TowerClimbingConfig;
  Part<FeatureFlagData> FeatureFlagConfig;
  Part<game::PetSystemConfig> PetSystemConfig;
  Part<game::EssenceHuntSystemConfig> EssenceHuntSystemConfig;
  Part<game::RelicSystemConfig> RelicSystemConfig;
  Part<game::BossRaidSystemConfig> BossRaidSystemConfig;
  // Here an empty list does replace the built-in buffs for ConfigHolder::GetBuffConfig, which only
  // checks that the list is present.
  Part<std::vector<BuffConfig>> BuffConfigs;
  Part<game::PlayerRespawnConfig> PlayerRespawnConfig;
  Part<InterstitialAdsRuleConfigData> InterstitialAdsRuleConfig;
  Part<game::ArenaSystemConfig> ArenaSystemConfig;
  // A new part has to be named here as well as declared above, since this list is what describes
  // the struct's fields.
  DESCRIBE(GameConfigWrapper, MapConfigData, EnemyDatas, WeaponConfigs, ArmorConfigs, StatProductList,
           SlotUpgradeConfig, CombatGlobalAttribute, PopupStatAdsConfig, PopupStatGemConfig, TowerClimbingConfig,
           FeatureFlagConfig, PetSystemConfig, EssenceHuntSystemConfig, RelicSystemConfig, BossRaidSystemConfig,
           BuffConfigs, PlayerRespawnConfig, InterstitialAdsRuleConfig, ArenaSystemConfig)
};

}  // namespace game
