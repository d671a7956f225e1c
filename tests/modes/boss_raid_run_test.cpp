// Matches of the boss raid in the whole game.
#include <gmock/gmock.h>

#include "combat/buffs/buff_kinds.h"
#include "combat/buffs/character_buffs.h"
#include "combat/stats/character_stats.h"
#include "config/config_holder.h"
#include "config/records/boss_raid.h"
#include "enemies/attacks/enemy_hybrid_combat.h"
#include "enemies/bosses/raid/bishop_clone.h"
#include "enemies/enemy_base.h"
#include "enemies/mind/enemy_ai.h"
#include "engine/screen/text.h"
#include "modes/boss_raid/boss_raid_mode.h"
#include "modes/boss_raid/boss_raid_spawner.h"
#include "player/camera/gameplay_camera.h"
#include "player/health/player_health.h"
#include "playerdata/collection/data_manager_pets.h"
#include "playerdata/modes/data_manager_boss_raid.h"
#include "playerdata/wallet/data_manager_rewards.h"
#include "playerdata/wallet/data_manager_tickets.h"
#include "tests/modes/mode_visit.h"
#include "tests/support/author.h"
#include "ui/text_utility.h"

using namespace game;
using enum BossRaidState;

namespace {

// Tests that need clones put this id into the seasons, in place of the boss who is configured.
constexpr int Bishop = 90;

// Unlike the rules test, this plays with the game's own configuration and its running hero. A test
// first changes Rules, then calls Enter, plays, and calls GoHome so that the next match finds no
// screen in its way.
struct BossRaidRun : ModeVisit {
  BossRaidRun() : ModeVisit([](PlayerData&) {}) {
    DataManager::AddBossRaidTickets(20);
    game.Run(5);
  }
  static BossRaidMode& Raid() { return *BossRaidMode::Instance(); }
  // Removes const from the loaded configuration, so a change reaches the game itself and not a
  // copy. The tests make their changes before Enter, so that the match starts with them.
  static BossRaidSystemConfig& Rules() {
    return const_cast<BossRaidSystemConfig&>(*Config().GetBossRaidSystemConfig());
  }
  // Waits until the countdown is over as well. The boss is not there yet at that point, so tests
  // that need him wait once more.
  void Enter() {
    ASSERT_TRUE(GameModeManager::Instance()->EnterMode(GameModeType::BossRaid, {},
                                                       [] { DataManager::ConsumeBossRaidTickets(1); }));
    ASSERT_TRUE(game.RunUntil([] { return GameMode::IsInGameMode(); }, 20));
    ASSERT_TRUE(game.RunUntil([] { return Raid().CurrentState() == InProgress; }, 10));
  }
  void GoHome() {
    Raid().RequestExitAndClaimRewards();
    game.Run(0.5);
    // Leaving opens screens of its own, and these would lie over whatever a test taps next.
    for (const LayerType screen : {LayerType::Reward, LayerType::BossRaidLayer})
      LayerManager::Instance()->HideLayer(screen);
  }
};

// What a blessing may change: his stats, and how well he is.
std::vector<float> StateOf(PlayerInstance& hero) {
  // The values come in the order of the stat types, so two states of the same hero can be compared
  // as a whole.
  std::vector<float> state;
  for (const StatType stat : hero.Stats->GetAllStatTypes()) state.push_back(hero.Stats->GetStat(stat));
  return state;
}

}  // namespace

