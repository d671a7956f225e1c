// Fixed words that several subsystems share: sources in analytics, keys of preferences, terms. Those of the tickets
// follow from a word for each kind (playerdata/wallet/ticket_kinds.cpp).
#pragma once
#include <string>

namespace game {

struct GameConstant {
  using Word = const char*;

  // Where a reward came from. It goes with every grant and spending.
  static constexpr Word open_chest = "open_chest";
  static constexpr Word kill_boss = "kill_boss";
  static constexpr Word enemy = "enemy";
  static constexpr Word shop = "shop";
  static constexpr Word watch_ads = "watch_ads";
  static constexpr Word shop_free = "shop_free";
  static constexpr Word daily_free_reward = "daily_free_reward";
  static constexpr Word towerclimbing_mode_reward = "towerclimbing_mode_reward";
  static constexpr Word tower_repeat_sweep_reward = "tower_repeat_sweep_reward";
  static constexpr Word essencehunt_mode_reward = "essencehunt_mode_reward";
  static constexpr Word essencehunt_repeat_sweep_reward = "essencehunt_repeat_sweep_reward";
  static constexpr Word boss_raid_mode_reward = "boss_raid_mode_reward";
  static constexpr Word survival_mode_reward = "survival_mode_reward";

  // Where money went or came from.
  static constexpr Word ECONOMY_SOURCE_REWARD = "reward";
  static constexpr Word ECONOMY_SOURCE_ACCOUNT_TOOL = "account_tool";
  static constexpr Word ECONOMY_SOURCE_UPGRADE_SLOT = "upgrade_slot";
  static constexpr Word ECONOMY_SOURCE_CHEST_SHOP = "chest_shop";
  static constexpr Word ECONOMY_SOURCE_STAT_SHOP = "stat_shop";
  static constexpr Word ECONOMY_SOURCE_UPGRADE_STONE_SHOP = "upgrade_stone_shop";
  static constexpr Word ECONOMY_SOURCE_POPUP_STAT_GEM = "popup_stat_gem";
  static constexpr Word ECONOMY_SOURCE_TELEPORT_USE = "teleport_use";
  static constexpr Word ECONOMY_SOURCE_REVIVE_PLAYER = "revive_player";
  static constexpr Word ECONOMY_SOURCE_PET_GACHA = "pet_gacha";

  static constexpr Word ui_expires_in = "ui_expires_in";
  static constexpr Word ui_checking = "ui_checking";
  static constexpr Word FEATURE_BATTLE_PASS = "battlepass";

  // Keys of preferences.
  static constexpr Word RatingShownPrefKey = "Rating_Shown";
  static constexpr Word MainQuestOpenCountKey = "main_quest_open_count";
  static constexpr Word QuestStartPlaytimeKey = "quest_start_playtime";
  static constexpr Word BossRaidPendingSessionKey = "BossRaid_PendingSession";
  static constexpr Word HasShownPetLayerKey = "HasShownPetLayer";
  static constexpr Word TowerLastPlayedFloorKey = "Tower_LastPlayedFloor";
  static constexpr Word TowerFloorPlayCountKey = "Tower_FloorPlayCount";
  static constexpr Word TowerModeOpenCountKey = "Tower_ModeOpenCount";
  static constexpr Word AutoPlayCountKey = "AutoPlay_Count";
  static constexpr Word AutoPlayTargetingBossKey = "AutoPlay_TargetingBoss";

  // Settings of the deployment: empty where it has none.
  static std::string PrivacyPolicyUrl();
  static std::string TermConditionsUrl();
  static std::string SupportMail();  // "help@..."
  static std::string CommunityNews();
  static std::string CommunityForum();
  static std::string CommunityChat();
};

}  // namespace game
