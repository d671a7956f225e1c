// A player's first week, with kills, restarts, days without a network, and a server that stumbles. Whatever happens,
// the week ends with what the rules give.
#include <gmock/gmock.h>

#include <random>

#include "config/records/reward_item.h"
#include "playerdata/data_manager_progress.h"
#include "playerdata/data_manager_stats.h"
#include "playerdata/equipment/data_manager_slots.h"
#include "playerdata/modes/data_manager_tower.h"
#include "playerdata/quests/data_manager_quests.h"
#include "playerdata/wallet/data_manager_rewards.h"
#include "playerdata/wallet/data_manager_tickets.h"
#include "tests/support/game_server.h"
#include "tests/support/player_game.h"

using namespace game;

namespace {

// With a ratio of 1 every level of the slot costs the same 10 stones, which keeps the sum at the
// end simple. The stat product is free once a day.
constexpr const char* Balance = R"({
  "InventorySlotConfigSO": {"weaponSlotConfigs": [{"SlotId": 1}]},
  "SlotUpgradeConfig": {"BaseCostLevel2": 10, "R_Parameter": 1},
  "StatProductList": [{"PackID": 1, "IsDailyFree": true, "Reward": {"RewardType": 100}}]})";
constexpr int64_t Monday = 1'767'571'200;  // 2026-01-05
constexpr int LoginQuest = 1001, WeekQuest = 2001, Boss = 7;

// What there is to do on a day. Each is done in one turn, and answers false when there is nothing left to do.
bool TakeFreeGems(int) {
  // The claim comes before the reward in all these turns, and a refused claim ends the turn, so
  // nothing is given twice on a day.
  if (!DataManager::TryClaimDailyFreeReward()) return false;
  DataManager::ClaimReward({RewardType::Gem, 0, 5}, "daily_free_reward");
  return true;
}
bool TakeFreeStat(int) {
  if (!DataManager::TryClaimFreeStatProduct(1)) return false;
  DataManager::ClaimReward({RewardType::MaxHealth, 0, 10}, "shop_free");
  return true;
}
bool ClimbTower(int) {
  if (DataManager::GetTowerTickets() < 1 || !DataManager::ConsumeTowerTicket(1)) return false;
  DataManager::AdvanceTowerFloor();
  DataManager::ClaimReward({RewardType::UpgradeStone, 0, 3}, "towerclimbing_mode_reward");
  return true;
}
bool FulfilDailyQuest(int) {
  // This takes two turns, one to reach the goal and one to claim. A restart can fall between them,
  // and the quest then goes on from the progress that was saved.
  if (!DataManager::GetOrCreateDailyQuestProgress(LoginQuest)->IsCompleted) {
    DataManager::IncrementDailyQuestProgress(LoginQuest, 2);
    return true;
  }
  if (!DataManager::TryClaimDailyQuestReward(LoginQuest, false)) return false;
  DataManager::ClaimReward({RewardType::Gem, 0, 2}, "daily_quest");
  // The weekly quest moves only with a claimed daily one, so it depends on this turn having been
  // done.
  DataManager::IncrementWeeklyQuestProgress(WeekQuest, 7);
  return true;
}
bool FulfilWeeklyQuest(int) {
  if (!DataManager::TryClaimWeeklyQuestReward(WeekQuest, false)) return false;
  DataManager::ClaimReward({RewardType::Gem, 0, 50}, "weekly_quest");
  return true;
}
bool BeatBoss(int day) {
  // Days count from 0, so the boss can be beaten from the fourth day on, and once in the week.
  if (day < 3 || DataManager::IsBossKilled(Boss)) return false;
  DataManager::RegisterBossKilled(Boss);
  DataManager::UnlockMap(2);
  DataManager::ClaimReward({RewardType::Weapon, 111, 1}, "enemy");
  return true;
}
bool UpgradeWeaponSlot(int) {
  if (!DataManager::HasAnyUpgradableInventorySlot()) return false;
  DataManager::UpgradeSlot(1);
  return true;
}
constexpr auto Things = {&TakeFreeGems,      &TakeFreeStat, &ClimbTower,       &FulfilDailyQuest,
                         &FulfilWeeklyQuest, &BeatBoss,     &UpgradeWeaponSlot};

