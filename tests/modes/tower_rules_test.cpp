// The rules of the tower, in its own hall, with small floors and a hero who is told what happens to him.
#include <gmock/gmock.h>

#include "combat/buffs/character_buffs.h"
#include "combat/stats/character_stats.h"
#include "config/config_holder.h"
#include "config/records/enemies.h"
#include "config/records/tower.h"
#include "enemies/enemy_base.h"
#include "enemies/enemy_registry.h"
#include "engine/picture/renderer.h"
#include "modes/game_mode_manager.h"
#include "modes/tower/tower_climbing_mode.h"
#include "modes/tower/tower_climbing_spawner.h"
#include "modes/tower/tower_floors.h"
#include "player/health/player_health.h"
#include "player/player_instance.h"
#include "playerdata/modes/data_manager_tower.h"
#include "playerdata/wallet/data_manager_tickets.h"
#include "tests/modes/made_hero.h"
#include "tests/support/made_object.h"
#include "tests/support/player_game.h"

using namespace game;
using enum TowerClimbingState;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// Plays the tower mode in a small made game and checks what it tells, counts and leaves behind.
// Open builds a game from a JSON config, with a hero and a mode manager; Enter goes into the
// tower; Listen turns the mode's events into short lines that gather in `told`. Tests let time
// pass or fight until a state is reached, then compare the lines and the saved counters of floors
// and tickets. Entering comes before listening, because the helpers go through the mode's
// instance. Some tests move the spawner by hand instead, or only ask which floor comes next.
constexpr const char* TwoSlimesThenOne =
    R"([{"Enemies": [{"EnemyId": 1, "Count": 2}]}, {"Enemies": [{"EnemyId": 1}]}])";

// Floor 1 gets the given waves, while floor 2 has one empty wave that is won without a fight.
// `more` lands behind the last entry of the outer object, so it has to begin with a comma. The
// tests count on the numbers here: 100 health, 10 attack, speed 2, and 3 enemies out at once.
std::string WithWaves(const std::string& waves, const std::string& more = "") {
  return R"({"TowerClimbingConfig": {"StartDelay": 1, "FloorTransitionDelay": 1, "WaveTransitionDelay": 1.5, "MaxActiveEnemies": 3,
      "LoopConfig": {"StartLoopIndex": 1}, "PowerMultipliers": [
        {"StartFloor": 1, "EndFloor": 3, "HpMultiplier": 1, "DamageMultiplier": 0.5, "HpMultiplierStep": 0, "DamageMultiplierStep": 0},
        {"StartFloor": 4, "EndFloor": 6, "HpMultiplier": 2, "DamageMultiplier": 1, "HpMultiplierStep": 0.4, "DamageMultiplierStep": 0.3333333}], "Floors": [{"FloorNumber": 1, "Waves": )" +
         waves + R"(}, {"FloorNumber": 2, "Waves": [{}]}]}, "EnemyDatas": [{"ID": 1, "BaseStats": [
      {"StatType": "MaxHealth", "Value": 100}, {"StatType": "Attack", "Value": 10}, {"StatType": "MoveSpeed", "Value": 2}]}],
      "EnemyMappingGameMode": {"EnemyPrefabMappings": [{"enemyId": 1, "prefab": "raiders/slime"}]})" +
         more + "}";
}

