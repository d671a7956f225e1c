// What happens in the game, told to whoever wants to know. Services raise an event after they changed something;
// screens and managers listen while they are shown or live.
//
//   GameEvents::OnGemChange.Add(this, &ShopItem::Refresh);    // adding twice calls twice
//   GameEvents::OnGemChange();
//
// A failing listener stops nobody: its failure is logged.
#pragma once
#include <string>

#include "core/action_sealed.h"
#include "core/game_event.h"

namespace engine {
class RectTransform;
}

namespace game {

enum class LayerType;
enum class RewardType;
enum class StatType;
enum class TutorialType;
struct ArmorEquipData;
struct SlotEquipment;
struct WeaponEquipData;

struct GameEvents {
  using Text = const std::string&;

  // ---- language ----
  static ActionSealed<Text> OnLanguageChanged;                 // a new one is in use: texts refresh
  static inline constinit GameEvent<Text> OnLanguageSelected;  // chosen in the list, not yet applied

  // ---- screens ----
  static inline constinit GameEvent<LayerType> OnShowLayer;
  static inline constinit GameEvent<LayerType> OnHideLayer;
  static inline constinit GameEvent<LayerType> OnPreHideLayer;  // before the screen's own hide step; nobody listens yet
  static inline constinit GameEvent<LayerType> OnTutorialLayerReady;  // shown and filled: a tutorial may point into it
  static inline constinit GameEvent<TutorialType> OnTutorialStarted;
  static inline constinit GameEvent<TutorialType> OnTutorialCompleted;
  static inline constinit GameEvent<LayerType> OnFeatureUnlocked;

  // The open shop turns to one of its parts.
  static inline constinit GameEvent<> GoToChestTab;
  static inline constinit GameEvent<> GoToAtkTab;
  static inline constinit GameEvent<> GoToDefTab;
  static inline constinit GameEvent<> GoToHpTab;
  static inline constinit GameEvent<bool> OnChangeShopNotify;  // whether a free stat product waits
  // Nobody raises or hears these yet.
  static inline constinit GameEvent<> GoToUtilitySubTab;
  static inline constinit GameEvent<> GoToTowerSubTab;
  static inline constinit GameEvent<> GoToPetSubTab;
  static inline constinit GameEvent<> GoToTeleportSubTab;
  static inline constinit GameEvent<> GoToTreasureHuntSubTab;
  static inline constinit GameEvent<> GoToGemTab;

  // ---- world ----
  static inline constinit GameEvent<int> OnBiomeChanged;  // biome
  // A map was unlocked: first the new map, then OnBiomeUnlocked for every index below it, rising.
  static inline constinit GameEvent<int> OnBiomeUnlocked;
  static inline constinit GameEvent<int> OnMapDataChanged;

  // ---- balances and settings ----
  static inline constinit GameEvent<> OnGemChange;
  static inline constinit GameEvent<> OnUpgradeStoneChange;
  static inline constinit GameEvent<> OnTeleportTicketChange;
  static inline constinit GameEvent<StatType, float> OnPlayerRewardStat;      // the stat's new total
  static inline constinit GameEvent<RewardType, float> OnPlayerRewardStatUI;  // what was granted
  static inline constinit GameEvent<> OnTowerTicketChange;
  static inline constinit GameEvent<> OnSkipAdsTicketChange;
  // 1 for on, 0 for off. They belong to the SoundManager, which assigns its handlers: nobody else listens.
  static inline constinit GameEvent<float> OnChangeSound;
  static inline constinit GameEvent<float> OnChangeSoundFx;

  // ---- equipment ----
  static inline constinit GameEvent<const WeaponEquipData&> OnWeaponEquiped;
  static inline constinit GameEvent<const ArmorEquipData&> OnArmorEquiped;
  static inline constinit GameEvent<int, Text> OnWeaponUnEquip;  // weapon, its instance
  static inline constinit GameEvent<Text> OnArmorUnEquip;        // instance
  static inline constinit GameEvent<const SlotEquipment&, int>
      OnUpgradeSlot;  // levels gained; before OnUpgradeStoneChange
  static inline constinit GameEvent<> OnMergeEquipment;
  static inline constinit GameEvent<bool> OnMergeEquipmentSelectionChanged;  // whether it can be merged
  static inline constinit GameEvent<Text> OnTutorialEquipSelectionStarted;   // the instance that seeks a slot
  static inline constinit GameEvent<> OnTutorialChestOpened;
  static inline constinit GameEvent<> OnTutorialChestRefresh;
  static inline constinit GameEvent<Ref<RectTransform>> OnTutorialChestSpawned;  // where the tutorial points

  // ---- enemies ----
  // A death: OnAnyMonsterKilled, OnRegionMonsterKilled, then for bosses and mini-bosses OnBossKilled, for all others
  // OnNormalMonsterKilled and OnNormalOrEliteRegionMonsterKilled.
  static inline constinit GameEvent<int> OnAnyMonsterKilled;                       // enemy
  static inline constinit GameEvent<int> OnNormalMonsterKilled;                    // enemy
  static inline constinit GameEvent<int, int> OnRegionMonsterKilled;               // region, map
  static inline constinit GameEvent<int, int> OnNormalOrEliteRegionMonsterKilled;  // region, map
  static inline constinit GameEvent<> OnBossKilled;
  static inline constinit GameEvent<int> OnBossFirstKill;                     // boss
  static inline constinit GameEvent<int, bool> OnTutorialExclamationChanged;  // enemy, -1 for none; marker visible

