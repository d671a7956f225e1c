/*
 * Makes the run's one advert manager when it is first asked for, with the device's service or
 * without any, and ends it on Reset.
 */
#include "services/adverts/ad_manager.h"

#include "engine/base/per_run.h"
#include "services/adverts/mediation_ad_manager.h"
#include "services/adverts/no_ad_manager.h"
#include "services/platform/outside_services.h"

namespace game {

static PerRun<std::shared_ptr<BaseAdManager>> manager;

BaseAdManager& AdmobManager::Instance() {
  // The new manager is stored before Initialize runs, so a call from within finds it instead of
  // making a second.
  if (*manager) return **manager;
  if (const auto& service = OutsideServices::Now().Adverts)
    *manager = std::make_shared<MediationAdManager>(service);
  else
    *manager = std::make_shared<NoAdManager>();
  (*manager)->Initialize();
  return **manager;
}

void AdmobManager::Reset() {
  // The slot is emptied before Dispose, while the local pointer keeps the old manager alive until
  // that is done.
  if (const auto ended = std::exchange(*manager, nullptr)) ended->Dispose();
}

void BaseAdManager::Dispose() {
  const auto forget = [](auto&... events) { (events.Clear(), ...); };
  forget(OnAdInitialized, OnVideoLoaded, OnVideoFailedToLoad, OnRewardedAdDisplay, OnVideoFailedToShow, OnVideoClosed,
         OnVideoRewarded, OnInterstitialLoaded, OnInterstitialFailedToLoad, OnInterstitialShowSucceeded,
         OnInterstitialShowFailed, OnInterstitialClicked, OnInterstitialClosed, OnBannerAdClicked);
}

}  // namespace game