// How much they bring against a boss: tests/config/raid_strength_test.cpp.
TEST_F(BossRaidRun, EachBlessingIsToldAndActsAndIsGoneAfterwards) {
  constexpr float Pause = 3;
  // A copy, because the loop below changes the configuration while it reads the blessings.
  const std::vector<BuffConfig> blessings = Config().GetAllBuffConfigs();
  ASSERT_EQ(blessings.size(), 12u);
  Rules().TimeMilestoneConfigs.clear();
  // One milestone for each blessing, 3 seconds apart. The size is read before the new one is
  // added, so the thresholds are 3, 6, 9 and so on up to 36.
  for (const BuffConfig& blessing : blessings)
    Rules().TimeMilestoneConfigs.push_back(
        {.TimeThreshold = Pause * static_cast<float>(Rules().TimeMilestoneConfigs.size() + 1),
         .BuffIds = {blessing.Id}});
  // With a single card the first one is the blessing in question. The boss is put off far beyond
  // the last threshold, so his blows don't disturb the measured health.
  Rules().BuffChoiceCount = 1, Rules().BossSpawnWaitTime = 1000;
  PlayerInstance& hero = RunningGame::Hero();
  const std::vector<float> before = StateOf(hero);
  Enter();
  // Slightly more than a second, so that healing which comes once a second is caught.
  const auto healedInASecond = [&] {
    const float begin = hero.Health->GetHealthPercentage();
    game.Run(1.1);
    return hero.Health->GetHealthPercentage() - begin;
  };
  for (const BuffConfig& blessing : blessings) {
    SCOPED_TRACE(blessing.BuffName);
    // Taken anew each time, because the stat blessings of the rounds before are still at work.
    const std::vector<float> unblessed = StateOf(hero);
    // At 30 percent there is room to heal. At full health a healing blessing would show nothing.
    hero.Health->ResetHealthPercentage(0.3f);
    // What he regains without the blessing, to be subtracted from what he regains with it.
    const float usual = healedInASecond();
    ASSERT_TRUE(game.RunUntil([] { return Raid().CurrentState() == ChoosingBuff; }, Pause));
    game.Run(1);
    // Read after the second of waiting and right before the tap, so that nothing but the blessing
    // lies between.
    const float wounded = hero.Health->GetHealthPercentage();
    Tap(LayerManager::Instance()->GetLayer(LayerType::ChooseBuff)->Owner().FindChild("Panel/Cards/First/Face"));
    EXPECT_EQ(Part("RaidHud/Banner/News/Words")->Get<Text>()->GetText(), TextUtility::GetI2(blessing.BuffName));
    // Adds what the tap healed at once to what came in the second after it, so sudden and slow
    // healing both count.
    const float healed = hero.Health->GetHealthPercentage() - wounded + healedInASecond();
    // A stat blessing has to change the stats and not heal, and the other kinds the reverse. One
    // that did both or neither would fail here.
    EXPECT_EQ(StateOf(hero) == unblessed, blessing.Type != BuffType::StatBuff);
    EXPECT_EQ(healed > usual + 0.01f, blessing.Type != BuffType::StatBuff);
    hero.Buffs->RemoveBuff<HealOverTimeBuff>();  // it would go on beneath the next ones
  }
  EXPECT_EQ(Raid().ReceivedBuffs.size(), blessings.size());
  GoHome();
  // Compared with the state from before the match, so all stat blessings together must have been
  // taken off again.
  EXPECT_EQ(StateOf(hero), before);
}

TEST_F(BossRaidRun, WhoeverOpensTheLobbyMeanwhileIsPaidAtTheEndAndOnce) {
  Enter();
  ASSERT_TRUE(game.RunUntil([] { return Raid().Spawner()->SpawnedBoss() != nullptr; }, 10));
  const auto hurt = [] { Raid().Spawner()->SpawnedBoss()->ObjectTakeDamage(1000, nullptr); };
  hurt();
  // The damage after the first blow. The best match must later exceed it, which shows that the
  // second blow was counted too.
  const float damage = Raid().SessionDamage();
  LayerManager::Instance()->ShowBossRaidLayer();
  // The lobby pays matches that were broken off. This one is still running, and must not be taken
  // for one of those.
  EXPECT_EQ(DataManager::GetBossRaidTokens(), 0);
  LayerManager::Instance()->HideLayer(LayerType::BossRaidLayer);
  hurt();
  GoHome();
  // Exactly one reward, although the lobby was opened in between and the match was properly left.
  EXPECT_EQ(DataManager::GetBossRaidTokens(), Rules().BossRaidTokenReward);
  EXPECT_EQ(DataManager::GetBossRaidSeasonPlayCount(), 1);
  EXPECT_GT(DataManager::GetBossRaidBestSingleMatchDamage(), damage);
}

