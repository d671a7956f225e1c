#include "economy/shop/boost_items.h"

#include "config/assets/picture_assets.h"
#include "config/config_holder.h"
#include "config/game_constant.h"
#include "config/records/economy.h"
#include "core/game_events.h"
#include "core/text_cache.h"
#include "engine/base/register.h"
#include "engine/base/time.h"
#include "playerdata/data_manager_stats.h"
#include "playerdata/wallet/data_manager_currencies.h"
#include "playerdata/wallet/data_manager_rewards.h"
#include "services/ad_service.h"
#include "ui/items/stat_change_data.h"
#include "ui/layer_data.h"
#include "ui/layer_manager.h"
#include "ui/text_utility.h"

COMPONENT(game::ShopStatItem)
COMPONENT(game::ShopUpgradeStoneItem)

namespace game {

void ShopBoostItem::OnCreated() {
  _buyButton->onClick.Add(this, &ShopBoostItem::OnBuyButtonClicked);
  _adsButton->onClick.Add(this, &ShopBoostItem::OnAdsButtonClicked);
  heard_.Add(GameEvents::OnServerTimeSynced, this, &ShopBoostItem::UpdateUI);  // also when a day begins
  heard_.Add(GameEvents::OnSkipAdsTicketChange, this, &ShopBoostItem::UpdateUI);
}

// ---- what it shows ----

void ShopBoostItem::SetPackId(int packId) {
  const bool isAnother = std::exchange(_packID, packId) != packId;
  UpdateUI();
  if (isAnother) newPriceAt_ = -1;
}

void ShopBoostItem::UpdateUI() {
  const StatProduct* const product = Config().GetStatProductByPackID(_packID);
  if (!product) return;
  const BoostPrice price = PriceOf(*product);
  if (std::exchange(price_, price) != price) newPriceAt_ = Time::RealNow();
  const RewardItem boost = BoostFor(*product, price_);
  const auto& icons = Config().RewardItemSO;
  _icon->SetSprite(icons ? icons->GetIcon(boost.RewardType, boost.ItemId) : nullptr);
  _statValue->SetText("+" + TextCache::GetFloatString(boost.Quantity));
  ShowPrice(product->RealPrice);
}

void ShopBoostItem::ShowPrice(float gems) {
  const bool isFree = price_ == BoostPrice::Nothing, isForAdvert = price_ == BoostPrice::Advert;
  _buyButton->Owner().SetActive(!isForAdvert);
  _adsButton->Owner().SetActive(isForAdvert);
  _freeNotifyObj->SetActive(isFree || isForAdvert);
  _gemIcon->SetActive(!isFree);
  _gemCost->SetText(isFree ? TextUtility::GetI2("free") : TextCache::GetFloatString(gems));
  _buyButtonImage->SetSprite(isFree ? freeButton : usualButton);
  if (!isForAdvert) return;
  const FreeShopStatConfigData* const gifts = Config().GetFreeShopStatConfig();
  const int limit = gifts ? gifts->maxAdsViewPerDay : 1;
  _adsRemainingText->SetText(Format("{0}/{1}", limit - DataManager::GetAdsClaimCount(_packID), limit));
}

// ---- what it sells ----

// Only what is sold for the price that the player has seen: what was free a moment ago must cost neither gems nor a
// ticket now, not even when he taps twice.
const StatProduct* ShopBoostItem::ChosenProduct() {
  constexpr double TimeToSee = 0.5;
  const StatProduct* const product = Config().GetStatProductByPackID(_packID);
  if (!product || Time::RealNow() - newPriceAt_ < TimeToSee) return nullptr;
  if (PriceOf(*product) == price_) return product;
  UpdateUI();
  return nullptr;
}

void ShopBoostItem::OnBuyButtonClicked() {
  const StatProduct* const product = ChosenProduct();
  if (!product) return;
  if (price_ == BoostPrice::Nothing) {
    if (DataManager::TryClaimFreeStatProduct(_packID)) Sell(*product, price_);
  } else if (DataManager::TakeGem(product->RealPrice, GemSource(product->Reward.RewardType))) {
    Sell(*product, BoostPrice::Gems);
    GameEvents::OnGemChange();
  } else {
    LayerManager::Instance()->ShowConfirmationLayer(
        {.Content = "ui_not_enough_gem", .Mode = ConfirmationLayerMode::OK});
  }
}

// By the time that the advert ends, this may show another product.
void ShopBoostItem::OnAdsButtonClicked() {
  const StatProduct* const product = ChosenProduct();
  if (!product) return;
  const Ref<ShopBoostItem> self = this;
  AdService::TryShowRewarded(AdsPlacement(product->Reward.RewardType), [self, id = _packID] {
    const StatProduct* const seen = Config().GetStatProductByPackID(id);
    if (seen && DataManager::TryClaimAdsStatProduct(id)) self->Sell(*seen, BoostPrice::Advert);
  });
}

void ShopBoostItem::Sell(const StatProduct& product, BoostPrice price) {
  Grant(BoostFor(product, price), price);
  UpdateUI();
  if (price != BoostPrice::Gems) GameEvents::OnChangeShopNotify(DataManager::HasAnyClaimableFreeStatProduct());
}

void ShopStatItem::Grant(const RewardItem& reward, BoostPrice price) {
  LayerManager& layers = *LayerManager::Instance();
  const auto before = layers.CapturePlayerStatSnapshot();
  DataManager::ClaimReward(reward, price == BoostPrice::Gems ? GameConstant::shop : GameConstant::shop_free);
  layers.ShowPlayerStatChangeLayer(before);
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
