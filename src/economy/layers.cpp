/*
 * Opens the starter pack and the offer against interstitial adverts through the layer manager, the
 * second of them only while the advert rules exist and are switched on.
 */
#include "economy/layers.h"

#include "config/config_holder.h"
#include "config/records/advertising.h"
#include "engine/base/register.h"
#include "kinds/no_force_ads_offer_display_mode.h"
#include "ui/layer_manager.h"

COMPONENT(game::StarterPackLayer)
COMPONENT(game::NoForceAdsOfferLayer)

namespace game {

void LayerManager::ShowStarterPackLayer(const std::string& source) {
  Open<StarterPackLayer>(LayerType::StarterPack, source);
}
bool LayerManager::ShowNoForceAdsOffer(NoForceAdsOfferDisplayMode displayMode) {
  const InterstitialAdsRuleConfigData* const rules = Config().GetInterstitialAdsRuleConfig();
  if (displayMode == NoForceAdsOfferDisplayMode::None || !rules || !rules->IsInterstitialAdsEnabled) return false;
  const Ref<NoForceAdsOfferLayer> offer = ShowLayer(LayerType::NoForceAdsOffer).As<NoForceAdsOfferLayer>();
  if (offer && offer->InitLayer(displayMode)) return true;
  // The layer has to be open before it can be asked whether it shows anything, so a refusal closes
  // it again.
  HideLayer(LayerType::NoForceAdsOffer);
  return false;
}

}  // namespace game
