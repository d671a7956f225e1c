// How each screen opens.
#include "collection/layers.h"
#include "collection/pets/screens/pet_info_layer.h"
#include "collection/pets/screens/pet_layer.h"
#include "collection/pets/screens/pet_summon_rate_layer.h"
#include "config/config_holder.h"
#include "config/records/advertising.h"
#include "core/date_time_helper.h"
#include "core/game_events.h"
#include "economy/chests/reveal_layers.h"
#include "economy/layers.h"
#include "economy/shop/shop_layer.h"
#include "kinds/no_force_ads_offer_display_mode.h"
#include "modes/boss_raid/screens/choose_buff_layer.h"
#include "modes/game_mode_layer.h"
#include "modes/layers.h"
#include "player/auto_play/auto_play_layer.h"
#include "player/health/revive_layer.h"
#include "playerdata/data_manager_time.h"
#include "playerdata/modes/data_manager_seasons.h"
#include "playerdata/wallet/tickets.h"
#include "progression/battle_pass/screens/battle_pass_layer.h"
#include "progression/quests/screens/quest_layer.h"
#include "progression/tutorials/tutorial_layer.h"
#include "screens/account/session_conflict_layer.h"
#include "screens/forge/forge_layer.h"
#include "screens/hud/hud_layer.h"
#include "screens/hud/topbar_layer.h"
#include "screens/inventory/inventory_equipment_layer.h"
#include "screens/inventory/inventory_layer.h"
#include "screens/inventory/loadout_layer.h"
#include "screens/inventory/player_stat_layer.h"
#include "screens/inventory/profile_layer.h"
#include "screens/inventory/stat_change_layer.h"
#include "screens/mail/mail_box_layer.h"
#include "screens/mail/mail_detail_layer.h"
#include "screens/merge/merge_layer.h"
#include "screens/merge/merge_result_layer.h"
#include "screens/popups/buy_ticket_layer.h"
#include "screens/popups/confirmation_layer.h"
#include "screens/popups/info_chest_layer.h"
#include "screens/popups/rating_layer.h"
#include "screens/popups/resource_source_layer.h"
#include "screens/popups/reward_layer.h"
#include "screens/popups/unlock_feature_layer.h"
#include "screens/settings/change_name_layer.h"
#include "screens/settings/setting_language_layer.h"
#include "screens/settings/setting_layer.h"
#include "ui/feedback_layer.h"
#include "ui/layer_manager.h"
#include "ui/text_utility.h"
#include "world/teleports/teleport_layer.h"

