// What flies by itself: how far, at whom, and how often it strikes.
#include <map>

#include "core/pool_extensions.h"
#include "player/weapons/player_weapon_instance.h"
#include "player/weapons/projectiles/projectile_kinds.h"
#include "tests/player/hero_fixture.h"
#include "tests/support/made_object.h"

using namespace game;
using testing::ElementsAre;
using testing::FloatNear;
using testing::Pair;

namespace {

// Each test fires one or more shots from the hero's bow, runs the engine for a set time and then
// reads two tallies: the blows per target name and the number of releases. Several tests fire more
// than once and empty the tallies in between with std::exchange, so each case starts from zero.
class ProjectilesTest : public HeroTest {
 protected:
  ProjectilesTest() { Follow(bow); }
  // Counts a blow only if it did damage, under the name of whoever took it. Targets of the same
  // name would share one entry, so a test that counts entries with hits.size() has to give them
  // different names.
  void Follow(const Ref<PlayerWeaponInstance>& weapon) {
    weapon->AttackHitEnemy.Add(&*hero, [this](const WeaponHitEventData& hit) {
      if (hit.Damage > 0) ++hits[hit.Damageable->Transform()->Name()];
    });
  }
  // Builds a projectile from JSON, with kind as its component and fields pasted in as that
  // component's own settings; the doubled braces are those which Format leaves standing as single
  // ones. Without further arguments the shot starts at z 0.5 and flies along z, so one with a
  // speed of 10 is at 0.5 + 10t after t seconds. The returned reference turns false once the
  // projectile is gone.
  Ref<PlayerProjectile> Fire(const std::string& kind, const std::string& fields, ProjectileSpawnInfo shot,
                             Vector3 from = {0, 0, 0.5f}, Vector3 way = Vector3::Forward()) {
    const auto projectile =
        MakeObject(
            Format(
                R"({{"layer": "PlayerHitbox", "components": {{"{0}": {{{1}}}, "SphereCollider": {{"radius": 0.2}}}}}})",
                kind, fields))
            ->Get<PlayerProjectile>();
    // The shot is a copy, so what is filled in here doesn't change the settings a test passes in
    // and may use again.
    shot.sourceAttacker = hero, shot.sourceWeapon = bow;
    // A blow of no damage isn't counted by Follow, so a shot that names no damage gets 10.
    if (shot.payload.BaseDamage == 0) shot.payload.BaseDamage = 10;
    projectile->Owner().SetPlace(from, Quaternion::Look(way));
    // Subscribed before the launch, so that no release can come before there is somebody to count
    // it.
    projectile->OnRelease.Add(&*hero, [this] { ++releases; });
    projectile->Launch(shot);
    return projectile;
  }
  // Its range ends it after 10 / 10 = 1 second, long before its lifetime of 5. Tests that shorten
  // the lifetime or slow the shot down change which of the two comes first.
  const ProjectileSpawnInfo arrow{
      .projectileRange = 10, .speed = 10, .lifetime = 5, .pierce = 1, .dealDamageRate = 0.025f};
  ProjectileSpawnInfo Piercing(int pierce) const {
    ProjectileSpawnInfo shot = arrow;
    shot.pierce = pierce;
    return shot;
  }

  Ref<PlayerInstance> hero = MakeHero<PlayerHealth>();
  Ref<PlayerWeaponInstance> bow = SceneObject::Make("bow")->Add<PlayerWeaponInstance>();
  std::map<std::string, int> hits;
  int releases = 0;
};

}  // namespace

// ---- how often it strikes ----

TEST_F(ProjectilesTest, ItStrikesAsManyAsItsPierceSaysAndEndsAtTheLast) {
  // All five stand in one place and outnumber the largest pierce of 3, so it is the pierce that
  // limits how many are struck, not a lack of targets.
  for (const char* name : {"a", "b", "c", "d", "e"}) MakeTarget({0, 0, 3}, name);
  for (const int pierce : {0, 1, 3}) {
    const auto shot = Fire("PlayerProjectile", "", Piercing(pierce));
    engine.Run(2);
    EXPECT_EQ(std::exchange(hits, {}).size(), static_cast<size_t>(pierce));
    // With a pierce of 0 it strikes nobody, flies out its range in 1 of the 2 seconds and is
    // released once. With 1 or 3 it ends at its last blow, and then no release is counted.
    EXPECT_EQ(std::exchange(releases, 0), pierce == 0) << "its last blow is no release";
    EXPECT_FALSE(shot);
  }
}

