// The shop of the boss raid. Its parts open one after another, by the tokens that were spent in it this season.
#pragma once
#include <functional>

#include "modes/match/token_shop.h"
#include "ui/layer_base.h"

namespace game {

class BossRaidShopLayer : public LayerBase {
 public:
  void InitLayer(std::function<void()> onHideLayer);
  void RegisterEvents() override;

 private:
  void ReloadData();
  void UpdateSeasonResetTime();

  Ref<AdvancedRecyclerScroll> _recyclerScroll;
  Ref<Text> _seasonResetTimeText;
  DESCRIBE_MORE(BossRaidShopLayer, LayerBase, _recyclerScroll, _seasonResetTimeText)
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

class ThreeShopItem : public TokenShopRow<BossRaidShopItem> {
  DESCRIBE_MORE(ThreeShopItem, TokenShopRow<BossRaidShopItem>)
};

}  // namespace game
