// How screens ask for an advert.
//
//   AdService::TryShowRewarded(AdsRewardedType::ADS_BOSS_RAID_CLAIM_ALL_BUFFS, [this] { ClaimAll(); });
#pragma once
#include <functional>
#include <string>

namespace game {

enum class NoForceAdsOfferDisplayMode;
enum class RewardType;

// Where an advert was asked for: the vocabulary of analytics. The game has no place yet for those that stand last.
struct AdsRewardedType {
  static constexpr const char* ADS_REVIVE_PLAYER = "ad_revive_player";
  static constexpr const char* ADS_REVIVE_TOWERCLIMBING_MODE = "ad_revive_tower_climbing_mode";
  static constexpr const char* ADS_TOWER_FLOOR_WIN_REWARD = "ad_tower_floor_win_reward";
  static constexpr const char* ADS_BOSS_RAID_CLAIM_ALL_BUFFS = "ad_boss_raid_claim_all_buffs";
  static constexpr const char* ADS_TOWER_TICKET_REWARD = "ad_tower_ticket_reward";
  static constexpr const char* ADS_ESSENCE_HUNT_TICKET_REWARD = "ad_essence_hunt_ticket_reward";
  static constexpr const char* ADS_BOSS_RAID_TICKET_REWARD = "ad_boss_raid_ticket_reward";
  static constexpr const char* ADS_ARENA_TICKET_REWARD = "ad_arena_ticket_reward";
  static constexpr const char* ADS_DIGGING_SHOVEL_REWARD = "ad_digging_shovel_reward";
  static constexpr const char* ADS_PET_GACHA_REWARD = "ad_pet_gacha_reward";
  static constexpr const char* AD_STAT = "ad_stat";
  static std::string GetAdStatPlacement(RewardType stat);
  static constexpr const char* ADS_FREE_GOLD = "ad_free_gold";
  static constexpr const char* ADS_SETTING_REPLAY_FREE_HEART = "ad_setting_replay_free_heart";
  static constexpr const char* ADS_END_GAME_REPLAY_FREE_HEART = "ad_end_game_replay_free_heart";
  static constexpr const char* ADS_MENU_FREE_HEART = "ad_menu_free_heart";
  static constexpr const char* ADS_MENU_PLAY_FREE_HEART = "ad_menu_play_free_heart";
  static constexpr const char* ADS_INGAME_FREE_HEART = "ad_in_game_free_heart";
  static constexpr const char* ADS_WIN_REWARD = "ad_win_reward";
  static constexpr const char* DAILYGIFTX2 = "day_gift_x2";
  static constexpr const char* ADS_FREE_BOOSTER = "ad_free_booster";
};
struct InterstitialType {
  static constexpr const char* ADS_SETTING_HOME = "ad_setting_home";
  static constexpr const char* ADS_WIN_CONTINUE = "ad_win_continue";
  static constexpr const char* ADS_LOSE_HOME = "ad_lose_home";
  static constexpr const char* ADS_LOSE_REPLAY = "ad_lose_replay";
  static constexpr const char* ADS_SETTING_REPLAY = "ad_setting_replay";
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