// Pets bit on, wounds closed and attacks got ready, for as long as the player cared to read.
TEST_F(BossRaidRun, NobodyGainsAnythingWhileTheMatchWaits) {
  // A blow already on its way when the match stops may still land, so the state is read after two
  // seconds and then has to stand still for twenty.
  constexpr double LastBlow = 2, Wait = 20;
  // One choice at 8 seconds, so that the match waits a second time, for another reason than the
  // pause.
  Rules().TimeMilestoneConfigs = {{.TimeThreshold = 8}};
  DataManager::AddPet(1, 1, 0);
  DataManager::EquipPet(1, 1);
  Enter();
  const auto isFighting = [] { return Raid().SessionDamage() > 0; };
  PlayerInstance& hero = RunningGame::Hero();
  // He stands beside the boss without defending himself, and his death would end the match.
  hero.Health->IsImmortal = true;
  ASSERT_TRUE(game.RunUntil([] { return Raid().Spawner()->SpawnedBoss() != nullptr; }, 10));
  // Right in front of the boss, so the fight starts without anybody steering.
  hero.MovementController->TeleportTo(Raid().Spawner()->SpawnedBoss()->Position() + Vector3{0, 0, -2});
  ASSERT_TRUE(game.RunUntil(isFighting, 10));
  // These are what could change unnoticed: damage dealt, time left, and the health of both sides.
  // They are compared exactly, without tolerance.
  const auto stateNow = [&] {
    return std::vector{Raid().SessionDamage(), Raid().TimeRemaining(), hero.Health->GetHealthPercentage(),
                       Raid().Spawner()->SpawnedBoss()->GetHealthPercentage()};
  };
  const auto waitAndSee = [&] {
    hero.Buffs->Apply<HealOverTimeBuff>(10, [](auto& heal) { heal.Configure(0.1f, StatModifierType::PercentAdd); });
    // Wounded, so that healing which goes on would be seen.
    hero.Health->ResetHealthPercentage(0.3f);
    hero.Health->BeginInvincibility();
    game.Run(LastBlow);
    const std::vector<float> before = stateNow();
    game.Run(Wait);
    EXPECT_EQ(stateNow(), before);
    // After 22 seconds of waiting the full 10 are left, so the buff did not run even in the first
    // two.
    EXPECT_EQ(hero.Buffs->GetBuff<HealOverTimeBuff>()->RemainingTime(), 10);
    // Otherwise the healing would go on in the match and run into the second wait.
    hero.Buffs->RemoveAllBuffs();
  };
  Raid().PauseGame();
  waitAndSee();
  Raid().ResumeGame();
  ASSERT_TRUE(game.RunUntil([] { return Raid().CurrentState() == ChoosingBuff; }, 10));
  waitAndSee();
  const float damage = Raid().SessionDamage();
  Tap(LayerManager::Instance()->GetLayer(LayerType::ChooseBuff)->Owner().FindChild("Panel/Cards/First/Face"));
  // Without this, a match that stayed frozen after the choice would pass as well.
  EXPECT_TRUE(game.RunUntil([&] { return Raid().SessionDamage() > damage; }, 10)) << "the fight goes on";
}

// The camera is with the boss then, and once stayed with it for a second when the player had gone home.
TEST_F(BossRaidRun, ABossThatIsStillComingWaitsForTheAnswerAndTheCameraLeavesWithTheHero) {
  Enter();
  ASSERT_TRUE(game.RunUntil([] { return Raid().Spawner()->SpawnedBoss() != nullptr; }, 10));
  const auto isAwake = [] { return Raid().Spawner()->SpawnedBoss()->enemyAI->IsEnabled(); };
  // Long enough for his entrance to have begun and too short for it to be over.
  game.Run(0.3);
  Raid().PauseGame();
  game.Run(0.3);
  Raid().ResumeGame();
  // Resuming must not switch on a mind that was still off when the match was paused. He has to
  // finish his entrance first.
  EXPECT_FALSE(isAwake());
  Raid().RequestExitAndClaimRewards();
  game.Run(0.1);
  // A tenth of a second after leaving, the camera has to be near the hero again.
  EXPECT_LT(Distance(GameplayCamera::Instance()->SeenPlace(), RunningGame::Hero().Position()), 5);
  GoHome();
  Enter();
  // The broken entrance must not keep the next boss asleep.
  EXPECT_TRUE(game.RunUntil([&] { return Raid().Spawner()->SpawnedBoss() && isAwake(); }, 10));
}

