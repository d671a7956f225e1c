// The shop of the boss raid. Its parts open one after another, by the tokens that were spent in it this season.
#pragma once
#include <vector>

#include "modes/match/token_shop.h"

namespace game {

class BossRaidShopLayer : public TokenShopLayer {
  const TokenShop& Shop() const override;
  std::vector<RecyclerRow> Rows() const override;
  DESCRIBE_MORE(BossRaidShopLayer, TokenShopLayer)
};

// Over each part but the first: how far it is to it.
class ContentShopBossRaid : public Component, public IRecyclerCell {
 public:
  void SetData(const IRecyclerData& row) override;

 private:
  Ref<Text> _contentText;
  DESCRIBE(ContentShopBossRaid, _contentText)
};

class BossRaidShopItemUI : public TokenShopItem {
  const TokenShop& Shop() const override;
  DESCRIBE_MORE(BossRaidShopItemUI, TokenShopItem)
};

class ThreeShopItem : public TokenShopRow {
  DESCRIBE_MORE(ThreeShopItem, TokenShopRow)
};

}  // namespace game
