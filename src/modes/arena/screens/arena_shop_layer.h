// The arena's shop: what its tokens buy, until the season ends.
#pragma once
#include <vector>

#include "modes/match/token_shop.h"

namespace game {

class ArenaShopLayer : public TokenShopLayer {
  const TokenShop& Shop() const override;
  std::vector<RecyclerRow> Rows() const override;
  DESCRIBE_MORE(ArenaShopLayer, TokenShopLayer)
};

class ArenaShopItemUI : public TokenShopItem {
  const TokenShop& Shop() const override;
  DESCRIBE_MORE(ArenaShopItemUI, TokenShopItem)
};

class ArenaThreeShopItem : public TokenShopRow {
  DESCRIBE_MORE(ArenaThreeShopItem, TokenShopRow)
};

}  // namespace game