// His clip goes on while the player reads his blessings.
TEST_F(BossRaidRun, ClonesThatComeWhileTheMatchWaitsWaitToo) {
  for (BossRaidSeason& season : Rules().SeasonConfig->Seasons) season.BossId = Bishop;
  // Without milestones no choice of blessings stops the match before the test does.
  Rules().TimeMilestoneConfigs.clear();
  Enter();
  // He may have to stand there for up to a minute until the attack comes.
  RunningGame::Hero().Health->BeginInvincibility();
  // The attack may be asked for only while one is being performed, and the boss may not have come
  // yet, hence the order of the conditions.
  const auto isLeaving = [] {
    const auto& boss = Raid().Spawner()->SpawnedBoss();
    return boss && boss->combatHandler->IsPerformingAttack() &&
           boss->combatHandler->CurrentAttack().triggerName == "Attack2";
  };
  const auto areFighting = [](bool expected) {
    const auto clones = FindAll<BishopClone>();
    // The check for an empty list is needed because all_of is true for no clones, which would pass
    // before one has appeared.
    return !clones.empty() && std::ranges::all_of(clones, [expected](const auto& clone) {
      return clone->ThisEnemy->enemyAI->IsEnabled() == expected;
    });
  };
  ASSERT_TRUE(game.RunUntil(isLeaving, 60));
  Raid().PauseGame();
  // The clones appear during the pause, and their minds have to be off although the pause came
  // before them.
  EXPECT_TRUE(game.RunUntil([&] { return areFighting(false); }, 5));
  Raid().ResumeGame();
  // Looked at without running a frame, so resuming itself has to wake them.
  EXPECT_TRUE(areFighting(true));
}

// The Bishop's images of himself were once paused with him when the time was up, and stood there in the next match.
TEST_F(BossRaidRun, TheBossAndHisClonesFightInEachOfTenMatches) {
  for (BossRaidSeason& season : Rules().SeasonConfig->Seasons) season.BossId = Bishop;
  // The minute leaves time for the boss to strike and for his clones to come and strike too.
  Rules().MatchDuration = 60, Rules().TimeMilestoneConfigs.clear();
  const auto isOver = [] { return Raid().CurrentState() == Finished; };
  // Answers for one side at a time. A clone counts only while its mind is on, so one that merely
  // stands about in the middle of a blow is not taken for a fighter.
  const auto attacks = [](bool byClone) {
    for (const auto& clone : FindAll<BishopClone>())
      if (byClone && clone->ThisEnemy->enemyAI->IsEnabled() && clone->ThisEnemy->combatHandler->IsPerformingAttack())
        return true;
    const auto& boss = Raid().Spawner()->SpawnedBoss();
    return !byClone && boss && boss->combatHandler->IsPerformingAttack();
  };
  const std::pair<const char*, std::function<void()>> ends[] = {
      {"time", [&] { game.RunUntil(isOver, 70); }},
      {"death",
       [&] {
         // Each match begins with an invincible hero, so this has to be lifted before a blow can
         // kill him.
         RunningGame::Hero().Health->EndInvincibility();
         RunningGame::Hero().Health->ObjectTakeDamage(1e9f, nullptr);
         game.Run(0.5);
       }},
      {"victory",
       [&] {
         Raid().Spawner()->SpawnedBoss()->ObjectTakeDamage(1e12f, nullptr);
         game.RunUntil(isOver, 10);
       }},
      {"question", [] { Raid().PauseGame(); }},
      {"at once", [] {}}};
  // Five endings in two rounds make the ten matches, so each ending is followed by another match
  // except the very last.
  for (int round = 0; round < 2; ++round)
    for (const auto& [name, end] : ends) {
      SCOPED_TRACE(Format("{0} {1}", round, name));
      Enter();
      RunningGame::Hero().Health->BeginInvincibility();
      EXPECT_TRUE(game.RunUntil([&] { return attacks(false); }, 10));
      EXPECT_TRUE(game.RunUntil([&] { return attacks(true); }, 30));
      end();
      GoHome();
      // A clone that is still active here would stand in the next match.
      for (const auto& clone : FindAll<BishopClone>()) EXPECT_FALSE(clone->Owner().IsActiveInScene());
    }
}

