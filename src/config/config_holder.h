// The one place where the game asks for its configuration.
//
//   if (const WeaponConfig* weapon = Config().GetWeaponConfig(111)) ...
//
// A record that the content server has sent comes before the built-in one. That can happen during the game, without any
// event: ask again rather than keep copies. What a getter has handed out stays valid to the end of the run, and is
// never changed. Where there is nothing, a getter answers none, 0 or an empty list; so does every getter before the
// game has its configuration.
//
// Records are only named here: who looks into one includes its header, from config/records/ or config/assets/.
//
// The assets themselves are members too (ConfigAssets): some callers read their built-in values on purpose.
// Nothing in the game calls RebuildRuntimeCaches yet.
#pragma once
#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "config/config_assets.h"
#include "config/records/equipment_kinds.h"
#include "config/records/forward.h"
#include "core/mono_singleton.h"
#include "kinds/damage_type.h"
#include "kinds/stat_type.h"

namespace game {

struct ConfigTables;
struct GameConfigWrapper;
struct MonsterSpawnData;
struct SeasonInfo;
struct WeaponDefinition;
class PetController;
enum class QuestType;
enum class RewardType;

class ConfigHolder : public MonoSingleton<ConfigHolder>, public ConfigAssets {
 public:
  static constexpr int CreationOrder = -1000;  // before everything that asks for configuration when it is created

  ConfigHolder();
  ~ConfigHolder() override;

  // ---- equipment ----
  const WeaponConfig* GetWeaponConfig(int id) const;
  const WeaponConfig* GetWeaponConfigByID(int id) const { return GetWeaponConfig(id); }
  const ArmorConfig* GetArmorConfig(int id) const;
  const ArmorConfig* GetArmorConfigByID(int id) const { return GetArmorConfig(id); }
  const WeaponDefinition* GetWeaponDefinition(int weaponId) const;
  Ref<SceneObject> GetArmorMappingData(int armorId) const;
  const std::vector<WeaponConfig>& GetWeaponConfigs() const;
  const std::vector<ArmorConfig>& GetArmorConfigs() const;

  using Weapons = std::vector<const WeaponConfig*>;
  Weapons GetWeaponConfigsByRarity(Rarity rarity) const;
  Weapons GetWeaponConfigsExcludingRarity(Rarity rarity) const;
  void GetWeaponConfigsSplitByRarity(Rarity rarity, Weapons& matchedWeapons, Weapons& excludedWeapons) const;
  void GetWeaponIdsSplitByRarity(Rarity rarity, std::vector<int>& matchedIds, std::vector<int>& excludedIds) const;

  int GetSlotUpgradeCost(int currentLevel) const;
  int GetCost(int currentLevel) const { return GetSlotUpgradeCost(currentLevel); }
  int GetForgePointsByRarity(Rarity rarity) const;
  int GetForgePointsPerShovel() const;
  const game::ForgeConfigSO* GetForgeConfig() const;

  // ---- the world and its fights ----
  const MapConfigData* GetMapConfigData() const;
  const std::vector<MapSpawnData>& GetMaps() const;
  int GetMapUnlockIdByEnemyId(int enemyId) const;  // the map that its kill opens, or -1
  const EnemyData* GetConfig(int enemyId) const;
  const MonsterSpawnData* GetMonsterSpawnInfo(int biomeId, int regionId) const;
  const CombatGlobalAttribute* GetCombatGlobalAttribute() const;
  const PlayerRespawnConfig* GetPlayerRespawnConfig() const;
  const BuffConfig* GetBuffConfig(int id) const;
  std::vector<const BuffConfig*> GetBuffConfigs(const std::vector<int>& ids) const;
  const std::vector<BuffConfig>& GetAllBuffConfigs() const;
  const game::BuffConfigSO* GetBuffConfigSO() const;

  // ---- tower ----
  const TowerClimbingData* GetActiveTowerData() const;
  int GetIdBossUnlockTower() const;
  const TowerTicketConfig* GetTowerTicketConfig() const;
  int GetTowerRepeatSweepMaxPerDay() const;
  int GetTowerStartLoop() const;
  int GetMaxFloorId() const;
  const FloorData* GetFloorData(int floorNumber) const;
  const std::vector<TowerMilestoneRewardConfig>& GetAllTowerMilestoneRewardConfigs() const;
  const TowerMilestoneRewardConfig* GetTowerMilestoneRewardConfig(int milestoneFloor) const;
  // By floor number: the enemies of its waves, each once. A number without a floor has no list. None without floors.
  using FloorEnemyIds = std::vector<std::optional<std::vector<int>>>;
  const FloorEnemyIds* GetFloorEnemyIdsCache() const;

  // ---- essence hunt, boss raid, arena ----
  const EssenceHuntSystemConfig* GetEssenceHuntSystemConfig() const;
  const EssenceHuntTicketConfig* GetEssenceHuntTicketConfig() const;

  const BossRaidSystemConfig* GetBossRaidSystemConfig() const;
  const BossRaidTicketConfig* GetBossRaidTicketConfig() const;
  const BossRaidShopConfig* GetBossRaidShopConfig() const;
  const std::vector<BossRaidMissionConfig>& GetAllMissionConfig() const;
  int GetIdBossUnlockBossRaid() const;
  const BossRaidSeason* GetBossRaidSeason(int id) const;
  const BossRaidMissionConfig* GetBossRaidMissionById(int id) const;
  const BossRaidSubShopConfig* GetBossRaidSubShopConfigById(int id) const;
  const BossRaidShopItem* GetBossRaidShopItemById(int id) const;
  const BossRaidSubShopConfig* GetBossRaidSubShopByItemId(int itemId) const;
  std::optional<int64_t> GetNextBossRaidSeasonStartEpoch() const;

