// The rules of the essence hunt, from the first point to what it pays.
#include <gtest/gtest.h>

#include "combat/hits/damage_calculator.h"
#include "config/assets/hero_match.h"
#include "config/config_holder.h"
#include "config/game_config_wrapper.h"
#include "enemies/enemy_base.h"
#include "modes/essence_hunt/essence_hunt_mode.h"
#include "modes/essence_hunt/essence_hunt_spawner.h"
#include "player/auto_play/auto_play_manager.h"
#include "player/health/player_health.h"
#include "playerdata/modes/data_manager_essence_hunt.h"
#include "tests/support/play_test.h"
#include "ui/layer_manager.h"

using namespace game;
using enum EssenceHuntState;

namespace {

// Plays the essence hunt under small rules and checks score, chests, boss, payment and the two
// ways to go on. The fixture replaces the remote configuration, and its helpers lead a hunt from
// entry through the countdown to the fight, fell enemies or the hero at once, and answer the
// question at the end. Points count the moment an enemy falls, but chests are opened by later
// frames, so many tests turn on whether a frame passes between two blows. Tests that hunt several
// times leave each hunt before they begin another.
constexpr int Slime = 1, Sporecap = 2, King = 4, Nobody = 9999;

// Slimes bring 10 points, the king 20. Its chests hold as many gems as they take points.
EssenceHuntSystemConfig Rules() {
  // Slime is listed twice on purpose: the first entry counts, so a slime brings 10 points and not
  // 99.
  EssenceHuntSystemConfig rules{
      .InitialWaitTime = 1, .BossSpawnWaitTime = 1, .EnemyPoints = {{Slime, 10}, {King, 20}, {Slime, 99}}};
  // Gems equal the threshold, so a sum tells which chests were paid: 15 is 5 + 10, and 120 is 5 +
  // 10 + 45 + 60. A boss of 0 means that points alone open the chest.
  const auto chest = [](int score, int boss = 0) {
    return EssenceHuntRewardMilestoneConfig{
        .Type = MilestoneType::Wood,
        .ScoreThreshold = score,
        .BossSpawnId = boss,
        .Rewards = {{.RewardType = RewardType::Gem, .Quantity = static_cast<float>(score)}}};
  };
  // The first number of a phase is the score at which its pack takes over: slimes at 0, a sporecap
  // at 20, slimes again at 30.
  rules.DifficultyConfigs = {{.Type = GameDifficulty::Normal,
                              .TimeLimit = 60,
                              .StatsScale = 2,
                              .SpawnPhases = {{0, {Slime}, 3, 2}, {20, {Sporecap}, 1, 50}, {30, {Slime}, 20, 1}},
                              .RewardMilestones = {chest(5), chest(10), chest(45, King), chest(60), chest(1000)}},
                             {.Type = GameDifficulty::Hard,
                              .TimeLimit = 60,
                              .SpawnPhases = {{0, {Slime}, 3, 2}},
                              .RewardMilestones = {chest(10, King)}},
                             {.Type = GameDifficulty::VeryHard,
                              .TimeLimit = 60,
                              .SpawnPhases = {{0, {Slime}, 3, 2}},
                              .RewardMilestones = {chest(10, Nobody)}},
                             {.Type = GameDifficulty::Nightmare,
                              .TimeLimit = 60,
                              .SpawnPhases = {{0, {Slime}, 3, 2}},
                              .RewardMilestones = {chest(10)}}};
  return rules;
}

struct HuntRun : PlayTest {
  HuntRun() {
    game.PlayAs(1, [](PlayerData& player) { player.MapStage = 2; });
    ConfigHolder::Instance()->ApplyRemoteData(
        {.EssenceHuntSystemConfig = std::make_shared<EssenceHuntSystemConfig>(Rules())});
    // Without matching values the strength of enemies comes from their base stats and StatsScale
    // alone, so it can be compared exactly.
    Match() = {};
    game.Run(3);
  }

