/*
 * Puts single enemies and packs on a small field and watches how they notice the hero, hunt him,
 * fight, give up and go back to their patrol. A test changes the shared data or the scenery first,
 * then spawns, then lets the engine run and reads the enemy's state, place or attacks. Scenery
 * counts for the paths only after Navigation::BuildNow, so each new box is followed by it. Several
 * tests also pin down limits of time or distance by checking just before and just after them.
 */
#include "culling/distance_cullable_object.h"
#include "enemies/coward_enemy.h"
#include "enemies/mind/enemy_detection.h"
#include "enemies/mind/enemy_state_machine.h"
#include "enemies/movement/enemy_movement.h"
#include "engine/base/register.h"
#include "engine/motion/animator.h"
#include "engine/sound/audio_source.h"
#include "tests/enemies/hunting_ground.h"
#include "tests/support/allocations.h"

namespace game {
namespace {

using enum EnemyState;
using testing::ElementsAre;

struct Mind : HuntingGround {
  // Runs the engine until the enemy is in that state and gives false if the time runs out first.
  bool Comes(const Ref<EnemyBase>& enemy, EnemyState state, double within) {
    return engine.RunUntil([&] { return enemy->GetCurrentState() == state; }, within);
  }
};

TEST_F(Mind, HuntsFightsAndGoesHomeWhenThePlayerIsDown) {
  const auto slime = Spawn({0, 0, 8});
  ASSERT_TRUE(Comes(slime, Chase, 0.5));
  ASSERT_TRUE(Comes(slime, Combat, 5));
  EXPECT_LT(ToHero(slime), Reach);
  ASSERT_TRUE(Attacks(slime, 3, 8));
  EXPECT_GT(ToHero(slime), 0.8f) << "it stands in the player";
  const auto another = Spawn({30, 0, 30});
  ASSERT_TRUE(Comes(another, Patrol, 1));
  hero->ChangeState(PlayerCharacterState::Dead);
  // No frame has passed since the hero fell, so the news must reach it through the change of state
  // itself and not through its next look around.
  EXPECT_EQ(another->GetCurrentState(), Return) << "it saw nothing, but hears of it";
  // A blow already begun may still end, so it is waited for before new ones are forbidden.
  engine.RunUntil([&] { return !IsAttacking(slime); });
  EXPECT_FALSE(Attacks(slime, 1, 2)) << "it strikes no one who lies down";
  ASSERT_EQ(slime->GetCurrentState(), Return);
  ASSERT_TRUE(Comes(slime, Patrol, 8));
  EXPECT_LT(Distance(slime->Position(), slime->SpawnPosition()), 1.1f);
  hero->ChangeState(PlayerCharacterState::Active);
  EXPECT_TRUE(Comes(slime, Chase, 0.5));
}

TEST_F(Mind, APackSurroundsThePlayerAndAllocatesNothing) {
  std::vector<Ref<EnemyBase>> pack;
  for (int i = 0; i < 9; ++i) pack.push_back(Spawn({static_cast<float>(i % 3), 0, 5 + static_cast<float>(i / 3)}));
  engine.Run(12);
  // Counting starts here, after twelve seconds in which the pack has gathered and its buffers have
  // grown.
  const Allocations allocations;
  engine.Run(3);
  EXPECT_EQ(allocations.Count(), 0);
  int behind = 0;
  for (const auto& slime : pack) {
    EXPECT_LT(ToHero(slime), 3.5f);
    // All nine start at z from 5 to 7, so a negative z means that the slime has gone round to the
    // far side of the player.
    behind += slime->Position().z < 0;
  }
  EXPECT_GE(behind, 2);
}

TEST_F(Mind, NobodyShootsItInSafetyFromBehindRuins) {
  data.MeleeAttackDefinitions[0].AttackConfig.MaxRange = 3;
  for (const float height : {0.5f, 2.0f}) {
    SCOPED_TRACE(height);
    // The box reaches from z 1.8 to 4.2. A slime behind it is at least 4.2 from the hero at the
    // origin, beyond its range of 3, so it has to come round to strike.
    const auto ruins = engine::MakeBox("ruins", {0, height / 2, 3}, {8, height, 2.4f}, "Scenery");
    Navigation::BuildNow();
    // The hero shows himself beside the ruins first, so that the slime is already hunting when he
    // steps behind them.
    PutHero({9, 0, 6});
    const auto slime = Spawn({0, 0, 8});
    ASSERT_TRUE(Comes(slime, Chase, 1));
    PutHero({});
    bool strikesBack = false;
    for (int arrow = 0; arrow < 12 && !strikesBack; ++arrow) Strike(slime), strikesBack = Attacks(slime, 1, 1);
    EXPECT_TRUE(strikesBack) << "from " << ToHero(slime);
    Destroy(Ref<SceneObject>(slime->Owner()));
    Destroy(Ref<SceneObject>(ruins->Owner()));
  }
}

// Once its pools are warm.
TEST_F(Mind, NoAttackAllocatesAnything) {
  const AttackDefinitionConfig attack{
      .TriggerName = "Attack2", .AttackCastDelay = 0.8f, .Cooldown = 1, .MaxRange = 8, .DamageSize = 2};
  data.ProjectileAttackDefinitions = {{.AttackConfig = attack, .ProjectileSpeed = 9, .ProjectileLifetime = 2}};
  data.AreaAttackDefinitions = {{.Attack = attack, .Duration = 0.9f, .TickInterval = 0.7f}};
  for (const char* kind : {"sporecap", "great_slime", "bog_witch", "wood_goblin", "walking_cactus"})
    Spawn({static_cast<float>(kind[0] - 's'), 0, 6}, Format("enemies/{0}", kind).c_str());
  engine.Run(60);
  const Allocations allocations;
  engine.Run(10);
  EXPECT_EQ(allocations.Count(), 0);
}

TEST_F(Mind, SeesWhoIsNearAndNotHidden) {
  engine::MakeBox("wall", {20, 1, 2}, {6, 2, 0.5f}, "Scenery");
  Navigation::BuildNow();
  struct Case {
    const char* what;
    Vector3 enemy, player;
    bool isSeen;
    game::DetectionMode mode = game::DetectionMode::Both;
    PlayerCharacterState state = PlayerCharacterState::Active;
  };
  // The cases come in pairs around a limit: it sees as far as 9 but not 11, and up to a height of
  // 2.9 but not 3.1.
  const Case cases[] = {{"near", {}, {0, 0, 9}, true},
                        {"far", {}, {0, 0, 11}, false},
                        {"on a ledge", {}, {0, 2.9f, 5}, true},
                        {"on a tower", {}, {0, 3.1f, 5}, false},
                        {"behind a wall", {20, 0, 0}, {20, 0, 5}, false},
                        {"asleep", {}, {0, 0, 3}, false, game::DetectionMode::Both, PlayerCharacterState::Inactive},
                        {"by one that minds only blows", {}, {0, 0, 3}, false, game::DetectionMode::Passive}};
  for (const Case& now : cases) {
    PutHero(now.player);
    hero->ChangeState(now.state);
    const auto slime = Spawn(now.enemy);
    slime->enemyAI->detectionMode = now.mode;
    // A slime that strolled off would change the distance that the case is about.
    slime->enemyAI->generateRandomWaypoints = false;
    engine.Run(0.4);
    EXPECT_EQ(slime->playerTransform != nullptr, now.isSeen) << now.what;
    hero->ChangeState(PlayerCharacterState::Active);
    // One that ignores the hero in plain sight must still hunt him once he strikes it.
    if (now.mode == game::DetectionMode::Passive) {
      Strike(slime);
      EXPECT_EQ(slime->GetCurrentState(), Chase);
    }
    Destroy(Ref<SceneObject>(slime->Owner()));
  }
}

TEST_F(Mind, BlowsFromAfarProvokeIt) {
  const auto slime = Spawn({});
  // It is held in place so that it stays fifteen away, farther than it can see, and only the blow
  // can set it on him.
  slime->movementHandler->SetPauseMovement(true);
  PutHero({15, 0, 0});
  Strike(slime);
  engine.Run(3.9);
  EXPECT_EQ(slime->GetCurrentState(), Chase);
  // The checks at 3.9 and 4.1 seconds enclose the moment when its anger ends.
  engine.Run(0.2);
  EXPECT_EQ(slime->GetCurrentState(), Return) << "it has calmed down";
  PutHero(slime->Position() + Vector3{3, 0, 0});
  Strike(slime);
  EXPECT_FALSE(slime->enemyAI->IsProvoked()) << "from near";
}

// A minute after the hunt it lives as before, and doesn't know the hero through walls.
TEST_F(Mind, ForgetsWhomItGaveUp) {
  engine::MakeBox("wall", {0, 1.5f, 4}, {30, 3, 0.5f}, "Scenery");
  Navigation::BuildNow();
  const auto slime = Spawn({});
  PutHero({0, 0, -6});
  ASSERT_TRUE(Comes(slime, Chase, 3));
  // He withdraws at five units a second, from -6 to -45, which takes about eight seconds.
  for (float z = -6; z > -45; z -= 0.1f) PutHero({0, 0, z}), engine.Run(0.02);
  engine.Run(20);
  int changes = 0;
  // Over the next forty seconds it should wander a good way but hardly change its state. One that
  // kept taking up the hunt and dropping it would be caught by this count.
  slime->stateMachine->OnStateChanged.Add(&*slime, [&](EnemyState) { ++changes; });
  float walked = 0;
  for (int i = 0; i < 400; ++i) {
    const Vector3 before = slime->Position();
    engine.Run(0.1);
    walked += Distance(slime->Position(), before);
  }
  EXPECT_GT(walked, 15);
  EXPECT_LT(changes, 3);
  PutHero({0, 0, 6.5f});  // behind the wall
  engine.Run(3);
  EXPECT_EQ(slime->GetCurrentState(), Patrol);
}

TEST_F(Mind, APatrolIsSilentWhileItWaits) {
  const auto slime = Spawn({30, 0, 30});
  // The wait is longer than the 120 seconds of the whole test, so once it has reached its place it
  // stays there while its voice is listened to.
  slime->enemyAI->waypointWaitTime = 200;
  const auto voice = slime->GetInChildren<AudioSource>();
  engine.Run(30);
  ASSERT_EQ(slime->GetCurrentState(), Patrol);
  EXPECT_FALSE(engine.RunUntil([&] { return voice->IsPlaying(); }, 90));
}

TEST_F(Mind, LuredOutOfItsAreaItGoesHome) {
  const auto slime = Spawn({});
  slime->enemyAI->activeAreaRadius = 6;
  // This is the condition of the run below, so the hero is moved 2.5 ahead of the slime at each
  // check and draws it on until it turns back.
  const auto lure = [&] {
    PutHero(slime->Position() + Vector3{2.5f, 0, 0});
    return slime->GetCurrentState() == Return;
  };
  ASSERT_TRUE(engine.RunUntil(lure, 10));
  EXPECT_GT(slime->Position().x, 2);
  EXPECT_LT(slime->Position().x, 7);
  PutHero({2, 0, 0});
  EXPECT_TRUE(Comes(slime, Chase, 0.5)) << "on its way it is met again";
}

TEST_F(Mind, BlowsDontPinItDownBeyondItsArea) {
  const auto slime = Spawn({});
  const float area = slime->enemyAI->activeAreaRadius;
  // It starts two units outside even the wider area that a provoked enemy is allowed, with the
  // hero at the edge of the plain one. Blows keep coming every half second or so, and it must
  // still get to strike.
  slime->movementHandler->SnapPositionTo({0, 0, area * slime->enemyAI->provokedActiveAreaMultiplier + 2});
  PutHero({1, 0, area});
  bool fights = false;
  for (int blow = 0; blow < 16 && !fights; ++blow) {
    Strike(slime);
    fights = Attacks(slime, 1, 0.5);
  }
  EXPECT_TRUE(fights) << "it stands at " << slime->Position().z;
}

// A clip that is cut short never tells that the attack is over.
TEST_F(Mind, AnAttackThatGetsStuckIsGivenUp) {
  const auto slime = Spawn({0, 0, 1.5f});
  ASSERT_TRUE(Attacks(slime, 1, 3));
  const auto figure = slime->GetInChildren<Animator>();
  // With the animator off the clip can't report its end, so the enemy must get out of the attack
  // by itself within these four seconds.
  figure->SetEnabled(false);
  engine.Run(4);
  figure->SetEnabled(true);
  figure->Rebind();
  EXPECT_TRUE(Attacks(slime, 2, 8));
}

TEST_F(Mind, NobodyIsRootedToTheSpot) {
  PutHero({49, 0, 49});
  std::vector<Ref<EnemyBase>> slimes;
  for (int i = 0; i < 120; ++i)
    slimes.push_back(Spawn({-40 + 6 * static_cast<float>(i % 12), 0, -40 + 6 * static_cast<float>(i / 12)}));
  engine.Run(10);
  std::vector<Vector3> places;
  for (const auto& slime : slimes) places.push_back(slime->Position());
  engine.Run(6);
  for (size_t i = 0; i < slimes.size(); ++i) EXPECT_NE(slimes[i]->Position(), places[i]);
}

TEST_F(Mind, WalksBetweenThePlacesThatItCanReach) {
  PutHero({40, 0, 40});
  engine::MakeBox("tower", {6, 3, 6}, {3, 6, 3}, "Scenery");
  Navigation::BuildNow();
  const auto slime = Spawn({});
  EnemyAI& mind = *slime->enemyAI;
  mind.generateRandomWaypoints = false;
  // The second place lies on top of the tower, where no path leads, so the patrol has to pass it
  // over.
  for (const Vector3 place : {Vector3{4, 0, 0}, Vector3{6, 6, 6}, Vector3{0, 0, 4}}) {
    mind.patrolPoints.push_back(SceneObject::Make("point"));
    mind.patrolPoints.back()->SetPosition(place);
  }
  std::string visited;
  for (int i = 0; i < 1500; ++i) {
    engine.Frame();
    // A place is noted when the slime comes within 0.6 of it, but not twice running, so lingering
    // adds nothing and going to and fro gives 0202.
    for (size_t point = 0; point < 3; ++point)
      if (Distance(slime->Position(), mind.patrolPoints[point]->Position()) < 0.6f &&
          !visited.ends_with(static_cast<char>('0' + point)))
        visited += static_cast<char>('0' + point);
  }
  EXPECT_TRUE(visited.starts_with("0202")) << visited;
}

TEST_F(Mind, APausedEnemyStandsStillAndThenGoesOn) {
  const auto slime = Spawn({0, 0, 9});
  ASSERT_TRUE(Comes(slime, Chase, 0.5));
  engine.Run(0.8);
  slime->SetPauseEnemy(true);
  engine.Run(0.2);
  const Vector3 place = slime->Position();
  // A blow during the pause must not push it or wake it, so its place is compared exactly.
  Strike(slime);
  engine.Run(1);
  EXPECT_EQ(slime->Position(), place);
  slime->SetPauseEnemy(false);
  EXPECT_TRUE(Comes(slime, Combat, 5));
}

TEST_F(Mind, RestsWhileItIsFarAndDiesInSight) {
  const auto slime = Spawn({0, 0, 8});
  PutHero({30, 0, 0});
  const auto sight = slime->Get<DistanceCullableObject>();
  engine.Run(0.1);
  // While it is out of sight it neither moves nor notices the hero, though he now stands three
  // away.
  sight->SetVisible(false);
  PutHero({0, 0, 5});
  const Vector3 place = slime->Position();
  engine.Run(2);
  EXPECT_EQ(slime->Position(), place);
  EXPECT_FALSE(slime->playerTransform);
  sight->SetVisible(true);
  ASSERT_TRUE(Comes(slime, Chase, 0.1));
  sight->SetVisible(false);
  EXPECT_TRUE(sight->IsVisible()) << "a hunter stays in sight";
  sight->SetVisible(true);
  slime->Die();
  EXPECT_TRUE(sight->IsVisible()) << "its end is seen";
  // After its death it can be hidden as usual, but a later call to show it must not bring the body
  // back.
  sight->SetVisible(false), sight->SetVisible(true);
  EXPECT_FALSE(sight->IsVisible()) << "but not twice";
  engine.Run(2);
  // The camp is told of the death exactly once, for all the hiding and showing in between.
  EXPECT_THAT(camp->Take(), ElementsAre("gone"));
}

}  // namespace
}  // namespace game
