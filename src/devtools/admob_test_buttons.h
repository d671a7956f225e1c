// A panel to try adverts with, and to read what becomes of them:
//   ./play --content tests/content --scene Adverts
#pragma once
#include "core/prelude.h"
#include "engine/screen/button.h"
#include "engine/screen/text.h"
#include "services/ad_service.h"

namespace game {

// Five commands hang on buttons that OnCreated wires. The other three, InitializeAds,
// RequestBanner and RefreshLoadedState, have no button field here and are listed in CALLABLE
// instead.
class AdmobTestButtons : public Component {
 public:
  void OnCreated() override;
  void OnEnabled() override;
  void OnDisabled() override;

  void InitializeAds();
  void ShowBanner();
  void HideBanner();
  void RequestBanner();
  void ShowInterstitial();
  void ShowRewarded();
  void RefreshLoadedState();

 private:
  // Only deactivates the owner and destroys nothing, so the panel can be activated again.
  void Close() { Owner().SetActive(false); }
  void RefreshStatus(const std::string& message);

  // Each may be empty; OnCreated then leaves that button out.
  Ref<Button> close, showBannerButton, hideBannerButton, showInterstitialButton, showRewardedButton;
  // May be empty too; messages are then dropped.
  Ref<Text> statusText;
  std::string interstitialPlacement = InterstitialType::ADS_SETTING_HOME;
  std::string rewardedPlacement = AdsRewardedType::ADS_FREE_GOLD;
  DESCRIBE(AdmobTestButtons, close, showBannerButton, hideBannerButton, showInterstitialButton, showRewardedButton,
           statusText, interstitialPlacement, rewardedPlacement)
  CALLABLE(AdmobTestButtons, InitializeAds, RequestBanner, RefreshLoadedState)
};

}  // namespace game