  static HeroMatch& Match() { return ConfigHolder::Instance()->EssenceHuntMatch.Fill(); }
  static EssenceHuntMode& Hunt() { return *EssenceHuntMode::Instance(); }
  bool Enter(GameDifficulty difficulty = GameDifficulty::Normal) {
    return GameModeManager::Instance()->EnterMode(GameModeType::EssenceHunt, difficulty) &&
           game.RunUntil(&GameMode::IsInGameMode, 20);
  }
  bool Reach(EssenceHuntState state, double seconds = 10) {
    return game.RunUntil([state] { return Hunt().CurrentState() == state; }, seconds);
  }
  // Waits out the countdown and then shields the hero, so that stray hits can't end a hunt before
  // Die() does.
  bool Begin(GameDifficulty difficulty = GameDifficulty::Normal) {
    if (!Enter(difficulty) || !Reach(InProgress)) return false;
    RunningGame::Hero().Health->BeginInvincibility();
    return true;
  }
  // By what nobody has to aim: in one turn.
  bool Fell(int kind, int count = 1) {
    // Waits until enough of them stand, then strikes them without a frame in between. Three slimes
    // thus lift the score from 0 to 30 before the mode can react to 20.
    if (!game.RunUntil([&] { return std::ssize(Standing(kind)) >= count; }, 20)) return false;
    const auto standing = Standing(kind);
    for (int i = 0; i < count; ++i) standing[static_cast<size_t>(i)]->ObjectTakeDamage(1e9f, nullptr);
    return true;
  }
  static std::vector<Ref<EnemyBase>> Standing(int kind) {
    std::vector<Ref<EnemyBase>> found;
    for (const auto& enemy : FindAll<EnemyBase>())
      if (enemy->EnemyId() == kind && enemy->IsAlive() && enemy->Owner().IsActiveInScene()) found.push_back(enemy);
    return found;
  }
  static void Die() {
    // The shield from Begin() would swallow the blow, so it has to go first.
    RunningGame::Hero().Health->EndInvincibility();
    RunningGame::Hero().Health->ObjectTakeDamage(1e9f, nullptr);
  }
  // He may go on, and doesn't want to.
  bool GiveUp(double seconds = 1) {
    // Fails if the question doesn't come in time, for instance because the hunt has finished
    // without asking.
    if (!Reach(WaitingForPlayerDecision, seconds)) return false;
    Hunt().GiveUp();
    return Hunt().CurrentState() == Finished;
  }
  static int Gems() { return DataManager::PlayerData->Gem; }
  // Each chest of these rules holds a single reward, and equal rewards aren't merged, so the size
  // is the number of opened chests.
  static size_t Chests() { return Hunt().GetAccumulatedRewards().size(); }
};

}  // namespace

TEST_F(HuntRun, PointsOpenChestsAndCallOtherPacks) {
  ASSERT_TRUE(Begin());
  ASSERT_TRUE(Fell(Slime));
  EXPECT_EQ(Hunt().CurrentScore(), 10) << "as it falls";
  game.Frame();
  EXPECT_EQ(Chests(), 2u) << "both that it reached";
  EXPECT_EQ(Hunt().NextStageScore(), 45);
  // The second slime makes 20 points, where the sporecap's pack begins. The slimes still standing
  // are removed without adding to the score.
  ASSERT_TRUE(Fell(Slime));
  game.Run(0.1);
  EXPECT_EQ(Standing(Slime).size(), 0u) << "the next pack replaces them";
  EXPECT_EQ(Hunt().CurrentScore(), 20) << "for nothing";
  ASSERT_TRUE(Fell(Sporecap));
  EXPECT_EQ(Hunt().CurrentScore(), 20) << "it is worth nothing";
}

