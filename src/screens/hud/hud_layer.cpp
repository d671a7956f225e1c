/*
 * Runs the screen that lies over the world: its buttons open other layers, and its dots, offers
 * and portrait follow the player's state. InitLayer draws everything once from the current state;
 * after that the events from RegisterEvents and two timers of one second call the same Refresh
 * methods, which read the state anew each time instead of keeping a copy. InitLayer also registers
 * the popups that open by themselves and starts the scheduler for adverts, which OnDestroyed stops
 * again.
 */
#include "screens/hud/hud_layer.h"

#include "analytics/tracking_service.h"
#include "config/characters.h"
#include "config/config_holder.h"
#include "config/game_constant.h"
#include "config/records/reward_item.h"
#include "core/game_events.h"
#include "economy/offers/starter_pack_layer.h"
#include "economy/offers/timed_offer_service.h"
#include "engine/base/register.h"
#include "engine/content/address.h"
#include "engine/device/preferences.h"
#include "kinds/no_force_ads_offer_display_mode.h"
#include "playerdata/collection/data_manager_pets.h"
#include "playerdata/data_manager.h"
#include "playerdata/data_manager_stats.h"
#include "playerdata/equipment/data_manager_equipment.h"
#include "playerdata/equipment/data_manager_slots.h"
#include "progression/battle_pass/battle_pass_manager.h"
#include "progression/features.h"
#include "save/records/player_data.h"
#include "screens/hud/interstitial_countdown_view.h"
#include "screens/hud/slot_unlock_prompts.h"
#include "screens/mail/mail_manager.h"
#include "screens/popups/trigger_actions.h"
#include "services/ad_service.h"
#include "ui/items/portrait.h"
#include "ui/layer_manager.h"
#include "ui/text_utility.h"

COMPONENT(game::HUDLayer)

