/*
 * Shows a mode's offers in rows and sells them, with everything that differs between modes reached
 * through the TokenShop that Shop() returns. The layer hands Rows() to the scroll list, a row
 * passes its offers on to its cells, and each cell keeps a copy of its own. A purchase raises
 * onPurchased, which redraws the enabled cells and makes the layer build its rows anew.
 */
#include "modes/match/token_shop.h"

#include "config/assets/picture_assets.h"
#include "config/config_holder.h"
#include "core/game_events.h"
#include "modes/match/season_time.h"
#include "playerdata/wallet/data_manager_currencies.h"
#include "playerdata/wallet/data_manager_rewards.h"
#include "ui/items/reward_texts.h"
#include "ui/layer_manager.h"

namespace game {

void TokenShopItem::OnCreated() {
  // Both functions read offer_ when they are called, so this one registration serves whatever
  // offer the cell is given later.
  _buyButton->Sells(
      [this] {
        // Who has too few gems is led to more of them by the button.
        const bool canPay =
            offer_.Currency == RewardType::Gem || DataManager::HasEnoughCurrency(offer_.Currency, offer_.Price);
        // A price of 0 is passed as kind None, whatever currency the offer names. With a price of
        // 50 gems and only 10 owned, CanBeHad still holds while the offer is open and not sold
        // out.
        return Price{.Kind = offer_.Price > 0 ? offer_.Currency : RewardType::None,
                     .Amount = offer_.Price,
                     .CanBeHad = canPay && IsOpen() && !IsSoldOut()};
      },
      [this](const Price&) { OnClickBuy(); });
}

void TokenShopItem::OnEnabled() {
  for (GameEvent<>* const change : {&Shop().onPurchased, &Shop().onTokenChange, &GameEvents::OnGemChange})
    heard_.Add(*change, this, &TokenShopItem::UpdateUI);
}

bool TokenShopItem::IsOpen() const { return !Shop().isOpen || Shop().isOpen(offer_.Id); }
bool TokenShopItem::IsSoldOut() const {
  // A limit of 0 or less means no limit. With a limit of 3, the third counted purchase makes this
  // true.
  return offer_.MaxPurchasePerSeason > 0 && Shop().purchased(offer_.Id) >= offer_.MaxPurchasePerSeason;
}

// ---- what it shows ----

void TokenShopItem::SetData(const TokenOffer& offer) {
  // A purchase fills the rows again, often with the same offer in the same cell; the button
  // forgets only when the id changes.
  if (offer.Id != offer_.Id) _buyButton->Forget();
  offer_ = offer;
  // This comes after the row has switched the cell on, so an offer without a reward still ends up
  // hidden.
  Owner().SetActive(offer.ItemToSell.RewardType != RewardType::None);
  UpdateUI();
}

void TokenShopItem::UpdateUI() {
  if (offer_.ItemToSell.RewardType == RewardType::None) return;
  const RewardItem& item = offer_.ItemToSell;
  const int limit = offer_.MaxPurchasePerSeason;
  _name->SetText(RewardName(item));
  _quantity->SetText(Format("x{0}", item.Quantity));
  if (const auto& icons = Config().RewardItemSO)
    if (const auto icon = icons->GetIcon(item.RewardType, item.ItemId)) _icon->SetSprite(icon);
  // A limit of 5 with 2 bought shows 3/5; with 7 counted the maximum keeps it at 0/5.
  _remainingPurchaseText->SetText(limit < 1 ? ""
                                            : Format("{0} {1}/{2}", TextUtility::GetI2("ui_remain"),
                                                     std::max(limit - Shop().purchased(offer_.Id), 0), limit));
  for (const Ref<SceneObject>& lock : _lockedObjects) lock->SetActive(!IsOpen());
  _buyButton->Refresh();
}

// ---- what it sells ----

void TokenShopItem::OnClickBuy() {
  const TokenShop& shop = Shop();
  const auto refuse = [](const char* why) { LayerManager::Instance()->ShowFeedbackLayer(TextUtility::GetI2(why)); };
  if (!IsOpen()) return refuse("ui_shop_locked");
  if (IsSoldOut()) return refuse("ui_buy_limited");
  // Paying comes last among the checks, so a locked or sold out offer costs nothing.
  if (!DataManager::SpendCurrency(offer_.Currency, offer_.Price, shop.source)) return refuse("ui_not_enough_currency");
  const TokenOffer sold = offer_;  // the screen may fill its rows anew meanwhile
  if (shop.onPaid) shop.onPaid(sold.Currency, sold.Price);
  shop.countPurchase(sold.Id, 1);
  DataManager::ClaimReward(sold.ItemToSell, shop.source);
  LayerManager::Instance()->ShowRewardLayer({sold.ItemToSell});
  // Raised after the purchase is counted, since the listeners read purchased() to redraw what
  // remains.
  shop.onPurchased();
}

// ---- the list ----

void TokenShopRow::SetData(const IRecyclerData& row) {
  const auto& offers = static_cast<const ShopThreeItemData&>(row);
  for (size_t i = 0; i < _items.size(); ++i) {
    const bool isThere = static_cast<int>(i) < offers.ValidCount;
    _items[i]->Owner().SetActive(isThere);
    // PackDatas holds pointers into the list given to AddOffers, so that list has to outlive the
    // rows. Slots from ValidCount on are not read.
    if (isThere) _items[i]->SetData(*offers.PackDatas[i]);
  }
}

void TokenShopLayer::RegisterEvents() {
  Listen(Shop().onPurchased, &TokenShopLayer::ReloadData);
  EverySecond(&TokenShopLayer::ShowTimeLeft);
}

void TokenShopLayer::InitLayer(std::function<void()> onHideLayer) {
  CallOnceHidden(std::move(onHideLayer));
  ReloadData();
  // Only opening the screen jumps to the top; the reload after a purchase does not ask for it.
  _recyclerScroll->JumpToIndex(0);
}

void TokenShopLayer::ReloadData() { _recyclerScroll->Initialize(Rows()); }
void TokenShopLayer::ShowTimeLeft() { _seasonResetTimeText->SetText(FormatSeasonTime(Shop().secondsLeft())); }

}  // namespace game
