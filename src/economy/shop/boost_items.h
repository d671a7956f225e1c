// A boost in the shop: its sign, what it adds, and a button that names its price.
#pragma once
#include "config/game_constant.h"
#include "core/subscriptions.h"
#include "economy/shop/boosts.h"
#include "ui/widgets/price_button.h"

namespace game {

class ShopBoostItem : public Component {
 public:
  void SetPackId(int packId);  // of the StatProduct that it shows and sells

  void OnCreated() override;
  void OnDestroyed() override { heard_.Clear(); }

 protected:
  // Gives it to the player, and shows what it did.
  virtual void Grant(const RewardItem& reward, BoostPrice price) = 0;
  virtual std::string GemSource(RewardType type) const = 0;
  virtual std::string AdsPlacement(RewardType type) const = 0;

 private:
  void UpdateUI();
  void TellAdvertsLeft(BoostPrice price);
  Price PriceNow() const;
  void Buy(const Price& price);
  void Sell(const StatProduct& product, BoostPrice price);

  Ref<Image> _icon;
  Ref<Text> _statValue, _adsRemainingText;
  Ref<PriceButton> _buyButton;
  Ref<SceneObject> _freeNotifyObj;
  DESCRIBE(ShopBoostItem, _icon, _statValue, _adsRemainingText, _buyButton, _freeNotifyObj)

  int _packID = 0;
  const StatProduct* product_ = nullptr;  // as the player sees it, whatever new balance says
  Subscriptions heard_;
};

// A bit of a stat.
class ShopStatItem : public ShopBoostItem {
  void Grant(const RewardItem& reward, BoostPrice price) override;
  std::string GemSource(RewardType type) const override;
  std::string AdsPlacement(RewardType type) const override;
  DESCRIBE_MORE(ShopStatItem, ShopBoostItem)
};

// Stones that make slots stronger.
class ShopUpgradeStoneItem : public ShopBoostItem {
  void Grant(const RewardItem& reward, BoostPrice price) override;
  std::string GemSource(RewardType) const override { return GameConstant::ECONOMY_SOURCE_UPGRADE_STONE_SHOP; }
  std::string AdsPlacement(RewardType) const override { return "shop_upgrade_stone_free"; }
  DESCRIBE_MORE(ShopUpgradeStoneItem, ShopBoostItem)
};

}  // namespace game