namespace game {
namespace {

constexpr int StarterPack = StarterPackLayer::PackId;

void SetButtonActive(const Ref<Button>& button, bool active) {
  // A button that is not set is passed over, so a screen can do without it.
  if (button) button->Owner().SetActive(active);
}

void SetDot(const Ref<SceneObject>& dot, bool isLit) {
  if (dot) dot->SetActive(isLit);
}

}  // namespace

// ---- the ways to other screens ----

void HUDLayer::OnCreated() {
  LayerBase::OnCreated();
  struct Way {
    Ref<Button> HUDLayer::*button;
    void (LayerManager::*show)();
  };
  // Only for buttons that do nothing but open a layer without arguments. Those that track, check
  // or pass something have their own handler below.
  constexpr Way Ways[] = {{&HUDLayer::shopButton, &LayerManager::ShowShopLayer},
                          {&HUDLayer::settingButton, &LayerManager::ShowSettingLayer},
                          {&HUDLayer::questButton, &LayerManager::ShowQuestLayer},
                          {&HUDLayer::mailBoxButton, &LayerManager::ShowMailBoxLayer},
                          {&HUDLayer::_eventButton, &LayerManager::ShowGameModeLayer}};
  for (const Way& way : Ways)
    if (const Ref<Button> button = this->*way.button)
      button->onClick.Add(this, [show = way.show] { (*LayerManager::Instance().*show)(); });
  OnClick(inventoryButton, &HUDLayer::OnInventoryClicked);
  OnClick(_profileButton, &HUDLayer::OnProfileClicked);
  OnClick(mainQuestButton, &HUDLayer::OnMainQuestButtonClick);
  OnClick(_battlePassButton, &HUDLayer::OnBattlePassClicked);
  OnClick(starterPackLayer, &HUDLayer::OnStarterPackClicked);
  OnClick(noAdsButton, &HUDLayer::OnNoAdsClicked);
}

void HUDLayer::OnDestroyed() {
  LayerBase::OnDestroyed();
  // The counterpart of StartAdverts: the scheduler is AdService's and not part of this layer, so
  // it has to be told.
  AdService::StopAutomaticInterstitialScheduler();
}

void HUDLayer::OnInventoryClicked() { LayerManager::Instance()->ShowInventoryLayer({}); }

void HUDLayer::OnProfileClicked() {
  LayerManager::Instance()->ShowProfileLayer(DataManager::PlayerData ? &*DataManager::PlayerData : nullptr);
}

void HUDLayer::OnMainQuestButtonClick() {
  // A stored count of 4 becomes 5, is written out at once and goes along with the tracking event.
  const int count = Preferences::GetInt(GameConstant::MainQuestOpenCountKey) + 1;
  Preferences::SetInt(GameConstant::MainQuestOpenCountKey, count);
  Preferences::Flush();
  TrackingService::TrackMainQuestOpen("hud", count);
  LayerManager::Instance()->ShowMainQuestLayer();
}

void HUDLayer::OnBattlePassClicked() {
  TrackingService::TrackClickIconFeature(GameConstant::FEATURE_BATTLE_PASS);
  LayerManager::Instance()->ShowBattlePassLayer();
}

void HUDLayer::OnStarterPackClicked() {
  // Asked again here, since the offer may have ended after the last refresh left the button
  // visible.
  if (TimedOfferService::CanExpose(StarterPack)) LayerManager::Instance()->ShowStarterPackLayer("click");
}

void HUDLayer::OnNoAdsClicked() {
  NoForceAdsOfferDisplayMode packs;
  // The offer may be unavailable by the time of the click, although the button was still there;
  // then both packs are shown.
  if (!AdService::TryGetNoForceAdsOfferDisplayMode(packs)) packs = NoForceAdsOfferDisplayMode::Both;
  LayerManager::Instance()->ShowNoForceAdsOffer(packs, "click");
}

// ---- when it is shown ----

void HUDLayer::RegisterEvents() {
  Listen(GameEvents::OnLoadSceneComplete, &HUDLayer::RefreshButtons);  // the tutorials are there
  Listen(GameEvents::OnFeatureUnlocked, &HUDLayer::RefreshButtons);
  Listen(GameEvents::OnBossFirstKill, &HUDLayer::RefreshButtons);
  Listen(GameEvents::OnMapDataChanged, &HUDLayer::RefreshButtons);
  Listen(GameEvents::OnMapDataChanged, &HUDLayer::AnnounceNewSlot);
  Listen(GameEvents::OnNoForceAdsOfferStateChanged, &HUDLayer::RefreshOffers);
  Listen(GameEvents::OnShowLayer, &HUDLayer::OnLayerShown);
  Listen(GameEvents::OnSelectedCharacterChanged, &HUDLayer::RefreshAvatar);

  // The timer below would catch these changes too, but only up to a second later.
  Listen(GameEvents::OnOwnedEquipmentNotifyChanged, &HUDLayer::RefreshInventoryDot);
  Listen(GameEvents::OnWeaponEquiped, &HUDLayer::RefreshInventoryDot);
  Listen(GameEvents::OnWeaponUnEquip, &HUDLayer::RefreshInventoryDot);
  Listen(GameEvents::OnArmorEquiped, &HUDLayer::RefreshInventoryDot);
  Listen(GameEvents::OnArmorUnEquip, &HUDLayer::RefreshInventoryDot);
  Listen(GameEvents::OnUpgradeStoneChange, &HUDLayer::RefreshInventoryDot);
  Listen(GameEvents::OnUpgradeSlot, &HUDLayer::RefreshInventoryDot);

  Listen(GameEvents::OnServerTimeSynced, &HUDLayer::RefreshShopDot);
  Listen(GameEvents::OnChangeShopNotify, &HUDLayer::RefreshShopDot);

  // These can change whether the button is shown at all, so they refresh more than the dot. The
  // four after them touch the dot alone.
  Listen(GameEvents::OnServerTimeSynced, &HUDLayer::RefreshBattlePass);
  Listen(GameEvents::OnBiomeChanged, &HUDLayer::RefreshBattlePass);
  Listen(GameEvents::OnBattlePassSeasonChanged, &HUDLayer::RefreshBattlePass);
  Listen(GameEvents::OnBattlePassLevelUp, &HUDLayer::RefreshBattlePassDot);
  Listen(GameEvents::OnBattlePassRewardClaimed, &HUDLayer::RefreshBattlePassDot);
  Listen(GameEvents::OnBattlePassTaskCompleted, &HUDLayer::RefreshBattlePassDot);
  Listen(GameEvents::OnBattlePassTaskClaimed, &HUDLayer::RefreshBattlePassDot);

  Listen(GameEvents::OnMailUpdated, &HUDLayer::RefreshMailDot);
  Listen(GameEvents::OnHideLayer, &HUDLayer::RefreshDots);  // the player has seen what waited there
  EverySecond(&HUDLayer::RefreshDots);                      // letters and free gifts come and go with time
  EverySecond(&HUDLayer::RefreshOffers);                    // a store may need a while to know its prices
}

void HUDLayer::InitLayer() {
  // Takes away a countdown left from before. The refreshes follow because events only tell of
  // later changes, and what may open by itself comes after them.
  HideInterstitialCountdown();
  RefreshButtons();
  RefreshOffers();
  RefreshBattlePass();
  RefreshAvatar();
  RefreshDots();
  AnnounceNewSlot();
  RegisterPopups();
  StartAdverts();
}

void HUDLayer::RegisterPopups() {
  const auto popups = UIAutoTriggerManager::Instance();
  if (!popups) return;
  // Made once and kept, so a later InitLayer registers the same objects again and not new ones.
  if (popups_.empty())
    popups_ = {std::make_shared<PurchaseNewsTriggerAction>(), std::make_shared<StarterPackTriggerAction>(StarterPack),
               std::make_shared<RatingTriggerAction>()};
  for (const auto& popup : popups_) popups->RegisterTrigger(popup);
  // Comes after the loop, so that all three are registered when the check runs.
  popups->CheckAndTriggerAll();
}

void HUDLayer::StartAdverts() {
  constexpr int Countdown = 5;
  // The scheduler may call back after the layer is gone. Through the Ref the callbacks notice that
  // and do nothing, where a plain `this` would dangle.
  const Ref<HUDLayer> self(this);
  const auto tick = [self](int secondsLeft) {
    if (self && self->interstitialCountdownView) self->interstitialCountdownView->Show(secondsLeft);
  };
  // The result does not matter here: the countdown goes away in either case.
  const auto end = [self](bool) {
    if (self) self->HideInterstitialCountdown();
  };
  AdService::StartAutomaticInterstitialScheduler(InterstitialType::ADS_SETTING_HOME, tick, end, Countdown);
}

void HUDLayer::HideInterstitialCountdown() {
  if (interstitialCountdownView) interstitialCountdownView->Hide();
}

// ---- what the player may see yet ----

void HUDLayer::RefreshButtons() {
  // The battle pass button and the starter pack also depend on a feature, but have their own
  // refresh because more hangs on them.
  SetButtonActive(shopButton, Features::IsUnlocked(LayerType::Shop));
  SetButtonActive(inventoryButton, Features::IsUnlocked(LayerType::Inventory));
  SetButtonActive(_eventButton, Features::IsUnlocked(LayerType::GameMode));
}

// The clock of the starter pack runs from the moment in which its button can be seen.
void HUDLayer::RefreshOffers() {
  NoForceAdsOfferDisplayMode packs;
  // Only the yes or no counts here; which packs to show is asked again at the click.
  SetButtonActive(noAdsButton, AdService::TryGetNoForceAdsOfferDisplayMode(packs));
  // The order of the three tests matters. TryStartOnExposure can set the clock going, so it stands
  // last and is reached only if the feature is unlocked and the offer may be shown. This runs
  // every second, so it is called again for as long as that holds.
  SetButtonActive(starterPackLayer, Features::IsUnlocked(LayerType::Inventory) &&
                                        TimedOfferService::CanExpose(StarterPack) &&
                                        TimedOfferService::TryStartOnExposure(StarterPack));
  int64_t seconds;
  // Read after the start above, so a clock that has just begun shows its time at once. `seconds`
  // is used only if the call succeeds.
  const bool isOpen = TimedOfferService::GetRemainingSeconds(StarterPack, seconds);
  if (starterPackRemainingTimeText)
    starterPackRemainingTimeText->SetText(isOpen ? TextUtility::FormatRemainingTime(seconds) : "");
}

void HUDLayer::RefreshBattlePass() {
  const bool isOpen = Features::IsUnlocked(LayerType::BattlePass);
  SetButtonActive(_battlePassButton, isOpen);
  // Only an open battle pass is tracked as started. The dot below is refreshed either way.
  if (isOpen) BattlePassManager::Instance()->TryTrackStartBattlePass();
  RefreshBattlePassDot();
}

void HUDLayer::RefreshAvatar() {
  const int character = DataManager::PlayerData ? DataManager::PlayerData->SelectedCharacterId : -1;
  // An id that IsCharacter refuses leaves the portrait as it is.
  if (avatarImage && IsCharacter(character)) avatarImage->SetSprite(PortraitOf(character));
}

// Chests are opened in the shop, and stats are the hero's own.
Ref<RectTransform> HUDLayer::PlaceOf(RewardType type) {
  // Rests on the order of RewardType: MaxHealth and whatever follows it count as stats. A new type
  // that is no stat has to stand before it, or its place would be the profile button. Whatever is
  // neither stat nor chest belongs to the inventory.
  const bool isStat = type >= RewardType::MaxHealth;
  const Ref<Button> place = isStat ? _profileButton : type == RewardType::Chest ? shopButton : inventoryButton;
  return place ? place->Get<RectTransform>() : nullptr;
}

// ---- red dots ----

void HUDLayer::RefreshDots() {
  RefreshInventoryDot();
  RefreshShopDot();
  RefreshMailDot();
  RefreshBattlePassDot();
}

void HUDLayer::RefreshInventoryDot() {
  // Once pets are unlocked, this keeps the dot lit until the stored key is no longer 0, even if
  // there is nothing new to wear or upgrade.
  const bool hasNewPets =
      Preferences::GetInt(GameConstant::HasShownPetLayerKey) == 0 && DataManager::IsPetSystemUnlocked();
  SetDot(inventoryNotifyObj,
         hasNewPets || DataManager::HasAnyNewOwnedEquipment() || DataManager::HasAnyUpgradableInventorySlot());
}
void HUDLayer::RefreshShopDot() { SetDot(shopNotifyObj, DataManager::HasAnyClaimableFreeStatProduct()); }
void HUDLayer::RefreshMailDot() {
  const auto mails = MailManager::Instance();
  // Without a manager the dot is dark.
  SetDot(mailNotifyObj, mails && mails->HasUnreadOrUnclaimedMail());
}
void HUDLayer::RefreshBattlePassDot() {
  const auto battlePass = BattlePassManager::Instance();
  SetDot(battlePassNotifyObj, battlePass && battlePass->HasAnyClaimable());
}

// ---- a new place for equipment ----

void HUDLayer::AnnounceNewSlot() {
  const auto prompts = Owner().GetInChildren<ISlotUnlockPrompts>();
  int slot;
  // If no prompts are found, the slot stays pending, because it is marked as viewed only after its
  // prompt has been queued. A later map change or InitLayer then tries again.
  if (!prompts || !DataManager::TryGetPendingInventorySlotUnlockNotifySlotId(slot)) return;
  prompts->QueueInventorySlotUnlockPrompt(slot);
  DataManager::TryMarkInventorySlotUnlockNotifyViewed();
}

// Who opens the inventory sees the new place there.
void HUDLayer::OnLayerShown(game::LayerType type) {
  if (type != LayerType::Inventory) return;
  // Marked here as well, so a slot still pending is not announced after the player has been in the
  // inventory.
  DataManager::TryMarkInventorySlotUnlockNotifyViewed();
  if (const auto prompts = Owner().GetInChildren<ISlotUnlockPrompts>()) prompts->HideInventorySlotUnlockPrompt();
}

// ---- how it opens ----

void LayerManager::ShowHUDLayer() {
  Open<HUDLayer>(LayerType::HUD);
  ShowTopbarLayer();
}

}  // namespace game
