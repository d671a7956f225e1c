// One advert, as analytics hear of it.
#pragma once
#include <cstdint>
#include <string>

namespace game {

enum class AdmobType { INTERSTITIAL = 0, REWARDED = 1, BANNER = 2, MREC = 3, APP_OPEN = 4 };

// What the service for adverts tells of one that it has loaded. Every text may be empty.
struct AdInfo {
  std::string NetworkName, DspName, AdUnitIdentifier, AdFormat, NetworkPlacement, RevenuePrecision;
  double Revenue = 0;  // in US dollars
};

struct AdImpressionData : AdInfo {
  AdmobType AdsType{};
  std::string AdSessionId;  // the same for all that happens to one advert, from its loading on
  std::string Platform;     // the service's name
  std::string Placement;    // where the game showed it; empty while it loads
  std::string StatusCode;   // of loading only: "success", or what went wrong
  int64_t LatencyMillis = 0;
};

// One thing that happened to an advert. Nothing in the game fills it.
struct AdEventInfo {
  AdmobType AdsType{};
  std::string EventName, ErrorCode, ErrorMessage, Placement;
};

}  // namespace game