TEST_F(ProjectilesTest, ItStrikesAgainAtEachTickUnlessEachOnlyOnce) {
  MakeTarget({0, 0, 3}, "a");
  ProjectileSpawnInfo storm = Piercing(100);
  // Half a second inside the target at one blow every 0.1 seconds makes about 5. The test takes 4
  // to 6, since the frames needn't fall exactly on the ticks.
  storm.speed = 2, storm.dealDamageRate = 0.1f;  // it takes half a second from one side to the other
  Fire("PlayerProjectile", "", storm);
  engine.Run(4);
  EXPECT_THAT(std::exchange(hits, {}), ElementsAre(Pair("a", testing::AllOf(testing::Ge(4), testing::Le(6)))));
  Fire("PlayerProjectile", R"("dealDamageToUniqueEnemiesOnly": true)", storm);
  engine.Run(4);
  EXPECT_THAT(hits, ElementsAre(Pair("a", 1)));
}

TEST_F(ProjectilesTest, OnASlowPhoneItPassesThroughNobody) {
  for (int i = 0; i < 8; ++i) MakeTarget({0, 0, 1.5f + static_cast<float>(i)}, Format("enemy {0}", i));
  ProjectileSpawnInfo bullet = Piercing(100);
  // At 24 units a second a frame of 0.1 seconds covers 2.4 units, while the targets stand 1 apart.
  // Looking only at where each frame ends would skip some of them, so the way between has to be
  // searched too. The range ends the flight at 10.5, behind the last target at 8.5.
  bullet.speed = 24;
  Fire("PlayerProjectile", R"("dealDamageToUniqueEnemiesOnly": true)", bullet);
  for (int frame = 0; frame < 8; ++frame) engine.Frame(0.1);
  EXPECT_EQ(hits.size(), 8u);
}

TEST_F(ProjectilesTest, TheDeadStopNothing) {
  const auto dead = MakeTarget({0, 0, 2}, "dead");
  // The body has to lie there for longer than the 1 second of flight, or the arrow would meet
  // nothing at z 2 and the test would prove nothing. As the arrow's pierce is 1, a blow spent on
  // the dead would also leave none for the living.
  dead->enemyAI->returnToPoolDelay = 10;
  dead->Die();
  MakeTarget({0, 0, 4}, "alive");
  Fire("PlayerProjectile", "", arrow);
  engine.Run(1);
  EXPECT_THAT(hits, ElementsAre(Pair("alive", 1)));
}

TEST_F(ProjectilesTest, ItSlowsDownInWhatItHits) {
  MakeTarget({0, 0, 3}, "a");
  const auto shot =
      Fire("PlayerProjectile", R"("slowDownAfterHit": true, "dealDamageToUniqueEnemiesOnly": true)", Piercing(9));
  // After 0.25 seconds it has flown 2.5 units from 0.5 and is at 3, in the middle of its target.
  // At full speed the next half second would carry it 5 units on; about 1 is expected.
  engine.Run(0.25);
  const float before = shot->Position().z;
  engine.Run(0.5);
  EXPECT_NEAR(shot->Position().z - before, 1, 0.1f);
}

// ---- how it flies ----

TEST_F(ProjectilesTest, ItFliesAsFarAsItsRangeOrAsLongAsItsLife) {
  // The first shot ends by its range, at 0.5 + 10 after 1 second. The second ends by its lifetime,
  // at 0.5 + 10 * 0.5 = 5.5. The third has a range of 0 and is still expected to fly about one
  // unit, to 1.5, in 0.1 seconds.
  struct {
    ProjectileSpawnInfo shot;
    float seconds, end;
  } const cases[] = {{arrow, 1, 10.5f},
                     {{.projectileRange = 10, .speed = 10, .lifetime = 0.5f}, 0.5f, 5.5f},
                     {{.projectileRange = 0, .speed = 10, .lifetime = 5}, 0.1f, 1.5f}};
  for (const auto& [shot, seconds, end] : cases) {
    const auto projectile = Fire("PlayerProjectile", "", shot);
    // Looks 0.06 seconds before the expected end and again 0.04 seconds after it, so a release
    // that comes too early fails as well as one that comes too late.
    engine.Run(seconds - 0.06);
    EXPECT_EQ(releases, 0);
    engine.Run(0.1);
    EXPECT_EQ(std::exchange(releases, 0), 1);
    EXPECT_NEAR(projectile->Position().z, end, 0.21f);
  }
}

