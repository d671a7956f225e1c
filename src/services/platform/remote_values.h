// Flags and numbers that a deployment can change at any time. What it sent last holds until it sends something else,
// also without a network; before that, what stands here. Some campaigns bring players who get values of their own.
//
//   RemoteValues::Get(RemoteConfigDatas::HeartRecoverTime)
//
// Nothing in the game calls IsTodayWeekendSaleDay and GetCurrentWeekId yet.
#pragma once
#include <string>

#include "core/prelude.h"
#include "services/platform/cloud_service.h"

namespace game {

struct RemoteText {
  const char* Key;
  const char* Default;
  const char* OfCampaign = nullptr;  // the name of a campaign's own value
};
struct RemoteNumber {
  const char* Key;
  int Default;
  const char* OfCampaign = nullptr;
};

struct RemoteConfigDatas {
  static constexpr RemoteText InterAdsIntervalAndroid{"inter_ads_interval_android", "", "interval_inter_ads_android"};
  static constexpr RemoteText InterAdsIntervalIOS{"inter_ads_interval_ios", "", "interval_inter_ads_ios"};
  static constexpr RemoteText InterLoseGameAndroid{"inter_lose_game_android", "", "inter_lose_game_android"};
  static constexpr RemoteText InterLoseGameIOS{"inter_lose_game_ios", "", "inter_lose_game_ios"};
  static constexpr RemoteText WeekendSaleDays{"weekend_sale_days", "0,5,6"};  // Sunday is 0 or 7
  static constexpr RemoteText UpdateVersion{"update_version", "0.0.0.1.1(1), 0.0.0.1.1(2)"};
  static constexpr RemoteText UpdateVersionIOS{"update_version_ios", "0.0.1.0(1), 0.0.1.1(2)"};
  // {"UserCamps": {"summer": {"inter_after_reward_time": 60}}}: for whoever came by a campaign with that word in its name
  static constexpr RemoteText UserCampInfo{"user_camp", ""};

  static constexpr RemoteNumber InterstitialAfterReward{"inter_after_reward", 180, "inter_after_reward_time"};
  static constexpr RemoteNumber LevelShowInterAdsAndroid{"level_show_inter_ads_android", 0,
                                                         "level_show_inter_ads_android"};
  static constexpr RemoteNumber LevelShowInterAdsIOS{"level_show_inter_ads_ios", 0, "level_show_inter_ads_ios"};
  static constexpr RemoteNumber RateUsStartLevel{"rate_us_start_level", 6};
  static constexpr RemoteNumber RateUsRoutine{"rate_us_routine", 10};
  static constexpr RemoteNumber HeartRecoverTime{"heart_recover_time", 1200};
  static constexpr RemoteNumber StartHeartSystemLevel{"start_heart_system_level", 0};
  static constexpr RemoteNumber WeekendSaleType{"weekend_sale_type", 1};
};

class RemoteValues {
 public:
  static std::string Get(const RemoteText& value);
  static int Get(const RemoteNumber& value);
  static float GetRemoteNetIAPValue();  // the share of a purchase that the store's fee leaves

  static bool IsTodayWeekendSaleDay();
  static int GetCurrentWeekId();  // 0 is the first week of 2024

  // Keeps what can be read; the others stay as they are.
  static void Store(const CloudService::Values& values);
};

}  // namespace game