struct TowerRules : testing::Test {
  // Emplacing ends the game of an earlier call, so a test can open one config after another in a
  // loop. The hero belongs to the game and is made anew each time.
  void Open(const std::string& config) {
    game.emplace(config);
    hero = MakeHero();
    MakeObject(R"({"components": {"GameModeManager": {"modeSceneMapping": [
        {"ModeType": "TowerClimbing", "SceneName": "Mode_Tower"}]}}})");
    // The tests count down from exactly 3, so the daily grant has to come before the write and not
    // on top of it.
    DataManager::GetTowerTickets();  // today's are there
    DataManager::SetTowerTickets(3);
  }
  // A failed ASSERT ends only this helper, not the test that called it. EnterMode gets no callback
  // that would spend a ticket, so the 3 tickets are still there on floor 1.
  void Enter() {
    ASSERT_TRUE(GameModeManager::Instance()->EnterMode(GameModeType::TowerClimbing));
    ASSERT_TRUE(game->RunUntil([] { return GameMode::IsInGameMode(); }, 10));
  }
  void Enter(const std::string& config) {
    Open(config);
    Enter();
    Listen();
  }
  // One call is enough for each Open: the listeners are still heard on later visits.
  void Listen() {
    const auto note = [this](const std::string& line) {
      told.push_back(line);
      // He leaves from inside the event, while the mode is still busy telling it. As long as
      // `last` is empty nothing matches, since no line is empty.
      if (line == last) Tower().AbandonAndExit();
    };
    Tower().OnGameStarted.Add(&*hero, [note] { note("start"); });
    Tower().OnFloorTransition.Add(&*hero, [note](int floor, float) { note(Format("floor {0}", floor)); });
    Tower().OnWaveCountdown.Add(&*hero, [note](int wave, int left) { note(Format("{0} in {1}", wave, left)); });
    Tower().OnWaveStarted.Add(&*hero, [note](int, int wave, bool) { note(Format("wave {0}", wave)); });
    Tower().OnWaveCleared.Add(&*hero, [note](int, int wave) { note(Format("cleared {0}", wave)); });
    Tower().OnVictory.Add(&*hero, [note] { note("victory"); });
    Tower().OnGameOver.Add(&*hero, [note] { note("over"); });
    Tower().OnGameResumed.Add(&*hero, [note] { note("resumed"); });
  }
  // Takes the lines away too, so each call gives only what was told since the one before.
  std::vector<std::string> Told() { return std::exchange(told, {}); }

  static TowerClimbingMode& Tower() { return *TowerClimbingMode::Instance(); }
  static TowerClimbingSpawner& Spawner() { return *Tower().Spawner(); }
  // Only lets time pass and harms nobody; a state that lies behind a wave with enemies needs
  // FightUntil.
  bool Reach(TowerClimbingState state) {
    return game->RunUntil([&] { return Tower().CurrentState() == state; }, 20);
  }
  void Kill() { hero->Health->ObjectTakeDamage(1e9f, nullptr); }
  // Strikes down whoever comes.
  template <class Condition>
  bool FightUntil(Condition condition) {
    // At each poll the blows come first and the condition after them. The list is copied because a
    // blow can change the registry during the loop, and each entry is tested because an earlier
    // blow may have removed it.
    return game->RunUntil(
        [&] {
          for (const auto& enemy : std::vector(EnemyRegistry::AllEnemies()))
            if (enemy && enemy->Owner().IsActiveInScene())
              enemy->ObjectTakeDamage(1e9f, hero);  // its parts may go with a boss
          return condition();
        },
        60);
  }
  bool FightUntil(TowerClimbingState state) {
    return FightUntil([state] { return Tower().CurrentState() == state; });
  }

  // Declared before `hero`, so the reference to the hero is let go before the game ends.
  std::optional<PlayerGame> game;
  Ref<PlayerInstance> hero;
  std::vector<std::string> told;
  std::string last;  // he leaves when he hears that
};

}  // namespace