TEST_F(ProjectilesTest, ItTurnsToItsTargetNoFasterThanItCan) {
  const auto goal = SceneObject::Make("goal");
  goal->SetPosition({-50, 0, 0});
  ProjectileSpawnInfo seeker = arrow;
  // The goal lies a quarter turn to the left, at 270 degrees. At 90 degrees a second, half a
  // second turns the shot by 45, from 0 to 315, so it is still turning when the goal is switched
  // off. The low speed keeps it near its start, so the direction to the goal hardly changes.
  seeker.followTarget = goal, seeker.homingTurnRate = 90, seeker.speed = 1;
  const auto shot = Fire("PlayerProjectile", "", seeker, {});
  engine.Run(0.5);
  EXPECT_NEAR(shot->Owner().EulerAngles().y, 315, 0.5f);
  goal->SetActive(false);
  engine.Run(0.5);
  EXPECT_NEAR(shot->Owner().EulerAngles().y, 315, 0.5f) << "nobody there: it flies straight on";
}

TEST_F(ProjectilesTest, ItFliesPastWhoeverDiedOnItsWay) {
  const auto enemy = MakeTarget({0, 0, 4});
  enemy->enemyAI->returnToPoolDelay = 10;
  ProjectileSpawnInfo seeker = arrow;
  // It starts one unit to the side, so it has to turn towards the enemy. Were it still drawn to
  // the dead one at z 4, it wouldn't get past 8; flying on, it covers 9 units of way in 0.9
  // seconds, a little of it sideways.
  seeker.followTarget = enemy->PivotTransform(), seeker.homingTurnRate = 360;
  const auto shot = Fire("PlayerProjectile", "", seeker, {1, 0, 0});
  engine.Run(0.2);
  enemy->Die();
  engine.Run(0.7);
  EXPECT_GT(shot->Position().z, 8);
}

TEST_F(ProjectilesTest, AnArcIsHighestHalfWayAndEndsOnItsTarget) {
  const auto goal = SceneObject::Make("goal");
  ProjectileSpawnInfo bomb = arrow;
  bomb.followTarget = goal;
  // This place is 6 units from the start, as 3.6 and 4.8 are the sides of a right triangle over 6,
  // so the flight takes 0.6 seconds and is half over at 0.3. The place it moves to later is just
  // as far away, which leaves the time of arrival unchanged.
  goal->SetPosition({3.6f, 0, 4.8f});
  const auto shot = Fire("PlayerProjectile", R"("trajectoryType": "Parabolic", "arcHeight": 3)", bomb, {});
  engine.Run(0.3);
  EXPECT_THAT(shot->Position().y, FloatNear(3, 0.01f));
  goal->SetPosition({-3.6f, 0, 4.8f});
  engine.Run(0.3);
  EXPECT_NEAR(Distance(shot->Position(), goal->Position()), 0, 0.3f);
}

TEST_F(ProjectilesTest, ItWaitsWithItsShooterBeforeItFlies) {
  const auto shot = Fire("PlayerProjectile", R"("delayBeforeFly": 0.3, "asChildOfAttackerWhenDelay": true)", arrow);
  engine.Run(0.2);
  // The shot is still waiting, 0.2 of its 0.3 seconds, and hangs on the hero, so it moves along by
  // 5 at once.
  hero->Owner().SetPosition({5, 0, 0});
  EXPECT_EQ(shot->Position(), (Vector3{5, 0, 0.5f}));
  engine.Run(0.3);
  // The hero goes back after the shot has left, and its x has to stay at 5: in flight it is no
  // longer a child of the hero. It has flown for 0.5 - 0.3 = 0.2 seconds, which is 2 units from
  // 0.5.
  hero->Owner().SetPosition({});
  EXPECT_NEAR(shot->Position().x, 5, 0.01f);
  EXPECT_NEAR(shot->Position().z, 2.5f, 0.3f);
}

TEST_F(ProjectilesTest, WhatGoesThroughItsTargetFliesOn) {
  const auto enemy = MakeTarget({0, 0, 3});
  ProjectileSpawnInfo spear = Piercing(5);
  // Turning 720 degrees a second, it could easily swing round to the enemy at 3 again. The 8.5
  // expected is 0.5 + 10 * 0.8, a straight flight at full speed, so it must stop seeking once it
  // has struck its target.
  spear.followTarget = enemy->PivotTransform(), spear.homingTurnRate = 720;
  const auto shot = Fire("PlayerProjectile", R"("dealDamageToUniqueEnemiesOnly": true)", spear);
  engine.Run(0.8);
  EXPECT_NEAR(shot->Position().z, 8.5f, 0.3f);
}

// ---- how it ends ----