TEST_F(HuntRun, TheQuarryIsAsStrongAsItsHunter) {
  const auto strength = [&] {
    // EXPECT and not ASSERT, because a fatal assertion can't return from a lambda that has a
    // result.
    EXPECT_TRUE(Begin());
    const auto& stats = RunningGame::Hero().Stats;
    const float usual = stats->GetBaseValue(StatType::MaxHealth);
    // Health is raised a hundredfold after the hunt has begun and before the first slime comes. If
    // enemies were matched to the hero's current stats, the second measurement would be far off.
    stats->SetBaseValue(StatType::MaxHealth, 100 * usual);  // whatever makes him stronger on the way is his alone
    EXPECT_TRUE(game.RunUntil([] { return !Standing(Slime).empty(); }, 5));
    stats->SetBaseValue(StatType::MaxHealth, usual);
    const Ref<EnemyBase> slime = Standing(Slime).at(0);
    const std::pair result(slime->MaxHealth(), slime->GetStat(StatType::Attack));
    Hunt().AbandonAndExit();
    game.Run(1);
    return result;
  };
  const auto [health, attack] = strength();
  // Each pair is a reference value and an exponent. Damage is three times its reference, so health
  // grows by 3^1 = 3; health is four times its reference, so attack grows by 4^0.5 = 2.
  Match() = {.HealthByDamage = {DamageCalculator::CalculateDps() / 3, 1},
             .AttackByHealth = {RunningGame::Hero().Health->GetMaxHealth() / 4, 0.5f}};
  const auto [moreHealth, moreAttack] = strength();
  EXPECT_NEAR(moreHealth, health * 3, health * 0.01f);
  EXPECT_NEAR(moreAttack, attack * 2, attack * 0.01f);
}

TEST_F(HuntRun, PacksInBetweenArePassedOverAndFifteenAreEnough) {
  ASSERT_TRUE(Begin());
  ASSERT_TRUE(Fell(Slime, 3));
  size_t most = 0;
  // The comma keeps the largest crowd seen while the condition watches for a sporecap. None should
  // come, so this normally runs for the full 12 seconds.
  game.RunUntil([&] { return most = std::max(most, Standing(Slime).size()), !Standing(Sporecap).empty(); }, 12);
  EXPECT_EQ(Standing(Sporecap).size(), 0u);
  EXPECT_EQ(most, 15u);
  const Ref<EnemyBase> slime = Standing(Slime).front();
  for (const StatValue& stat : slime->EnemyData()->BaseStats)
    if (stat.StatType == StatType::MaxHealth) {
      EXPECT_EQ(slime->MaxHealth(), 2 * stat.Value);
    }
}

TEST_F(HuntRun, OnlyTheBossLeadsPastItsChest) {
  ASSERT_TRUE(Begin());
  // Eight slimes would make 80 points, but the chest at 45 is guarded by the king. The score stops
  // at 44 until he falls.
  ASSERT_TRUE(Fell(Slime, 3) && Fell(Slime, 5));
  ASSERT_TRUE(Reach(BossFight, 1));
  EXPECT_EQ(Hunt().CurrentScore(), 44);
  EXPECT_EQ(Standing(Slime).size(), 0u);
  ASSERT_TRUE(Fell(King));
  // The king's 20 points are added to the held 44, which passes both 45 and 60.
  EXPECT_EQ(Hunt().CurrentScore(), 64);
  const float left = Hunt().TimeRemaining();
  Die();
  ASSERT_TRUE(game.RunUntil([] { return Chests() == 4; }, 6)) << "his points reach the next chest, too";
  EXPECT_EQ(Hunt().TimeRemaining(), left) << "nobody runs out of time beside a fallen boss";
  ASSERT_TRUE(Reach(WaitingForPlayerDecision, 1)) << "but the hero has fallen with him";
}

TEST_F(HuntRun, WhateverEndsItPaysOnce) {
  ASSERT_TRUE(Begin());
  const int before = Gems();
  ASSERT_TRUE(Fell(Slime));
  // Longer than the limit of 60 seconds, so that the clock brings the question.
  ASSERT_TRUE(GiveUp(70)) << "the time is up";
  EXPECT_EQ(Gems(), before + 15);
  Hunt().AbandonAndExit();  // he was asked before the end, and answers after it
  game.Run(1);
  EXPECT_EQ(Gems(), before + 15);
  EXPECT_TRUE(LayerManager::Instance()->IsLayerActive(LayerType::Reward)) << "he sees what he has got";

  // He leaves without having been asked or interrupted, so nothing was paid yet and the opened
  // chests are lost.
  ASSERT_TRUE(Begin() && Fell(Slime));
  game.Frame();
  Hunt().AbandonAndExit();
  EXPECT_EQ(Chests(), 0u);
  EXPECT_EQ(Gems(), before + 15) << "who gives up gets nothing";

  ASSERT_TRUE(Begin() && Fell(Slime));
  game.Frame();
  Die();
  ASSERT_TRUE(GiveUp());
  game.Run(1);
  // The game is killed before he leaves the end screen. After the restart this hunt's 15 gems must
  // be there, and not twice.
  game.Kill();  // over the end screen
  game.Start();
  game.EnterWorld();
  EXPECT_EQ(Gems(), before + 30);
}

