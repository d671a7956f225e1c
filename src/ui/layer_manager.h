// The stack of screens. Everybody opens a screen by its own call:
//
//   LayerManager::Instance()->ShowShopLayer();
//   LayerManager::Instance()->ShowFeedbackLayer(TextUtility::GetI2("ui_no_internet"));
//   LayerManager::Instance()->HideLayer(LayerType::Shop);
//
// How a screen opens stands in its own .cpp, below its class.
// Nothing in the game calls HideAllLayer, GetLastLayer and TryGetConfirmationLayerType yet.
#pragma once
#include <functional>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "core/mono_singleton.h"
#include "ui/layer_base.h"

namespace game {

enum class LeaderboardType;
enum class NoForceAdsOfferDisplayMode;
enum class RankType;
enum class RewardType;
enum class TutorialType;
struct ArenaOpponentData;
struct BuffConfig;
struct ChestData;
struct ConfirmationLayerData;
struct GenericDropRatePopupData;
struct MailData;
struct MergeEquipmentResultLayerData;
struct OwnedEquipmentData;
struct PlayerData;
class PlayerStatSnapshot;
struct PopupFeedbackData;
struct PopupStatGemLayerData;
struct RewardItem;
struct SessionConflictLayerData;
struct StatChangeData;
enum class QuestTabType;

class LayerManager : public MonoSingleton<LayerManager> {
 public:
  using Callback = std::function<void()>;

  // ---- the stack ----
  // Makes the screen at its first use and puts it on top; empty when there is none of that type, or when it failed to
  // show. `isPreload`: it is only made ahead.
  Ref<LayerBase> ShowLayer(LayerType layerType, bool isPreload = false);
  void HideLayer(LayerType layerType);
  void HideLayer(const Ref<LayerBase>& layerBase) { HideLayer(layerBase->LayerType); }
  void HideLastLayer();
  void HideAllLayer();
  // The phone's back key: closes the uppermost screen as its cross does, or leads out of a game mode; over the bare
  // world it leaves the game. On a screen without a way out it does nothing.
  void GoBack();
  bool IsWorldCovered() const;  // there is something to go back from

  std::vector<LayerType> GetActiveLayers() const;      // the lowest first
  Ref<LayerBase> GetLayer(LayerType layerType) const;  // empty while it is hidden
  bool IsLayerActive(LayerType layerType) const { return GetLayer(layerType) != nullptr; }
  Ref<LayerBase> GetLastLayer() const;
  Ref<LayerBase> GetLastLayerForTopbar() const;  // whose counters the top bar shows: no popup
  // Which screen asks questions; false when there is none.
  static bool TryGetConfirmationLayerType(LayerType& layerType) {
    layerType = LayerType::Confirmation;
    return true;
  }

  void ShowHUDLayer();
  void ShowTopbarLayer();  // above all that is open
  void HideTopBarLayer();

  // ---- common popups, settings and mail ----
  void ShowConfirmationLayer(const ConfirmationLayerData& data);
  void ShowFeedbackLayer(const std::string& content);
  void ShowFeedbackLayer(const PopupFeedbackData& data);
  void ShowSettingLayer();
  void ShowSettingLanguageLayer();
  void ShowRewardLayer(const std::vector<RewardItem>& rewards);
  void ShowRatingLayer();
  void ShowResourceSourceLayer(const RewardItem& rewardItem, const std::vector<LayerType>& layerTypes);
  void ShowResourceSourceLayer(const RewardItem& rewardItem, LayerType layerType);
  void ShowResourceSourceLayer(const std::vector<LayerType>& layerTypes);
  void ShowReviveLayer(float cooldownTime);
  void ShowTutorial(TutorialType tutorialType);
  void ShowUnlockFeatureLayer(LayerType unlockedLayerType);
  void ShowInfoChestLayer(const ChestData& data);
  void ShowSessionConflictLayer(const SessionConflictLayerData& data);
  void ShowBuyTeleportTicketLayer();
  void ShowGameModeLayer();
  void ShowMailBoxLayer();
  void ShowMailDetailLayer(const MailData& data);
  void ShowBuyTicketLayer(RewardType ticketType);
  void ShowChangeNameLayer();

