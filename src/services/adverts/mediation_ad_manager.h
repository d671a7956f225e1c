// Keeps the adverts of a device's service ready and shows them.
#pragma once
#include <optional>

#include "engine/base/task.h"
#include "services/adverts/ad_manager.h"
#include "services/adverts/advert_service.h"

namespace game {

// Must be owned by a shared_ptr, since EndUnless calls shared_from_this and the callbacks given to
// the service hold a weak pointer.
class MediationAdManager final : public BaseAdManager, public std::enable_shared_from_this<MediationAdManager> {
 public:
  explicit MediationAdManager(std::shared_ptr<AdvertService> service) : service_(std::move(service)) {}
  // Cancels the waits of LoadLater and EndUnless, which use this object when they resume.
  ~MediationAdManager() override { life_.Cancel(); }

  void Initialize() override;
  void Dispose() override;
  bool TryRequestShowRewardedVideo(const std::string& placement, Callback onVideoRewarded,
                                   Callback onVideoClosed) override;
  bool TryRequestShowInterstitial(const std::string& placement, Callback onClose) override;
  // Skips the checks for purchases and for the interval, but the advert must still be ready.
  // Nobody is told if it isn't.
  void RequestShowInterAdsNoCheck(const std::string& placement) override {
    Show(AdsType::Interstitial, placement, {}, {});
  }
  bool IsRewardedVideoLoaded() const override { return IsReady(AdsType::Rewarded); }
  bool IsRewardedVideoExpected() const override;
  bool InterstitialIsLoaded() const override { return IsReady(AdsType::Interstitial); }

  // Loads a banner; placing it on the screen is left to ShowBannerAds.
  void RequestShowBannerAd() override { Load(AdsType::Banner); }
  void ShowBannerAds() override;
  void HideBannerAd() override;
  bool IsBannerLoaded() const override { return isBannerLoaded_; }
  bool IsBannerShowing() const override { return isBannerShowing_; }
  float GetBannerHeight() const override { return service_->BannerHeight(); }

 private:
  // The one advert of a type that lies ready, or will.
  struct Stock {
    AdsType type;
    AdmobType format;
    const char* countKey;  // how many of them were seen to their end, in all runs
    int failures = 2;      // in a row, which say how long to wait; a new run begins with patience
    // Real time of the last request, from which the latency is worked out.
    double askedAt = 0;
    AdImpressionData advert{};
  };
  struct Showing {
    // Lets a wait in EndUnless recognise its own showing after others have come and gone.
    int number;
    AdsType type;
    AdImpressionData advert;
    Callback onRewarded, onClosed;
    // EndUnless is given one of these flags to watch.
    bool isDisplayed = false, isRewarded = false, isDismissed = false;
  };

  Stock& StockOf(AdsType type);
  bool IsReady(AdsType type) const;
  void Load(AdsType type);
  Task<> LoadLater(AdsType type, double seconds);

  bool Show(AdsType type, const std::string& placement, Callback onRewarded, Callback onClosed);
  void Hold(Showing showing);
  Task<> EndUnless(int showing, double seconds, bool Showing::*happened);
  void End();

  Showing* ShownOf(AdsType type);
  AdImpressionData& AdvertOf(const AdvertNews& news);
  void OnNews(const AdvertNews& news);
  void OnLoaded(const AdvertNews& news);
  void OnLoadFailed(const AdvertNews& news);
  void OnDisplayed(const AdvertNews& news);
  void OnDisplayFailed(const AdvertNews& news);
  void OnDismissed(const AdvertNews& news);
  void OnClicked(const AdvertNews& news);
  void OnRevenuePaid(const AdvertNews& news);
  void OnRewardGranted(const AdvertNews& news);

  const std::shared_ptr<AdvertService> service_;
  CancelSource life_;
  bool isStarted_ = false, isDisposed_ = false;
  // Looked up by type, so their order is free, but each type may stand here once. News of a type
  // that is missing here is dropped.
  Stock stocks_[3] = {{AdsType::Rewarded, AdmobType::REWARDED, "ADS_REWARDED_COUNT"},
                      {AdsType::Interstitial, AdmobType::INTERSTITIAL, "ADS_INTERSTITIAL_COUNT"},
                      {AdsType::Banner, AdmobType::BANNER, "ADS_BANNER_COUNT"}};
  std::optional<Showing> showing_;
  // Kept for a late reward, late revenue or a late appearance, until the next Show clears it.
  std::optional<Showing> ended_;  // the last one
  int showings_ = 0;
  float timeScale_ = 1;  // before the showing
  // So far in the past that the interval can't hold back the first interstitial.
  double interstitialEndedAt_ = -1e9;
  bool isBannerLoaded_ = false, isBannerShowing_ = false;
};

}  // namespace game