TEST_F(HuntRun, TheLastBlowCountsAlsoForWhoFallsWithIt) {
  ASSERT_TRUE(Begin());
  const int before = Gems();
  ASSERT_TRUE(Fell(Slime));
  // No frame has passed since the slime fell, so its chests aren't open yet. They must still be
  // counted before the hunt ends.
  Die();
  ASSERT_TRUE(GiveUp());
  EXPECT_EQ(Hunt().CurrentScore(), 10);
  EXPECT_EQ(Gems(), before + 15) << "both chests that its points reached";
}

TEST_F(HuntRun, NoBossIsCalledForWhoFallsWithTheBlowThatReachesIt) {
  ASSERT_TRUE(Begin());
  ASSERT_TRUE(Fell(Slime, 3));
  game.Frame();
  // Four have to stand because two are about to fall, and the check below needs survivors.
  ASSERT_TRUE(game.RunUntil([] { return Standing(Slime).size() >= 4; }, 20));
  int warnings = 0;
  Hunt().OnBossWarning.Add(&Hunt(), [&](float) { ++warnings; });
  // 30 + 20 points pass 45, so the score is held at 44 and the boss would be due. The hero falls
  // in the same turn, which must keep the boss from being announced.
  ASSERT_TRUE(Fell(Slime, 2));
  Die();
  ASSERT_TRUE(GiveUp());
  EXPECT_EQ(warnings, 0);
  EXPECT_GT(Standing(Slime).size(), 0u) << "those who have won stay";
  EXPECT_EQ(Hunt().CurrentScore(), 44) << "a point from the boss's chest";
}

TEST_F(HuntRun, ABossThatNobodyKnowsKeepsNoChestShut) {
  ASSERT_TRUE(Begin(GameDifficulty::VeryHard));
  // Ten points reach the chest, but its boss has an unknown id. The hunt must open it without a
  // fight instead of waiting for an enemy that can't come.
  ASSERT_TRUE(Fell(Slime));
  ASSERT_TRUE(Reach(Finished, 5));
  EXPECT_EQ(Chests(), 1u);
}

TEST_F(HuntRun, WhoFallsBeforeItBeginsHuntsNoMore) {
  // Enter() returns during the countdown, before the hero is shielded or a pack has come.
  ASSERT_TRUE(Enter());
  Die();
  ASSERT_TRUE(GiveUp());
  // Far longer than the initial wait of one second, so a countdown that still ran would have
  // started the hunt by now.
  game.Run(6);
  EXPECT_EQ(Hunt().CurrentState(), Finished);
  EXPECT_EQ(Hunt().Spawner()->AliveEnemyCount(), 0);
}

TEST_F(HuntRun, TheLastChestFinishesADifficulty) {
  ASSERT_TRUE(Begin(GameDifficulty::Hard));
  ASSERT_TRUE(Fell(Slime) && Fell(King));
  ASSERT_TRUE(Reach(Finished, 6));
  EXPECT_TRUE(DataManager::IsEssenceHuntDifficultyCompleted(GameDifficulty::Hard));
  EXPECT_FALSE(DataManager::IsEssenceHuntDifficultyCompleted(GameDifficulty::Normal));
}

// ---- he may go on, once for each reason ----

