// Fixed words that several subsystems share: sources in analytics, keys of preferences, terms.
#pragma once
#include <string>
#include <string_view>

namespace game {

struct GameConstant {
  using Word = std::string_view;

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

  // Where money went or came from: bought with gems, used up, or granted for a watched advertisement.
  static constexpr Word ECONOMY_SOURCE_REWARD = "reward";
  static constexpr Word ECONOMY_SOURCE_ACCOUNT_TOOL = "account_tool";
  static constexpr Word ECONOMY_SOURCE_UPGRADE_SLOT = "upgrade_slot";
  static constexpr Word ECONOMY_SOURCE_CHEST_SHOP = "chest_shop";
  static constexpr Word ECONOMY_SOURCE_STAT_SHOP = "stat_shop";
  static constexpr Word ECONOMY_SOURCE_UPGRADE_STONE_SHOP = "upgrade_stone_shop";
  static constexpr Word ECONOMY_SOURCE_POPUP_STAT_GEM = "popup_stat_gem";
  static constexpr Word ECONOMY_SOURCE_TELEPORT_PURCHASE_GEM = "teleport_purchase_gem";
  static constexpr Word ECONOMY_SOURCE_TELEPORT_USE = "teleport_use";
  static constexpr Word ECONOMY_SOURCE_REVIVE_PLAYER = "revive_player";
  static constexpr Word ECONOMY_SOURCE_TOWER_TICKET_PURCHASE_GEM = "tower_ticket_purchase_gem";
  static constexpr Word ECONOMY_SOURCE_TOWER_TICKET_USE = "tower_ticket_use";
  static constexpr Word ECONOMY_SOURCE_TOWER_TICKET_ADS = "tower_ticket_ads";
  static constexpr Word ECONOMY_SOURCE_ESSENCE_HUNT_TICKET_PURCHASE_GEM = "essence_hunt_ticket_purchase_gem";
  static constexpr Word ECONOMY_SOURCE_ESSENCE_HUNT_TICKET_USE = "essence_hunt_ticket_use";
  static constexpr Word ECONOMY_SOURCE_ESSENCE_HUNT_TICKET_ADS = "essence_hunt_ticket_ads";
  static constexpr Word ECONOMY_SOURCE_BOSS_RAID_TICKET_PURCHASE_GEM = "boss_raid_ticket_purchase_gem";
  static constexpr Word ECONOMY_SOURCE_BOSS_RAID_TICKET_USE = "boss_raid_ticket_use";
  static constexpr Word ECONOMY_SOURCE_BOSS_RAID_TICKET_ADS = "boss_raid_ticket_ads";
  static constexpr Word ECONOMY_SOURCE_PET_GACHA = "pet_gacha";
  static constexpr Word ECONOMY_SOURCE_ARENA_TICKET_PURCHASE_GEM = "arena_ticket_purchase_gem";
  static constexpr Word ECONOMY_SOURCE_ARENA_TICKET_USE = "arena_ticket_use";
  static constexpr Word ECONOMY_SOURCE_ARENA_TICKET_ADS = "arena_ticket_ads";
  static constexpr Word ECONOMY_SOURCE_DIGGING_SHOVEL_PURCHASE_GEM = "digging_shovel_purchase_gem";
  static constexpr Word ECONOMY_SOURCE_DIGGING_SHOVEL_USE = "digging_shovel_use";
  static constexpr Word ECONOMY_SOURCE_DIGGING_SHOVEL_ADS = "digging_shovel_ads";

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

