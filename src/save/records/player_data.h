// The whole saved state of one player. It is stored on the device and exchanged with the game server.
//
// The order of the members is the file format: new ones go to the end. The defaults here are those of a new record and
// of what a server's record leaves out; a member that an older file lacks reads as zero or absent. Day and week indexes
// count days and weeks of game time; ticks are 100 ns since 0001-01-01.
#pragma once
#include "save/records/ads_player_data.h"
#include "save/records/arena_save_data.h"
#include "save/records/auto_play_save_data.h"
#include "save/records/battle_pass_save_data.h"
#include "save/records/boss_raid_data.h"
#include "save/records/chest_save_data.h"
#include "save/records/claim_states.h"
#include "save/records/equipment.h"
#include "save/records/essence_hunt_save_data.h"
#include "save/records/pet_save_data.h"
#include "save/records/quest_save_data.h"
#include "save/records/relic_save_data.h"
#include "save/records/tower_mode_data.h"
#include "save/records/tutorial_progress_data.h"

namespace game {

struct PlayerData {
  SavedText DeviceId;          // of the device that created the account
  SavedText CreateTimeString;  // UTC, "yyyy-MM-dd HH:mm:ss"
  SavedText NickName;
  int MapStage = 1;  // the highest map reached, which is also the player's level
  int Gem = 0;
  int UpgradeStone = 0;
  bool IsNative = false;  // for developers: game time is the device's own
  SavedList<Saved<OwnedWeapon>> OwnedWeapons;
  SavedList<Saved<OwnedArmor>> OwnedArmors;
  SavedList<Saved<SlotEquipment>> SlotEquipments;
  SavedList<Saved<PlayerStat>> PlayerStats;
  SavedList<Saved<TutorialProgressData>> TutorialProgresses;
  SavedList<Saved<DailyClaimState>> DailyFreeStatClaims;
  SavedList<int> KilledBosses;
  int LifetimeAdImpressionCount = 0;
  float LifetimePlaytimeSeconds = 0;
  int64_t DailyFreeRewardClaimDay = -1;    // -1: never
  int SelectedCharacterId = -1;            // -1: not chosen yet
  SavedList<int> EnemyOneTimeOnlyKillIds;  // regions whose only enemy is dead
  SavedList<int> TeleportActivedBiomes;
  SavedText GoogleId;
  SavedText GameCenterId;
  int64_t GoogleLinkedAtUnixMs = 0;
  int64_t GameCenterLinkedAtUnixMs = 0;
  int64_t GoogleUnlinkedAtUnixMs = 0;
  int64_t GameCenterUnlinkedAtUnixMs = 0;
  int TeleportFreeUsedCount = 0;
  float LifetimeGameplayTimeSeconds = 0;
  Saved<QuestSaveData> MainQuestData;
  int TeleportPurchasedCount = 0;
  int LifetimeBattleCount = 0;
  int LifetimeMonsterKilledCount = 0;
  int LifetimeUserKilledCount = 0;
  Saved<game::TowerModeData> TowerModeData = game::TowerModeData{.CurrentFloor = 1, .ClaimedMilestoneFloors = Empty};
  SavedList<Saved<ChestSaveData>> OwnedChests;
  Saved<AutoPlaySaveData> AutoPlayData;
  SavedMap<std::string, Saved<UserMailState>> MailStates = Empty;  // by the mail's identifier
  Saved<BattlePassSaveData> BattlePassData;
  Saved<QuestSaveData> DailyQuestData;
  int64_t LastDailyResetDayIndex = 0;
  Saved<QuestSaveData> WeeklyQuestData;
  int64_t LastWeeklyResetWeekIndex = 0;
  Saved<game::PetSaveData> PetSaveData = game::PetSaveData{.PetSlots = Empty, .OwnPets = Empty, .GachaLevel = 1};
  int RenameCount = 0;
  SavedMap<int, int64_t> BossRespawnCooldowns;  // by region: ticks from which its boss may appear again
  Saved<game::EssenceHuntSaveData> EssenceHuntSaveData = game::EssenceHuntSaveData{.GameDifficultiesCompleted = Empty};
  bool IsServerDirty = false;  // kept as it was loaded
  SavedText AccountId;         // given by the game server
  Saved<game::RelicSaveData> RelicSaveData =
      game::RelicSaveData{.RelicDatas = Empty, .MinigameData = MinigameData{}, .GachaLevel = 1};
  int SkipAdsTicketCount = 0;
  int64_t LastLoginUnixTime = 0;
  Saved<game::BossRaidData> BossRaidData;
  int64_t UpdatedAt = 0;                      // Unix milliseconds of the last save
  int64_t LastWeeklyLoginQuestDayIndex = -1;  // -1: never
  Saved<game::ArenaSaveData> ArenaSaveData =
      game::ArenaSaveData{.ArenaShopData = ArenaShopData{.ShopItems = Empty}, .LastDailyRewardClaimDayIndex = -1};
  SavedList<Saved<TimedOfferState>> TimedOfferStates = Empty;
  Saved<AdsPlayerData> AdsData = AdsPlayerData{};
  int TowerLossCount = 0;
  SavedList<SavedText> PurchasedProductIds;  // for money, each once
  SavedList<int64_t> GrantedPurchases;       // check sums of their transactions

  DESCRIBE(PlayerData, DeviceId, CreateTimeString, NickName, MapStage, Gem, UpgradeStone, IsNative, OwnedWeapons,
           OwnedArmors, SlotEquipments, PlayerStats, TutorialProgresses, DailyFreeStatClaims, KilledBosses,
           LifetimeAdImpressionCount, LifetimePlaytimeSeconds, DailyFreeRewardClaimDay, SelectedCharacterId,
           EnemyOneTimeOnlyKillIds, TeleportActivedBiomes, GoogleId, GameCenterId, GoogleLinkedAtUnixMs,
           GameCenterLinkedAtUnixMs, GoogleUnlinkedAtUnixMs, GameCenterUnlinkedAtUnixMs, TeleportFreeUsedCount,
           LifetimeGameplayTimeSeconds, MainQuestData, TeleportPurchasedCount, LifetimeBattleCount,
           LifetimeMonsterKilledCount, LifetimeUserKilledCount, TowerModeData, OwnedChests, AutoPlayData, MailStates,
           BattlePassData, DailyQuestData, LastDailyResetDayIndex, WeeklyQuestData, LastWeeklyResetWeekIndex,
           PetSaveData, RenameCount, BossRespawnCooldowns, EssenceHuntSaveData, IsServerDirty, AccountId, RelicSaveData,
           SkipAdsTicketCount, LastLoginUnixTime, BossRaidData, UpdatedAt, LastWeeklyLoginQuestDayIndex, ArenaSaveData,
           TimedOfferStates, AdsData, TowerLossCount, PurchasedProductIds, GrantedPurchases)

  template <class Self = PlayerData>
  static constexpr auto JsonFields() {
    return Renamed(Self::Fields(), {{"GoogleId", "googleId"},
                                    {"GameCenterId", "gameCenterId"},
                                    {"GoogleLinkedAtUnixMs", "googleLinkedAt"},
                                    {"GameCenterLinkedAtUnixMs", "gameCenterLinkedAt"},
                                    {"GoogleUnlinkedAtUnixMs", "googleUnlinkedAt"},
                                    {"GameCenterUnlinkedAtUnixMs", "gameCenterUnlinkedAt"}});
  }
};

// For whoever reads a record: what earlier versions of the game kept elsewhere comes to its place.
void MoveFormerMembers(PlayerData& player);

}  // namespace game