TEST_F(ProjectilesTest, ItsEndStrikesAllAroundOnceAndThrowsThemBack) {
  const auto near = MakeTarget({0, 0, 9}, "near"), far = MakeTarget({0, 0, 14}, "far");
  // A pierce of 0 lets it pass the near enemy without a blow, so the one that is counted comes
  // from its end at z 10.5. From there the near one is 1.5 away and the far one 3.5, against a
  // radius of 2. The push of 4 is that of the release, not the shot's own 1.
  ProjectileSpawnInfo bomb = Piercing(0);
  bomb.knockBackForce = 1;
  const auto shot = Fire("PlayerProjectile", R"("dealDamageOnRelease": true, "releaseDamageRadius": 2,
      "knockBackEnemiesOnRelease": true, "releaseKnockBackForce": 4, "delayReturnToPool": 0.5)",
                         bomb);
  // The flight ends after 1 second and the projectile stays for another 0.5. It is therefore still
  // there at 1.3 seconds and gone at 1.8.
  engine.Run(1.3);
  EXPECT_THAT(hits, ElementsAre(Pair("near", 1)));
  EXPECT_THAT(PushesOf(near), ElementsAre(4));
  EXPECT_THAT(PushesOf(far), ElementsAre());
  EXPECT_TRUE(shot) << "its end is still seen";
  engine.Run(0.5);
  EXPECT_FALSE(shot);
}

TEST_F(ProjectilesTest, NothingFliesOnWithoutItsWeapon) {
  const auto shot = Fire("PlayerProjectile", "", arrow);
  Destroy(Ref<SceneObject>(bow->Owner()));
  engine.Frame();
  EXPECT_FALSE(shot);
}

TEST_F(ProjectilesTest, EachFlightIsItsShootersOwn) {
  const auto rival = MakeHero<PlayerHealth>("rival", {20, 0, 0});
  const auto spear = MakeObject(R"({"components": {"PlayerProjectile": {}, "SphereCollider": {}}})");
  MakeTarget({0, 0, 3}, "a");
  std::vector<std::string> attackers;
  for (const auto& shooter : {hero, rival}) {
    // The first flight is over before the second is asked for, so the pool may hand out the same
    // projectile again. Nothing of the first may then be left: neither its attacker nor its spent
    // pierce of 1, or the target wouldn't be struck a second time.
    const auto shot = PoolExtensions::GetFromPool(spear->Get<PlayerProjectile>(), true);
    ProjectileSpawnInfo info = arrow;
    info.sourceAttacker = shooter, info.sourceWeapon = bow;
    shot->Owner().SetPlace({0, 0, 1}, {});
    shot->Launch(info);
    attackers.push_back(shot->Shot().sourceAttacker->Owner().Name());
    engine.Run(2);
  }
  EXPECT_THAT(attackers, ElementsAre("hero", "rival"));
  EXPECT_THAT(hits, ElementsAre(Pair("a", 2)));
}

// ---- kinds ----

TEST_F(ProjectilesTest, ABoomerangStrikesOnBothWaysAndComesBackToItsThrower) {
  const auto nearest = MakeTarget({0, 0, 2}, "at 2");
  for (const float z : {4.0f, 6.0f, 8.0f}) MakeTarget({0, 0, z}, Format("at {0}", z));
  // The third blow turns it round at z 6, which is why the one at 8 is never struck although the
  // range would reach it. On the way back it may strike the same ones again, in spite of the
  // setting that allows each only one blow: that holds for one way.
  const auto shot = Fire("PlayerBoomerangProjectile", R"("dealDamageToUniqueEnemiesOnly": true)", Piercing(3));
  engine.Run(0.6);
  // At 0.6 seconds it may already be on its way back, with the one at 6 struck twice.
  EXPECT_THAT(hits, ElementsAre(Pair("at 2", 1), Pair("at 4", 1), Pair("at 6", testing::Ge(1))));
  // The thrower moves while it is under way, so it has to come back to where he is now, not to
  // where it was thrown. The target at 2 is switched off and keeps its single blow.
  hero->Owner().SetPosition({0, 0, -4});
  nearest->Owner().SetActive(false);
  engine.Run(1.2);
  EXPECT_THAT(hits, ElementsAre(Pair("at 2", 1), Pair("at 4", 2), Pair("at 6", 2)));
  EXPECT_NEAR(shot->Position().z, -4, 0.6f);
  EXPECT_EQ(releases, 1);
}

