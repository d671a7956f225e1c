/*
 * Runs the popups that offer a boost for an advert or for gems. OfferNowAndThen is the loop behind
 * both: it waits, asks the subclass for an offer through FindOffer, and lets ShowPopup hold it on
 * the screen until its time is up or HidePopup is called. The flag isOffered_ joins the parts:
 * buying lowers it, ShowPopup sees that and hides the view, and other managers read it so as not
 * to offer at the same time. The subclasses decide on timing, price, badge and what a click on the
 * button does.
 */
#include "economy/offers/stat_offer_manager.h"

#include <algorithm>

#include "config/config_holder.h"
#include "config/game_constant.h"
#include "config/map_growth.h"
#include "config/records/economy.h"
#include "core/game_events.h"
#include "economy/offers/popup_stat_gem_layer.h"
#include "enemies/enemy_registry.h"
#include "engine/base/numbers.h"
#include "engine/base/random.h"
#include "engine/base/register.h"
#include "kinds/tutorial_type.h"
#include "player/player_instance.h"
#include "playerdata/data_manager_progress.h"
#include "playerdata/data_manager_stats.h"
#include "playerdata/quests/data_manager_tutorials.h"
#include "playerdata/wallet/data_manager_currencies.h"
#include "playerdata/wallet/data_manager_rewards.h"
#include "save/records/popup_stat_save_data.h"
#include "screens/popups/ui_auto_trigger_manager.h"
#include "services/ad_service.h"
#include "ui/items/reward_item_fly_effect_controller.h"
#include "ui/layer_manager.h"
#include "ui/text_utility.h"
#include "world/gates/cutscene_camera_manager.h"

COMPONENT(game::PopupStatManager)
COMPONENT(game::PopupStatGemManager)