  const ArenaSystemConfig* GetArenaSystemConfig() const;
  const ArenaTicketConfig* GetArenaTicketConfig() const;
  const ArenaShopConfig* GetArenaShopConfig() const;
  int GetIdBossUnlockArena() const;

  // ---- pets ----
  const PetSystemConfig* GetPetSystemConfig() const;
  const std::vector<PetConfig>& GetAllPetConfigs() const;
  const PetConfig* GetPetConfig(int petId) const;
  const std::vector<PetGachaConfig>& GetPetGachaConfigs() const;
  const LevelUpgrade* GetPetLevelUpgrade(int currentLevel) const;  // what the next level takes
  int GetPetStoneUpgradeCost(int currentLevel) const;
  int GetMaxAdsRewardGachaConfig() const;
  int GetGachaCostPerOne() const;
  int GetIdBossUnlockPet() const;
  Ref<SceneObject> GetPetPrefab(int petId) const;
  template <class Controller = PetController>
  Ref<Controller> GetPetController(int petId) const {
    const Ref<SceneObject> prefab = GetPetPrefab(petId);
    return prefab ? prefab->template Get<Controller>() : nullptr;
  }

  // ---- relics ----
  const RelicSystemConfig* GetRelicSystemConfig() const;
  const RelicConfig* GetRelicConfig(int id) const;
  const RelicSetConfig* GetRelicSetConfig(int id) const;
  const std::vector<RelicGachaConfig>& GetRelicGachaConfigs() const;
  const RelicGachaConfig* GetRelicGachaConfig(int level) const;
  const LevelUpgrade* GetRelicLevelUpgrade(int currentLevel) const;
  const RelicMinigameConfig* GetRelicMinigameConfig() const;
  const DiggingShovelConfig* GetDiggingShovelConfig() const;
  int GetIdBossUnlockRelic() const;
  int GetRelicCountByRarity(Rarity rarity) const;
  std::vector<const RelicConfig*> GetRelicConfigsByRarity(Rarity rarity) const;

  // ---- quests ----
  const std::vector<QuestGroupData>& GetQuestGroups() const;
  const QuestData* GetQuestByID(int id) const;
  int GetQuestGroupID(int questId) const;                                           // -1 when no chapter has it
  const std::vector<const QuestData*>& GetSortedQuestsForGroup(int groupId) const;  // by their ID
  void ForEachQuest(const std::function<void(const QuestData&)>& action) const;

  // ---- battle pass; no answer without a known game time ----
  std::optional<SeasonInfo> GetActiveSeasonInfo() const;   // of the player's pass while it lasts, else by the timetable
  std::optional<int64_t> GetNextSeasonStartEpoch() const;  // none while a season runs
  std::optional<int64_t> GetBattlePassFirstLoopStartEpoch() const;
  bool TryGetBattlePassCycleDuration(int64_t& duration) const;
  bool TryGetBattlePassCycleTiming(int64_t epoch, int64_t& cycleStart, int64_t& cycleDuration) const;
  const BattlePassData* GetBattlePassData() const;  // of the player's tier
  const BattlePassCommonConfig* GetBattlePassCommonConfig() const;

  // ---- shops, offers, advertisements ----
  const StatProduct* GetStatProductByPackID(int packId) const;
  const std::vector<StatProduct>& GetStatProducts() const;
  const FreeShopStatConfigData* GetFreeShopStatConfig() const;
  int GetIdBossUnlockShop() const;
  const PopupStatAdsData* GetPopupStatAdsConfig() const;
  const PopupStatGemData* GetPopupStatGemConfig() const;
  const InterstitialAdsRuleConfigData* GetInterstitialAdsRuleConfig() const;
  bool IsStoreChecking() const;
  std::string GetVersionData() const;  // "57(1.4.2)"

  // ---- pictures ----
  Ref<Sprite> GetEquipmentIcon(EquipmentType type, int id) const;
  Ref<Sprite> GetEquipmentIcon(int weaponId) const;
  Ref<Sprite> GetStatIcon(StatType stat) const;
  Ref<Sprite> GetStatIcon(RewardType stat) const;
  Ref<Sprite> GetStatIconByWeaponType(DamageType type) const;
  Ref<Sprite> GetRaritySprite(Rarity rarity) const;
  Ref<Sprite> GetRarityTitleSprite(Rarity rarity) const;
  Ref<Sprite> GetRarityRelicSprite(Rarity rarity) const;
  Ref<Sprite> GetEquipmentBadgeRaritySprite(Rarity rarity) const;
  Ref<Sprite> GetDamageTypeBadgeSprite(DamageType type) const;
  Ref<Sprite> GetArmorTypeBadgeSprite(StatType defense) const;
  Ref<Sprite> GetQuestIcon(QuestType type, int questId) const;

  // ---- records from the content server ----
  // Each record that the document has takes the place of the one before, for the rest of the run.
  void ApplyRemoteData(GameConfigWrapper remoteData);
  GameConfigWrapper GetRecords() const;  // all that a document can replace, as they are now
  void RebuildRuntimeCaches();           // after an asset was changed in place

  DESCRIBE(ConfigHolder)

 protected:
  void OnInstanceCreated() override;

 private:
  const std::vector<EnemyData>& Enemies() const;

  std::unique_ptr<GameConfigWrapper> remote_;  // the latest record of each kind
  std::unique_ptr<ConfigTables> tables_;       // to find records by
};

// The game's configuration; an empty one while there is none.
const ConfigHolder& Config();

}  // namespace game