// Joins one player's game to one server and decides by chance what goes wrong. Both outlive the
// restarts, so the server's copy is what builds up over the week.
class Week {
 public:
  // All chance comes from this one generator, so a seed that fails gives the same week again. The
  // network has to be in use before the first login in Begin.
  explicit Week(uint32_t seed) : fate_(seed) {
    game.UseNetwork();
    Begin();
  }

  void PlayDay(int day) {
    for (auto thing = Things.begin(); thing != Things.end();) {
      const bool isDone = !(*thing)(day);
      // A thing is repeated until it has nothing left to give. Three tower tickets thus mean three
      // climbs and a fourth turn that answers false.
      if (isDone) ++thing;
      if (OneIn(4)) game.Phone().isOnline = OneIn(2);
      if (OneIn(5)) server.TroubleAt(1, Troubles[fate_() % std::size(Troubles)]);
      // Between 0 and 0.06 seconds pass, so a restart may come before, during or after a save.
      game.Run(0.02 * (fate_() % 4));
      if (!OneIn(6)) continue;
      game.Restart(OneIn(3) ? PlayerGame::Ending::Quit : PlayerGame::Ending::Killed);
      Begin();
      // A kill may have undone turns that looked finished, so all are tried again from the first.
      // The day ends only when the whole list has been gone through since the last restart.
      thing = Things.begin();
    }
  }
  void SleepUntilMorning() {
    constexpr int64_t Morning = 8 * 3600;
    int64_t seconds;
    DataManager::GetRemainingSecondsUntilNewDay(seconds);
    // Goes on to eight in the morning of the next day, well clear of the change of date.
    game.Pass(static_cast<double>(seconds + Morning));
    // The server keeps its own clock, which doesn't move with the game's and has to be set to
    // match.
    server.epoch = Clock::UtcSeconds();
    LookAtCalendar();
  }

  // A last evening without any trouble.
  void End() {
    server.TroubleAlways(GameServer::Trouble::None);
    game.Restart();
    Begin();
    // Leaves time for the last save to reach the server, whose copy is compared with the player's
    // record afterwards.
    game.Run(15);
  }

  PlayerGame game{Balance, Monday};
  GameServer server;

 private:
  static constexpr GameServer::Trouble Troubles[] = {GameServer::Trouble::Fails, GameServer::Trouble::Silent,
                                                     GameServer::Trouble::LosesAnswer};
  bool OneIn(uint32_t chances) { return fate_() % chances == 0; }
  void Begin() {
    // The server must answer, show the right time and be reachable before the player's data is
    // loaded. The calendar comes last because it resets quests in the loaded data.
    server.Serve();
    server.epoch = Clock::UtcSeconds();
    game.Phone().isOnline = true;
    DataManager::InitializeResolvedPlayerData();
    LookAtCalendar();
  }
  static void LookAtCalendar() {
    int64_t now;
    // Without a time from the server the quests are left as they are, rather than reset on a
    // guess.
    if (DataManager::TryGetCurrentServerEpoch(now)) DataManager::CheckAndResetDailyWeeklyQuests(now);
  }
  std::mt19937 fate_;
};

}  // namespace

TEST(FirstWeek, EndsWithWhatTheRulesGive) {
  for (uint32_t seed = 1; seed <= 8; ++seed) {
    SCOPED_TRACE(seed);
    Week week(seed);
    for (int day = 0; day < 7; ++day) {
      if (day > 0) week.SleepUntilMorning();
      week.PlayDay(day);
    }
    week.End();
    const PlayerData& player = week.game.Player();
    // 5 free gems and 2 from the daily quest on seven days, and 50 once for the week: 99.
    EXPECT_EQ(player.Gem, 7 * (5 + 2) + 50);
    EXPECT_EQ(DataManager::GetPlayerStat(StatType::MaxHealth), 7 * 10);
    EXPECT_EQ(player.TowerModeData->CurrentFloor, 1 + 7 * 3);
    EXPECT_EQ(player.SlotEquipments[0]->Level, 1 + 6);
    // Three climbs a day bring 3 stones each, 63 in the week. Six levels at 10 take 60 of them and
    // leave 3.
    EXPECT_EQ(player.UpgradeStone, 7 * 3 * 3 - 6 * 10);
    EXPECT_EQ(player.OwnedWeapons.size(), 2u);
    EXPECT_EQ(player.MapStage, 2);
    // Failed and repeated logins must not leave a second account behind.
    EXPECT_EQ(week.server.players.size(), 1u);
    EXPECT_EQ(week.server.players.begin()->second, ToJson(player)) << "the server has all of it";
  }
}