namespace game {
namespace {

// He has the world before him and the time to look aside.
bool IsPlayerFree() {
  // A missing hero does not count as a dead one, so it does not hold the offer back.
  const auto hero = PlayerInstance::Instance();
  return !UIAutoTriggerManager::IsAnyBlockingLayerActive() && !(hero && hero->IsDead()) &&
         !CutsceneCameraManager::IsPlayingCutscene() && !EnemyRegistry::IsBossHunting();
}

const std::vector<RewardType>& UnlockedStats() {
  return InfinityHelper::GetAllUnlockedRewardStatsType(Config().GetMaps(), DataManager::GetCurrentLevel());
}

}  // namespace

// ---- when ----

void StatOfferManager::OnCreated() {
  view->BuyButton()->Sells([this] { return PriceNow(); }, [this](const Price&) { OnBuyClicked(); });
  view->CloseButton()->onClick.Add(this, &StatOfferManager::HidePopup);
  view->Hide();
  heard_.Add(GameEvents::OnLanguageChanged, this, &StatOfferManager::SpeakAnew);
}

// The badge is a finished text in the old language, so it has to be made again from the offer.
// With nothing on offer there is nothing to redo, as ShowPopup asks for a fresh badge.
void StatOfferManager::SpeakAnew() {
  if (!isOffered_) return;
  view->ShowBadge(BadgeOf(offer_));
  view->BuyButton()->Refresh();
}

Task<> StatOfferManager::OfferNowAndThen() {
  constexpr float Look = 1, Spread = 10, LeastPause = 5;  // seconds
  while (!DataManager::IsTutorialCompleted(TutorialType::TutOpenChest)) co_await Seconds(Look);
  bool isFirst = true;
  // The config is read again in each round. Without one the routine ends, and only OnEnabled
  // starts another.
  while (const std::optional<Timing> timing = GetTiming()) {
    // An interval of 60 gives a pause between 50 and 70 seconds. One of 8 could fall to -2, and is
    // lifted to 5.
    const float pause = std::max(timing->Interval + Random::Between(-Spread, Spread), LeastPause);
    co_await Seconds(std::exchange(isFirst, false) ? timing->First : pause);
    while (!IsPlayerFree() || !CanBePaid()) co_await Seconds(Look);
    // FindOffer writes its pick into the saved history, so it is asked only when the popup can
    // come up. If another offer is open, this one sits out a whole pause and does not queue behind
    // it.
    const std::optional<StatOffer> offer = IsAnotherOffered() ? std::nullopt : FindOffer();
    if (offer) co_await ShowPopup(*offer, timing->Duration);
  }
}

// It stays for so many seconds in which the player can see it.
Task<> StatOfferManager::ShowPopup(StatOffer offer, float seconds) {
  constexpr float Look = 0.25f;
  offer_ = offer;
  isOffered_ = true;
  view->Show(offer_, BadgeOf(offer_));
  // HidePopup only lowers the flag, so the view goes away at the next look, up to a quarter of a
  // second later. An offer of 10 seconds lasts for 40 looks at which the player was free, however
  // long that takes.
  for (float left = seconds; isOffered_ && left > 0;) {
    view->UpdateCountdown(left, seconds);
    co_await Seconds(Look);
    // While the advert runs, the countdown stands still and the view is left as it is, so the
    // offer cannot run out under someone who is watching.
    if (view->BuyButton()->IsAdvertShown()) continue;
    const bool isSeen = IsPlayerFree();
    view->SetInView(isSeen);
    if (isSeen) left -= Look;
  }
  isOffered_ = false;
  view->Hide();
}

bool StatOfferManager::IsAnotherOffered() const {
  // Only managers under the same parent are asked, so popups have to share one to keep out of each
  // other's way.
  return std::ranges::any_of(Owner().Parent()->GetAllInChildren<StatOfferManager>(),
                             [](const Ref<StatOfferManager>& other) { return other->IsOffering(); });
}

void StatOfferManager::Grant(const RewardItem& boost, const std::string& source, Vector3 from) {
  // The reward is given first and the flight is only for show: without a controller the player
  // still has the boost.
  DataManager::ClaimReward(boost, source);
  if (const auto flights = RewardItemFlyEffectController::Instance())
    Start(flights->PlayAddItemToDesiredPositionAnimation(boost, from));
}

// ---- for an advert ----

constexpr StatRate AdvertRate{.packPrice = 49, .perGems = 49};

std::optional<StatOfferManager::Timing> PopupStatManager::GetTiming() const {
  const auto* const rules = Config().GetPopupStatAdsConfig();
  if (!rules) return {};
  return Timing{rules->FirstPopupDelaySeconds, rules->PopupDurationSeconds, rules->PopupIntervalSeconds};
}

// Adverts take a while to be ready, and go with the network.
bool PopupStatManager::CanBePaid() const { return AdService::HasRewarded(); }

// Also when the player took another save while an advert was running.
static PopupStatSaveData& PastOffers() {
  if (!DataManager::PopupStatSaveData) DataManager::InitPopupStatSystem();
  return *DataManager::PopupStatSaveData;
}

std::optional<StatOffer> PopupStatManager::FindOffer() {
  const PopupStatAdsData& rules = *Config().GetPopupStatAdsConfig();
  // A limit of 0 or less means no limit.
  const bool isCapped = rules.MaxAdsPerDay > 0 && viewsThisRun_ >= rules.MaxAdsPerDay;
  if (isCapped) return {};
  std::vector<RewardType> stats = UnlockedStats();
  // Stats without a worth are dropped here, so that BoostWorth has a value for whichever one is
  // picked below.
  std::erase_if(stats, [&](RewardType stat) { return !BoostWorth(stat, rules.GemValue, AdvertRate); });
  if (stats.empty()) return {};

  PopupStatSaveData& past = PastOffers();
  const RewardType stat = PickStat(stats, past.RecentPopupHistory, rules.NoRepeatWindow, rules.BiomePriorityConfigs);
  // Noted when it is offered, not when it is taken: a boost that the player ignored also has to
  // wait for its next turn.
  past.AddToHistory(static_cast<int>(stat), rules.NoRepeatWindow);
  DataManager::SavePopupStatData(DataManager::PopupStatSaveData);
  StatOffer offer{.Boost = *BoostWorth(stat, rules.GemValue, AdvertRate)};
  // Counts the view that this offer would become. With X2EveryNViews at 3 and two views behind it,
  // 3 % 3 is 0 and the boost is doubled. The count grows only with a reward, so a doubled offer
  // that was ignored is doubled again when the stat comes back. At 0 nothing is doubled, and the
  // division is not reached.
  const int view = past.GetViewCount(static_cast<int>(stat)) + 1;
  offer.IsDoubled = rules.X2EveryNViews > 0 && view % rules.X2EveryNViews == 0;
  if (offer.IsDoubled) offer.Boost.Quantity *= 2;
  return offer;
}

std::string PopupStatManager::BadgeOf(const StatOffer& offer) const { return offer.IsDoubled ? "×2" : ""; }

// Whoever has watched is paid, once, whatever became of the offer meanwhile.
void PopupStatManager::OnBuyClicked() {
  // Shared by all copies of the callback: the first call takes the boost out, and a second finds
  // nothing to pay. It is also a copy of the offer, which may have been replaced by the time the
  // advert ends.
  const auto boost = std::make_shared<std::optional<RewardItem>>(Offered().Boost);
  const Ref<PopupStatManager> self(this);
  const auto onRewarded = [self, boost, from = View().Place()] {
    const std::optional<RewardItem> won = std::exchange(*boost, {});
    if (!won) return;
    // Only the counter of this run needs the popup to be there still. The saved count and the
    // reward do without it.
    if (self) ++self->viewsThisRun_;
    PastOffers().IncrementViewCount(static_cast<int>(won->RewardType));
    DataManager::SavePopupStatData(DataManager::PopupStatSaveData);
    Grant(*won, GameConstant::watch_ads, from);
  };
  const auto onClosed = [self] {
    if (self) self->HidePopup();
  };
  View().BuyButton()->ShowAdvert(AdsRewardedType::GetAdStatPlacement(Offered().Boost.RewardType), onRewarded, onClosed);
}

// ---- for gems ----

constexpr StatRate GemRate{.packPrice = 249, .perGems = 250};

static int ReducedPrice(int price) {
  // SalePercent is a fraction: at 0.25 a price of 50 becomes 37.5 and is rounded up to 38. At
  // least 1 gem is asked.
  return std::max(RoundUp((1 - Config().GetPopupStatGemConfig()->SalePercent) * static_cast<float>(price)), 1);
}

// At one of the prices, where it is a bargain.
static std::vector<StatOffer> OffersOf(RewardType stat) {
  std::vector<StatOffer> offers;
  for (const int price : Config().GetPopupStatGemConfig()->GemPriceOptions) {
    const std::optional<RewardItem> boost = BoostWorth(stat, price, GemRate);
    // The amount follows from the full price, while the comparison with the shop uses the reduced
    // one, which is what the player pays.
    const int reduced = ReducedPrice(price);
    if (boost && IsBargain(*boost, reduced)) offers.push_back({*boost, price, reduced});
  }
  return offers;
}

std::optional<StatOfferManager::Timing> PopupStatGemManager::GetTiming() const {
  const auto* const rules = Config().GetPopupStatGemConfig();
  if (!rules) return {};
  return Timing{rules->FirstPopupDelaySeconds, rules->PopupDurationSeconds, rules->PopupIntervalSeconds};
}

std::optional<StatOffer> PopupStatGemManager::FindOffer() {
  const PopupStatGemData& rules = *Config().GetPopupStatGemConfig();
  std::vector<RewardType> stats = UnlockedStats();
  // Keeps the stats that have at least one offer, so the list from which one is picked at the end
  // is not empty.
  std::erase_if(stats, [](RewardType stat) { return OffersOf(stat).empty(); });
  if (stats.empty()) return {};

  if (!DataManager::PopupStatGemSaveData) DataManager::InitPopupStatGemSystem();
  PopupStatGemSaveData& past = *DataManager::PopupStatGemSaveData;
  const RewardType stat = PickStat(stats, past.RecentPopupHistory, rules.NoRepeatWindow, rules.BiomePriorityConfigs);
  past.AddToHistory(static_cast<int>(stat), rules.NoRepeatWindow);
  DataManager::SavePopupStatGemData(DataManager::PopupStatGemSaveData);
  const std::vector<StatOffer> offers = OffersOf(stat);
  return Random::Pick(offers);
}

std::string PopupStatGemManager::BadgeOf(const StatOffer& offer) const {
  const int percent = RoundHalfToEven(Config().GetPopupStatGemConfig()->SalePercent * 100);
  // Rounding up can eat the whole reduction: 1 gem at 25 percent off is still 1 gem, and then no
  // sale is announced.
  return offer.Price < offer.OriginPrice ? TextUtility::GetI2Format("ui_sale_off", percent) : "";
}

void PopupStatGemManager::OnBuyClicked() {
  LayerManager::Instance()->ShopPopupStatGemLayer(
      {.Offer = Offered(), .OnBuy = [self = Ref<PopupStatGemManager>(this)] {
         if (self) self->Buy();
       }});
}

// Paid and received in one turn, which is saved as a whole.
void PopupStatGemManager::Buy() {
  const StatOffer& offer = Offered();
  // The offer may have run out while the player was being asked. The flag also stops a second
  // purchase, since HidePopup lowers it after the first. When TakeGem refuses, nothing is given
  // and the offer stays open.
  if (!IsOffering() ||
      !DataManager::TakeGem(static_cast<float>(offer.Price), GameConstant::ECONOMY_SOURCE_POPUP_STAT_GEM))
    return;
  // This leaves the stored offer as it is, so `offer` can still be read for the grant below.
  HidePopup();
  Grant(offer.Boost, GameConstant::shop, View().Place());
  GameEvents::OnGemChange();
}

}  // namespace game
