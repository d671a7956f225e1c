// Packs for money, after which no advert comes by itself: a small one and a big one.
#pragma once
#include <array>

#include "ui/items/reward_group_ui.h"
#include "ui/layer_base.h"

namespace game {

enum class NoForceAdsOfferDisplayMode;

class NoForceAdsOfferPackView : public Component {
 public:
  int PackId() const { return packId; }
  bool TrySetVisible(bool isVisible);  // false when there is no such pack, or it lets adverts be

 private:
  int packId = 0;
  Ref<Button> buyButton;
  Ref<Text> priceText;
  Ref<RewardGroupUI> rewardGroupUI;
  DESCRIBE(NoForceAdsOfferPackView, packId, buyButton, priceText, rewardGroupUI)
};

class NoForceAdsOfferLayer : public LayerBase {
 public:
  static constexpr int SmallDealPackId = 401, BigDealPackId = 402;

  bool InitLayer(NoForceAdsOfferDisplayMode displayMode);  // false: it has nothing to show, and must not stay open

 private:
  std::vector<Ref<NoForceAdsOfferPackView>> packViews;  // one for each pack
  DESCRIBE_MORE(NoForceAdsOfferLayer, LayerBase, packViews)
};

}  // namespace game
