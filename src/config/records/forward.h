// The names of the records that ConfigHolder answers with. Who looks into one includes its own header, beside this one.
#pragma once

namespace game {

// These names suffice for pointers, references and function declarations. Reading a field,
// creating a record or taking its size needs the full definition. A renamed record must be renamed
// here too, or the old name stays behind as a type that is never defined.
struct ArenaShopConfig;
struct ArenaSystemConfig;
struct ArenaTicketConfig;
struct ArmorConfig;
struct BattlePassCommonConfig;
struct BattlePassData;
struct BossRaidMissionConfig;
struct BossRaidSeason;
struct BossRaidShopConfig;
struct BossRaidShopItem;
struct BossRaidSubShopConfig;
struct BossRaidSystemConfig;
struct BossRaidTicketConfig;
struct BuffConfig;
struct CombatGlobalAttribute;
struct DiggingShovelConfig;
struct EnemyData;
struct EssenceHuntSystemConfig;
// From this line alone the compiler does not know the base ModeTicketConfig, so converting a
// pointer to it needs essence_hunt.h.
struct EssenceHuntTicketConfig;
struct FloorData;
struct FreeShopStatConfigData;
struct InterstitialAdsRuleConfigData;
struct LevelUpgrade;
struct MapConfigData;
struct MapSpawnData;
struct PetConfig;
struct PetGachaConfig;
struct PetSystemConfig;
struct PlayerRespawnConfig;
struct PopupStatAdsData;
struct PopupStatGemData;
struct QuestData;
struct QuestGroupData;
struct RelicConfig;
struct RelicGachaConfig;
struct RelicMinigameConfig;
struct RelicSetConfig;
struct RelicSystemConfig;
struct StatProduct;
struct TowerClimbingData;
struct TowerMilestoneRewardConfig;
struct TowerTicketConfig;
struct WeaponConfig;

}  // namespace game
