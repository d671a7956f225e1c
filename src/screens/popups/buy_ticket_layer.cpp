/*
 * Sells one type of ticket for adverts or for gems and keeps the popup's counts and prices
 * current. OnCreated ties price callbacks and click actions to the buttons once, and InitLayer
 * then selects the type, so the callbacks read tickets_ and costs_ when they run. UpdateUI copies
 * the costs and refreshes the offers, also after a daily reset or an advert. A bought bundle
 * closes the popup, while an advert leaves it open for another.
 */
#include "screens/popups/buy_ticket_layer.h"

#include "core/game_events.h"
#include "engine/base/register.h"
#include "engine/text/unicode.h"
#include "playerdata/daily_counter.h"
#include "playerdata/wallet/tickets.h"
#include "services/ad_service.h"
#include "ui/items/reward_item_fly_effect_controller.h"
#include "ui/items/reward_texts.h"
#include "ui/layer_manager.h"

COMPONENT(game::BuyTicketLayer)
COMPONENT(game::BuyTeleportTicketLayer)

namespace game {
namespace {

void Say(std::string_view term) { LayerManager::Instance()->ShowFeedbackLayer(TextUtility::GetI2(term)); }

const char* PlacementOf(RewardType type) {
  switch (type) {
    case RewardType::TowerTicket: return AdsRewardedType::ADS_TOWER_TICKET_REWARD;
    case RewardType::EssenceHuntTicket: return AdsRewardedType::ADS_ESSENCE_HUNT_TICKET_REWARD;
    case RewardType::BossRaidTicket: return AdsRewardedType::ADS_BOSS_RAID_TICKET_REWARD;
    case RewardType::ArenaTicket: return AdsRewardedType::ADS_ARENA_TICKET_REWARD;
    case RewardType::DiggingShovel: return AdsRewardedType::ADS_DIGGING_SHOVEL_REWARD;
    default: return "";
  }
}

}  // namespace

void BuyTicketLayer::OnCreated() {
  LayerBase::OnCreated();
  Offer(_x5, Bundle::X5);
  Offer(_x10, Bundle::X10);
  if (!_ads.Buy) return;
  const auto price = [this] {
    Price ticket = Price::Advert();
    // Narrows what Price::Advert has already decided: an advert that can't be had stays so, even
    // with claims remaining.
    ticket.CanBeHad &= tickets_->AdsRemaining() != 0;
    return ticket;
  };
  _ads.Buy->Sells(price, [this](const Price&) { OnClickWatchAds(); });
}

void BuyTicketLayer::RegisterEvents() {
  Listen(GameEvents::OnDailyWeeklyQuestReset, &BuyTicketLayer::UpdateUI);  // at midnight
}

// The price is read from costs_, and the click passes on that same amount. BuyBundle therefore
// gets the price on the button, not a newly looked up one.
void BuyTicketLayer::Offer(const TicketOffer& offer, Bundle size) {
  const auto price = [this, size] {
    Price gems = Price::Gems(costs_[size]);
    gems.CanBeHad = tickets_->BundlesRemaining(size) != 0;
    return gems;
  };
  offer.Buy->Sells(price, [this, size](const Price& gems) { BuyBundle(size, gems.Amount); });
}

void BuyTicketLayer::InitLayer(RewardType ticketType) {
  type_ = ticketType;
  tickets_ = TicketsFor(type_);
  _headerText->SetText(ToUpper(RewardName(type_)));
  UpdateUI();
}

// tickets_ is null until InitLayer has found some, and the reset event can lead here too. The
// costs must be copied before ShowOffer, whose Refresh updates the buttons.
void BuyTicketLayer::UpdateUI() {
  if (!tickets_) return;
  for (const Bundle size : {Bundle::X5, Bundle::X10}) costs_[size] = tickets_->BundleCost(size);
  if (_ads.Buy) ShowOffer(_ads, tickets_->PerAd(), tickets_->AdsRemaining());
  ShowOffer(_x5, 5, tickets_->BundlesRemaining(Bundle::X5));
  ShowOffer(_x10, 10, tickets_->BundlesRemaining(Bundle::X10));
}

void BuyTicketLayer::ShowOffer(const TicketOffer& offer, int quantity, int remaining) const {
  offer.Item->SetReward({.RewardType = type_, .Quantity = static_cast<float>(quantity)});
  offer.Remaining->Owner().SetActive(remaining != DailyCounter::Unlimited);
  offer.Remaining->SetText(Format("{0} {1}", TextUtility::GetI2("ui_buy_remaining"), remaining));
  offer.Buy->Refresh();
}

// Nothing flies without the effect controller or a shown item.
void BuyTicketLayer::ShowArrival(const TicketOffer& offer) const {
  const auto flights = RewardItemFlyEffectController::Instance();
  const Vector3 from = offer.Item->Get<RectTransform>()->WorldCenter();
  if (flights && offer.Item->Shown()) Start(flights->PlayAddItemToDesiredPositionAnimation(*offer.Item->Shown(), from));
}

// The advert may end after the popup has gone, or serves other tickets.
void BuyTicketLayer::OnClickWatchAds() {
  // The type is copied at the click, so the claim goes to the tickets the advert was started for,
  // even if the popup has since changed or gone.
  _ads.Buy->ShowAdvert(PlacementOf(type_), [self = Ref<BuyTicketLayer>(this), type = type_] {
    const bool isClaimed = TicketsFor(type)->ClaimByAd();
    if (isClaimed) Say("ui_buy_success");
    if (!self) return;
    if (isClaimed && self->type_ == type && LayerManager::Instance()->IsLayerActive(self->LayerType))
      self->ShowArrival(self->_ads);
    self->UpdateUI();
  });
}

void BuyTicketLayer::BuyBundle(Bundle size, int price) {
  // A failed purchase leaves the popup open.
  if (!tickets_->BuyBundle(size, price)) return;
  // The flight takes its start from the item's position, so it begins before Close.
  ShowArrival(size == Bundle::X5 ? _x5 : _x10);
  Close();
  Say("ui_buy_success");
}

// ---- how it opens ----

void LayerManager::ShowBuyTeleportTicketLayer() {
  Open<BuyTeleportTicketLayer>(LayerType::BuyTeleportTicket);
  ShowTopbarLayer();
}
void LayerManager::ShowBuyTicketLayer(RewardType ticketType) {
  // What isn't sold is won in a game mode.
  if (!TicketsFor(ticketType))
    return ShowResourceSourceLayer(RewardItem{.RewardType = ticketType}, LayerType::GameMode);
  // InitLayer looks the tickets up again by type; the test above has already shown that they
  // exist.
  Open<BuyTicketLayer>(LayerType::BuyTicket, ticketType);
  ShowTopbarLayer();
}

}  // namespace game
