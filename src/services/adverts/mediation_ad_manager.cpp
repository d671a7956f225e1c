/*
 * Keeps a rewarded and an interstitial advert loaded, shows one at a time with the time scale at
 * 0, and passes on what the advert service tells. News enters through OnNews, which picks a
 * handler by kind and then raises the matching public events. A showing lives in showing_ from
 * Hold until End moves it to ended_, where a late reward or late revenue can still find it. End
 * also asks for the next advert of that type, and a failed load is tried again after a growing
 * delay.
 */
#include "services/adverts/mediation_ad_manager.h"

#include <algorithm>
#include <cmath>

#include "analytics/tracking_service.h"
#include "config/config_holder.h"
#include "core/game_config.h"
#include "engine/base/log.h"
#include "engine/base/random.h"
#include "engine/base/time.h"
#include "engine/device/preferences.h"
#include "playerdata/data_manager.h"
#include "playerdata/wallet/data_manager_purchases.h"
#include "services/ad_service.h"
#include "world/loading/ui_loading_manager.h"

namespace game {
namespace {

using Kind = AdvertNews::Kind;

// An exception from the game's callback stops here, because callers still have steps to do
// afterwards: OnRewardGranted, for one, has yet to raise OnVideoRewarded. An empty callback is
// fine.
void Call(const BaseAdManager::Callback& callback) {
  try {
    if (callback) callback();
  } catch (...) {
    Log::Exception("[AdManager] what follows an advert failed");
  }
}

void ShowWaiting(bool isShown) {
  if (const auto panels = UILoadingManager::Instance()) panels->SetShowLoadingAds(isShown);
}

// Gives an empty id when the config or the row for this type is missing; the service is then asked
// with that.
std::string UnitOf(AdsType type) {
  const auto& config = Config().AdsUnitConfigSO;
  const AdsUnitIdRow* const row = config ? config->UnitIdsMapping().TryGetValue(type) : nullptr;
  return row ? row->UnitId() : "";
}

void CountOneMore(const char* key) { Preferences::SetInt(key, Preferences::GetInt(key) + 1); }

// Who only wants to know that it happened.
struct Told {
  AdsType type;
  Kind kind;
  Event<> BaseAdManager::*event;
};
// Banners have no rows for being displayed or dismissed. Revenue and rewards have none for any
// type, since OnRevenuePaid and OnRewardGranted raise their events themselves.
constexpr Told AllTold[] = {{AdsType::Rewarded, Kind::Loaded, &BaseAdManager::OnVideoLoaded},
                            {AdsType::Rewarded, Kind::LoadFailed, &BaseAdManager::OnVideoFailedToLoad},
                            {AdsType::Rewarded, Kind::Displayed, &BaseAdManager::OnRewardedAdDisplay},
                            {AdsType::Rewarded, Kind::DisplayFailed, &BaseAdManager::OnVideoFailedToShow},
                            {AdsType::Rewarded, Kind::Clicked, &BaseAdManager::OnRewardedVideoClicked},
                            {AdsType::Rewarded, Kind::Dismissed, &BaseAdManager::OnVideoClosed},
                            {AdsType::Interstitial, Kind::Loaded, &BaseAdManager::OnInterstitialLoaded},
                            {AdsType::Interstitial, Kind::LoadFailed, &BaseAdManager::OnInterstitialFailedToLoad},
                            {AdsType::Interstitial, Kind::Displayed, &BaseAdManager::OnInterstitialShowSucceeded},
                            {AdsType::Interstitial, Kind::DisplayFailed, &BaseAdManager::OnInterstitialShowFailed},
                            {AdsType::Interstitial, Kind::Clicked, &BaseAdManager::OnInterstitialClicked},
                            {AdsType::Interstitial, Kind::Dismissed, &BaseAdManager::OnInterstitialClosed},
                            {AdsType::Banner, Kind::Loaded, &BaseAdManager::OnBannerAdLoaded},
                            {AdsType::Banner, Kind::LoadFailed, &BaseAdManager::OnBannerAdFailedToLoad},
                            {AdsType::Banner, Kind::Clicked, &BaseAdManager::OnBannerAdClicked}};

}  // namespace

void MediationAdManager::Initialize() {
  constexpr double RewardedDelay = 10, InterstitialDelay = 15;  // the game's own start comes first
  // The flag is set and its old value tested in one step, so a second call does nothing.
  if (std::exchange(isStarted_, true)) return;
  // The service holds on to these callbacks, and a weak pointer keeps them from keeping the
  // manager alive. It is empty unless a shared_ptr owns the manager.
  const std::weak_ptr<MediationAdManager> weak = weak_from_this();
  const auto onInitialized = [weak] {
    const auto self = weak.lock();
    if (!self || self->isDisposed_ || std::exchange(self->IsInitialized, true)) return;
    Start(self->LoadLater(AdsType::Rewarded, RewardedDelay));
    Start(self->LoadLater(AdsType::Interstitial, InterstitialDelay));
    self->OnAdInitialized();
  };
  service_->Initialize(onInitialized, [weak](const AdvertNews& news) {
    if (const auto self = weak.lock()) self->OnNews(news);
  });
}

void MediationAdManager::Dispose() {
  isDisposed_ = true, IsInitialized = false;  // what follows its last advert can't ask for another
  // Gives the game its time scale back and runs the closing callback, which would otherwise be
  // lost with the showing.
  if (showing_) End();
  life_.Cancel();
  BaseAdManager::Dispose();
}

// ---- keeping them ready ----

MediationAdManager::Stock& MediationAdManager::StockOf(AdsType type) {
  // The result of the search isn't checked, so the type must be one of those in stocks_. OnNews
  // drops news of other types before it gets here.
  return *std::ranges::find(stocks_, type, &Stock::type);
}

bool MediationAdManager::IsReady(AdsType type) const {
  // While one advert is being shown none is ready, not even of another type, which keeps showings
  // from overlapping.
  return IsInitialized && !showing_ && service_->IsReady(type, UnitOf(type));
}

// One that is being loaded comes in a moment, unless the last attempts have failed.
bool MediationAdManager::IsRewardedVideoExpected() const {
  // Failures start at 2 and fall to 0 with the first success, so this is false until one rewarded
  // advert has loaded. Unlike IsReady it stays true during a showing.
  return IsInitialized && std::ranges::find(stocks_, AdsType::Rewarded, &Stock::type)->failures == 0;
}

void MediationAdManager::Load(AdsType type) {
  constexpr size_t IdLength = 10;
  Stock& stock = StockOf(type);
  stock.askedAt = Time::RealNow();
  // Begins a new record for the coming advert. A showing isn't touched by this, because Show has
  // made its own copy.
  stock.advert = {};
  stock.advert.AdsType = stock.format;
  stock.advert.Platform = service_->Name();
  stock.advert.AdSessionId = Random::Identifier().substr(0, IdLength);
  if (type == AdsType::Banner) stock.advert.Placement = "ad_banner";
  service_->Load(type, UnitOf(type));
}

Task<> MediationAdManager::LoadLater(AdsType type, double seconds) {
  co_await Seconds(seconds, life_.Token());
  Load(type);
}

void MediationAdManager::OnLoaded(const AdvertNews& news) {
  Stock& stock = StockOf(news.Type);
  const bool isBanner = news.Type == AdsType::Banner;
  // Decides the wait after the next failure: a banner goes from 2 to 3 and waits 8 seconds, the
  // others go from 0 to 1 and wait 2.
  stock.failures = isBanner ? 2 : 0;
  isBannerLoaded_ |= isBanner;
  if (isBanner) return;
  stock.advert.StatusCode = "success";
  stock.advert.LatencyMillis = std::llround((Time::RealNow() - stock.askedAt) * 1000);
  TrackingService::TrackAdLoad(stock.advert);
}

void MediationAdManager::OnLoadFailed(const AdvertNews& news) {
  constexpr int MostFailures = 6;
  Stock& stock = StockOf(news.Type);
  if (news.Type == AdsType::Banner) {
    isBannerLoaded_ = isBannerShowing_ = false;
    OnBannerAdHide();
  } else {
    stock.advert.StatusCode = news.Error;
    stock.advert.LatencyMillis = std::llround((Time::RealNow() - stock.askedAt) * 1000);
    TrackingService::TrackAdLoad(stock.advert);
  }
  // The wait is 2 to the power of this count. A new run starts at 2 and so waits 8, 16, 32 and
  // then 64 seconds, where the limit of 6 holds it.
  stock.failures = std::min(stock.failures + 1, MostFailures);
  Start(LoadLater(news.Type, std::exp2(stock.failures)));
}

// ---- showing one ----

bool MediationAdManager::TryRequestShowRewardedVideo(const std::string& placement, Callback onVideoRewarded,
                                                     Callback onVideoClosed) {
  // When this is false neither callback runs, unlike the interstitial below, which still calls
  // onClose.
  return !GameConfig::NoInternet() &&
         Show(AdsType::Rewarded, placement, std::move(onVideoRewarded), std::move(onVideoClosed));
}

bool MediationAdManager::TryRequestShowInterstitial(const std::string& placement, Callback onClose) {
  int interval;
  // The order matters: interval has no value until TryGetInterstitialIntervalSeconds has returned
  // true, and Show must come last because it starts the advert.
  const bool isShown =
      !DataManager::PlayerHasPurchasedAnyProduct() && AdService::TryGetInterstitialIntervalSeconds(interval) &&
      Time::RealNow() - interstitialEndedAt_ > interval && Show(AdsType::Interstitial, placement, {}, onClose);
  // The caller goes on from onClose, so it runs at once when nothing is shown. Otherwise End runs
  // it.
  if (!isShown) Call(onClose);
  return isShown;
}

bool MediationAdManager::Show(AdsType type, const std::string& placement, Callback onRewarded, Callback onClosed) {
  if (!IsReady(type)) return false;
  // A copy, because End loads the next advert and that resets the record in the stock.
  AdImpressionData advert = StockOf(type).advert;
  advert.Placement = placement;
  // From here on, late news can't reach the earlier showing any more.
  ended_.reset();
  // Comes before the service is asked, so that news arriving during that call already finds
  // showing_ filled.
  Hold({++showings_, type, advert, std::move(onRewarded), std::move(onClosed)});
  OnAdDisplayTrigger(advert);
  service_->Show(type, UnitOf(type));
  return true;
}

void MediationAdManager::Hold(Showing showing) {
  constexpr double Patience = 10;  // seconds, until it appears
  const int number = showing.number;
  showing_ = std::move(showing);
  // Must be read before the scale is set to 0, or End would bring back 0 and the game would stay
  // frozen.
  timeScale_ = Time::Scale();
  Time::SetScale(0);
  ShowWaiting(true);
  Start(EndUnless(number, Patience, &Showing::isDisplayed));
}

// Waits, then closes the showing if the given flag is still false. The number tells whether it is
// still the same one: a wait begun for showing 4 does nothing once 5 is on. Real seconds are used
// because Hold has stopped the game's time.
Task<> MediationAdManager::EndUnless(int showing, double seconds, bool Showing::*happened) {
  co_await RealSeconds(seconds, life_.Token());
  const auto self = shared_from_this();  // what follows may be a Reset
  if (!showing_ || showing_->number != showing || (*showing_).*happened) co_return;
  // One that never appeared is reported as a failed display through OnNews, so listeners hear of
  // it as if the service had told. One that did appear is simply ended.
  if (!showing_->isDisplayed)
    OnNews({.What = Kind::DisplayFailed, .Type = showing_->type, .Error = "timeout"});
  else
    End();
}

// Needs a showing. It is moved away first, and the callback comes last, so that the callback finds
// showing_ empty and may start another.
void MediationAdManager::End() {
  ended_ = std::exchange(showing_, std::nullopt);
  Time::SetScale(timeScale_);
  ShowWaiting(false);
  if (ended_->type == AdsType::Interstitial) interstitialEndedAt_ = Time::RealNow();
  Load(ended_->type);
  // Taken out before the call, because the callback may show an advert and so clear ended_, where
  // it was kept. It also can't run twice if this showing is taken up again.
  const Callback onClosed = std::exchange(ended_->onClosed, {});
  Call(onClosed);  // which may show the next one
}

// ---- what the service tells ----

// The one that is seen now, or else the last one, whose reward and revenue may come late.
MediationAdManager::Showing* MediationAdManager::ShownOf(AdsType type) {
  for (std::optional<Showing>* const showing : {&showing_, &ended_})
    if (*showing && (*showing)->type == type) return &**showing;
  return nullptr;
}

AdImpressionData& MediationAdManager::AdvertOf(const AdvertNews& news) {
  // Load news is about the advert to come, the rest about the one seen. Banners are never held as
  // a showing, so theirs falls back to the stock.
  const bool isOfNext = news.What == Kind::Loaded || news.What == Kind::LoadFailed;
  Showing* const shown = isOfNext ? nullptr : ShownOf(news.Type);
  return shown ? shown->advert : StockOf(news.Type).advert;
}

void MediationAdManager::OnNews(const AdvertNews& news) {
  using Step = void (MediationAdManager::*)(const AdvertNews&);
  // Indexed by the value of Kind, so the order here must be that of the enum.
  constexpr Step Steps[] = {&MediationAdManager::OnLoaded,      &MediationAdManager::OnLoadFailed,
                            &MediationAdManager::OnDisplayed,   &MediationAdManager::OnDisplayFailed,
                            &MediationAdManager::OnDismissed,   &MediationAdManager::OnClicked,
                            &MediationAdManager::OnRevenuePaid, &MediationAdManager::OnRewardGranted};
  if (isDisposed_ || std::ranges::find(stocks_, news.Type, &Stock::type) == std::end(stocks_)) return;
  // Overwrites just the AdInfo part; what AdImpressionData adds to it stays.
  if (news.Info) static_cast<AdInfo&>(AdvertOf(news)) = *news.Info;
  (this->*Steps[static_cast<size_t>(news.What)])(news);
  // Comes after the handler, so listeners see the changed state. They are told even if the handler
  // found no showing to act on.
  for (const auto& [type, kind, event] : AllTold)
    if (type == news.Type && kind == news.What) (this->*event)();
}

void MediationAdManager::OnDisplayed(const AdvertNews& news) {
  constexpr double Longest = 300;  // seconds
  // Its closing callback has already run by now, but onRewarded is still there, so the player can
  // yet earn the reward.
  if (!showing_ && ended_ && ended_->type == news.Type && !ended_->isDisplayed)
    Hold(*std::exchange(ended_, std::nullopt));  // it was given up, and comes after all
  if (!showing_ || showing_->type != news.Type) return;
  showing_->isDisplayed = true;
  ShowWaiting(false);
  OnAdDisplay(showing_->advert);
  Start(EndUnless(showing_->number, Longest, &Showing::isDismissed));
}

void MediationAdManager::OnDisplayFailed(const AdvertNews& news) {
  if (!showing_ || showing_->type != news.Type) return;
  // Copied because End moves the showing away, and its callback may replace it.
  const AdImpressionData advert = showing_->advert;
  End();
  OnAdDisplayFailed(advert);
}

void MediationAdManager::OnDismissed(const AdvertNews& news) {
  constexpr double Patience = 1;  // seconds: some services tell of the reward last
  if (!showing_ || showing_->type != news.Type) return;
  // Counts as displayed even if the service never said so; otherwise EndUnless would report a
  // failed display.
  showing_->isDisplayed = showing_->isDismissed = true;
  TrackingService::TrackAdHidden(showing_->advert);
  if (showing_->isRewarded) TrackingService::TrackAdComplete(showing_->advert);
  if (showing_->isRewarded || news.Type != AdsType::Rewarded) return End();
  Start(EndUnless(showing_->number, Patience, &Showing::isRewarded));
}

void MediationAdManager::OnClicked(const AdvertNews& news) {
  if (showing_ && showing_->type == news.Type) TrackingService::TrackAdClicked(showing_->advert);
}

void MediationAdManager::OnRevenuePaid(const AdvertNews& news) {
  const AdImpressionData advert = AdvertOf(news);
  // Rewarded adverts are counted in OnRewardGranted instead, so that one isn't counted twice.
  if (news.Type != AdsType::Rewarded) CountOneMore(StockOf(news.Type).countKey);
  OnBackgroundAdImpression(advert);
  OnAdImpression(advert);
}

void MediationAdManager::OnRewardGranted(const AdvertNews& news) {
  Showing* const earner = ShownOf(news.Type);
  // A reward told twice is paid once.
  if (!earner || std::exchange(earner->isRewarded, true)) return;
  const Callback onRewarded = std::exchange(earner->onRewarded, {});
  // Read before the callback runs, which may show another advert and clear ended_, where earner
  // can point.
  const bool isOver = earner->isDismissed;
  if (isOver) TrackingService::TrackAdComplete(earner->advert);
  CountOneMore(StockOf(news.Type).countKey);
  DataManager::IncrementLifetimeRewardedAdCount();
  Call(onRewarded);
  OnVideoRewarded(news.Amount);
  if (isOver && showing_) End();
}

// ---- banners ----

void MediationAdManager::ShowBannerAds() {
  const auto& config = Config().AdsUnitConfigSO;
  service_->PlaceBanner(config ? config->BannerAdPosition() : BannerAdsPosition::BottomCenter);
  isBannerShowing_ = true;
  OnBannerAdShowed();
}
void MediationAdManager::HideBannerAd() {
  // IsBannerLoaded stays false until another banner load succeeds.
  isBannerLoaded_ = isBannerShowing_ = false;
  service_->HideBanner();
  OnBannerAdHide();
}

}  // namespace game