TEST_F(TowerRules, AFloorIsToldStepByStep) {
  Enter(WithWaves(TwoSlimesThenOne));
  ASSERT_TRUE(FightUntil(Victory));
  // Waves are told by index, from 0. The 1.5 s before a wave are told as whole seconds rounded up:
  // 2, then 1.
  EXPECT_THAT(Told(), ElementsAre("start", "floor 1", "0 in 2", "0 in 1", "wave 0", "cleared 0", "1 in 2", "1 in 1",
                                  "wave 1", "cleared 1", "victory"));
  // The counter moves at the victory itself, before he decides whether to go on.
  EXPECT_EQ(DataManager::GetTowerCurrentFloor(), 2);
  ASSERT_TRUE(Tower().ContinueToNextFloor());
  // The refused call costs nothing: 3 tickets less one for floor 2 leave the 2 checked below.
  EXPECT_FALSE(Tower().ContinueToNextFloor()) << "once is enough";
  ASSERT_TRUE(Reach(Victory));
  // "start" belongs to the visit and not to the floor, so it isn't told again.
  EXPECT_THAT(Told(), ElementsAre("floor 2", "0 in 2", "0 in 1", "wave 0", "cleared 0", "victory"));
  EXPECT_EQ(DataManager::GetTowerTickets(), 2);
  EXPECT_EQ(DataManager::GetTowerMaxRealFloorPlayed(), 2);
  EXPECT_THAT(game->TakeTracked(),
              testing::IsSupersetOf({"floor 1 (1) from home, play 1", "floor 1: win null, revived by null",
                                     "floor 2 (2) from next, play 1"}));
}

TEST_F(TowerRules, WhoeverDiesBetweenWavesFightsTheNextOne) {
  Enter(WithWaves(TwoSlimesThenOne));
  ASSERT_TRUE(Reach(WaveInProgress));
  ASSERT_TRUE(FightUntil(WaveTransition));
  Kill();
  game->Run(0.1);
  // Throws away the news of his death, so that the check below sees only the waiting.
  Told();
  // Far longer than the 1.5 s before a wave, so a countdown that ran on without him would show.
  game->Run(10);
  EXPECT_EQ(Tower().CurrentState(), GameOver);
  EXPECT_THAT(Told(), IsEmpty()) << "it waits for him";
  Tower().ReviveAndContinue(0.5f);
  // He returns to the pause he died in, not to the start of the floor; the wave that follows is
  // the second, with its single slime.
  EXPECT_EQ(Tower().CurrentState(), WaveTransition);
  EXPECT_NEAR(hero->Health->GetHealthPercentage(), 0.5f, 1e-3f);
  EXPECT_TRUE(hero->IsActive());
  ASSERT_TRUE(Reach(WaveInProgress));
  game->Run(1);
  EXPECT_EQ(Spawner().AliveEnemyCount(), 1);
  EXPECT_EQ(DataManager::GetTowerCurrentFloor(), 1);
  ASSERT_TRUE(FightUntil(Victory));
}

TEST_F(TowerRules, WhatIsWonStaysWon) {
  Enter(WithWaves("[{}]"));
  ASSERT_TRUE(Reach(Victory));
  Told();
  // Death comes in two ways, as a blow and as a direct report to the mode. Neither may undo the
  // victory, and the revival below must not count the floor a second time.
  Kill();
  Tower().OnPlayerDied();
  game->Run(1);
  EXPECT_FALSE(hero->IsDead()) << "nothing that still flies hurts him";
  Tower().ReviveAndContinue(1);
  game->Run(5);
  EXPECT_THAT(Told(), IsEmpty());
  EXPECT_EQ(DataManager::GetTowerCurrentFloor(), 2);
}

TEST_F(TowerRules, WhoFallsWithTheLastEnemyHasWon) {
  Enter(WithWaves(TwoSlimesThenOne));
  const auto lastEnemy = [] { return Tower().CurrentWaveIndex() == 1 && Spawner().AliveEnemyCount() == 1; };
  ASSERT_TRUE(FightUntil(lastEnemy));
  // Enemy and hero fall with no frame in between, so the mode finds a beaten wave and a dead hero
  // together. The victory has to win.
  for (const auto& enemy : std::vector(EnemyRegistry::AllEnemies())) enemy->ObjectTakeDamage(1e9f, hero);
  Kill();
  ASSERT_TRUE(Reach(Victory));
  ASSERT_TRUE(Tower().ContinueToNextFloor());
  EXPECT_TRUE(hero->IsActive()) << "and goes on";
}