TEST_F(HuntRun, WhoFallsMayGetUpAndWhoRunsOutOfTimeMayHaveMoreOnceEach) {
  // The second round shows that a new hunt brings both chances back.
  for (int hunt = 0; hunt < 2; ++hunt) {
    ASSERT_TRUE(Begin());
    // None of these answers may have an effect while no question is open.
    Hunt().Revive(1), Hunt().ExtendTime(100), Hunt().GiveUp();
    EXPECT_TRUE(Hunt().CurrentState() == InProgress && Hunt().TimeRemaining() <= 60) << "nobody has asked him";
    Die();
    ASSERT_TRUE(Reach(WaitingForPlayerDecision, 1));
    Hunt().ExtendTime(100);
    EXPECT_EQ(Hunt().CurrentState(), WaitingForPlayerDecision) << "that was not the question";
    Hunt().Revive(1);
    EXPECT_EQ(RunningGame::Hero().Health->GetHealthPercentage(), 1);
    EXPECT_EQ(Hunt().CurrentState(), InProgress);
    RunningGame::Hero().Health->BeginInvincibility();
    ASSERT_TRUE(Reach(WaitingForPlayerDecision, 70));
    Hunt().ExtendTime(15);
    EXPECT_FLOAT_EQ(Hunt().TimeRemaining(), 15);
    RunningGame::Hero().Health->BeginInvincibility();
    // Both chances are used up. In the first round he falls a second time, in the second the 15
    // seconds run out; either way the hunt finishes without another question.
    if (hunt == 0) Die();
    ASSERT_TRUE(Reach(Finished, 16));
    Hunt().RequestExitAndClaimRewards();
    game.Run(1);
  }
}

TEST_F(HuntRun, NobodyIsSoldARevivalForTheLastSeconds) {
  ASSERT_TRUE(Begin());
  ASSERT_TRUE(game.RunUntil([] { return Hunt().TimeRemaining() < 4; }, 60));
  Die();
  // Almost four seconds were left, so the clock can't be what ends the hunt within one.
  EXPECT_TRUE(Reach(Finished, 1));
}

TEST_F(HuntRun, NobodyGainsAnythingWhileItWaitsForHisAnswer) {
  ASSERT_TRUE(Begin() && Fell(Slime));
  const auto stateNow = [] {
    std::vector<float> state{Hunt().TimeRemaining(),
                             static_cast<float>(Hunt().CurrentScore()),
                             RunningGame::Hero().Health->GetHealthPercentage(),
                             RunningGame::Hero().Position().x,
                             RunningGame::Hero().Position().z,
                             static_cast<float>(AutoPlayManager::Instance()->RemainingSeconds())};
    // An enemy that comes or goes changes the length of the list, so the comparison notices that
    // as well.
    for (const auto& enemy : Standing(Slime))
      state.insert(state.end(), {enemy->Position().x, enemy->GetHealthPercentage()});
    return state;
  };
  const auto waitAndSee = [&] {
    ASSERT_TRUE(Reach(WaitingForPlayerDecision, 70));
    game.Run(3);  // whoever was striking has done so
    const auto before = stateNow();
    game.Run(30);
    // An hour in the background must not run off the clock of the hunt or of auto play either.
    App::SetPaused(true);
    game.Pass(3600);
    App::SetPaused(false);
    game.Run(30);
    EXPECT_EQ(stateNow(), before);
  };
  Die();
  waitAndSee();
  Hunt().Revive(0.5f);
  AutoPlayManager::Instance()->StartAutoPlay(true);
  RunningGame::Hero().Health->BeginInvincibility();
  waitAndSee();
  Hunt().ExtendTime(30);
  RunningGame::Hero().Health->BeginInvincibility();
  // The counter-check: the same values do change once he plays on, so their standing still above
  // means something.
  const auto before = stateNow();
  game.Run(5);
  EXPECT_NE(stateNow(), before) << "the hunt goes on";
}

