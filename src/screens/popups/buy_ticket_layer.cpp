#include "screens/popups/buy_ticket_layer.h"

#include "engine/base/register.h"
#include "engine/text/local_format.h"
#include "playerdata/daily_counter.h"
#include "playerdata/wallet/data_manager_currencies.h"
#include "playerdata/wallet/tickets.h"
#include "services/ad_service.h"
#include "ui/ask.h"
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
  OnClick(_ads.Buy, &BuyTicketLayer::OnClickWatchAds);
  OnClick(_x5.Buy, &BuyTicketLayer::OnClickBuyX5);
  OnClick(_x10.Buy, &BuyTicketLayer::OnClickBuyX10);
}

void BuyTicketLayer::InitLayer(RewardType ticketType) {
  type_ = ticketType;
  tickets_ = TicketsFor(type_);
  _headerText->SetText(RewardName(type_));
  UpdateUI();
}

void BuyTicketLayer::UpdateUI() {
  if (!tickets_) return;
  if (_ads.Buy) ShowOffer(_ads, tickets_->PerAd(), tickets_->AdsRemaining());
  ShowOffer(_x5, 5, tickets_->BundlesRemaining(Bundle::X5));
  ShowOffer(_x10, 10, tickets_->BundlesRemaining(Bundle::X10));
  _x5.GemCost->SetText(FormatLocal("{0:N0}", tickets_->BundleCost(Bundle::X5)));
  _x10.GemCost->SetText(FormatLocal("{0:N0}", tickets_->BundleCost(Bundle::X10)));
}

void BuyTicketLayer::ShowOffer(const TicketOffer& offer, int quantity, int remaining) const {
  offer.Item->SetReward({.RewardType = type_, .Quantity = static_cast<float>(quantity)});
  offer.Remaining->Owner().SetActive(remaining != DailyCounter::Unlimited);
  offer.Remaining->SetText(Format("{0} {1}", TextUtility::GetI2("ui_buy_remaining"), remaining));
  offer.Buy->SetInteractable(remaining != 0);
}

// ---- for an advert ----

void BuyTicketLayer::OnClickWatchAds() {
  if (!tickets_) return;
  if (tickets_->AdsRemaining() == 0) return Say("ui_buy_limit_reached");
  const Ref<BuyTicketLayer> self = this;
  _ads.Buy->SetInteractable(false);
  // The advert may end after the popup has gone, or serves other tickets.
  const auto onRewarded = [self, type = type_] { self->OnAdsRewardedCompleted(type); };
  const auto onClosed = [self] { self->UpdateUI(); };
  if (!AdService::TryShowRewarded(PlacementOf(type_), onRewarded, onClosed)) UpdateUI();
}

void BuyTicketLayer::OnAdsRewardedCompleted(RewardType type) {
  if (TicketsFor(type)->ClaimByAd()) Say("ui_buy_success");
  UpdateUI();
}

// ---- for gems ----

void BuyTicketLayer::OnClickBuyX5() { TryBuyBundle(Bundle::X5); }
void BuyTicketLayer::OnClickBuyX10() { TryBuyBundle(Bundle::X10); }

void BuyTicketLayer::TryBuyBundle(Bundle size) {
  if (!tickets_) return;
  if (tickets_->BundlesRemaining(size) == 0) return Say("ui_buy_limit_reached");
  if (!DataManager::HasEnoughGem(static_cast<float>(tickets_->BundleCost(size)))) return OfferGems();
  if (!tickets_->BuyBundle(size)) return;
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
  Open<BuyTicketLayer>(LayerType::BuyTicket, ticketType);
  ShowTopbarLayer();
}

}  // namespace game
