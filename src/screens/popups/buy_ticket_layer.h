// Tickets for an advert, and in bundles of 5 and 10 for gems, as often as the day allows.
#pragma once
#include "config/records/reward_item.h"
#include "engine/screen/text.h"
#include "ui/items/reward_item_ui.h"
#include "ui/layer_base.h"

namespace game {

class Tickets;
enum class Bundle;

// One way to get them.
struct TicketOffer {
  Ref<Button> Buy;
  Ref<RewardItemUI> Item;
  Ref<Text> Remaining;  // of today
  Ref<Text> GemCost;
  DESCRIBE(TicketOffer, Buy, Item, Remaining, GemCost)
};

class BuyTicketLayer : public LayerBase {
 public:
  void InitLayer(RewardType ticketType);
  void OnCreated() override;

 private:
  void UpdateUI();
  void ShowOffer(const TicketOffer& offer, int quantity, int remaining) const;
  void OnClickWatchAds();
  void OnAdsRewardedCompleted(RewardType type);
  void OnClickBuyX5();
  void OnClickBuyX10();
  void TryBuyBundle(Bundle size);

  Ref<Text> _headerText;
  TicketOffer _ads, _x5, _x10;
  DESCRIBE_MORE(BuyTicketLayer, LayerBase, _headerText, _ads, _x5, _x10)
  RewardType type_ = RewardType::None;
  const Tickets* tickets_ = nullptr;
};

// Tickets for portals: for gems only.
class BuyTeleportTicketLayer : public BuyTicketLayer {
 public:
  void InitLayer() { BuyTicketLayer::InitLayer(RewardType::TeleportTicket); }
  DESCRIBE_MORE(BuyTeleportTicketLayer, BuyTicketLayer)
};

}  // namespace game
