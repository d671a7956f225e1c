// What the game asks of a service that brings adverts.
#pragma once
#include <functional>
#include <optional>
#include <string>

#include "analytics/ad_impression_data.h"
#include "config/assets/service_assets.h"

namespace game {

struct AdvertNews {
  enum class Kind { Loaded, LoadFailed, Displayed, DisplayFailed, Dismissed, Clicked, RevenuePaid, RewardGranted };
  Kind What{};
  AdsType Type{};
  std::optional<AdInfo> Info{};
  std::string Error{};  // the name of what went wrong
  double Amount = 0;    // of the reward, as the service has it: the game pays its own
};

class AdvertService {
 public:
  virtual ~AdvertService() = default;
  virtual std::string Name() = 0;  // for analytics

  // Called again, it forgets whom it told before.
  virtual void Initialize(std::function<void()> onInitialized, std::function<void(const AdvertNews&)> onNews) = 0;
  // Of each type there is one at a time: loaded ahead, shown, loaded anew. `unitId` is the deployment's name for it.
  virtual void Load(AdsType type, const std::string& unitId) = 0;
  virtual bool IsReady(AdsType type, const std::string& unitId) = 0;
  virtual void Show(AdsType type, const std::string& unitId) = 0;

  virtual void PlaceBanner(BannerAdsPosition) {}
  virtual void HideBanner() {}
  virtual float BannerHeight() { return 0; }  // in pixels
};

}  // namespace game