  // ---- equipment and profile ----
  void ShowInventoryLayer(Callback onHideLayer);
  void ShowInventoryEquipmentPopupLayer(const OwnedEquipmentData& ownedEquipment, bool showUpgradeButton, int slotId,
                                        bool showActionButtons);  // nothing for an empty item; so below
  void ShowMergeEquipmentLayer();
  void ShowMergeEquipmentResultLayer(const OwnedEquipmentData& ownedEquipment);
  void ShowMergeEquipmentResultLayer(const MergeEquipmentResultLayerData& data);
  void ShowEquipmentInfoLayer(const OwnedEquipmentData& ownedEquipment, int slotId);
  void ShowStatInfoLayer();  // of the live character
  void ShowStatInfoLayer(const PlayerData& playerData);
  void ShowStatChangeLayer(const std::vector<StatChangeData>& statChanges);  // hides it when there are none
  // Before and after an upgrade: what changed between the two. Without a player there is nothing to show.
  std::optional<PlayerStatSnapshot> CapturePlayerStatSnapshot() const;
  void ShowPlayerStatChangeLayer(const std::optional<PlayerStatSnapshot>& previousStats);
  void HideStatChangeLayer();
  void ShowProfileLayer(const PlayerData* playerData);  // a message when there is none
  void ShowProfileLayer(const ArenaOpponentData* opponentData);
  void ShowForgeLayer();
  void ShowLoadoutLayer();

  // ---- game modes ----
  void ShowTowerModeLayer(Callback onEnterMode);
  void ShowLeaderBoardLayer(LeaderboardType leaderboardType);
  void ShowMileStoneLayer(Callback onHideLayer);
  void ShowEssenceHuntLayer();
  void ShowBossRaidLayer();  // between two seasons a message
  void ShowBossRaidMissionLayer(Callback onHideLayer);
  void ShowBossRaidShopLayer(Callback onHideLayer);
  void ShowTowerRepeatSweepLayer();
  void ShowArenaLayer();
  void ShowRankingRewardsLayer(RankType rankType, int currentRank);
  void ShowArenaChallengeLayer(const std::vector<ArenaOpponentData>& opponentDatas, float playerCombatPower,
                               Callback onResetOpponents);
  void ShowArenaShopLayer(Callback onHideLayer);
  void ShowArenaHistoryLayer(Callback onHideLayer);
  void ShowSeasonWaiting(int64_t secondsLeft);  // when the next one begins

  // ---- shop, pets, relics, quests ----
  void ShowShopLayer();
  void ShowOpenChestLayer(const std::vector<RewardItem>& rewards, bool isGoldenChest);
  void ShopPopupStatGemLayer(const PopupStatGemLayerData& data);
  void ShowDropRateLayer(const GenericDropRatePopupData& data);
  void ShowStarterPackLayer(const std::string& source);  // who opened it: "click" or "popup"
  // False when there is nothing to offer.
  bool ShowNoForceAdsOffer(NoForceAdsOfferDisplayMode displayMode, const std::string& source = "popup");
  void ShowOpenEggPetLayer(const std::vector<RewardItem>& rewards);
  void ShowTeleportLayer();
  void ShowMainQuestLayer();
  void ShowAutoPlayLayer();
  void ShowQuestLayer();  // on the tab that it had last
  void ShowQuestLayer(QuestTabType tabType);
  void ShowBattlePassLayer();  // between two seasons a message
  void ShowPetLayer();
  void ShowPetInfoLayer(int petId);
  void ShowPetSummonRateLayer();
  void ShowRelicLayer();
  void ShowRelicInfoLayer(int relicId);
  void ShowSoulOrbGuideLayer();
  void ShowRelicDiggingRateLayer();
  void ShowChooseBuffLayer(
      const std::vector<BuffConfig>& buffConfigs, std::function<void(const BuffConfig&)> onBuffChosen,
      std::function<std::optional<BuffConfig>(const BuffConfig&, const std::vector<int>&, bool)> onRerollSingle,
      int rerollCost, std::function<void(const std::vector<BuffConfig>&)> onAllBuffsChosen);

 protected:
  void OnInstanceCreated() override { ShowHUDLayer(); }

 private:
  // Shows the screen and fills it; false when there is none of that class.
  template <class Screen, class... Arguments>
  bool Open(LayerType layerType, Arguments&&... arguments) {
    const Ref<Screen> screen = ShowLayer(layerType).template As<Screen>();
    if (screen) screen->InitLayer(std::forward<Arguments>(arguments)...);
    return static_cast<bool>(screen);
  }
  // The same, and tells that a tutorial may point into it.
  template <class Screen, class... Arguments>
  void OpenForTutorial(LayerType layerType, Arguments&&... arguments) {
    if (Open<Screen>(layerType, std::forward<Arguments>(arguments)...)) TellTutorials(layerType);
  }
  static void TellTutorials(LayerType layerType);

  Ref<LayerBase> FindOrMake(LayerType layerType);
  void Deactivate(const Ref<LayerBase>& layer);
  void ReorderLayers();
  void TellWhoIsUp();
  void RefreshGameplayCameraState() const;

  std::vector<Ref<LayerBase>> activeLayers_;  // the lowest first
  Ref<LayerBase> topScreen_;                  // that the player has before him
  std::map<LayerType, Ref<LayerBase>> layerInstances_;
};

}  // namespace game
