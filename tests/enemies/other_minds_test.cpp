/*
 * Checks enemies whose minds differ from the ordinary hunter: cowards that flee, a wall that
 * ignores everybody, and raiders that need not see the hero to come for him. Each test spawns a
 * kind by its template, lets the engine run, and reads the state, the place and the speed that
 * result. The last test takes its kinds from the game's own configuration, so new raiders are
 * covered as soon as they have a row there.
 */
#include "config/assets/world_assets.h"
#include "config/config_holder.h"
#include "enemies/coward_enemy.h"
#include "player/health/player_health.h"
#include "tests/enemies/hunting_ground.h"

namespace game {
namespace {

using enum EnemyState;
using testing::ElementsAre;

using OtherMinds = HuntingGround;

TEST_F(OtherMinds, ACowardRunsAndIsGone) {
  const auto thief = Spawn({0, 0, 3}, "enemies/sand_imp");
  engine.Run(1);
  EXPECT_EQ(thief->GetCurrentState(), Flee);
  EXPECT_GT(thief->Position().z, 4);
  EXPECT_NEAR(thief->Position().x, 0, 2);
  const float usual = thief->ChaseSpeed();
  Strike(thief);
  EXPECT_GT(thief->ChaseSpeed(), usual * 1.5f);
  // Strikes fall at 0, 1 and 1.9 s, the speed is read at 1.6 and 2.6 s. Had the second strike
  // started the fright anew, the thief would still be fast 0.6 s after it.
  engine.Run(1);
  Strike(thief);
  engine.Run(0.6);
  EXPECT_EQ(thief->ChaseSpeed(), usual) << "one fright at a time";
  engine.Run(0.3);
  Strike(thief);
  engine.Run(0.7);
  EXPECT_EQ(thief->ChaseSpeed(), usual) << "it ends with the fright before it";
  const float health = thief->CurrentHealth();
  // No attacker is given, and such damage is ignored altogether.
  thief->ObjectTakeDamage(10, {});
  EXPECT_EQ(thief->CurrentHealth(), health) << "nobody did that";
  engine.Run(8);
  std::erase(camp->notes, "saved");  // its wounds close on the way
  EXPECT_THAT(camp->Take(), ElementsAre("escaped", "gone"));
  EXPECT_FALSE(thief->IsDead());
}

TEST_F(OtherMinds, ACowardWhomFrightMakesNoFasterRunsAsUsual) {
  // With a multiplier of 1 the fright changes nothing, and no engine time passes here, so the
  // speed is compared right after the blow.
  const auto thief = MakeObject(R"({"from": "enemies/sand_imp", "components": {
      "CowardEnemy": {"fleeMoveSpeedMultiplier": 1}, "CowardEnemyAI": {"spawnDelay": 0}}})")
                         ->Get<EnemyBase>();
  thief->PrepareForSpawn(camp, {0, 0, 3}, {});
  thief->InitData(&data, {});
  const float usual = thief->ChaseSpeed();
  Strike(thief);
  EXPECT_EQ(thief->ChaseSpeed(), usual);
}

TEST_F(OtherMinds, ACowardCalmsDownWhenNobodyFollows) {
  const auto thief = Spawn({0, 0, 3}, "enemies/sand_imp");
  // A smaller radius lets it get out of reach within seconds. It must first be seen fleeing, or a
  // thief that had never noticed the hero would pass as well.
  thief->enemyAI->detectionRadius = 6;
  ASSERT_TRUE(engine.RunUntil([&] { return thief->GetCurrentState() == Flee; }, 1));
  ASSERT_TRUE(engine.RunUntil([&] { return thief->GetCurrentState() == Patrol; }, 6));
  EXPECT_GT(ToHero(thief), 6);
}

TEST_F(OtherMinds, AWallMindsNobody) {
  const auto wall = Spawn({0, 0, 2}, "hunt/thicket");
  Strike(wall);
  engine.Run(1);
  EXPECT_EQ(wall->GetCurrentState(), Idle);
  // It doesn't even take the hero for a target, though it was struck from close by.
  EXPECT_FALSE(wall->playerTransform);
  EXPECT_EQ(wall->Position(), (Vector3{0, 0, 2}));
}

TEST_F(OtherMinds, RaidersComeFromAnywhereWhileThePlayerLives) {
  const auto raider = Spawn({0, 0, 45}, "raiders/wood_goblin");
  engine.Run(1);
  EXPECT_EQ(raider->GetCurrentState(), Chase);
  EXPECT_LT(raider->Position().z, 44);
  // Three units in front of it, for an attack within 4 s. His death then has to end the hunt, and
  // his return start it again from afar.
  PutHero(raider->Position() + Vector3{0, 0, -3});
  ASSERT_TRUE(Attacks(raider, 1, 4));
  hero->ChangeState(PlayerCharacterState::Dead);
  engine.Run(1);
  EXPECT_EQ(raider->GetCurrentState(), Idle);
  hero->ChangeState(PlayerCharacterState::Active);
  PutHero({40, 0, 0});
  engine.Run(1);
  EXPECT_EQ(raider->GetCurrentState(), Chase);
}

// Whatever game modes send: "raiders/slime" is a slime that needs no eyes.
TEST_F(OtherMinds, EveryKindCanBeARaider) {
  const auto config = SceneObject::Make("config")->Add<ConfigHolder>();
  int kinds = 0;
  for (const EnemyPoolConfig& row : config->EnemyMappingGameMode->EnemyPrefabMappings) {
    if (!row.prefab.text.starts_with("raiders/")) continue;  // he runs from everybody
    SCOPED_TRACE(row.prefab.text);
    ++kinds;
    PutHero({0, 0, 0});
    // The raider before this one has struck him, and a dead hero would leave the next one idle.
    hero->Health->ResetHealth();
    // Each kind fights with the values of its own row, so they are put in place before it is
    // spawned.
    data = *config->GetConfig(row.enemyId);
    const auto raider = Spawn({0, 0, 40}, row.prefab.text.c_str());
    EXPECT_TRUE(Attacks(raider, 1, 45));
    Destroy(Ref<SceneObject>(raider->Owner()));
    engine.Run(0.1);
  }
  // Without this the test would also pass if no row at all began with "raiders/".
  EXPECT_GT(kinds, 45);
}

}  // namespace
}  // namespace game
