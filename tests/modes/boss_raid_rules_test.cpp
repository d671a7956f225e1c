// The rules of the boss raid, in its own hall, with a boss who is as harmless as a slime.
#include <gmock/gmock.h>

#include "combat/buffs/character_buffs.h"
#include "combat/stats/character_stats.h"
#include "config/config_holder.h"
#include "config/records/boss_raid.h"
#include "enemies/enemy_base.h"
#include "enemies/mind/enemy_ai.h"
#include "modes/boss_raid/blessings.h"
#include "modes/boss_raid/boss_raid_mode.h"
#include "modes/boss_raid/boss_raid_spawner.h"
#include "player/health/player_health.h"
#include "player/player_instance.h"
#include "playerdata/modes/data_manager_boss_raid.h"
#include "playerdata/wallet/data_manager_tickets.h"
#include "tests/modes/made_hero.h"
#include "tests/support/made_object.h"
#include "tests/support/player_game.h"

using namespace game;
using enum BossRaidState;
using testing::ElementsAre;

namespace {

// The thresholds lie 100 apart and the boss has 1000 health, so a blow of 150 passes the first
// chest and leaves him alive. The second chest has no scale, and the fourth has one below 1, to
// try both cases.
constexpr const char* Rules = R"({"BossRaidSystemConfig": {
    "BossId": 1, "InitialWaitTime": 3, "BossSpawnWaitTime": 2, "MatchDuration": 20, "BossRaidTokenReward": 20,
    "SeasonConfig": {"FirstSeasonStartEpoch": 1767225600, "Seasons": [{"Id": 1, "Duration": 100000, "GapToNextSeason": 1000, "BossId": 1}]},
    "RewardMilestones": [
      {"Id": 1, "DamageThreshold": 100, "StatEnemyScaleValue": 1.5, "Rewards": [{"RewardType": "Gem", "Quantity": 7}]},
      {"Id": 2, "DamageThreshold": 200}, {"Id": 3, "DamageThreshold": 300, "StatEnemyScaleValue": 2},
      {"Id": 4, "DamageThreshold": 400, "StatEnemyScaleValue": 0.5}]},
  "EnemyDatas": [{"ID": 1, "BaseStats": [
    {"StatType": "MaxHealth", "Value": 1000}, {"StatType": "Attack", "Value": 10}, {"StatType": "MoveSpeed", "Value": 2}]}],
  "EnemyMappingGameMode": {"EnemyPrefabMappings": [{"enemyId": 1, "prefab": "raiders/slime"}]}})";

// A small game with just a hero and the manager that knows the raid's scene. Tests go in with
// Enter, wait for the boss with BossComes or Fight, and look at the result through DataManager,
// which outlasts the match.
struct BossRaidRules : testing::Test {
  BossRaidRules() : game(Rules) { Begin(); }
  // Needed again after a restart, because the hero and the manager are objects of the scene and do
  // not outlive it.
  void Begin() {
    hero = MakeHero();
    MakeObject(R"({"components": {"GameModeManager": {"modeSceneMapping": [
        {"ModeType": "BossRaid", "SceneName": "Mode_BossRaid"}]}}})");
  }
  // EnterMode only begins the change of scene, so this waits until the mode runs. It returns
  // before the title is announced, which leaves time to subscribe to the mode's events.
  void Enter() {
    ASSERT_TRUE(GameModeManager::Instance()->EnterMode(GameModeType::BossRaid, {},
                                                       [] { DataManager::ConsumeBossRaidTickets(1); }));
    ASSERT_TRUE(game.RunUntil([] { return GameMode::IsInGameMode(); }, 10));
  }
  // Dereferences the instance, so it may be used only once the raid's scene has been entered.
  static BossRaidMode& Raid() { return *BossRaidMode::Instance(); }
  static Ref<EnemyBase> Boss() { return Raid().Spawner()->SpawnedBoss(); }
  // The boss comes 7 seconds after entering: 2 for the title, 3 for the countdown and 2 before he
  // spawns. Eight seconds are therefore enough.
  bool BossComes() {
    return game.RunUntil([] { return Boss() != nullptr; }, 8);
  }
  void Fight(float damage) {
    ASSERT_TRUE(BossComes());
    Boss()->ObjectTakeDamage(damage, hero);
  }

  // The game is declared before the hero, so it exists when Begin makes him, and the reference to
  // him is released before the game is torn down.
  PlayerGame game;
  Ref<PlayerInstance> hero;
};

}  // namespace

