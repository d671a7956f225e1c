// The shops of game modes: what they sell for the tokens of their mode, three offers in a row, some of them only so many
// times a season. The modes' shops differ in a few functions.
//
//   class ArenaShopItemUI : public TokenShopItem {
//     const TokenShop& Shop() const override { return arenaShop; }
//   };
#pragma once
#include <array>
#include <string>
#include <vector>

#include "core/game_event.h"
#include "core/subscriptions.h"
#include "engine/screen/image.h"
#include "engine/screen/text.h"
#include "ui/lists/row_records.h"
#include "ui/widgets/price_button.h"

namespace game {

struct TokenShop {
  std::string source;                                        // what the books say
  int (*purchased)(int offer);                               // this season
  void (*countPurchase)(int offer, int count);               // in the save
  GameEvent<>& onPurchased;                                  // for the shop's screen, and all its offers
  GameEvent<>& onTokenChange;                                // of the mode's own tokens
  bool (*isOpen)(int offer) = nullptr;                       // none: all are
  void (*onPaid)(RewardType currency, int price) = nullptr;  // for shops whose parts open by what was spent
};

// An offer, whichever mode's configuration has it.
struct TokenOffer {
  int Id = 0;
  RewardItem ItemToSell;
  RewardType Currency{};
  int Price = 0;
  int MaxPurchasePerSeason = 0;  // below 1: no limit

  template <class Item>
  static TokenOffer From(const Item& item) {
    return {item.Id, item.ItemToSell, item.Currency, item.Price, item.MaxPurchasePerSeason};
  }
};

class TokenShopItem : public Component {
 public:
  void SetData(const TokenOffer& offer);
  void UpdateUI();
  void OnClickBuy();

  void OnCreated() override;
  void OnEnabled() override;
  void OnDisabled() override { heard_.Clear(); }

 protected:
  virtual const TokenShop& Shop() const = 0;

 private:
  bool IsSoldOut() const;
  bool IsOpen() const;

  Ref<Text> _name, _remainingPurchaseText, _quantity;
  Ref<Image> _icon;
  Ref<PriceButton> _buyButton;
  std::vector<Ref<SceneObject>> _lockedObjects;  // shown while its part of the shop is closed
  DESCRIBE(TokenShopItem, _name, _remainingPurchaseText, _quantity, _icon, _buyButton, _lockedObjects)
  TokenOffer offer_;
  Subscriptions heard_;
};

// A row of three offers.
template <class Item>
class TokenShopRow : public Component, public IRecyclerCell {
 public:
  void SetData(const IRecyclerData& row) override {
    const auto& offers = static_cast<const ThreeItemData<Item>&>(row);
    for (size_t i = 0; i < _items.size(); ++i) {
      const bool isThere = static_cast<int>(i) < offers.ValidCount;
      _items[i]->Owner().SetActive(isThere);
      if (isThere) _items[i]->SetData(TokenOffer::From(*offers.PackDatas[i]));
    }
  }

 private:
  std::vector<Ref<TokenShopItem>> _items;
  DESCRIBE(TokenShopRow, _items)
};

// Rows of three with these offers, in their order.
template <class Item>
void AddTokenShopRows(const std::vector<Item>& offers, float height, std::vector<RecyclerRow>& rows) {
  for (size_t first = 0; first < offers.size(); first += 3) {
    const auto row = std::make_shared<ThreeItemData<Item>>(height);
    for (size_t i = first; i < std::min(first + 3, offers.size()); ++i)
      row->PackDatas[static_cast<size_t>(row->ValidCount++)] = &offers[i];
    rows.push_back(row);
  }
}

}  // namespace game
