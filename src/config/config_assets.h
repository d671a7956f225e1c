// Every configuration asset of the game, read from the files below content/config/. A test may leave out what it
// doesn't need.
#pragma once
#include <string_view>
#include <vector>

#include "config/assets/config_asset.h"
#include "config/assets/forward.h"
#include "core/prelude.h"
#include "engine/base/describe.h"

namespace engine {
class Sprite;
template <class T>
struct Address;  // who copies ConfigAssets, or loads a picture, includes engine/content/address.h
}  // namespace engine

namespace game {

struct ConfigAssets {
  // Equipment
  ConfigAsset<WeaponConfigSO> weaponConfigSO;
  ConfigAsset<ArmorConfigSO> armorConfigSO;
  ConfigAsset<game::WeaponDefinitionSO> WeaponDefinitionSO;
  ConfigAsset<game::ArmorMapping> ArmorMapping;
  ConfigAsset<game::InventorySlotConfigSO> InventorySlotConfigSO;
  ConfigAsset<game::SlotUpgradeConfigSO> SlotUpgradeConfigSO;
  ConfigAsset<game::ForgeConfigSO> ForgeConfigSO;

  // The world and its fights
  ConfigAsset<game::MapConfigDataSO> MapConfigDataSO;
  ConfigAsset<game::EnemyConfig> EnemyConfig;
  ConfigAsset<EnemyMapping> EnemyMappingGameMode;  // of the modes; the world's is in MapConfigDataSO
  ConfigAsset<game::MonsterSpawnConfigSO> MonsterSpawnConfigSO;
  ConfigAsset<game::CombatGlobalAttributeConfig> CombatGlobalAttributeConfig;
  ConfigAsset<game::CombatConfig> CombatConfig;
  ConfigAsset<game::PlayerStatsConfig> PlayerStatsConfig;  // with which every account begins
  ConfigAsset<game::PlayerRespawnConfigSO> PlayerRespawnConfigSO;
  ConfigAsset<game::BuffConfigSO> BuffConfigSO;
  ConfigAsset<std::vector<CharacterConfig>> Characters;  // see config/characters.h

  // Modes, pets and relics
  ConfigAsset<game::OpenerConfigSO> OpenerConfigSO;
  ConfigAsset<game::SurvivalConfig> SurvivalConfig;
  ConfigAsset<game::TowerClimbingConfigSO> TowerClimbingConfigSO;
  ConfigAsset<game::EssenceHuntSystemConfigSO> EssenceHuntSystemConfigSO;
  ConfigAsset<HeroMatch> EssenceHuntMatch;
  ConfigAsset<game::BossRaidSystemConfigSO> BossRaidSystemConfigSO;
  ConfigAsset<game::ArenaSystemConfigSO> ArenaSystemConfigSO;
  ConfigAsset<game::PetSystemConfigSO> PetSystemConfigSO;
  ConfigAsset<game::PetMappingSO> PetMappingSO;
  ConfigAsset<game::RelicSystemConfigSO> RelicSystemConfigSO;

  // Quests and seasons
  ConfigAsset<game::QuestConfigSO> QuestConfigSO;
  ConfigAsset<game::DailyQuestConfigSO> DailyQuestConfigSO;
  ConfigAsset<game::WeeklyQuestConfigSO> WeeklyQuestConfigSO;
  ConfigAsset<game::DailyGiftConfigSO> DailyGiftConfigSO;
  ConfigAsset<game::BattlePassConfigSO> BattlePassConfigSO;

  // Shops and offers
  ConfigAsset<game::StatProductSO> StatProductSO;
  ConfigAsset<game::FreeShopStatConfigSO> FreeShopStatConfigSO;
  ConfigAsset<game::PopupStatAdsConfig> PopupStatAdsConfig;
  ConfigAsset<game::PopupStatGemConfig> PopupStatGemConfig;
  ConfigAsset<game::BonusMultiplierConfigSO> BonusMultiplierConfigSO;
  ConfigAsset<game::ProfileConfigSO> ProfileConfigSO;
  ConfigAsset<game::ChestDataSO> ChestDataSO;
  ConfigAsset<game::ChestRollConfig> ChestRollConfig;
  ConfigAsset<TimedOfferConfigSO> timedOfferConfigSO;
  ConfigAsset<game::IAPProductSO> IAPProductSO;