TEST_F(HuntRun, WhatHeHasReachedIsHisBeforeHeIsAskedAndPaidOnce) {
  const int before = Gems();
  const auto fallWithTwoChests = [this] {
    if (!Begin() || !Fell(Slime)) return false;
    Die();
    return Reach(WaitingForPlayerDecision, 1);
  };
  ASSERT_TRUE(fallWithTwoChests());
  Hunt().Revive(1);
  // The 15 gems were paid when he was asked, so leaving afterwards doesn't take them away, unlike
  // leaving a hunt that never asked.
  Hunt().AbandonAndExit();
  EXPECT_EQ(Gems(), before + 15);
  EXPECT_TRUE(LayerManager::Instance()->IsLayerActive(LayerType::Reward)) << "he sees what he has kept";
  game.Run(1);

  ASSERT_TRUE(fallWithTwoChests());
  Hunt().Revive(1);
  RunningGame::Hero().Health->BeginInvincibility();
  // With the first slime these make 60 points, held at 44 until the king falls and opens the
  // chests at 45 and 60.
  ASSERT_TRUE(Fell(Slime, 3) && Fell(Slime, 2));
  ASSERT_TRUE(Reach(BossFight, 1) && Fell(King));
  ASSERT_TRUE(game.RunUntil([] { return Chests() == 4; }, 6));
  ASSERT_TRUE(GiveUp(70));
  // 15 from the first hunt and 120 from this one. Its first two chests were paid at the question
  // after the fall and must not be paid again at the end.
  EXPECT_EQ(Gems(), before + 15 + 5 + 10 + 45 + 60);
  Hunt().RequestExitAndClaimRewards();
  game.Run(1);

  ASSERT_TRUE(fallWithTwoChests());
  game.Run(1);
  game.Kill();  // over the question
  game.Start();
  game.EnterWorld();
  EXPECT_EQ(Gems(), before + 15 + 120 + 15);
}

TEST_F(HuntRun, ACallCostsNoChestAndPaysNoneTwice) {
  const int before = Gems();
  // Going to the background pays what is open so far, since the game may not come back from there.
  const auto takeCall = [] { App::SetPaused(true), App::SetPaused(false); };
  ASSERT_TRUE(Begin() && Fell(Slime));
  ASSERT_TRUE(game.RunUntil([] { return Chests() == 2; }, 1));
  takeCall(), takeCall();
  EXPECT_EQ(Gems(), before + 15);
  Hunt().AbandonAndExit();
  takeCall();
  EXPECT_EQ(Gems(), before + 15);
  game.Run(1);

  ASSERT_TRUE(Begin() && Fell(Slime));
  ASSERT_TRUE(game.RunUntil([] { return Chests() == 2; }, 1));
  // Killed in the background without ever resuming, so the payment must have been stored during
  // the pause.
  App::SetPaused(true);
  game.Kill();
  game.Start();
  game.EnterWorld();
  EXPECT_EQ(Gems(), before + 30);
}

TEST_F(HuntRun, ABossThatFallsAfterHimStillOpensItsChest) {
  ASSERT_TRUE(Begin() && Fell(Slime, 3) && Fell(Slime, 2));
  ASSERT_TRUE(Reach(BossFight, 1) && game.RunUntil([] { return !Standing(King).empty(); }, 5));
  // He falls while the king stands, so the question opens in the middle of the boss fight.
  Die();
  ASSERT_TRUE(Reach(WaitingForPlayerDecision, 1));
  ASSERT_TRUE(Fell(King)) << "by an arrow that was on its way";
  ASSERT_TRUE(game.RunUntil([] { return Chests() == 4; }, 6));
  EXPECT_EQ(Hunt().CurrentState(), WaitingForPlayerDecision);
  // The boss is gone, but no new pack may come while the question is open. They return after the
  // revival.
  game.Run(5);
  EXPECT_EQ(Hunt().Spawner()->AliveEnemyCount(), 0);
  Hunt().Revive(1);
  EXPECT_TRUE(game.RunUntil([] { return Hunt().Spawner()->AliveEnemyCount() > 0; }, 5));
}

TEST_F(HuntRun, WhoHasOpenedTheLastChestIsAskedNothing) {
  ASSERT_TRUE(Begin(GameDifficulty::Nightmare) && Fell(Slime));
  // The slime has reached the last chest in this same turn. The finished hunt takes precedence
  // over the question of a revival.
  Die();
  game.Frame();
  EXPECT_EQ(Hunt().CurrentState(), Finished);
  EXPECT_TRUE(DataManager::IsEssenceHuntDifficultyCompleted(GameDifficulty::Nightmare));
}