TEST_F(BossRaidRun, WhereTheHallOffersItWhoFallsOrRunsOutOfTimeMayGoOn) {
  Rules().TimeMilestoneConfigs.clear(), Rules().MatchDuration = 30;
  PlayerInstance& hero = RunningGame::Hero();
  const auto fight = [&] {
    Enter();
    hero.Health->BeginInvincibility();
    ASSERT_TRUE(game.RunUntil([] { return Raid().Spawner()->SpawnedBoss() != nullptr; }, 10));
    game.Run(2);
    // Gives the match some damage, so that there is something to keep and to pay.
    Raid().Spawner()->SpawnedBoss()->ObjectTakeDamage(1000, nullptr);
  };
  fight();
  hero.Health->EndInvincibility();
  hero.Health->ObjectTakeDamage(1e9f, nullptr);
  // One frame is enough, because without an offer there is no question to wait for.
  game.Frame();
  EXPECT_EQ(Raid().CurrentState(), Finished) << "it offers nothing as it is delivered";
  GoHome();

  Author(Raid(), R"({"offersSecondChance": true})");
  // Exactly enough for both offers below, which leave 0.
  DataManager::PlayerData->Gem = 80;
  fight();
  FallBefore("RaidEnd/Revival");
  game.Keep("fallen", 2);
  const float left = Raid().TimeRemaining(), damage = Raid().SessionDamage();
  // A whole minute, twice as long as the match, so a clock running behind the question would have
  // finished it.
  game.Run(60);
  EXPECT_EQ(Raid().TimeRemaining(), left);
  EXPECT_EQ(Raid().SessionDamage(), damage);
  Touch("RaidEnd/Revival/Offers/ForGems/Pay");
  EXPECT_TRUE(Raid().CurrentState() == InProgress && !hero.IsDead());
  // From here on the time is to end the match, not the boss.
  hero.Health->IsImmortal = true;
  ASSERT_TRUE(game.RunUntil([] { return Raid().CurrentState() == WaitingForPlayerDecision; }, 31));
  game.Keep("time is up", 2);
  Touch("RaidEnd/MoreTime/Offers/ForGems/Pay");
  EXPECT_EQ(DataManager::PlayerData->Gem, 0);
  // The purchase adds 15 seconds to a clock that had run out.
  EXPECT_NEAR(Raid().TimeRemaining(), 15, 0.1);
  // The second time the clock runs out the match ends without another question.
  EXPECT_TRUE(game.RunUntil([] { return Raid().CurrentState() == Finished; }, 16));
  GoHome();

  // Otherwise he could not fall in the last part.
  hero.Health->IsImmortal = false;
  const int tokens = DataManager::GetBossRaidTokens();
  fight();
  FallBefore("RaidEnd/Revival");
  // The app ends while the question is open, so the match was neither finished nor left.
  game.Kill();  // over the question
  game.Start();
  game.EnterWorld();
  game.Run(3);
  // Opening the lobby is what pays the match that was broken off.
  LayerManager::Instance()->ShowBossRaidLayer();
  game.Run(1);
  EXPECT_GT(DataManager::GetBossRaidTokens(), tokens) << "what he has done is paid";
}
