/*
 * Drives the advert calls from a panel and writes what follows into one status text. Buttons are
 * wired once at creation, while the advert events are heard only between OnEnabled and OnDisabled.
 * Each command writes its own line at once, and later events replace it, since every message goes
 * through RefreshStatus and just the last one stays visible.
 */
#include "devtools/admob_test_buttons.h"

#include "engine/base/format.h"
#include "engine/base/moment.h"
#include "engine/base/register.h"
#include "engine/base/time.h"
#include "services/adverts/ad_manager.h"

COMPONENT(game::AdmobTestButtons)

namespace game {
namespace {

// Pairs an event, as a pointer to a member of the manager, with the text to show when it fires.
// The events in the table carry no arguments, so one loop can serve them all.
struct Line {
  Event<> BaseAdManager::*event;
  const char* text;
};
// The position in this table is also the subscription key, counted from 1, so the order must be
// the same for adding and removing. Both loops read this one table, which keeps them in step.
constexpr Line Lines[] = {{&BaseAdManager::OnAdInitialized, "Ads initialized"},
                          {&BaseAdManager::OnBannerAdLoaded, "Banner loaded"},
                          {&BaseAdManager::OnBannerAdFailedToLoad, "Banner load failed"},
                          {&BaseAdManager::OnBannerAdShowed, "Banner showed"},
                          {&BaseAdManager::OnBannerAdHide, "Banner hidden"},
                          {&BaseAdManager::OnInterstitialLoaded, "Interstitial loaded"},
                          {&BaseAdManager::OnInterstitialFailedToLoad, "Interstitial load failed"},
                          {&BaseAdManager::OnInterstitialShowSucceeded, "Interstitial showed"},
                          {&BaseAdManager::OnInterstitialShowFailed, "Interstitial show failed"},
                          {&BaseAdManager::OnInterstitialClosed, "Interstitial closed"},
                          {&BaseAdManager::OnVideoLoaded, "Rewarded loaded"},
                          {&BaseAdManager::OnVideoFailedToLoad, "Rewarded load failed"},
                          {&BaseAdManager::OnRewardedAdDisplay, "Rewarded showed"},
                          {&BaseAdManager::OnVideoFailedToShow, "Rewarded show failed"},
                          {&BaseAdManager::OnVideoClosed, "Rewarded closed"}};

}  // namespace

void AdmobTestButtons::OnCreated() {
  // Member pointers let one loop wire every pair. A button that the scene leaves out is skipped.
  constexpr std::pair<Ref<Button> AdmobTestButtons::*, void (AdmobTestButtons::*)()> Buttons[] = {
      {&AdmobTestButtons::close, &AdmobTestButtons::Close},
      {&AdmobTestButtons::showBannerButton, &AdmobTestButtons::ShowBanner},
      {&AdmobTestButtons::hideBannerButton, &AdmobTestButtons::HideBanner},
      {&AdmobTestButtons::showInterstitialButton, &AdmobTestButtons::ShowInterstitial},
      {&AdmobTestButtons::showRewardedButton, &AdmobTestButtons::ShowRewarded}};
  for (const auto& [button, action] : Buttons)
    if (this->*button) (this->*button)->onClick.Add(this, action);
}

void AdmobTestButtons::OnEnabled() {
  BaseAdManager& adverts = AdmobManager::Instance();
  // The same object adds many handlers, and lambdas can't be compared, so a key tells them apart.
  // The increment comes first: "Ads initialized" gets 1 and "Rewarded closed" gets 15.
  uintptr_t key = 0;
  for (const auto& [event, text] : Lines)
    (adverts.*event)
        .Add(
            this, [this, text] { RefreshStatus(text); }, ++key);
  // Stands outside the table because this event passes an amount. It is added without a key and
  // taken off under 0, which the table's keys never use.
  adverts.OnVideoRewarded.Add(this, [this](double amount) { RefreshStatus(Format("Reward granted: {0}", amount)); });
  RefreshStatus("Ad test ready");
}
void AdmobTestButtons::OnDisabled() {
  BaseAdManager& adverts = AdmobManager::Instance();
  // Counts again from 0 in the same order, so each event is asked to drop the very key it was
  // given in OnEnabled.
  uintptr_t key = 0;
  for (const auto& [event, text] : Lines) (adverts.*event).Remove(this, ++key);
  adverts.OnVideoRewarded.Remove(this, 0);
}

void AdmobTestButtons::InitializeAds() {
  AdmobManager::Initialize();
  RefreshStatus("Initialize requested");
}
void AdmobTestButtons::ShowBanner() {
  AdmobManager::Instance().ShowBannerAds();
  RefreshStatus("Banner show requested");
}
void AdmobTestButtons::HideBanner() {
  AdmobManager::Instance().HideBannerAd();
  RefreshStatus("Banner hide requested");
}
void AdmobTestButtons::RequestBanner() {
  AdmobManager::Instance().RequestShowBannerAd();
  RefreshStatus("Banner load requested");
}

void AdmobTestButtons::ShowInterstitial() {
  // Checked first so that the status tells a switched-off setting from a request that failed.
  if (!AdService::IsInterstitialAdsEnabled()) return RefreshStatus("Interstitial ads are disabled.");
  const bool isShown = AdmobManager::Instance().TryRequestShowInterstitial(interstitialPlacement, {});
  // The parentheses matter: without them the placement would be joined to the failure text alone.
  RefreshStatus((isShown ? "Interstitial requested: " : "Interstitial request failed: ") + interstitialPlacement);
}

void AdmobTestButtons::ShowRewarded() {
  // The callbacks may run long after this method has returned, so they hold a reference and test
  // it before use, not a bare this.
  const Ref<AdmobTestButtons> self(this);
  const auto tell = [self](const char* text) {
    return [self, text] {
      if (self) self->RefreshStatus(text);
    };
  };
  const bool isShown =
      AdService::TryShowRewarded(rewardedPlacement, tell("Reward callback completed"), tell("Reward flow closed"));
  RefreshStatus((isShown ? "Rewarded requested: " : "Rewarded request failed: ") + rewardedPlacement);
}

void AdmobTestButtons::RefreshLoadedState() {
  const BaseAdManager& adverts = AdmobManager::Instance();
  RefreshStatus(Format(
      "Initialized: {0} | BannerLoaded: {1} | BannerShowing: {2} | InterstitialLoaded: {3} | RewardedLoaded: {4}",
      adverts.IsInitialized, adverts.IsBannerLoaded(), adverts.IsBannerShowing(), adverts.InterstitialIsLoaded(),
      adverts.IsRewardedVideoLoaded()));
}

void AdmobTestButtons::RefreshStatus(const std::string& message) {
  // Shifts UTC to local time by adding the present offset, turned from seconds into ticks. With an
  // offset of 3600, 10:15:00 UTC is shown as 11:15:00.
  const Moment now{Clock::UtcTicks() + Clock::LocalOffsetSeconds(Clock::UtcSeconds()) * TicksPerSecond};
  if (statusText) statusText->SetText(Format("{0:HH:mm:ss}\n{1}", now, message));
}

}  // namespace game