TEST_F(TowerRules, ItCanBeLeftAtAnyMoment) {
  Open(WithWaves(TwoSlimesThenOne, R"(, "BonusMultiplierConfigSO": {"TowerStatBonus": 1.5})"));
  const float health = hero->Health->GetMaxHealth();
  for (const TowerClimbingState state :
       {WaitingToStart, FloorTransition, WaveTransition, WaveInProgress, GameOver, Victory}) {
    SCOPED_TRACE(static_cast<int>(state));
    DataManager::SetTowerCurrentFloor(1), DataManager::SetTowerMaxRealFloorPlayed(0);
    Enter();
    // `told` is filled with a mark at the end of each round, so this is true only in the first one
    // and the listeners are added once.
    if (told.empty()) Listen();
    // The tower's bonus holds only during the visit: 1.5 times his health inside, the old value
    // again after he has left.
    EXPECT_NEAR(hero->Health->GetMaxHealth(), health * 1.5f, 0.1f);
    if (state == GameOver) {
      ASSERT_TRUE(Reach(WaveInProgress));
      Kill();
    }
    // Victory is the one state here that needs a fight; the others come with time, or with the
    // death above.
    ASSERT_TRUE(state == Victory ? FightUntil(state) : Reach(state));
    Tower().AbandonAndExit();
    EXPECT_FALSE(GameMode::IsInGameMode());
    Told();
    // Outlasts the delays of this config, so a timer left over from the ended run would be heard.
    game->Run(12);
    EXPECT_THAT(Told(), IsEmpty());
    told = {"heard"};
    EXPECT_THAT(EnemyRegistry::AllEnemies(), IsEmpty());
    EXPECT_NEAR(hero->Health->GetMaxHealth(), health, 0.1f);
    EXPECT_EQ(DataManager::GetTowerCurrentFloor(), state == Victory ? 2 : 1);
  }
}

TEST_F(TowerRules, WhoeverHearsOfAStepMayEndTheRun) {
  Enter(WithWaves(TwoSlimesThenOne));
  // "victory" has to be the last step: it moves the counter to floor 2, after which "floor 1"
  // would not be told any more.
  for (const char* step : {"start", "floor 1", "0 in 1", "wave 0", "cleared 0", "cleared 1", "victory"}) {
    SCOPED_TRACE(step);
    if (!GameMode::IsInGameMode()) Enter();
    last = step;
    ASSERT_TRUE(FightUntil([] { return !GameMode::IsInGameMode(); }));
    // Nothing may follow the step at which he left, although the mode was in the middle of telling
    // it.
    EXPECT_EQ(Told().back(), step);
    game->Run(10);
    EXPECT_THAT(Told(), IsEmpty());
    EXPECT_THAT(EnemyRegistry::AllEnemies(), IsEmpty());
    EXPECT_EQ(DataManager::GetTowerCurrentFloor(), last == "victory" ? 2 : 1);
  }
}

