/*
 * Spawns single enemies on an empty hunting ground and drives their movement component by hand,
 * then measures how far they really got. Pushes, pulls, dashes and walking orders are given
 * straight to movementHandler, engine time is run, and the distance covered is compared with what
 * force or speed promise. Where the enemy's own mind would disturb the measurement, SpawnCalm
 * switches it off first. The last test builds a bare object instead, to watch the speed of its
 * NavAgent.
 */
#include "enemies/movement/enemy_agent_movement.h"
#include "engine/motion/animator.h"
#include "engine/space/nav_agent.h"
#include "engine/space/nav_obstacle.h"
#include "tests/enemies/hunting_ground.h"

namespace game {
namespace {

struct Legs : HuntingGround {
  // Some 56 units from the origin, so that the hero is not in the way of enemies placed there.
  Legs() { PutHero({40, 0, 40}); }
  // One that stands still by itself.
  Ref<EnemyBase> SpawnCalm(Vector3 place) {
    const auto enemy = Spawn(place);
    enemy->enemyAI->SetEnabled(false);
    engine.Run(0.1);
    return enemy;
  }
};

TEST_F(Legs, PushesMoveItAsFarAsThereIsRoom) {
  engine::MakeBox("wall", {20, 1, 2}, {4, 2, 0.5f}, "Scenery");
  // Has to follow MakeBox, since the ground is built from what stands there at that moment.
  Navigation::BuildNow();
  struct Case {
    const char* what;
    Vector3 from;
    float force;
    bool forced, canBePushed;
    float way;
  };
  // The last number is the way it should go, and 0 also means that TryPush must refuse. In the
  // last case a force of 5 takes it only from z = 0.7 to about 1.2, short of the wall centred at z
  // = 2.
  const Case cases[] = {{"a blow", {}, 1, false, true, 0.95f},
                        {"a blow that would throw it over the hills", {}, 30, false, true, 9.95f},
                        {"a blow against a rock of an enemy", {}, 1, false, false, 0},
                        {"a spell against it", {}, 1, true, false, 0.95f},
                        {"a blow towards a wall", {20, 0, 0.7f}, 5, false, true, 0.5f}};
  for (const Case& now : cases) {
    const auto slime = SpawnCalm(now.from);
    slime->enemyAI->canBePushed = now.canBePushed;
    // The blow comes from one unit behind it, so it is driven along +z, towards the wall of the
    // last case.
    EXPECT_EQ(slime->movementHandler->TryPush(now.from - Vector3{0, 0, 1}, now.force, 0.1f, now.forced), now.way > 0);
    engine.Run(0.3);
    EXPECT_NEAR(Distance(slime->Position(), now.from), now.way, 0.06f) << now.what;
    slime->Die();
    EXPECT_FALSE(slime->movementHandler->TryPush({}, 1, 0, true)) << "a corpse lies";
    // Four of the cases start at the origin, so the body must be gone before the next one is
    // spawned.
    Destroy(Ref<SceneObject>(slime->Owner()));
  }
}

TEST_F(Legs, PullsTakeItToTheirMiddle) {
  const auto slime = SpawnCalm({});
  EXPECT_TRUE(slime->movementHandler->TryPullTowards({2, 0, 0}, 3));
  // No time has run yet: the pull is done within the call. Its reach of 3 exceeds the 2 units of
  // way, and still it doesn't overshoot.
  EXPECT_NEAR(slime->Position().x, 1.95f, 0.01f);
  engine.Run(0.1);
  EXPECT_NEAR(slime->Position().x, 1.95f, 0.01f);
  EXPECT_FALSE(slime->movementHandler->TryPullTowards(slime->Position(), 3));
}

TEST_F(Legs, TakeItAsFastAsItsKindInEachLife) {
  PutHero({0, 0, 9});
  const auto slime = Spawn({});
  for (int life = 1; life <= 2; ++life) {
    // Time to notice the hero and get going, so that only steady running is measured.
    engine.Run(0.9);
    const Vector3 start = slime->Position();
    engine.Run(0.5);
    EXPECT_NEAR(Distance(slime->Position(), start), slime->ChaseSpeed() * 0.5f, 0.1f) << "in life " << life;
    // The second round would show a speed or a halt carried over from the life that was cut short.
    slime->PrepareForSpawn(camp, {}, {});  // while it hunts
  }
}

TEST_F(Legs, ADashTellsItsEndOnce) {
  const auto slime = SpawnCalm({});
  EnemyMovement& legs = *slime->movementHandler;
  int ends = 0;
  const auto count = [&] { ++ends; };
  // 5 units at a speed of 10 take half a second: 2.4 units after 0.24 s, no end told at 0.48 s,
  // and the end told by 0.58 s.
  ASSERT_TRUE(legs.TryThrustForward(5, 10, count));
  engine.Run(0.24);
  EXPECT_NEAR(slime->Position().z, 2.4f, 0.25f);
  engine.Run(0.24);
  EXPECT_EQ(ends, 0);
  engine.Run(0.1);
  EXPECT_EQ(ends, 1);
  EXPECT_NEAR(slime->Position().z, 4.95f, 0.03f);
  EXPECT_TRUE(legs.TryThrust(0.3f, 10, {0, 0, -1}, count));
  EXPECT_EQ(ends, 2) << "a step is done at once";
  EXPECT_FALSE(legs.TryThrust(5, 0, {0, 0, 1}, count));
  ASSERT_TRUE(legs.TryThrustForward(5, 10, count));
  engine.Run(0.1);
  // Culling in the middle of a dash drops it: the enemy stays where it is and the callback isn't
  // called, so ends remains 2.
  legs.SetCulled(true);
  const Vector3 place = slime->Position();
  engine.Run(1);
  EXPECT_EQ(slime->Position(), place);
  EXPECT_EQ(ends, 2);
}

TEST_F(Legs, GoAroundWhoStandsInTheWay) {
  const auto walker = SpawnCalm({});
  const auto stone = SpawnCalm({0, 0, 4});
  walker->ApplyStateChange(EnemyState::Chase);
  float nearest = 100;
  const auto arrives = [&] {
    // The condition does work, too: the order is renewed whenever RunUntil asks, and the smallest
    // gap is noted along the way.
    walker->movementHandler->MoveTo({0, 0, 8}, 3);
    nearest = std::min(nearest, Distance(walker->Position(), stone->Position()));
    return Distance(walker->Position(), {0, 0, 8}) < 0.5f;
  };
  EXPECT_TRUE(engine.RunUntil(arrives, 6));
  // Both have to hold: the walker keeps its distance, and it doesn't clear its way by shoving the
  // other aside.
  EXPECT_GT(nearest, 0.9f);
  EXPECT_LT(Distance(stone->Position(), {0, 0, 4}), 0.5f);
}

TEST_F(Legs, AreHeldByLocksPausesAndClips) {
  const auto slime = SpawnCalm({});
  slime->ApplyStateChange(EnemyState::Chase);
  EnemyMovement& legs = *slime->movementHandler;
  const auto gets = [&](double seconds) {
    const Vector3 place = slime->Position();
    // The comma makes the condition false every time, so the full time is run. The goal moves
    // along 5 units ahead and is never reached.
    engine.RunUntil([&] { return legs.MoveTo(slime->Position() + Vector3{0, 0, 5}, 3), false; }, seconds);
    return Distance(slime->Position(), place);
  };
  EXPECT_GT(gets(1), 2);
  legs.ApplyMovementLock(0.5f);
  EXPECT_LT(gets(0.4), 0.01f);
  // About 0.1 s of the lock is left, then some 0.9 s of walking at 3 remain, at most 2.7 units.
  EXPECT_GT(gets(1), 1.5f);
  legs.SetPauseMovement(true);
  EXPECT_LT(gets(0.5), 0.01f);
  legs.SetPauseMovement(false);
  legs.SetAnimationMovementEnabled(true), legs.BlockMovementFromAnimation();
  gets(0.3);  // it comes to rest
  EXPECT_LT(gets(0.5), 0.01f);
  legs.OnChangeState(EnemyState::Chase);  // whatever it does next, it can walk
  EXPECT_GT(gets(1), 2);
}

TEST_F(Legs, AgentsCarryWhatNoClipDoes) {
  const auto ghost = SceneObject::Make("ghost");
  // Kept inactive until all three components are on it, so that they wake up together.
  ghost->SetActive(false);
  const auto agent = ghost->Add<NavAgent>();
  agent->acceleration = 100;
  const auto legs = ghost->Add<EnemyAgentMovement>();
  ghost->Add<EnemyBase>();
  ghost->SetActive(true);
  engine.Run(0.1);
  legs->MoveTo({0, 0, 30}, 6);
  engine.Run(0.25);
  // The speed rises gradually: half of 6 after a quarter of a second, all of it by 0.55 s.
  EXPECT_NEAR(agent->speed, 3, 0.3f);
  engine.Run(0.3);
  EXPECT_EQ(agent->speed, 6);
  const float before = ghost->Position().z;
  engine.Run(1);
  EXPECT_NEAR(ghost->Position().z, before + 6, 0.1f);
  // Nobody calls MoveTo again, so it must not set off by itself when the lock runs out after 0.1
  // s.
  legs->ApplyMovementLock(0.1f);
  engine.Run(0.5);
  EXPECT_NEAR(ghost->Position().z, before + 6, 0.2f);
}

}  // namespace
}  // namespace game
