// Packs after which no advert comes by itself: a small one and a big one.
#pragma once
#include "economy/offers/pack_page.h"

namespace game {

enum class NoForceAdsOfferDisplayMode;

class NoForceAdsOfferPackView : public PackView {
 public:
  bool TrySetVisible(bool isVisible);  // false when he can't buy it, or it lets adverts be
};

class NoForceAdsOfferLayer : public PackPage {
 public:
  static constexpr int SmallDealPackId = 401, BigDealPackId = 402;

  // False: it has nothing to show, and must not stay open.
  bool InitLayer(NoForceAdsOfferDisplayMode displayMode, const std::string& source);

 private:
  std::vector<Ref<NoForceAdsOfferPackView>> packViews;  // one for each pack
  DESCRIBE_MORE(NoForceAdsOfferLayer, LayerBase, packViews)
};

}  // namespace game
