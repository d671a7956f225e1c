// How screens ask for an advert.
//
//   AdService::TryShowRewarded(AdsRewardedType::ADS_BOSS_RAID_CLAIM_ALL_BUFFS, [this] { ClaimAll(); });
#pragma once
#include <functional>
#include <string>

namespace game {

enum class NoForceAdsOfferDisplayMode;
enum class RewardType;

// Where a rewarded advert was asked for, as analytics know it.
struct AdsRewardedType {
  static constexpr const char* ADS_REVIVE_PLAYER = "ad_revive_player";
  static constexpr const char* ADS_REVIVE_TOWER_CLIMBING_MODE = "ad_revive_tower_climbing_mode";
  static constexpr const char* ADS_TOWER_FLOOR_WIN_REWARD = "ad_tower_floor_win_reward";
  static constexpr const char* ADS_BOSS_RAID_CLAIM_ALL_BUFFS = "ad_boss_raid_claim_all_buffs";
  static constexpr const char* ADS_TOWER_TICKET_REWARD = "ad_tower_ticket_reward";
  static constexpr const char* ADS_ESSENCE_HUNT_TICKET_REWARD = "ad_essence_hunt_ticket_reward";
  static constexpr const char* ADS_BOSS_RAID_TICKET_REWARD = "ad_boss_raid_ticket_reward";
  static constexpr const char* ADS_ARENA_TICKET_REWARD = "ad_arena_ticket_reward";
  static constexpr const char* ADS_DIGGING_SHOVEL_REWARD = "ad_digging_shovel_reward";
  static constexpr const char* ADS_PET_GACHA_REWARD = "ad_pet_gacha_reward";
  static std::string GetAdStatPlacement(RewardType stat);
};

class AdService {
 public:
  using Callback = std::function<void()>;

  // Who has a ticket spends it and gets the reward at once. Else the advert begins: the reward comes when it was
  // earned, if it was, and onVideoClosed when it is over, however it ended. False when there is none, which the player
  // is told; then neither is called.
  static bool TryShowRewarded(const std::string& placement, const Callback& onVideoRewarded,
                              const Callback& onVideoClosed = {});

  static bool HasRewarded();      // whether it would be shown, for who only offers what can be had
  static bool ExpectsRewarded();  // the same, or in a moment: for prices, which shouldn't change back and forth
  static bool TakesTicket();      // else the player really has to watch one
  static void TellIfThereIsNone();

  // ---- adverts that come between ----
  // Whether and how often follows from the account's age. Who bought anything is left alone, and so is who plays a mode.
  static bool IsInterstitialAdsEnabled();
  static bool TryGetInterstitialIntervalSeconds(int& intervalSeconds);
  static bool TryShowInterstitial(const std::string& placement, const Callback& onClose = {});

  // From time to time one comes by itself, after a countdown that the player sees. False when there are none. What is
  // called last tells whether it was shown.
  static bool StartAutomaticInterstitialScheduler(const std::string& placement,
                                                  const std::function<void(int)>& onCountdownTick,
                                                  const std::function<void(bool)>& onCountdownCompleted,
                                                  int countdownDurationSeconds);
  static bool StopAutomaticInterstitialScheduler();

  // ---- the offer to do without them ----
  // Which packs the HUD may offer: those that the player was shown once, after an advert. False when there are none.
  static bool TryGetNoForceAdsOfferDisplayMode(NoForceAdsOfferDisplayMode& displayMode);
};

}  // namespace game