// Seconds into the wave at which each comes.
TEST_F(TowerRules, EnemiesComeOneAfterAnother) {
  // Times come from the entry's delay plus a gap between enemies: three with a delay of 1 appear
  // at 1, 1.2 and 1.4. Of five, only three come, because MaxActiveEnemies is 3 and nobody dies.
  const struct {
    const char* what;
    std::vector<WaveEnemyEntry> entries;
    std::vector<float> times;
  } waves[] = {{"three of a kind", {{.EnemyId = 1, .SpawnDelay = 1, .Count = 3}}, {1, 1.2f, 1.4f}},
               {"two at once", {{.EnemyId = 1}, {.EnemyId = 1}}, {0, 0.18f}},
               {"the later one is named first", {{.EnemyId = 1, .SpawnDelay = 2}, {.EnemyId = 1}}, {0, 2}},
               {"more than there may be", {{.EnemyId = 1, .Count = 5}}, {0, 0.2f, 0.4f}},
               {"unknown ones", {{.EnemyId = 77, .Count = 2}}, {}}};
  Enter(WithWaves("[]"));
  for (const auto& [what, entries, times] : waves) {
    SCOPED_TRACE(what);
    // No frame of the game runs from here on, so the spawner moves only by the Advance calls
    // below.
    Spawner().StartWave({.Enemies = entries}, 1);
    std::vector<float> came;
    constexpr float Step = 0.02f;
    // 150 steps of 0.02 s make 3 s, enough for the latest arrival at 2 s.
    for (int i = 0; i < 150; ++i) {
      Spawner().Advance(Step);
      if (Spawner().AliveEnemyCount() > std::ssize(came)) came.push_back(Step * static_cast<float>(i + 1));
    }
    // Allows an arrival to be two steps off, and also demands the same number of arrivals.
    EXPECT_THAT(came, testing::Pointwise(testing::FloatNear(0.041f), times));
    // Only the wave of five still has enemies waiting. The unknown ones count as spawned and
    // defeated, so a wave with a wrong id can't hold up the floor.
    EXPECT_EQ(Spawner().AllEnemiesSpawned(), Spawner().TotalEnemiesInWave() < 5);
    EXPECT_EQ(Spawner().AllEnemiesDefeated(), times.empty());
    Spawner().DespawnAllActiveEnemies();
    // Taking enemies away is not counted as killing them.
    EXPECT_EQ(Spawner().DeadCount(), 0);
  }
}

TEST_F(TowerRules, WhoeverTakesTooLongMeetsThemStronger) {
  Enter(WithWaves(
      R"([{"TimeLimit": 2, "TimeoutBuffMultiplier": 1.5, "Enemies": [{"EnemyId": 1}, {"EnemyId": 1, "SpawnDelay": 4}]}])"));
  ASSERT_TRUE(Reach(WaveInProgress));
  game->Run(1);
  const Ref<EnemyBase> first = EnemyRegistry::AllEnemies().at(0);
  const auto stats = [](EnemyBase& enemy) {
    return std::vector{enemy.MaxHealth(), enemy.GetStat(StatType::Attack), enemy.ChaseSpeed()};
  };
  const auto redness = [](EnemyBase& enemy) {
    const Color color = enemy.GetInChildren<MeshRenderer>()->GetLook().color;
    return color.r - color.b;
  };
  const float calm = redness(*first);
  EXPECT_THAT(stats(*first), ElementsAre(100, 10, 2));
  first->ObjectTakeDamage(40, hero);
  // Now 2.5 s into the wave, past its limit of 2.
  game->Run(1.5);
  EXPECT_TRUE(Tower().IsWaveTimeout());
  // Health and attack grow by the wave's 1.5, but speed goes from 2 to 6, three times as much.
  EXPECT_THAT(stats(*first), ElementsAre(150, 15, 6));
  // 40 of 150 are gone. Scaling the 60 he had left would give 90 instead.
  EXPECT_FLOAT_EQ(first->CurrentHealth(), 110) << "its wounds stay as they are";
  EXPECT_GT(redness(*first), calm + 0.3f) << "one sees it";
  // The second enemy comes at 4 s, after the timeout, and has to arrive already strengthened.
  game->Run(3);
  ASSERT_EQ(EnemyRegistry::AllEnemies().size(), 2u);
  EXPECT_THAT(stats(*EnemyRegistry::AllEnemies().at(1)), ElementsAre(150, 15, 6));

  Spawner().DespawnAllActiveEnemies();
  // This wave has no time limit, so neither the stats nor the colour of the last one may show on
  // its enemy.
  Spawner().StartWave({.Enemies = {{.EnemyId = 1}}}, 1);
  Spawner().Advance(0.1f);
  EXPECT_THAT(stats(*EnemyRegistry::AllEnemies().at(0)), ElementsAre(100, 10, 2)) << "a new life";
  EXPECT_FLOAT_EQ(redness(*EnemyRegistry::AllEnemies().at(0)), calm);
}