namespace game {

// The layer is shown first and filled afterwards, so InitLayer runs on a screen that ShowLayer has
// already brought up. The arguments are forwarded as they came, and their types choose the
// InitLayer overload at compile time. If the cast to Screen yields nothing, InitLayer is skipped
// and the result is false, which OpenForTutorial relies on.
template <class Screen, class... Arguments>
bool LayerManager::Open(LayerType layerType, Arguments&&... arguments) {
  const Ref<Screen> screen = ShowLayer(layerType).As<Screen>();
  if (screen) screen->InitLayer(std::forward<Arguments>(arguments)...);
  return static_cast<bool>(screen);
}

// Tells the tutorials about the layer after InitLayer has returned, so a listener finds the screen
// filled. When the screen could not be opened no event is raised, and a tutorial isn't pointed at
// something absent.
template <class Screen, class... Arguments>
void LayerManager::OpenForTutorial(LayerType layerType, Arguments&&... arguments) {
  if (Open<Screen>(layerType, std::forward<Arguments>(arguments)...)) GameEvents::OnTutorialLayerReady(layerType);
}

// The topbar follows once the screen itself has been initialised. The other openers that bring the
// topbar along keep the same order.
void LayerManager::ShowHUDLayer() {
  Open<HUDLayer>(LayerType::HUD);
  ShowTopbarLayer();
}
void LayerManager::ShowTopbarLayer() { Open<TopbarLayer>(LayerType::Topbar); }
void LayerManager::HideTopBarLayer() { HideLayer(LayerType::Topbar); }

// ---- common popups, settings and mail ----

void LayerManager::ShowConfirmationLayer(const ConfirmationLayerData& data) {
  Open<ConfirmationLayer>(LayerType::Confirmation, data);
}
// Wraps plain text for the overload below. The text is passed on as it is, so a caller with a term
// has to translate it first.
void LayerManager::ShowFeedbackLayer(const std::string& content) {
  ShowFeedbackLayer(PopupFeedbackData{.Title = "", .Content = content});
}
void LayerManager::ShowFeedbackLayer(const PopupFeedbackData& data) { Open<FeedbackLayer>(LayerType::Feedback, data); }
void LayerManager::ShowSettingLayer() { Open<SettingLayer>(LayerType::Setting); }
void LayerManager::ShowSettingLanguageLayer() { Open<SettingLanguageLayer>(LayerType::SettingLanguage); }
void LayerManager::ShowRewardLayer(const std::vector<RewardItem>& rewards) {
  Open<RewardLayer>(LayerType::Reward, rewards);
}
void LayerManager::ShowRatingLayer() { Open<RatingLayer>(LayerType::Rating); }
// The three overloads open the same layer and differ in what they pass on: an item with several
// source layers, an item with one, or source layers without an item. InitLayer needs a matching
// overload for each of these.
void LayerManager::ShowResourceSourceLayer(const RewardItem& rewardItem, const std::vector<LayerType>& layerTypes) {
  Open<ResourceSourceLayer>(LayerType::ResourceSource, rewardItem, layerTypes);
}
void LayerManager::ShowResourceSourceLayer(const RewardItem& rewardItem, LayerType layerType) {
  Open<ResourceSourceLayer>(LayerType::ResourceSource, rewardItem, layerType);
}
void LayerManager::ShowResourceSourceLayer(const std::vector<LayerType>& layerTypes) {
  Open<ResourceSourceLayer>(LayerType::ResourceSource, layerTypes);
}
void LayerManager::ShowReviveLayer(float cooldownTime) { Open<ReviveLayer>(LayerType::Revive, cooldownTime); }
void LayerManager::ShowTutorial(TutorialType tutorialType) { Open<TutorialLayer>(LayerType::Tutorial, tutorialType); }
// The argument is the layer that has become available, not the one that opens here.
void LayerManager::ShowUnlockFeatureLayer(LayerType unlockedLayerType) {
  Open<UnlockFeatureLayer>(LayerType::UnlockFeature, unlockedLayerType);
}
void LayerManager::ShowInfoChestLayer(const ChestData& data) { Open<InfoChestLayer>(LayerType::InfoChest, data); }
void LayerManager::ShowSessionConflictLayer(const SessionConflictLayerData& data) {
  Open<SessionConflictLayer>(LayerType::SessionConflict, data);
}
// Takes no ticket type, because BuyTeleportTicketLayer::InitLayer fills in TeleportTicket itself.
void LayerManager::ShowBuyTeleportTicketLayer() {
  Open<BuyTeleportTicketLayer>(LayerType::BuyTeleportTicket);
  ShowTopbarLayer();
}
void LayerManager::ShowGameModeLayer() {
  Open<GameModeLayer>(LayerType::GameMode);
  ShowTopbarLayer();
}
void LayerManager::ShowMailBoxLayer() { Open<MailBoxLayer>(LayerType::MailBox); }
void LayerManager::ShowMailDetailLayer(const MailData& data) { Open<MailDetailLayer>(LayerType::MailDetail, data); }
// The test comes before Open, so a type without Tickets never reaches BuyTicketLayer by this path.
// Such a type gets the list of sources instead, with the game mode layer as the one place to go,
// and the topbar isn't opened for it.
void LayerManager::ShowBuyTicketLayer(RewardType ticketType) {
  // What isn't sold is won in a game mode.
  if (!TicketsFor(ticketType))
    return ShowResourceSourceLayer(RewardItem{.RewardType = ticketType}, LayerType::GameMode);
  Open<BuyTicketLayer>(LayerType::BuyTicket, ticketType);
  ShowTopbarLayer();
}
void LayerManager::ShowChangeNameLayer() { Open<ChangeNameLayer>(LayerType::ChangeNameLayer); }

// ---- equipment and profile ----

static bool IsEmpty(const OwnedEquipmentData& item) { return item.EquipmentId < 1; }

// The callback is moved through Open into InitLayer, so the parameter must not be used again after
// this call.
void LayerManager::ShowInventoryLayer(Callback onHideLayer) {
  OpenForTutorial<InventoryLayer>(LayerType::Inventory, std::move(onHideLayer));
  ShowTopbarLayer();
}

// An item with an id below 1 stands for an empty slot: nothing opens, and a slot selection in
// progress stays as it is. Otherwise the inventory, if there is one, drops its pending slot
// selection before the popup covers it, so that the choice isn't left half made underneath.
void LayerManager::ShowInventoryEquipmentPopupLayer(const OwnedEquipmentData& ownedEquipment, bool showUpgradeButton,
                                                    int slotId, bool showActionButtons) {
  if (IsEmpty(ownedEquipment)) return;
  if (const auto inventory = GetLayer(LayerType::Inventory).As<InventoryLayer>()) inventory->CancelEquipSlotSelection();
  OpenForTutorial<InventoryEquipmentLayer>(LayerType::InventoryEquipment, ownedEquipment, showUpgradeButton, slotId,
                                           showActionButtons);
}

void LayerManager::ShowMergeEquipmentLayer() { OpenForTutorial<MergeEquipmentLayer>(LayerType::MergeEquipment); }

// Shows an item as a result without any merge behind it. Source and result are the same type and
// id, so MergeEquipmentStatChangeBuilder::Build would find no differences for this pair. The
// braced list with its field names selects the overload below, so this is not a recursive call.
void LayerManager::ShowMergeEquipmentResultLayer(const OwnedEquipmentData& ownedEquipment) {
  ShowMergeEquipmentResultLayer({.MergedEquipment = ownedEquipment,
                                 .SourceEquipmentType = ownedEquipment.EquipmentType,
                                 .SourceEquipmentId = ownedEquipment.EquipmentId,
                                 .DisplaySlotLevel = 1,
                                 .SelectedEquipments = {}});
}
// The check for an empty item sits here and thereby covers both overloads.
void LayerManager::ShowMergeEquipmentResultLayer(const MergeEquipmentResultLayerData& data) {
  if (!IsEmpty(data.MergedEquipment)) Open<MergeEquipmentResultLayer>(LayerType::MergeResult, data);
}

// As with the equipment popup, an id below 1 opens nothing.
void LayerManager::ShowEquipmentInfoLayer(const OwnedEquipmentData& ownedEquipment, int slotId) {
  if (!IsEmpty(ownedEquipment)) Open<EquipmentInfoLayer>(LayerType::EquipmentInfo, ownedEquipment, slotId);
}
// Without an argument InitLayer gets no player data, while the overload below hands over the data
// of a given player. Both use the same layer, so the later call refills it.
void LayerManager::ShowStatInfoLayer() { Open<PlayerStatLayer>(LayerType::PlayerStatInfo); }
void LayerManager::ShowStatInfoLayer(const PlayerData& playerData) {
  Open<PlayerStatLayer>(LayerType::PlayerStatInfo, playerData);
}

// An empty list hides the layer instead of opening it without rows. That also removes changes
// still on screen from an earlier call.
void LayerManager::ShowStatChangeLayer(const std::vector<StatChangeData>& statChanges) {
  if (statChanges.empty())
    HideStatChangeLayer();
  else
    Open<StatChangeLayer>(LayerType::StatChange, statChanges);
}
// First half of a pair: take the snapshot before the stats change and give it to
// ShowPlayerStatChangeLayer afterwards. Taken after the change, it would equal the current stats
// and there would be nothing to compare.
std::optional<PlayerStatSnapshot> LayerManager::CapturePlayerStatSnapshot() const {
  return StatChangeLayer::CaptureCurrentPlayerStats();
}
// Compares the snapshot with the stats as they are at this moment. Without a snapshot the list is
// empty, and ShowStatChangeLayer hides the layer.
void LayerManager::ShowPlayerStatChangeLayer(const std::optional<PlayerStatSnapshot>& previousStats) {
  ShowStatChangeLayer(previousStats ? StatChangeLayer::BuildCurrentPlayerStatChanges(*previousStats)
                                    : std::vector<StatChangeData>());
}
void LayerManager::HideStatChangeLayer() { HideLayer(LayerType::StatChange); }

// Shared by both profile openers. With no actions set, answering it does nothing but close the
// popup.
static const ConfirmationLayerData NobodyFound{
    .Content = "Player not found!", .OnYes = {}, .OnNo = {}, .Mode = ConfirmationLayerMode::OK};

// A null pointer means that the player wasn't found and leads to a message in place of the
// profile. The pointer is dereferenced here, before InitLayer runs, so the data has to live at
// least until this call.
void LayerManager::ShowProfileLayer(const PlayerData* playerData) {
  if (playerData)
    Open<ProfileLayer>(LayerType::ProfileLayer, *playerData);
  else
    ShowConfirmationLayer(NobodyFound);
}
void LayerManager::ShowProfileLayer(const ArenaOpponentData* opponentData) {
  if (opponentData)
    Open<ProfileLayer>(LayerType::ProfileLayer, *opponentData);
  else
    ShowConfirmationLayer(NobodyFound);
}
void LayerManager::ShowForgeLayer() {
  Open<ForgeLayer>(LayerType::Forge);
  ShowTopbarLayer();
}
void LayerManager::ShowLoadoutLayer() { Open<LoadoutLayer>(LayerType::LoadoutLayer); }

// ---- game modes ----

void LayerManager::ShowTowerModeLayer(Callback onEnterMode) {
  Open<TowerClimbingLayer>(LayerType::TowerClimbingMode, std::move(onEnterMode));
  ShowTopbarLayer();
}
void LayerManager::ShowLeaderBoardLayer(LeaderboardType leaderboardType) {
  Open<LeaderBoardLayer>(LayerType::LeaderBoardLayer, leaderboardType);
}
void LayerManager::ShowMileStoneLayer(Callback onHideLayer) {
  Open<MileStoneTowerLayer>(LayerType::MileStoneTower, std::move(onHideLayer));
}
void LayerManager::ShowEssenceHuntLayer() {
  Open<EssenceHuntLayer>(LayerType::EssenceHuntLayer);
  ShowTopbarLayer();
}
// The season check fills secondsLeft and decides whether the value is used: it is read only when
// the check says that a season is being waited for. The player then sees the waiting message, and
// neither the mode nor the topbar opens.
void LayerManager::ShowBossRaidLayer() {
  if (int64_t secondsLeft; DataManager::IsBossRaidSeasonWaiting(secondsLeft)) return ShowSeasonWaiting(secondsLeft);
  Open<BossRaidLayer>(LayerType::BossRaidLayer);
  ShowTopbarLayer();
}
void LayerManager::ShowBossRaidMissionLayer(Callback onHideLayer) {
  Open<BossRaidMissionLayer>(LayerType::BossRaidMissionLayer, std::move(onHideLayer));
}
void LayerManager::ShowBossRaidShopLayer(Callback onHideLayer) {
  Open<BossRaidShopLayer>(LayerType::BossRaidShopLayer, std::move(onHideLayer));
  ShowTopbarLayer();
}
void LayerManager::ShowTowerRepeatSweepLayer() { Open<TowerRepeatSweepLayer>(LayerType::TowerRepeatSweep); }
// Works like the boss raid: while the season is awaited, the message with the remaining time
// replaces the arena.
void LayerManager::ShowArenaLayer() {
  if (int64_t secondsLeft; DataManager::IsArenaSeasonWaiting(secondsLeft)) return ShowSeasonWaiting(secondsLeft);
  Open<ArenaLayer>(LayerType::ArenaLayer);
  ShowTopbarLayer();
}
void LayerManager::ShowRankingRewardsLayer(RankType rankType, int currentRank) {
  Open<RankingRewardsLayer>(LayerType::RankingRewards, rankType, currentRank);
}
// The opponents and the combat power come from the caller; nothing is looked up here. The callback
// is moved on, like the others in this group.
void LayerManager::ShowArenaChallengeLayer(const std::vector<ArenaOpponentData>& opponentDatas, float playerCombatPower,
                                           Callback onResetOpponents) {
  Open<ArenaChallengeLayer>(LayerType::ArenaChallengeLayer, opponentDatas, playerCombatPower,
                            std::move(onResetOpponents));
}
void LayerManager::ShowArenaShopLayer(Callback onHideLayer) {
  Open<ArenaShopLayer>(LayerType::ArenaShopLayer, std::move(onHideLayer));
  ShowTopbarLayer();
}
void LayerManager::ShowArenaHistoryLayer(Callback onHideLayer) {
  Open<ArenaHistoryLayer>(LayerType::ArenaHistoryLayer, std::move(onHideLayer));
}

// ---- shop, pets, relics, quests ----

void LayerManager::ShowShopLayer() {
  OpenForTutorial<ShopLayer>(LayerType::Shop);
  ShowTopbarLayer();
}
void LayerManager::ShowOpenChestLayer(const std::vector<RewardItem>& rewards, bool isGoldenChest) {
  OpenForTutorial<OpenChestLayer>(LayerType::OpenChest, rewards, isGoldenChest);
}
void LayerManager::ShopPopupStatGemLayer(const PopupStatGemLayerData& data) {
  Open<PopupStatGemLayer>(LayerType::StatGemLayer, data);
}
void LayerManager::ShowDropRateLayer(const GenericDropRatePopupData& data) {
  Open<DropRateLayer>(LayerType::DropRateLayer, data);
}
void LayerManager::ShowStarterPackLayer(const std::string& source) {
  Open<StarterPackLayer>(LayerType::StarterPack, source);
}
// Returns true only if the offer is really on screen, so a caller can carry on otherwise. It
// doesn't go through Open, because InitLayer answers here whether there is anything to offer and
// Open would drop that answer. The first tests run before any layer is touched: display mode None,
// missing rules or disabled interstitials return false at once.
bool LayerManager::ShowNoForceAdsOffer(NoForceAdsOfferDisplayMode displayMode) {
  const InterstitialAdsRuleConfigData* const rules = Config().GetInterstitialAdsRuleConfig();
  if (displayMode == NoForceAdsOfferDisplayMode::None || !rules || !rules->IsInterstitialAdsEnabled) return false;
  const Ref<NoForceAdsOfferLayer> offer = ShowLayer(LayerType::NoForceAdsOffer).As<NoForceAdsOfferLayer>();
  if (offer && offer->InitLayer(displayMode)) return true;
  // The layer had to be shown before InitLayer could refuse, so a refusal has to take it down
  // again.
  HideLayer(LayerType::NoForceAdsOffer);
  return false;
}
void LayerManager::ShowOpenEggPetLayer(const std::vector<RewardItem>& rewards) {
  Open<OpenEggPetLayer>(LayerType::OpenEggPet, rewards);
}
void LayerManager::ShowTeleportLayer() { Open<TeleportLayer>(LayerType::Teleport); }
void LayerManager::ShowMainQuestLayer() { Open<MainQuestLayer>(LayerType::MainQuest); }
void LayerManager::ShowAutoPlayLayer() { Open<AutoPlayLayer>(LayerType::AutoPlay); }
// Shows the layer without choosing a tab. The overload below switches the tab once the layer is
// up, and skips that if the cast to QuestLayer fails.
void LayerManager::ShowQuestLayer() { ShowLayer(LayerType::QuestLayer); }
void LayerManager::ShowQuestLayer(QuestTabType tabType) {
  if (const auto quests = ShowLayer(LayerType::QuestLayer).As<QuestLayer>()) quests->SwitchTab(tabType);
}
// An active season opens the pass, and the server time isn't asked for at all. Without a season
// the time is needed for the countdown, and now holds a value only after TryGetCurrentServerEpoch
// has returned true, so it is read in the last branch alone.
void LayerManager::ShowBattlePassLayer() {
  int64_t now;
  if (Config().GetActiveSeasonInfo()) {
    Open<BattlePassLayer>(LayerType::BattlePass);
    ShowTopbarLayer();                                       // levels and other tasks cost gems
  } else if (!DataManager::TryGetCurrentServerEpoch(now)) {  // nobody knows whether a season runs
    ShowConfirmationLayer({.Content = "ui_no_internet", .Mode = ConfirmationLayerMode::OK});
  } else {
    // The difference of two epochs in seconds: a start at 10000 with now at 6400 leaves 3600. If
    // no further season is configured, 0 is passed and the message appears without a time.
    const std::optional<int64_t> next = Config().GetNextSeasonStartEpoch();
    ShowSeasonWaiting(next ? *next - now : 0);
  }
}
// Also used by the boss raid and the arena. With 0 or fewer seconds the text stands without a
// time, so no negative countdown appears. The content is finished text rather than a term,
// although ConfirmationLayer::InitLayer puts it through GetI2 once more.
void LayerManager::ShowSeasonWaiting(int64_t secondsLeft) {
  std::string content(TextUtility::GetI2("ui_battlepass_next_season_in"));
  if (secondsLeft > 0)
    content += " " + DateTimeHelper::FormatTime(std::chrono::seconds(secondsLeft), TimeDisplayFormat::Standard);
  ShowConfirmationLayer({.Content = content, .Mode = ConfirmationLayerMode::OK});
}
void LayerManager::ShowPetLayer() {
  Open<PetLayer>(LayerType::PetLayer);
  ShowTopbarLayer();
}
void LayerManager::ShowPetInfoLayer(int petId) { Open<PetInfoLayer>(LayerType::PetInfoLayer, petId); }
void LayerManager::ShowPetSummonRateLayer() { Open<PetSummonRateLayer>(LayerType::PetSummonRate); }
void LayerManager::ShowRelicLayer() {
  Open<RelicLayer>(LayerType::RelicLayer);
  ShowTopbarLayer();
}
// The layer receives just the id, unlike the equipment popups, which are given the whole item. No
// check for an unknown id is made at this point.
void LayerManager::ShowRelicInfoLayer(int relicId) {
  Open<RelicInfoLayer>(LayerType::RelicInfoLayer, relicId);
  ShowTopbarLayer();
}
// This layer takes no data, so it is shown without an InitLayer call.
void LayerManager::ShowSoulOrbGuideLayer() { ShowLayer(LayerType::SoulOrbGuide); }
void LayerManager::ShowRelicDiggingRateLayer() { Open<RelicDiggingRateLayer>(LayerType::RelicDiggingRate); }
// The three callbacks report a single choice, ask for a replacement and report the final set. The
// one for a replacement returns an optional, so it can answer that there is no new buff. They are
// taken by value and moved on, while the list of buffs is passed by reference.
void LayerManager::ShowChooseBuffLayer(
    const std::vector<BuffConfig>& buffConfigs, std::function<void(const BuffConfig&)> onBuffChosen,
    std::function<std::optional<BuffConfig>(const BuffConfig&, const std::vector<int>&, bool)> onRerollSingle,
    int rerollCost, std::function<void(const std::vector<BuffConfig>&)> onAllBuffsChosen) {
  Open<ChooseBuffLayer>(LayerType::ChooseBuff, buffConfigs, std::move(onBuffChosen), std::move(onRerollSingle),
                        rerollCost, std::move(onAllBuffsChosen));
  ShowTopbarLayer();  // an exchange costs gems
}

}  // namespace game
