/*
 * Decides which of the two advert-free packs are shown, and whether the offer may open at all. The
 * manager checks that interstitial adverts are on, opens the layer and closes it again if
 * InitLayer refuses. InitLayer checks the mode and the views, then needs every view to accept its
 * state before the showing is reported.
 */
#include "economy/offers/no_force_ads_offer_layer.h"

#include <algorithm>

#include "config/assets/economy_assets.h"
#include "engine/base/register.h"
#include "kinds/no_force_ads_offer_display_mode.h"
#include "services/ad_service.h"
#include "ui/layer_manager.h"

COMPONENT(game::NoForceAdsOfferPackView)
COMPONENT(game::NoForceAdsOfferLayer)

namespace game {
namespace {

using Mode = NoForceAdsOfferDisplayMode;

bool ShouldShowPack(Mode mode, int packId) {
  return mode == Mode::Both || (mode == Mode::SmallDeal && packId == NoForceAdsOfferLayer::SmallDealPackId) ||
         (mode == Mode::BigDeal && packId == NoForceAdsOfferLayer::BigDealPackId);
}

}  // namespace

bool NoForceAdsOfferPackView::TrySetVisible(bool isVisible) {
  Owner().SetActive(isVisible);
  // Hiding can't fail. A pack that the mode leaves out therefore never spoils the offer, even if
  // it can't be bought.
  if (!isVisible) return true;
  const IAPProduct* const pack = Pack();
  return pack && pack->ProductType == IAPProductType::RemoveAds && Show();
}

bool NoForceAdsOfferLayer::InitLayer(Mode displayMode, const std::string& source) {
  const auto has = [this](int pack) {
    // Exactly one view must carry the id. With two views both set to 401, the count for 401 is 2
    // and for 402 is 0, and the layer refuses.
    return std::ranges::count_if(packViews, [pack](const auto& view) { return view && view->PackId() == pack; }) == 1;
  };
  if (displayMode < Mode::SmallDeal || displayMode > Mode::Both || packViews.size() != 2 || !has(SmallDealPackId) ||
      !has(BigDealPackId))
    return false;
  const auto show = [displayMode](const Ref<NoForceAdsOfferPackView>& view) {
    return view->TrySetVisible(ShouldShowPack(displayMode, view->PackId()));
  };
  if (std::ranges::all_of(packViews, show)) {
    ReportShow("no_forced_ads", source);
    return true;
  }
  // `all_of` stops at the first view that fails, so one before it may be visible already and one
  // after it untouched. Hiding them all leaves no half of an offer.
  for (const auto& view : packViews) view->TrySetVisible(false);
  return false;
}

bool LayerManager::ShowNoForceAdsOffer(Mode displayMode, const std::string& source) {
  if (displayMode == Mode::None || !AdService::IsInterstitialAdsEnabled()) return false;
  const auto offer = ShowLayer(LayerType::NoForceAdsOffer).As<NoForceAdsOfferLayer>();
  if (offer && offer->InitLayer(displayMode, source)) return true;
  HideLayer(LayerType::NoForceAdsOffer);
  return false;
}

}  // namespace game
