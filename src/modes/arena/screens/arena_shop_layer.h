// The arena's shop: what its tokens buy, until the season ends.
#pragma once
#include <functional>

#include "modes/match/token_shop.h"
#include "ui/layer_base.h"

namespace game {

class ArenaShopLayer : public LayerBase {
 public:
  void InitLayer(std::function<void()> onHideLayer);
  void RegisterEvents() override;

 private:
  void ReloadData();
  void ShowTimeLeft();

  Ref<AdvancedRecyclerScroll> _recyclerScroll;
  Ref<Text> _seasonResetTimeText;
  DESCRIBE_MORE(ArenaShopLayer, LayerBase, _recyclerScroll, _seasonResetTimeText)
};

class ArenaShopItemUI : public TokenShopItem {
  const TokenShop& Shop() const override;
  DESCRIBE_MORE(ArenaShopItemUI, TokenShopItem)
};

class ArenaThreeShopItem : public TokenShopRow<ArenaShopItem> {
  DESCRIBE_MORE(ArenaThreeShopItem, TokenShopRow<ArenaShopItem>)
};

}  // namespace game
