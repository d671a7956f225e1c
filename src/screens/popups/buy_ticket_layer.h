// Tickets for an advert, and in bundles of 5 and 10 for gems, as often as the day allows.
#pragma once
#include <map>

#include "config/records/reward_item.h"
#include "ui/items/reward_item_ui.h"
#include "ui/layer_base.h"
#include "ui/widgets/price_button.h"

namespace game {

class Tickets;
enum class Bundle;

// One way to get them.
struct TicketOffer {
  Ref<PriceButton> Buy;
  Ref<RewardItemUI> Item;
  Ref<Text> Remaining;  // of today
  DESCRIBE(TicketOffer, Buy, Item, Remaining)
};

class BuyTicketLayer : public LayerBase {
 public:
  void InitLayer(RewardType ticketType);
  void OnCreated() override;
  void RegisterEvents() override;

 private:
  void Offer(const TicketOffer& offer, Bundle size);
  void UpdateUI();
  void ShowOffer(const TicketOffer& offer, int quantity, int remaining) const;
  void ShowArrival(const TicketOffer& offer) const;
  void OnClickWatchAds();
  void BuyBundle(Bundle size, int price);

  Ref<Text> _headerText;
  TicketOffer _ads, _x5, _x10;
  DESCRIBE_MORE(BuyTicketLayer, LayerBase, _headerText, _ads, _x5, _x10)
  RewardType type_ = RewardType::None;
  const Tickets* tickets_ = nullptr;
  std::map<Bundle, int> costs_;  // as they were shown, whatever new balance says
};

// Tickets for portals: for gems only.
class BuyTeleportTicketLayer : public BuyTicketLayer {
 public:
  void InitLayer() { BuyTicketLayer::InitLayer(RewardType::TeleportTicket); }
  DESCRIBE_MORE(BuyTeleportTicketLayer, BuyTicketLayer)
};

}  // namespace game