TEST_F(TowerRules, WhoeverHasClimbedAllFloorsClimbsTheLastOnesAgain) {
  // With three floors and a loop from 2, floor 3 is followed by 2 again. A loop start beyond the
  // last floor, such as 50, repeats the last one.
  for (const auto& [loopStart, floors] :
       {std::pair{2, std::vector{1, 2, 3, 2, 3, 2}}, {1, {1, 2, 3, 1, 2, 3}}, {50, {1, 2, 3, 3, 3, 3}}}) {
    SCOPED_TRACE(loopStart);
    Open(Format(R"({{"TowerClimbingConfig": {{"LoopConfig": {{"StartLoopIndex": {0}}},
        "Floors": [{{"FloorNumber": 1}}, {{"FloorNumber": 2}}, {{"FloorNumber": 3}}]}}}})",
                loopStart));
    std::vector<int> climbed;
    for (size_t i = 0; i < floors.size(); ++i) {
      // Two counters are kept: the real floor, which loops, and the player's own, which keeps
      // rising.
      climbed.push_back(Tower::RealFloorToClimb());
      DataManager::AdvanceTowerMaxRealFloorPlayed(climbed.back());
      DataManager::AdvanceTowerFloor();
    }
    EXPECT_EQ(climbed, floors);
  }
}

TEST_F(TowerRules, WithoutAFloorHeIsLetGo) {
  Enter(R"({"TowerClimbingConfig": {"StartDelay": 1}})");
  // Just past the StartDelay of 1 s, when the first floor would be due.
  game->Run(1.2);
  EXPECT_FALSE(GameMode::IsInGameMode());
  EXPECT_THAT(Told(), ElementsAre("start"));
}

// The floors repeat; his enemies don't.
TEST_F(TowerRules, EnemiesGrowWithThePlayersCounter) {
  Enter(WithWaves("[]"));
  // On floor 1 attack stays 10 in spite of the multiplier 0.5. Floor 9 lies beyond the last range
  // and gets one and a half steps: 2 + 1.5 * 0.4 = 2.6 for health, and 1.5 for attack.
  for (const auto& [floor, health, attack] : {std::tuple{1, 100, 10}, {4, 200, 10}, {9, 260, 15}}) {
    SCOPED_TRACE(floor);
    Spawner().StartWave({.Enemies = {{.EnemyId = 1}}}, floor);
    Spawner().Advance(0.1f);
    EnemyBase& enemy = *EnemyRegistry::AllEnemies().at(0);
    EXPECT_FLOAT_EQ(enemy.MaxHealth(), static_cast<float>(health));
    EXPECT_TRUE(enemy.IsFullHealth());
    EXPECT_FLOAT_EQ(enemy.GetStat(StatType::Attack), static_cast<float>(attack));
    Spawner().DespawnAllActiveEnemies();
  }
}

TEST_F(TowerRules, ADefeatThatIsLeftCountsOnce) {
  Enter(WithWaves(TwoSlimesThenOne));
  ASSERT_TRUE(Reach(WaveInProgress));
  for (int i = 0; i < 2; ++i) {
    Kill();
    game->Run(1);
    // A death alone is no loss yet, because he may still be revived.
    EXPECT_EQ(DataManager::PlayerData->TowerLossCount, 0);
    Tower().SetReviveType("gem");
    if (i == 0) Tower().ReviveAndContinue(1);
  }
  EXPECT_THAT(Told(), testing::IsSupersetOf({"over", "resumed", "over"}));
  Tower().TrackingStageEndLose();
  Tower().TrackingStageEndLose();
  // Reported twice, counted once.
  EXPECT_EQ(DataManager::PlayerData->TowerLossCount, 1);
  // The wave is reported from 1, so index 0 appears as wave 1.
  EXPECT_EQ(game->tracked.back(), "floor 1: lose lose_by_wave_1, revived by gem");
}