TEST_F(BossRaidRules, CountsDownThenTheTimeRunsThenTheBossComes) {
  Enter();
  std::vector<std::string> told;
  const double begin = Time::Now();
  // Times are rounded to whole seconds, so a frame more or less does not matter.
  const auto note = [&](const std::string& what) { told.push_back(Format("{0} at {1:0}", what, Time::Now() - begin)); };
  Raid().OnGameInitializing.Add(&*hero, [&] { note("title"); });
  Raid().OnGameStartCountdown.Add(&*hero, [&](int left) { note(Format("{0}", left)); });
  Raid().OnGameStarted.Add(&*hero, [&] { note("start"); });
  ASSERT_TRUE(BossComes());
  note("boss");
  EXPECT_THAT(told, ElementsAre("title at 0", "3 at 2", "2 at 3", "1 at 4", "start at 5", "boss at 7"));
}

TEST_F(BossRaidRules, TheBossStrikesHarderWithEachChestThatSaysSo) {
  Enter();
  ASSERT_TRUE(BossComes());
  // Damage adds up over the calls, to 99, 100, 200, 300 and 400, so that each threshold is met
  // exactly.
  const auto blow = [](float damage) {
    Boss()->ObjectTakeDamage(damage, nullptr);
    return Boss()->GetStat(StatType::Attack);
  };
  EXPECT_FLOAT_EQ(blow(99), 10);
  // The current milestone is the one still to be reached, which at 99 damage is the first.
  EXPECT_EQ(Raid().CurrentRewardMilestoneConfig()->Id, 1);
  EXPECT_FLOAT_EQ(blow(1), 15);
  EXPECT_FLOAT_EQ(blow(100), 15) << "the second says nothing";
  // The scale applies to the attack he began with: 10 * 2 = 20, not 15 * 2 = 30.
  EXPECT_FLOAT_EQ(blow(100), 20);
  // A scale of 0.5 would give 5, but his own 10 is the lower limit.
  EXPECT_FLOAT_EQ(blow(100), 10) << "never weaker than it is";
  EXPECT_EQ(Raid().CurrentRewardMilestoneConfig()->Id, 4) << "there is no next one";
}

// By the clock, by death, by the question whether he wants to leave, by a victory, and before it begins.
TEST_F(BossRaidRules, HoweverAMatchEndsTheNextOneIsWhole) {
  // The mode has to be over at once, while the half second lets the rest of the leaving run before
  // the next match.
  const auto leave = [this] {
    Raid().RequestExitAndClaimRewards();
    EXPECT_FALSE(GameMode::IsInGameMode());
    game.Run(0.5);
  };
  // Each ending leaves the match in a different state, and leave has to cope with all of them,
  // even with a match that is paused or still running.
  const std::pair<const char*, std::function<void()>> ends[] = {
      {"time", [&] { EXPECT_TRUE(game.RunUntil([] { return Raid().CurrentState() == Finished; }, 25)); }},
      {"death",
       [&] {
         hero->Health->ObjectTakeDamage(1e9f, nullptr);
         game.Run(0.5);
       }},
      {"question",
       [&] {
         Raid().PauseGame();
         game.Run(3);
       }},
      {"victory",
       [&] {
         Boss()->ObjectTakeDamage(1e9f, hero);
         EXPECT_TRUE(game.RunUntil([] { return Raid().CurrentState() == Finished; }, 10));
       }},
      {"nothing done", [&] {}}};
  DataManager::AddBossRaidTickets(20);
  int tokens = DataManager::GetBossRaidTokens();
  // The second round lets the first ending also follow the last one, so something left over by
  // "nothing done" would show as well.
  for (int round = 0; round < 2; ++round)
    for (const auto& [name, end] : ends) {
      SCOPED_TRACE(name);
      const int tickets = DataManager::GetBossRaidTickets();
      Enter();
      ASSERT_TRUE(BossComes());
      EXPECT_TRUE(game.RunUntil([] { return Boss()->enemyAI->IsEnabled(); }, 2));
      // The last match wounded the boss and raised his attack to 15. Full health, an attack of 10
      // and no damage show that nothing of it was carried over.
      EXPECT_FLOAT_EQ(Boss()->GetHealthPercentage(), 1);
      EXPECT_FLOAT_EQ(Boss()->GetStat(StatType::Attack), 10);
      EXPECT_EQ(Raid().SessionDamage(), 0);
      // The string_view makes this compare the letters. Two plain pointers would be compared by
      // address.
      const bool isIdle = name == std::string_view("nothing done");
      if (!isIdle) Boss()->ReceiveAttack({.BaseDamage = 150, .DamageType = DamageType::Slash}, hero);
      end();
      leave();
      // A match without damage costs no ticket and brings no tokens.
      EXPECT_EQ(DataManager::GetBossRaidTickets(), tickets - (isIdle ? 0 : 1));
      // The expected sum is kept up to date within the comparison, so each match is measured
      // against those before it.
      EXPECT_EQ(DataManager::GetBossRaidTokens(), tokens += isIdle ? 0 : 20);
      EXPECT_FALSE(DataManager::HasPendingBossRaidSession());
      EXPECT_FALSE(hero->Health->IsInvincible());
    }
  // Four of the five endings count as played, in two rounds.
  EXPECT_EQ(DataManager::GetBossRaidSeasonPlayCount(), 8);
  // Slash is the one type these matches name, so its share has to equal the whole.
  EXPECT_EQ(DataManager::GetBossRaidDamageByType(DamageType::Slash), DataManager::GetBossRaidAccumulatedDamage());
}

