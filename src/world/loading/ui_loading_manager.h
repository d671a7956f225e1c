// Shows that the game waits, for a server or for an advertisement, and keeps fingers off meanwhile.
//
//   const WaitingOverlay waiting;  // for as long as it lives
#pragma once
#include "core/mono_singleton.h"
#include "world/loading/loading_panels.h"

namespace game {

class UILoadingManager : public MonoSingleton<UILoadingManager> {
 public:
  void SetShow(bool isShow);  // goes by itself after a while, should nobody take it away
  void SetShowLoadingAds(bool isShow);
  Event<> OnLoadingTimedOut;

  void OnDestroyed() override;

 protected:
  void OnInstanceCreated() override;

 private:
  void OnTimedOut();
  Ref<LoadingUIPanel> loadingUIPanel;
  Ref<LoadingAdsPanel> loadingAdsPanel;
  DESCRIBE(UILoadingManager, loadingUIPanel, loadingAdsPanel)
};

// The overlay, until the last of these has gone. One that lasted too long counts no more.
class WaitingOverlay {
 public:
  WaitingOverlay();
  ~WaitingOverlay();
  WaitingOverlay(const WaitingOverlay&) = delete;

 private:
  int round_;
};

}  // namespace game