TEST_F(TowerRules, ABonusRaisesWhatIsCounted) {
  const RewardItems rewards = {{.RewardType = RewardType::Gem, .Quantity = 15},
                               {.RewardType = RewardType::UpgradeStone, .Quantity = 17},
                               {.RewardType = RewardType::MaxHealth, .Quantity = 15},
                               {.RewardType = RewardType::TowerTicket, .Quantity = 3}};
  // Gems and stones are rounded to whole numbers (22.5 to 22, 25.5 to 26), health keeps its
  // fraction, and tickets get no bonus. A bonus of 0 leaves the rewards as they were instead of
  // wiping them out.
  for (const auto& [bonus, quantities] : {std::pair{1.5f, std::vector<float>{22, 26, 22.5f, 3}},  // halves: to the even
                                          {0.0f, {15, 17, 15, 3}}}) {
    Open(Format(R"({{"BonusMultiplierConfigSO": {{"TowerRewardBonus": {0}}}}})", bonus));
    std::vector<float> paid;
    for (const RewardItem& reward : TowerClimbingMode::BuildRewardsWithBonus(rewards)) paid.push_back(reward.Quantity);
    EXPECT_EQ(paid, quantities) << bonus;
  }
}

// As they are configured, in the hall as it is.
TEST_F(TowerRules, EveryBossCanBeFoughtAndLeavesNobodyBehind) {
  Open("{}");
  // The made config has to go before the real one is loaded in its place.
  Destroy(Ref<SceneObject>(Config().Owner()));
  SceneObject::Make("config")->Add<ConfigHolder>();
  // He must outlast many blows, since the fight is watched and not cut short.
  hero->Stats->SetBaseValue(StatType::MaxHealth, 1e9f);
  int blows = 0, bosses = 0;
  hero->Health->OnTakenDamage.Add(&*hero, [&](float) { ++blows; });
  for (const FloorData& floor : Config().GetActiveTowerData()->Floors) {
    const int boss = floor.Waves.back().Enemies.front().EnemyId;
    if (!IsBoss(Config().GetConfig(boss)->EnemyType)) continue;
    // An index of a wave; it hides the fixture's `last`, which isn't used here because nobody
    // listens.
    const int last = static_cast<int>(floor.Waves.size()) - 1;
    for (const bool givesUp : {true, false}) {
      SCOPED_TRACE(Format("floor {0}, boss {1}{2}", floor.FloorNumber, boss, givesUp ? ", left in mid-fight" : ""));
      // Makes this floor the next real one to climb.
      DataManager::SetTowerMaxRealFloorPlayed(floor.FloorNumber - 1);
      Enter();
      ASSERT_TRUE(FightUntil([&] { return Tower().CurrentWaveIndex() == last; }));
      // Waits without striking, so that the boss is still alive when its wave begins.
      ASSERT_TRUE(Reach(WaveInProgress));
      // Blows from the waves before don't count; the boss has to land three of its own.
      blows = 0;
      EXPECT_TRUE(game->RunUntil([&] { return blows > 2; }, 40)) << blows << " blows";
      game->Run(10);
      if (givesUp)
        Tower().AbandonAndExit();
      else
        ASSERT_TRUE(FightUntil(Victory));
      game->Run(3);
      EXPECT_THAT(EnemyRegistry::AllEnemies(), IsEmpty());
      EXPECT_THAT(game->TakeProblems(), IsEmpty());
      if (!givesUp) Tower().RequestExitAndClaimRewards();
    }
    ++bosses;
  }
  // Keeps the test from passing when the filter above skips nearly everything.
  EXPECT_GT(bosses, 20);
}
