// The built-in asset to each record that a document from the content server may replace.
#pragma once
#include "config/assets/economy_assets.h"
#include "config/assets/equipment_assets.h"
#include "config/assets/slot_assets.h"
#include "config/assets/system_assets.h"
#include "config/assets/world_assets.h"
#include "config/config_assets.h"
#include "config/game_config_wrapper.h"

namespace game {

// Calls visit(record of the document, asset, member of the asset) for each.
template <class Document, class Assets, class Visitor>
void ForEachReplaceable(Document& document, Assets& assets, Visitor visit) {
  // The record and member types differ from call to call, so the visitor has to be generic.
  // Document and Assets are deduced, so a const object can be passed for either. A record without
  // a line here never reaches the visitor.
  visit(document.MapConfigData, assets.MapConfigDataSO, &MapConfigDataSO::MapConfigData);
  visit(document.EnemyDatas, assets.EnemyConfig, &EnemyConfig::EnemyDatas);
  visit(document.WeaponConfigs, assets.weaponConfigSO, &WeaponConfigSO::WeaponConfigs);
  visit(document.ArmorConfigs, assets.armorConfigSO, &ArmorConfigSO::ArmorConfigs);
  visit(document.StatProductList, assets.StatProductSO, &StatProductSO::StatProductList);
  // The third argument decides which member belongs to the record; the names need not agree, as
  // with ConfigData here.
  visit(document.SlotUpgradeConfig, assets.SlotUpgradeConfigSO, &SlotUpgradeConfigSO::ConfigData);
  visit(document.CombatGlobalAttribute, assets.CombatGlobalAttributeConfig,
        &CombatGlobalAttributeConfig::CombatGlobalAttribute);
  visit(document.PopupStatAdsConfig, assets.PopupStatAdsConfig, &PopupStatAdsConfig::Data);
  visit(document.PopupStatGemConfig, assets.PopupStatGemConfig, &PopupStatGemConfig::Data);
  visit(document.TowerClimbingConfig, assets.TowerClimbingConfigSO, &TowerClimbingConfigSO::Data);
  // The asset's field ends in SO but its type does not, so the member pointer names
  // FeatureFlagConfig.
  visit(document.FeatureFlagConfig, assets.FeatureFlagConfigSO, &FeatureFlagConfig::Data);
  visit(document.PetSystemConfig, assets.PetSystemConfigSO, &PetSystemConfigSO::PetSystemConfig);
  visit(document.EssenceHuntSystemConfig, assets.EssenceHuntSystemConfigSO,
        &EssenceHuntSystemConfigSO::EssenceHuntSystemConfig);
  visit(document.RelicSystemConfig, assets.RelicSystemConfigSO, &RelicSystemConfigSO::RelicSystemConfig);
  visit(document.BossRaidSystemConfig, assets.BossRaidSystemConfigSO, &BossRaidSystemConfigSO::BossRaidSystemConfig);
  visit(document.BuffConfigs, assets.BuffConfigSO, &BuffConfigSO::BuffConfigs);
  // This member is written in lower case, unlike the others.
  visit(document.PlayerRespawnConfig, assets.PlayerRespawnConfigSO, &PlayerRespawnConfigSO::config);
  visit(document.InterstitialAdsRuleConfig, assets.InterstitialAdsRuleConfigSO, &InterstitialAdsRuleConfigSO::Data);
  // The visitor was taken by value and isn't returned, so results it gathers must go to something
  // it refers to, such as a variable captured by reference.
  visit(document.ArenaSystemConfig, assets.ArenaSystemConfigSO, &ArenaSystemConfigSO::ArenaSystemConfig);
}

}  // namespace game