TEST_F(ProjectilesTest, AChainJumpsAsOftenAsItsPierceSaysToThoseItHasNotStruck) {
  const char* const names[] = {"a", "b", "c", "d", "e"};
  // They stand in a zigzag, 2 to the side and 3 ahead, so neighbours are about 3.6 apart and the
  // next but one is 6 away. With a reach of 4 each jump can only go to a neighbour. A pierce of 3
  // means three jumps after the first blow, four struck in all, and "e" is left out.
  for (int i = 0; i < 5; ++i) MakeTarget({static_cast<float>(i % 2) * 2, 0, 3 + 3 * static_cast<float>(i)}, names[i]);
  ProjectileSpawnInfo bolt = Piercing(3);
  bolt.projectileRange = 4, bolt.homingTurnRate = 3600;
  Fire("PlayerChainProjectile", R"("onlyHitCurrentTargetBeforeChaining": true)", bolt);
  engine.Run(4);
  EXPECT_THAT(std::exchange(hits, {}), ElementsAre(Pair("a", 1), Pair("b", 1), Pair("c", 1), Pair("d", 1)));
  EXPECT_EQ(std::exchange(releases, 0), 1);
  bolt.projectileRange = 2.5f;  // nobody else is that near
  // From z 1 the first target is 2 away and within the reach of 2.5, but its neighbour at 3.6 is
  // not, so the chain ends after one blow.
  Fire("PlayerChainProjectile", "", bolt, {0, 0, 1});
  engine.Run(1);
  EXPECT_THAT(hits, ElementsAre(Pair("a", 1)));
  EXPECT_EQ(releases, 1);
}

TEST_F(ProjectilesTest, AChainWhoseNextDiesOnItsWayStrikesNobodyTwice) {
  MakeTarget({0, 0, 3}, "a");
  const auto next = MakeTarget({0, 0, 6}, "b");
  Fire("PlayerChainProjectile", R"("onlyHitCurrentTargetBeforeChaining": true)", Piercing(3));
  // Stops at the very first blow, while the bolt is on its way to the next target. Blows are left
  // to it then, and the one already struck is the only one alive.
  ASSERT_TRUE(engine.RunUntil([&] { return !hits.empty(); }));
  next->Die();
  engine.Run(1);
  EXPECT_THAT(hits, ElementsAre(Pair("a", 1)));
}

TEST_F(ProjectilesTest, AStarCirclesAroundItsThrowerAndThenFliesOut) {
  // The range of 1000 can't end it within the test. Distances and times come from the component's
  // own defaults, not from the speed of 1: at 3.5 seconds it is 5 units further out than at 3.0,
  // where that speed would give half a unit.
  ProjectileSpawnInfo star{.projectileRange = 1000, .speed = 1, .lifetime = 5};
  const auto shot =
      Fire("PlayerSpinningAroundProjectile", R"("orbitAroundAttacker": true)", star, {}, Vector3::Right());
  const auto away = [&] { return Distance(shot->Position(), hero->Position()); };
  engine.Run(0.1);
  EXPECT_THAT(away(), FloatNear(0.5f, 0.01f));
  EXPECT_GT(shot->Position().x, 0.3f) << "it leaves the way it was thrown";
  engine.Run(0.5);
  EXPECT_THAT(away(), FloatNear(2, 0.01f));
  // The circle has to move along with the thrower, as the distance is measured from where he
  // stands now.
  hero->Owner().SetPosition({3, 0, 3});
  engine.Run(2.4);
  EXPECT_THAT(away(), FloatNear(2, 0.3f));
  engine.Run(0.5);
  EXPECT_THAT(away(), FloatNear(7, 0.3f));
}

TEST_F(ProjectilesTest, ATornadoDrawsThoseWhoCanBeMoved) {
  const auto light = MakeTarget({2, 0, 1}, "light"), heavy = MakeTarget({-2, 0, 1}, "heavy");
  heavy->enemyAI->canBePushed = false;
  ProjectileSpawnInfo storm = Piercing(1000);
  // It hardly moves, so both enemies stay 2 units to its sides for the whole second, and the large
  // pierce keeps it from being used up.
  storm.speed = 0.01f;
  Fire("PlayerTornadoProjectile", "", storm, {0, 0, 1});
  engine.Run(1);
  EXPECT_THAT(light->Get<NotedMovement>()->pulls, testing::Each(FloatNear(0.5f, 0.001f)));
  // One pull every 0.1 seconds. The count matters, since Each is also true of an empty list.
  EXPECT_EQ(light->Get<NotedMovement>()->pulls.size(), 10u);
  EXPECT_TRUE(heavy->Get<NotedMovement>()->pulls.empty());
}