  // Counters of a day: the count, and the day on which it began.
  static constexpr Word TeleportPurchaseDayIndexKey = "Teleport_PurchaseDayIndex";
  static constexpr Word TeleportPurchaseDayCountKey = "Teleport_PurchaseDayCount";
  static constexpr Word TeleportPurchaseX5DayIndexKey = "Teleport_PurchaseX5DayIndex";
  static constexpr Word TeleportPurchaseX5DayCountKey = "Teleport_PurchaseX5DayCount";
  static constexpr Word TeleportPurchaseX10DayIndexKey = "Teleport_PurchaseX10DayIndex";
  static constexpr Word TeleportPurchaseX10DayCountKey = "Teleport_PurchaseX10DayCount";
  static constexpr Word BossRaidTicketAdsDayIndexKey = "BossRaidTicket_AdsDayIndex";
  static constexpr Word BossRaidTicketAdsDayCountKey = "BossRaidTicket_AdsDayCount";
  static constexpr Word BossRaidTicketPurchaseX5DayIndexKey = "BossRaidTicket_PurchaseX5DayIndex";
  static constexpr Word BossRaidTicketPurchaseX5DayCountKey = "BossRaidTicket_PurchaseX5DayCount";
  static constexpr Word BossRaidTicketPurchaseX10DayIndexKey = "BossRaidTicket_PurchaseX10DayIndex";
  static constexpr Word BossRaidTicketPurchaseX10DayCountKey = "BossRaidTicket_PurchaseX10DayCount";
  static constexpr Word TowerTicketAdsDayIndexKey = "TowerTicket_AdsDayIndex";
  static constexpr Word TowerTicketAdsDayCountKey = "TowerTicket_AdsDayCount";
  static constexpr Word TowerTicketPurchaseX5DayIndexKey = "TowerTicket_PurchaseX5DayIndex";
  static constexpr Word TowerTicketPurchaseX5DayCountKey = "TowerTicket_PurchaseX5DayCount";
  static constexpr Word TowerTicketPurchaseX10DayIndexKey = "TowerTicket_PurchaseX10DayIndex";
  static constexpr Word TowerTicketPurchaseX10DayCountKey = "TowerTicket_PurchaseX10DayCount";
  static constexpr Word EssenceHuntTicketAdsDayIndexKey = "EssenceHuntTicket_AdsDayIndex";
  static constexpr Word EssenceHuntTicketAdsDayCountKey = "EssenceHuntTicket_AdsDayCount";
  static constexpr Word EssenceHuntTicketPurchaseX5DayIndexKey = "EssenceHuntTicket_PurchaseX5DayIndex";
  static constexpr Word EssenceHuntTicketPurchaseX5DayCountKey = "EssenceHuntTicket_PurchaseX5DayCount";
  static constexpr Word EssenceHuntTicketPurchaseX10DayIndexKey = "EssenceHuntTicket_PurchaseX10DayIndex";
  static constexpr Word EssenceHuntTicketPurchaseX10DayCountKey = "EssenceHuntTicket_PurchaseX10DayCount";
  static constexpr Word ArenaTicketAdsDayIndexKey = "ArenaTicket_AdsDayIndex";
  static constexpr Word ArenaTicketAdsDayCountKey = "ArenaTicket_AdsDayCount";
  static constexpr Word ArenaTicketPurchaseX5DayIndexKey = "ArenaTicket_PurchaseX5DayIndex";
  static constexpr Word ArenaTicketPurchaseX5DayCountKey = "ArenaTicket_PurchaseX5DayCount";
  static constexpr Word ArenaTicketPurchaseX10DayIndexKey = "ArenaTicket_PurchaseX10DayIndex";
  static constexpr Word ArenaTicketPurchaseX10DayCountKey = "ArenaTicket_PurchaseX10DayCount";
  static constexpr Word DiggingShovelAdsDayIndexKey = "DiggingShovel_AdsDayIndex";
  static constexpr Word DiggingShovelAdsDayCountKey = "DiggingShovel_AdsDayCount";
  static constexpr Word DiggingShovelPurchaseX5DayIndexKey = "DiggingShovel_PurchaseX5DayIndex";
  static constexpr Word DiggingShovelPurchaseX5DayCountKey = "DiggingShovel_PurchaseX5DayCount";
  static constexpr Word DiggingShovelPurchaseX10DayIndexKey = "DiggingShovel_PurchaseX10DayIndex";
  static constexpr Word DiggingShovelPurchaseX10DayCountKey = "DiggingShovel_PurchaseX10DayCount";
  static constexpr Word PetGachaAdsDayIndexKey = "PetGacha_AdsDayIndex";
  static constexpr Word PetGachaAdsDayCountKey = "PetGacha_AdsDayCount";

  // Settings of the deployment: empty where it has none.
  static std::string PrivacyPolicyUrl();
  static std::string TermConditionsUrl();
  static std::string SupportMail();  // "help@..."
};

}  // namespace game