// Whenever the app is gone, the lobby pays what the disk knows of.
TEST_F(BossRaidRules, AMatchIsPaidOnceWhateverBecomesOfTheApp) {
  // The order matters: from End onwards the match is run to its finish, which is tested below with
  // >=.
  enum class Moment { Countdown, Fight, Question, End, Left };
  for (const auto ending : {PlayerGame::Ending::Quit, PlayerGame::Ending::Killed})
    for (const Moment moment : {Moment::Countdown, Moment::Fight, Moment::Question, Moment::End, Moment::Left}) {
      SCOPED_TRACE(Format("{0} {1}", static_cast<int>(ending), static_cast<int>(moment)));
      DataManager::ResetBossRaidAccumulatedDamage();
      const int tokens = DataManager::GetBossRaidTokens(), plays = DataManager::GetBossRaidSeasonPlayCount();
      DataManager::SetBossRaidTickets(5);
      game.Run(1);
      Enter();
      if (moment != Moment::Countdown) Fight(150);
      if (moment == Moment::Question) Raid().PauseGame();
      // The match lasts 20 seconds, so it ends by the clock within these 25.
      if (moment >= Moment::End) game.RunUntil([] { return Raid().CurrentState() == Finished; }, 25);
      if (moment == Moment::Left) Raid().RequestExitAndClaimRewards();
      App::SetPaused(true);  // as phones do before they end it
      App::SetPaused(false);
      game.Restart(ending);
      Begin();
      DataManager::CheckAndResolvePendingBossRaidSession();
      // The second call must find nothing left to pay, or the tokens below would be 40 more
      // instead of 20. After Left even the first call has nothing to do.
      DataManager::CheckAndResolvePendingBossRaidSession();
      const bool hasFought = moment != Moment::Countdown;
      EXPECT_EQ(DataManager::GetBossRaidTokens(), tokens + (hasFought ? 20 : 0));
      EXPECT_EQ(DataManager::GetBossRaidSeasonPlayCount(), plays + (hasFought ? 1 : 0));
      // Whoever was cut off in the countdown has not fought, so he still has his five tickets.
      EXPECT_EQ(DataManager::GetBossRaidTickets(), hasFought ? 4 : 5);
    }
}

TEST_F(BossRaidRules, AMatchBelongsToTheSeasonInWhichItWasFought) {
  // A season of 100,000 seconds and a gap of 1,000 make 101,000, so this leads past both.
  constexpr double ToTheNextSeason = 101'500;
  for (const bool isKilled : {false, true}) {
    SCOPED_TRACE(isKilled);
    const int tokens = DataManager::GetBossRaidTokens(), season = DataManager::GetBossRaidCurrentSeason();
    DataManager::SetBossRaidTickets(5);
    Enter();
    Fight(150);
    game.TurnClock(ToTheNextSeason);
    // The game is told the new time as if by the server.
    DataManager::ApplyServerTimeSnapshot(Clock::UtcSeconds());
    if (isKilled) {
      App::SetPaused(true);
      App::SetPaused(false);
      game.Restart(PlayerGame::Ending::Killed);
      // Loads the saved player first, and must not lose the match that is still to be paid.
      DataManager::InitializeResolvedPlayerData();
      Begin();
      DataManager::CheckAndResolvePendingBossRaidSession();
    } else {
      Raid().RequestExitAndClaimRewards();
    }
    EXPECT_EQ(DataManager::GetBossRaidTokens(), tokens + 20);
    // The 150 still belong to the old season here, because the change of season is made by the
    // call below, after the payment.
    EXPECT_EQ(DataManager::GetBossRaidBestSingleMatchDamage(), 150);
    DataManager::CheckAndMigrateBossRaidSeason();
    // A season of 0 means that none was entered yet and counts as the first, so the passes lead to
    // 2 and then to 3.
    EXPECT_EQ(DataManager::GetBossRaidCurrentSeason(), std::max(season, 1) + 1);
    EXPECT_EQ(DataManager::GetBossRaidBestSingleMatchDamage(), 0) << "it begins anew";
  }
}