  // ---- owned things ----
  static inline constinit GameEvent<> OnOwnedEquipmentChanged;
  static inline constinit GameEvent<Text, bool> OnOwnedEquipmentNotifyChanged;  // instance, whether it is marked as new
  static inline constinit GameEvent<Text> OnEnemyWeaponRewardReceived;          // instance
  static inline constinit GameEvent<Text> OnEnemyArmorRewardReceived;           // instance
  static inline constinit GameEvent<bool> ActiveGameplayCamera;                 // false: a screen covers the world
  static inline constinit GameEvent<int64_t> OnServerTimeSynced;                // seconds since 1970
  static inline constinit GameEvent<int, int> OnOwnedChestChanged;              // chest, count
  static inline constinit GameEvent<int> OnRemainingPetEggCountChanged;
  // Whether several levels can be bought. Nobody listens yet.
  static inline constinit GameEvent<bool> OnUpgradeSlotViewRefreshed;

  // ---- start-up and scenes ----
  static inline constinit GameEvent<> OnLoadSceneComplete;
  static inline constinit GameEvent<> OnMainSceneReady;
  static inline constinit GameEvent<> OnClaimDailyReward;      // nobody listens yet
  static inline constinit GameEvent<int> OnCutSceneDone;       // nobody listens yet
  static inline constinit GameEvent<> OnRegenCooldownSkipped;  // the character died: enemies regenerate at once

  // ---- quests ----
  static inline constinit GameEvent<int> OnQuestProgressUpdated;  // quest
  static inline constinit GameEvent<int> OnQuestCompleted;
  static inline constinit GameEvent<int> OnQuestClaimed;
  static inline constinit GameEvent<> OnDailyWeeklyQuestReset;
  static inline constinit GameEvent<> OnQuestGroupClaimed;
  static inline constinit GameEvent<> OnPlayerLogin;  // once a run, when the server's time is known
  static inline constinit GameEvent<> OnFreeShopStatClaimed;
  static inline constinit GameEvent<int> OnChestShopOpened;  // ten at once
  static inline constinit GameEvent<> OnTowerPlayed;
  static inline constinit GameEvent<> OnPlaytimeMinuteUpdated;
  static inline constinit GameEvent<> OnPlayPetEvent;

  // ---- battle pass ----
  static inline constinit GameEvent<int> OnBattlePassLevelUp;              // level; before OnBattlePassExpChanged
  static inline constinit GameEvent<int, int> OnBattlePassExpChanged;      // experience, needed for the level
  static inline constinit GameEvent<int, bool> OnBattlePassRewardClaimed;  // level, elite track
  static inline constinit GameEvent<int> OnBattlePassTaskProgressUpdated;  // task
  static inline constinit GameEvent<int> OnBattlePassTaskCompleted;
  static inline constinit GameEvent<int> OnBattlePassTaskClaimed;
  static inline constinit GameEvent<int> OnBattlePassTaskRenewed;  // nobody listens yet
  static inline constinit GameEvent<> OnBattlePassSeasonChanged;

  static inline constinit GameEvent<> OnMailUpdated;
  static inline constinit GameEvent<> OnNoForceAdsOfferStateChanged;  // it was shown: the HUD may offer it from now on
  static inline constinit GameEvent<bool> OnTogglePreviewEnemy;
  static inline constinit GameEvent<> OnDisplayTowerClimbing;   // its guardian fell: before OnBossKilled
  static inline constinit GameEvent<> OnReviveInEventGameMode;  // nobody listens yet

  // ---- pets ----
  static inline constinit GameEvent<int> OnPetAdded;
  static inline constinit GameEvent<int> OnEnterPetEquipMode;
  static inline constinit GameEvent<int, int> OnPetFragmentAdded;  // pet, amount
  static inline constinit GameEvent<int, int> OnPetUpgraded;       // pet, level
  static inline constinit GameEvent<int, int> OnPetEquiped;        // pet, slot
  static inline constinit GameEvent<> OnPetStoneChange;
  static inline constinit GameEvent<int, int> OnPetUnEquiped;  // slot, pet: the other way round
  static inline constinit GameEvent<int> OnPetEggOpened;       // how many

  // ---- game modes ----
  static inline constinit GameEvent<> OnEssenceHuntTicketChange;
  static inline constinit GameEvent<> OnBossRaidTicketChange;
  static inline constinit GameEvent<> OnBossRaidTokenChange;
  static inline constinit GameEvent<> OnBossRaidShopPurchased;
  static inline constinit GameEvent<> OnArenaTicketChange;
  static inline constinit GameEvent<> OnArenaTokenChange;
  static inline constinit GameEvent<> OnArenaShopPurchased;

  // ---- relics ----
  static inline constinit GameEvent<int> OnDiggingShovelCountChanged;
  static inline constinit GameEvent<int> OnDigTreasure;  // shovels used; after their count changed
  static inline constinit GameEvent<> OnRelicDustChange;
  static inline constinit GameEvent<int> OnRelicAdded;
  static inline constinit GameEvent<int, int> OnRelicFragmentAdded;  // relic, amount
  static inline constinit GameEvent<int, int> OnRelicUpgraded;       // relic, level

  static inline constinit GameEvent<> OnNickNameChanged;
  static inline constinit GameEvent<> OnSelectedCharacterChanged;
  static inline constinit GameEvent<> OnInterruptJoystickInput;  // drops the touch that steers
  static inline constinit GameEvent<bool> OnShowLoadingPVP;
};

}  // namespace game
