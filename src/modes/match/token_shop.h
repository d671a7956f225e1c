// The shops of game modes: what they sell for the tokens of their mode, three offers in a row, some of them only so many
// times a season. The modes' shops differ in a few functions, and in what they list.
//
//   class ArenaShopItemUI : public TokenShopItem {
//     const TokenShop& Shop() const override { return arenaShop; }
//   };
#pragma once
#include <cstdint>
#include <functional>
#include <string>
#include <vector>

#include "config/records/mode_economy.h"
#include "core/game_event.h"
#include "core/subscriptions.h"
#include "engine/screen/image.h"
#include "engine/screen/text.h"
#include "ui/layer_base.h"
#include "ui/lists/row_records.h"
#include "ui/widgets/price_button.h"

namespace game {

struct TokenShop {
  std::string source;                                        // what the books say
  int (*purchased)(int offer);                               // this season
  void (*countPurchase)(int offer, int count);               // in the save
  GameEvent<>& onPurchased;                                  // for the shop's screen, and all its offers
  GameEvent<>& onTokenChange;                                // of the mode's own tokens
  int64_t (*secondsLeft)();                                  // of the season
  bool (*isOpen)(int offer) = nullptr;                       // none: all are
  void (*onPaid)(RewardType currency, int price) = nullptr;  // for shops whose parts open by what was spent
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
class TokenShopRow : public Component, public IRecyclerCell {
 public:
  void SetData(const IRecyclerData& row) override;  // ShopThreeItemData

 private:
  std::vector<Ref<TokenShopItem>> _items;
  DESCRIBE(TokenShopRow, _items)
};

class TokenShopLayer : public LayerBase {
 public:
  void InitLayer(std::function<void()> onHideLayer);
  void RegisterEvents() override;

 protected:
  virtual const TokenShop& Shop() const = 0;
  virtual std::vector<RecyclerRow> Rows() const = 0;
  // For Rows: three in each, in their order.
  template <class Offer>
  void AddOffers(const std::vector<Offer>& offers, std::vector<RecyclerRow>& rows) const {
    const float height = _recyclerScroll->GetHeightData(CellType::ThreeRow);
    for (size_t first = 0; first < offers.size(); first += 3) {
      const auto row = std::make_shared<ShopThreeItemData>(height);
      for (size_t i = first; i < std::min(first + 3, offers.size()); ++i)
        row->PackDatas[static_cast<size_t>(row->ValidCount++)] = &offers[i];
      rows.push_back(row);
    }
  }

  Ref<AdvancedRecyclerScroll> _recyclerScroll;
  Ref<Text> _seasonResetTimeText;
  DESCRIBE_MORE(TokenShopLayer, LayerBase, _recyclerScroll, _seasonResetTimeText)

 private:
  void ReloadData();
  void ShowTimeLeft();
};

}  // namespace game
