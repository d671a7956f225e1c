/*
 * Shows one boost of the shop and sells it for nothing, for an advert or for gems. UpdateUI looks
 * up the product for the current pack and draws it, and PriceNow names the price from that same
 * product. Buy first takes the payment or uses up the claim, then Sell grants the boost and draws
 * the item anew. The subclasses say how the reward is given and shown, and under which names it is
 * booked.
 */
#include "economy/shop/boost_items.h"

#include <algorithm>

#include "config/assets/picture_assets.h"
#include "config/config_holder.h"
#include "config/game_constant.h"
#include "config/records/economy.h"
#include "core/game_events.h"
#include "core/text_cache.h"
#include "engine/base/numbers.h"
#include "engine/base/register.h"
#include "playerdata/data_manager_stats.h"
#include "playerdata/wallet/data_manager_currencies.h"
#include "playerdata/wallet/data_manager_rewards.h"
#include "services/ad_service.h"
#include "services/adverts/ad_manager.h"
#include "ui/items/stat_change_data.h"
#include "ui/layer_manager.h"

COMPONENT(game::ShopStatItem)
COMPONENT(game::ShopUpgradeStoneItem)

namespace game {

void ShopBoostItem::OnCreated() {
  _buyButton->Sells([this] { return PriceNow(); }, [this](const Price& price) { Buy(price); });
  _buyButton->WasOutdated.Add(this, &ShopBoostItem::UpdateUI);
  heard_.Add(GameEvents::OnServerTimeSynced, this, &ShopBoostItem::UpdateUI);  // also when a day begins
  heard_.Add(GameEvents::OnSkipAdsTicketChange, this, &ShopBoostItem::UpdateUI);
  // Whether an advert is at hand can change while the shop is open, so the item is drawn again
  // both when one has loaded and when loading failed.
  AdmobManager::Instance().OnVideoLoaded.Add(this, &ShopBoostItem::UpdateUI);
  AdmobManager::Instance().OnVideoFailedToLoad.Add(this, &ShopBoostItem::UpdateUI);
}

void ShopBoostItem::SetPackId(int packId) {
  // The button forgets only when the pack really changes. The drawing is renewed either way, as
  // claims may have changed for the same pack.
  if (std::exchange(_packID, packId) != packId) _buyButton->Forget();
  UpdateUI();
}

void ShopBoostItem::UpdateUI() {
  product_ = Config().GetStatProductByPackID(_packID);
  // An unknown pack leaves the old picture standing, but PriceNow then says that it cannot be had.
  if (!product_) return;
  const BoostPrice price = PriceOf(*product_);
  // The amount depends on how it is paid for, so the price has to be known first.
  const RewardItem boost = BoostFor(*product_, price);
  const auto& icons = Config().RewardItemSO;
  _icon->SetSprite(icons ? icons->GetIcon(boost.RewardType, boost.ItemId) : nullptr);
  _statValue->SetText("+" + TextCache::GetFloatString(boost.Quantity));
  _freeNotifyObj->SetActive(price != BoostPrice::Gems);
  TellAdvertsLeft(price);
  _buyButton->Refresh();
}

void ShopBoostItem::TellAdvertsLeft(BoostPrice price) {
  const FreeShopStatConfigData* const gifts = Config().GetFreeShopStatConfig();
  // Without a config one advert a day is assumed, and then the counter stays hidden. With 3 a day
  // and 1 claimed it reads 2/3, and it does not go below 0.
  const int aDay = gifts ? gifts->maxAdsViewPerDay : 1;
  _adsRemainingText->Owner().SetActive(price == BoostPrice::Advert && aDay > 1);
  _adsRemainingText->SetText(Format("{0}/{1}", std::max(aDay - DataManager::GetAdsClaimCount(_packID), 0), aDay));
}

Price ShopBoostItem::PriceNow() const {
  if (!product_) return {.CanBeHad = false};
  switch (PriceOf(*product_)) {
    case BoostPrice::Nothing: return {};
    case BoostPrice::Advert: return Price::Advert();
    case BoostPrice::Gems: break;
  }
  return Price::Gems(Truncate(product_->RealPrice));
}

// By the time that an advert ends, this may show another product.
void ShopBoostItem::Buy(const Price& price) {
  const StatProduct& product = *product_;
  const RewardType type = product.Reward.RewardType;
  // The kind of price picks the way: None is the free claim, SkipAdsTicket the advert, and the
  // rest is paid in gems. In each of them the boost is given only if the claim or the payment went
  // through.
  if (price.Kind == RewardType::None) {
    if (DataManager::TryClaimFreeStatProduct(product.PackID)) Sell(product, BoostPrice::Nothing);
  } else if (price.Kind == RewardType::SkipAdsTicket) {
    // `product` refers to the entry in the config and not to product_, so the player gets what he
    // clicked on even if this item has moved on to another pack.
    _buyButton->ShowAdvert(AdsPlacement(type), [self = Ref<ShopBoostItem>(this), &product] {
      if (self && DataManager::TryClaimAdsStatProduct(product.PackID)) self->Sell(product, BoostPrice::Advert);
    });
  } else if (DataManager::TakeGem(static_cast<float>(price.Amount), GemSource(type))) {
    Sell(product, BoostPrice::Gems);
    GameEvents::OnGemChange();
  }
}

void ShopBoostItem::Sell(const StatProduct& product, BoostPrice price) {
  Grant(BoostFor(product, price), price);
  // Must come after the grant, when the claim is used up and the next price may be another one.
  UpdateUI();
  // Gems use up no free claim, so the shop's notice can change only after the other two ways.
  if (price != BoostPrice::Gems) GameEvents::OnChangeShopNotify(DataManager::HasAnyClaimableFreeStatProduct());
}

void ShopStatItem::Grant(const RewardItem& reward, BoostPrice price) {
  LayerManager& layers = *LayerManager::Instance();
  // Has to be taken before the claim. Afterwards it would hold the new stats already, and the
  // layer would have no change to show.
  const auto before = layers.CapturePlayerStatSnapshot();
  DataManager::ClaimReward(reward, price == BoostPrice::Gems ? GameConstant::shop : GameConstant::shop_free);
  layers.ShowPlayerStatChangeLayer(before);
  // Told only for the boost that cost nothing, not for one that took an advert.
  if (price == BoostPrice::Nothing) GameEvents::OnFreeShopStatClaimed();
}
std::string ShopStatItem::GemSource(RewardType type) const { return Format("stat_shop_{0}", NameOf(type)); }
std::string ShopStatItem::AdsPlacement(RewardType type) const {
  return "shop_" + AdsRewardedType::GetAdStatPlacement(type);
}

void ShopUpgradeStoneItem::Grant(const RewardItem& reward, BoostPrice price) {
  DataManager::ClaimReward(reward, price == BoostPrice::Gems ? GameConstant::shop : GameConstant::open_chest);
  LayerManager::Instance()->ShowRewardLayer({reward});
}

}  // namespace game
