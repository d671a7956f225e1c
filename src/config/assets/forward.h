// The names of all configuration assets, for those who only pass them on.
#pragma once

namespace game {

// A bare name is enough for pointers, references and a ConfigAsset member, which keeps its asset
// as shared_ptr<void>. Whoever calls Fill or reads a field needs the header with the definition.
class AdsUnitConfigSO;
class ArmorConfigSO;
class ArmorMapping;
class BattlePassConfigSO;
class BuffConfigSO;
class ChestDataSO;
class DailyGiftConfigSO;
class EnemyIconConfig;
class EnemyMapping;
class EquipmentBadgeConfigSO;
class ForgeConfigSO;
class IAPProductSO;
class IconConfigById;
class InventorySlotConfigSO;
class MapConfigDataSO;
class MilestoneConfigSO;
class MonsterSpawnConfigSO;
class PetMappingSO;
class QuestIconConfigSO;
class RaritySO;
class RewardEquipmentModelSO;
class RewardItemSO;
class SkillVisualConfigSO;
class SlotUpgradeConfigSO;
class SoundDataSO;
class StatProductSO;
class StatTypeNameSO;
class SurvivalConfig;
class TimedOfferConfigSO;
class WeaponConfigSO;
class WeaponDefinitionSO;
// Keep struct or class as the definition has it: the language lets them differ, but Microsoft's
// compiler puts the keyword into linked names, so a mismatch can fail at link time.
struct AnalyticsKeyConfig;
struct ArenaSystemConfigSO;
struct AttributionConfigSO;
struct BonusMultiplierConfigSO;
struct BossRaidSystemConfigSO;
struct CharacterConfig;
struct ChestRollConfig;
struct CombatConfig;
struct CombatGlobalAttributeConfig;
struct DailyQuestConfigSO;
struct EnemyConfig;
struct EssenceHuntSystemConfigSO;
struct FeatureFlagConfig;
struct FreeShopStatConfigSO;
struct HeroMatch;
struct InterstitialAdsRuleConfigSO;
struct OpenerConfigSO;
struct PetSystemConfigSO;
struct PlayerRespawnConfigSO;
struct PlayerStatsConfig;
struct PopupStatAdsConfig;
struct PopupStatGemConfig;
struct ProfileConfigSO;
struct QuestConfigSO;
struct RelicSystemConfigSO;
struct TowerClimbingConfigSO;
struct VersionDataSO;
struct WeeklyQuestConfigSO;

namespace Tarnwick {
// Must stay in this inner namespace: declared directly in game, it would be another type that is
// never defined by the real one.
class NotificationScheduleSO;
}

}  // namespace game
