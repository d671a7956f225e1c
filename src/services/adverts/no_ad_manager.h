// For devices without a service for adverts.
#pragma once
#include "services/adverts/ad_manager.h"

namespace game {

class NoAdManager final : public BaseAdManager {
 public:
  void Initialize() override {
    // Raised here as well, and once however often this is called, so that what waits for adverts
    // can go on.
    if (!std::exchange(IsInitialized, true)) OnAdInitialized();
  }
  bool TryRequestShowRewardedVideo(const std::string&, Callback, Callback) override { return false; }
  // Runs onClose at once, as MediationAdManager does when it can't show an interstitial, so the
  // caller isn't left waiting. A refused rewarded video runs neither callback in both classes.
  bool TryRequestShowInterstitial(const std::string&, Callback onClose) override {
    if (onClose) onClose();
    return false;
  }
  void RequestShowInterAdsNoCheck(const std::string&) override {}
  bool IsRewardedVideoLoaded() const override { return false; }
  bool IsRewardedVideoExpected() const override { return false; }
  bool InterstitialIsLoaded() const override { return false; }
  void RequestShowBannerAd() override {}
  void ShowBannerAds() override {}
  void HideBannerAd() override {}
  bool IsBannerLoaded() const override { return false; }
  bool IsBannerShowing() const override { return false; }
  float GetBannerHeight() const override { return 0; }
};

}  // namespace game
