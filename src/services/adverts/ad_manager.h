// Keeps adverts ready, shows them, and tells what becomes of them. Screens ask AdService.
//
// While one is asked for and shown, the game's time stands still. Each showing ends once, whatever the service does: an
// advert that doesn't appear, or never goes, is given up. A reward is paid once, also when it comes after the end.
#pragma once
#include <functional>
#include <memory>
#include <string>

#include "analytics/ad_impression_data.h"
#include "core/prelude.h"
#include "engine/base/event.h"

namespace game {

class BaseAdManager {
 public:
  using Callback = std::function<void()>;
  virtual ~BaseAdManager() = default;

  virtual void Initialize() = 0;
  virtual void Dispose();  // the end: one that is shown is over, and nobody hears of any other
  bool IsInitialized = false;

  // Both are false when nothing was shown. An interstitial is over at once then; of a video no callback comes.
  virtual bool TryRequestShowRewardedVideo(const std::string& placement, Callback onVideoRewarded,
                                           Callback onVideoClosed) = 0;
  virtual bool TryRequestShowInterstitial(const std::string& placement, Callback onClose) = 0;
  // For tests: however soon after the last one, and also to who has bought something.
  virtual void RequestShowInterAdsNoCheck(const std::string& placement) = 0;
  virtual bool IsRewardedVideoLoaded() const = 0;
  virtual bool IsRewardedVideoExpected() const = 0;  // one is ready, or soon will be
  virtual bool InterstitialIsLoaded() const = 0;

  virtual void RequestShowBannerAd() = 0;  // loads it
  virtual void ShowBannerAds() = 0;
  virtual void HideBannerAd() = 0;
  virtual bool IsBannerLoaded() const = 0;
  virtual bool IsBannerShowing() const = 0;
  virtual float GetBannerHeight() const = 0;

  Event<> OnAdInitialized;  // once; who comes later asks IsInitialized
  Event<> OnVideoLoaded, OnVideoFailedToLoad, OnRewardedAdDisplay, OnVideoFailedToShow, OnRewardedVideoClicked,
      OnVideoClosed;
  Event<double> OnVideoRewarded;
  Event<> OnInterstitialLoaded, OnInterstitialFailedToLoad, OnInterstitialShowSucceeded, OnInterstitialShowFailed,
      OnInterstitialClicked, OnInterstitialClosed;
  Event<> OnBannerAdLoaded, OnBannerAdFailedToLoad, OnBannerAdShowed, OnBannerAdHide, OnBannerAdClicked;

  // For analytics.
  Event<const AdImpressionData&> OnAdDisplayTrigger, OnAdDisplay, OnAdDisplayFailed;
  Event<const AdImpressionData&> OnBackgroundAdImpression, OnAdImpression;  // it earned something
};

// The only one: of the device's service, or one without any adverts.
struct AdmobManager {
  static BaseAdManager& Instance();
  static void Initialize() { Instance(); }  // it begins when it is first asked for
  static void Reset();                      // ends it; who asks next has a new one
};

}  // namespace game