  // Pictures and sounds
  ConfigAsset<game::RewardItemSO> RewardItemSO;
  ConfigAsset<game::RewardItemSO> EquipmentRewardIconSO;
  ConfigAsset<game::RewardItemSO> RewardStatPopupIconSO;
  ConfigAsset<game::RaritySO> RaritySO;
  ConfigAsset<game::EquipmentBadgeConfigSO> EquipmentBadgeConfigSO;
  ConfigAsset<game::RewardEquipmentModelSO> RewardEquipmentModelSO;
  ConfigAsset<game::SkillVisualConfigSO> SkillVisualConfigSO;
  ConfigAsset<StatTypeNameSO> StatTypeNameSo;
  ConfigAsset<IconConfigById> BuffIconConfig;
  ConfigAsset<game::EnemyIconConfig> EnemyIconConfig;
  ConfigAsset<game::QuestIconConfigSO> QuestIconConfigSO;
  ConfigAsset<game::MilestoneConfigSO> MilestoneConfigSO;
  ConfigAsset<game::SoundDataSO> SoundDataSO;
  std::vector<Address<Sprite>> MilestoneRewardSprites, MilestoneRewardClaimedSprites;
  std::vector<Address<Sprite>> ButtonSprites;
  std::vector<Address<Sprite>> LeaderboardSprites;

  // This build and the services around the game
  ConfigAsset<VersionDataSO> versionDataSO;
  ConfigAsset<FeatureFlagConfig> FeatureFlagConfigSO;
  ConfigAsset<game::AdsUnitConfigSO> AdsUnitConfigSO;
  ConfigAsset<game::InterstitialAdsRuleConfigSO> InterstitialAdsRuleConfigSO;
  ConfigAsset<game::AttributionConfigSO> AttributionConfigSO;
  ConfigAsset<game::AnalyticsKeyConfig> AnalyticsKeyConfig;
  ConfigAsset<Tarnwick::NotificationScheduleSO> NotificationScheduleSO;

  // Without those whose record stands in GameConfigWrapper.
  DESCRIBE(ConfigAssets, WeaponDefinitionSO, ArmorMapping, InventorySlotConfigSO, ForgeConfigSO, MapConfigDataSO,
           EnemyMappingGameMode, MonsterSpawnConfigSO, CombatConfig, PlayerStatsConfig, OpenerConfigSO, PetMappingSO,
           QuestConfigSO, DailyQuestConfigSO, WeeklyQuestConfigSO, DailyGiftConfigSO, SurvivalConfig, EssenceHuntMatch,
           BattlePassConfigSO, FreeShopStatConfigSO, BonusMultiplierConfigSO, ProfileConfigSO, ChestDataSO,
           ChestRollConfig, timedOfferConfigSO, IAPProductSO, RewardItemSO, EquipmentRewardIconSO,
           RewardStatPopupIconSO, RaritySO, EquipmentBadgeConfigSO, RewardEquipmentModelSO, SkillVisualConfigSO,
           StatTypeNameSo, BuffIconConfig, EnemyIconConfig, QuestIconConfigSO, MilestoneConfigSO, SoundDataSO,
           Characters, MilestoneRewardSprites, MilestoneRewardClaimedSprites, ButtonSprites, LeaderboardSprites,
           versionDataSO, AdsUnitConfigSO, AttributionConfigSO, AnalyticsKeyConfig, NotificationScheduleSO)

  // The files of a folder of the content and of its tables/. A mistake throws, with file and place.
  static ConfigAssets Load(std::string_view folder = "config");
  // One document in the shape of those files; what it names is put into place.
  void Read(std::string_view json);
};

}  // namespace game
