// What enemies let fly, and where they let the ground burst.
#include <algorithm>
#include <set>
#include <tuple>

#include "core/pool_extensions.h"
#include "enemies/attacks/enemy_area_damage_zone.h"
#include "enemies/attacks/enemy_attack_indicator_object.h"
#include "enemies/attacks/enemy_damage_over_time_hitbox.h"
#include "enemies/attacks/enemy_hybrid_combat.h"
#include "enemies/attacks/enemy_projectile.h"
#include "enemies/attacks/independent_projectile_launcher.h"
#include "enemies/enemy_animation_event_bridge.h"
#include "engine/picture/particle_effect.h"
#include "engine/space/character_mover.h"
#include "tests/enemies/duel.h"

namespace game {
namespace {

using testing::DoubleNear;
using testing::ElementsAre;
using testing::Pointwise;

// A duel with an enemy that does nothing by itself, so every shot and zone comes from the test.
// The string stands before the enemy because members are made in order and Make() needs it.
struct Launched : Duel {
  // A shot from the enemy's place at the hero.
  Ref<EnemyProjectile> Shoot(const char* kind, const ProjectileAttackDefinition& attack) {
    const auto shot = PoolExtensions::GetFromPool(Templates::Get<EnemyProjectile>(kind), true);
    shot->Owner().SetPlace({0, 0.9f, 0},
                           Quaternion::Look(EnemyProjectile::AimPoint(hero->Owner()) - Vector3{0, 0.9f, 0}));
    shot->Launch(enemy, hero->Owner(), attack);
    // The watch starts after the launch, so times are counted from the shot, and wounds of earlier
    // shots no longer show.
    StartWatch();
    return shot;
  }
  // All that come within this time: when, and where.
  template <class T>
  std::vector<std::pair<double, Vector3>> Watch(double seconds) {
    // Remembers objects by address. One that goes back to its pool and comes out again within the
    // time is therefore counted only once.
    std::set<const T*> known;
    std::vector<std::pair<double, Vector3>> found;
    StartWatch();
    while (Since() < seconds) {
      // Looks before running the frame, so whatever is there already gets time 0.
      for (const Ref<T>& one : FindAll<T>())
        if (known.insert(&*one).second) found.emplace_back(Since(), one->Position());
      engine.Frame();
    }
    return found;
  }
  const std::string none = R"("EnemyPassiveCombat": {})";
  Ref<EnemyBase> enemy = Make(none);
};

// ---- shots ----

TEST_F(Launched, ShotsHitWhoStaysAndMissWhoStepsAside) {
  const ProjectileAttackDefinition straight{.projectileSpeed = 10, .projectileLifetime = 3};
  // Both begin as copies of straight, and so differ from it only in what is set below.
  ProjectileAttackDefinition lobbed = straight, homing = straight;
  lobbed.useCachedTargetPosition = lobbed.dealDamageOnReleaseInRadius = true;
  lobbed.attack.damageSize = 2;
  homing.isHoming = true, homing.homingTurnRate = 90;
  const struct {
    const char* kind;
    const ProjectileAttackDefinition& attack;
    float aside;
    size_t wounds;
  } cases[] = {{"attacks/shots/needle", straight, 0, 1},
               {"attacks/shots/needle", straight, 1, 0},
               {"attacks/shots/hex", homing, 1, 1},
               {"attacks/shots/spore", lobbed, 1, 1},  // its edge
               {"attacks/shots/spore", lobbed, 1.6f, 0}};
  // The hero steps aside after 0.2 s, when the shot has flown about 2 of its 8 m. The straight one
  // then misses by a metre and the homing one turns after him. The lobbed one bursts where he
  // stood: 1 m away is within its reach, 1.6 m is not.
  for (const auto& [kind, attack, aside, expected] : cases) {
    PutHero({0, 0, 8});
    const auto shot = Shoot(kind, attack);
    engine.Run(0.2);
    PutHero({aside, 0, 8});
    engine.Run(4);
    EXPECT_EQ(wounds.size(), expected) << kind << " " << aside;
    EXPECT_FALSE(shot->IsRunning()) << "it went back to its pool";
  }
}

TEST_F(Launched, ShotsAlsoHitUphill) {
  // The shot has to climb about 3 m over 8 m. Flying level, it would pass below him.
  PutHero({0, 3, 8});
  Shoot("attacks/shots/needle", {.projectileSpeed = 10, .projectileLifetime = 3});
  engine.Run(2);
  EXPECT_EQ(wounds.size(), 1u);
}

TEST_F(Launched, AnArcTakesAsLongAsItsWayAlongTheGround) {
  PutHero({0, 0, 10});
  const auto shot = Shoot("attacks/shots/stone", {.attack = {.damageSize = 1},
                                                  .projectileSpeed = 5,
                                                  .projectileLifetime = 9,
                                                  .useCachedTargetPosition = true,
                                                  .dealDamageOnReleaseInRadius = true});
  // 10 m at a speed of 5 take 2 s; neither the fall from 0.9 m nor the arc makes it longer.
  EXPECT_EQ(shot->GetTimeToTarget(), 2);
  // No way and no speed must give a plain 0. A NaN from dividing them would fail this check.
  EXPECT_EQ(shot->GetTimeToTarget({}, {}, 0), 0);
  engine.Run(1);
  // Halfway, the straight line from 0.9 m to the ground is at 0.45 m, and the arc adds its top of
  // 1.8 m.
  EXPECT_NEAR(shot->Position().y, 0.45f + 1.8f, 0.05f);  // half of its height, and the arc's
  engine.Run(1.5);
  EXPECT_THAT(wounds, ElementsAre(DoubleNear(2, 0.05)));
}

// Whoever had it before may have changed it.
TEST_F(Launched, ShotsFromAPoolAreAsNew) {
  const ProjectileAttackDefinition attack{.projectileSpeed = 10, .projectileLifetime = 3};
  const auto first = Shoot("attacks/shots/needle", attack);
  first->SetDelayBeforeFly(1);
  first->SetReleaseEffectScale(9);
  first->SetDamageMultiplier(0);
  engine.Run(0.9);
  // With a delay of 1 s it has not moved after 0.9 s.
  EXPECT_EQ(first->Position(), (Vector3{0, 0.9f, 0}));
  engine.Run(3);
  const auto second = Shoot("attacks/shots/needle", attack);
  // The rest proves something only if the pool gives out the very same object, so the test stops
  // here if it doesn't.
  ASSERT_EQ(first, second);
  EXPECT_EQ(second->Owner().FindChild("Burst")->LocalScale(), Vector3::One());
  engine.Run(0.3);
  // At a speed of 10 it has flown about 3 m after 0.3 s. With the old delay of 1 s it would still
  // be at 0.
  EXPECT_GT(second->Position().z, 2);
}

TEST_F(Launched, SomeRideOnTheirShooterBeforeTheyFlyAtWhereTheHeroIsThen) {
  const auto shot =
      MakeObject(R"({"layer": "EnemyHitbox", "components": {"SphereCollider": {"radius": 0.3}, "EnemyProjectile": {
      "delayBeforeFly": 1, "asChildOfAttackerWhenDelay": true, "updateTargetCachedPositionAfterDelay": true,
      "useSharedUpdateManager": true}}})")
          ->Get<EnemyProjectile>();
  shot->Owner().SetPosition({0, 2, 0});
  shot->Launch(enemy, hero->Owner(),
               {.attack = {.damageSize = 1},
                .projectileSpeed = 10,
                .projectileLifetime = 3,
                .useCachedTargetPosition = true,
                .dealDamageOnReleaseInRadius = true});
  // The shooter moves during the delay, and the shot moves along by the same 4 m, keeping its
  // height of 2 m.
  enemy->Owner().SetPosition({4, 0, 0});
  engine.Run(0.9);
  EXPECT_EQ(shot->Position(), (Vector3{4, 2, 0}));
  // He moves while the shot still waits. The place it aims at is taken when the delay ends, so it
  // must hit him here and not where he was at the launch.
  PutHero({9, 0, 0});
  engine.Run(1);
  EXPECT_EQ(wounds.size(), 1u);
  EXPECT_FALSE(shot);
}

TEST_F(Launched, BurstsLeaveTheirMuzzlesInTurn) {
  // The two muzzles take turns, so the three shots leave from -1, 1 and -1. They are slow, at 1 m
  // a second, so that they are still near their muzzle when first seen.
  const auto shooter =
      Make(R"("EnemyProjectileCombat": {"defaultProjectilePool": ".", "projectileAttacks": [{
        "attack": {"maxRange": 50}, "projectileCount": 3, "projectileFireRate": 0.2, "projectileSpeed": 1, "projectileLifetime": 9,
        "projectileFirePoints": ["#Left", "#Right"]}]},
      "EnemyProjectilePool": {"projectileTemplate": "attacks/shots/needle", "preloadCount": 2})",
           {}, R"({"name": "Left", "position": [-1, 1, 0]}, {"name": "Right", "position": [1, 1, 0]})");
  PutHero({0, 0, 40});
  // A "-" means that no attack was chosen. The events below would then have nothing to fire.
  ASSERT_NE(Choose(shooter), "-");
  shooter->Owner().GetOrAdd<EnemyAnimationEventBridge>()->OnAttackShootEvent();
  shooter->combatHandler->OnAttackHitEvent();  // one burst an attack
  shooter->combatHandler->OnAttackEndEvent();  // which goes on
  const auto shots = Watch<EnemyProjectile>(1);
  ASSERT_EQ(shots.size(), 3u);
  for (size_t i = 0; i < 3; ++i) {
    // At a rate of 0.2 the shots come at 0, 0.2 and 0.4 s. The pool was filled with only two, so
    // it has to deal with a third.
    EXPECT_NEAR(shots[i].first, 0.2 * static_cast<double>(i), 0.05);
    EXPECT_NEAR(shots[i].second.x, i == 1 ? 1 : -1, 0.1f);
  }
}

// ---- ground that bursts ----

TEST_F(Launched, ZonesStrikeWhoIsInsideInTheirRhythm) {
  const AreaAttackDefinition attack{.attack = {.damageSize = 3}, .duration = 1.2f, .tickInterval = 0.5f};
  const auto burst = [&](Vector3 place) {
    const auto zone = PoolExtensions::GetFromPool(Templates::Get<EnemyAreaDamageZone>("attacks/zones/sand"), true);
    zone->Launch(enemy, attack, hero->Owner(), place);
    StartWatch();
    return zone;
  };
  const auto zone = burst(hero->Position() + Vector3{1.4f, 0, 0});
  engine.Run(3);
  // The first strike comes one interval after the start. A third would come at 1.5 s, when the 1.2
  // s are over. At 1.4 m from the middle he is still inside; at 2.2 m, below, he isn't.
  EXPECT_THAT(wounds, Pointwise(DoubleNear(0.03), {0.5, 1.0}));
  EXPECT_FALSE(zone->IsRunning());
  burst(hero->Position() + Vector3{2.2f, 0, 0});
  engine.Run(2);
  EXPECT_TRUE(wounds.empty());
  burst(hero->Position());
  // At 0.7 s only the strike at 0.5 s has happened, and the one due at 1.0 s has to stay away.
  engine.Run(0.7);
  enemy->Die();
  engine.Run(1);
  EXPECT_EQ(wounds.size(), 1u) << "it ends with who made it";
}

TEST_F(Launched, AreasFallAroundTheirTargetAsTheirPatternSays) {
  const struct {
    const char* pattern;
    std::vector<double> times;
    bool scatters;
  } cases[] = {
      {"OneByOne", {0, 0.5, 1}, false}, {"RandomOneByOne", {0, 0.5, 1}, true}, {"RandomAllAtOnce", {0, 0, 0}, true}};
  for (const auto& [pattern, times, scatters] : cases) {
    // Doubled braces come out of Format as single ones; only {0} is replaced by the pattern. An
    // interval of 9 s against a duration of 0.1 s keeps the zones from striking, since only their
    // places matter here.
    const auto witch = Make(Format(R"("EnemyHybridCombat": {{"areaAttacks": [{{
        "attack": {{"maxRange": 50, "damageSize": 1}}, "duration": 0.1, "tickInterval": 9, "areaPoolOverride": ".",
        "spawnCount": 3, "spawnInterval": 0.5, "spawnPattern": "{0}", "randomRadius": 4}}]}},
        "EnemyAreaDamageZonePool": {{"zoneTemplate": "attacks/zones/curse", "preloadCount": 3}})",
                                   pattern));
    PutHero({0, 0, 9});
    ASSERT_NE(Choose(witch), "-");
    witch->combatHandler->OnAttackHitEvent();
    // The first zone has come at (0, 0, 9) by now. With OneByOne the other two come at (20, 0, 0),
    // while the random ones keep to the old place.
    PutHero({20, 0, 0});  // only what comes where he is then follows him
    const auto zones = Watch<EnemyAreaDamageZone>(1.2);
    ASSERT_EQ(zones.size(), 3u) << pattern;
    int onHim = 0, aroundHim = 0, afterHim = 0;
    for (size_t i = 0; i < 3; ++i) {
      const float way = Distance(zones[i].second, {0, 0, 9});
      EXPECT_NEAR(zones[i].first, times[i], 0.05) << pattern;
      // Up to 0.01 m counts as on him, and up to 4.1 m as around him: the random radius of 4 and
      // some slack. The new place is almost 22 m away, so no zone can count for both.
      onHim += way<0.01f, aroundHim += way> 0.01f && way < 4.1f;
      afterHim += Distance(zones[i].second, {20, 0, 0}) < 0.01f;
    }
    EXPECT_THAT(std::tuple(onHim, aroundHim, afterHim), std::tuple(1, 2 * scatters, 2 * !scatters)) << pattern;
    // The witch goes and two seconds pass, so that her zones are not counted for the next pattern.
    Destroy(Ref<SceneObject>(witch->Owner()));
    engine.Run(2);
  }
}

TEST_F(Launched, AreasDontFollowWhoHasTravelledAway) {
  const auto witch = Make(R"("EnemyHybridCombat": {"areaAttacks": [{
      "attack": {"maxRange": 50}, "areaPoolOverride": ".", "spawnCount": 3, "spawnInterval": 0.5}]},
      "EnemyAreaDamageZonePool": {"zoneTemplate": "attacks/zones/curse"})");
  PutHero({0, 0, 9});
  ASSERT_NE(Choose(witch), "-");
  witch->combatHandler->OnAttackHitEvent();
  engine.Run(0.1);
  // He is now 60 m away, beyond the attack's range of 50. The first zone stays where it came, and
  // the two still due are dropped.
  PutHero({0, 0, 60});
  EXPECT_EQ(Watch<EnemyAreaDamageZone>(1.2).size(), 1u);
}

TEST_F(Launched, FireHurtsWhoStaysInIt) {
  // The box reaches from -5 to 15 along z, so the enemy at the origin stands in it as well as the
  // hero.
  const auto burning = MakeObject(R"({"layer": "EnemyHitbox", "position": [0, 0.5, 5], "components": {
      "BoxCollider": {"trigger": true, "size": [2, 1, 20]}, "EnemyHitbox": {}, "EnemyDamageOverTimeHitbox": {}}})")
                           ->Get<EnemyDamageOverTimeHitbox>();
  burning->SetUp(enemy, 2, true);
  burning->Begin();
  StartWatch();
  engine.Run(3);
  EXPECT_THAT(wounds, Pointwise(DoubleNear(0.05), {0.5, 1.0, 1.5}));
  EXPECT_TRUE(enemy->IsFullHealth()) << "it stands in its own fire";
  burning->Begin();
  engine.Run(0.7);
  // The box is 2 m wide, so 5 m aside is well outside. The watch starts anew because he has been
  // burnt once by then.
  PutHero({5, 0, 5});
  StartWatch();
  engine.Run(2);
  EXPECT_TRUE(wounds.empty());
}

// ---- special ones ----

TEST_F(Launched, AHookDragsWhomItCatchesBeforeItsThrower) {
  const std::string text = R"({"layer": "EnemyHitbox", "components": {"SphereCollider": {"radius": 0.3},
      "HookProjectile": {"targetLayers": ["Player"], "returnSpeed": 10}}})";
  // At a speed of 20 the lifetime of 5 s would allow 100 m, so it is the range of 8 that turns the
  // hook back.
  const ProjectileAttackDefinition attack{.attack = {.maxRange = 8}, .projectileSpeed = 20, .projectileLifetime = 5};
  const auto body = hero->Get<CharacterMover>();
  const auto throwHook = [&](float distance) {
    PutHero({0, 0, distance});
    const auto hook = MakeObject(text)->Get<EnemyProjectile>();
    hook->Owner().SetPosition({0, 0.9f, 0});
    hook->Launch(enemy, hero->Owner(), attack);
    StartWatch();
    return hook;
  };
  auto hook = throwHook(6);
  ASSERT_TRUE(engine.RunUntil([&] { return !wounds.empty(); }, 1));
  // While he is dragged his own mover is off, so the two don't pull against each other.
  EXPECT_FALSE(body->IsEnabled());
  engine.Run(1);
  EXPECT_EQ(wounds.size(), 1u);
  // From 6 m he is dragged to about 1.5 m before the thrower. At a speed of 10 these 4.5 m take
  // less than half a second.
  EXPECT_NEAR(hero->Position().z, 1.5f, 0.25f);
  EXPECT_TRUE(body->IsEnabled());
  EXPECT_FALSE(hook) << "no pool made it";

  hook = throwHook(6);
  ASSERT_TRUE(engine.RunUntil([&] { return !body->IsEnabled(); }, 1));
  // Cuts the drag short in the middle. If the hook didn't let go when switched off, the hero could
  // not move any more.
  hook->Owner().SetActive(false);
  EXPECT_TRUE(body->IsEnabled()) << "let go, whatever ends it";

  hook = throwHook(12);
  float farthest = 0;
  // The condition stays false while the hook exists, as the comma throws away the comparison and
  // only farthest is kept. The hook is tested first, because it is gone once it has come back.
  engine.RunUntil([&] { return !hook || (farthest = std::max(farthest, hook->Position().z), false); }, 3);
  EXPECT_NEAR(farthest, 8, 0.5f);
  EXPECT_FALSE(hook);
  EXPECT_TRUE(wounds.empty());
}

TEST_F(Launched, ABombBurstsIntoARing) {
  // The bomb's splinters use this enemy's attack and pool, so the six shots are defined here and
  // not on the bomb.
  const auto boss = Make(R"("EnemyHybridCombat": {"projectileAttacks": [{
        "projectilePoolOverride": ".", "projectileCount": 6, "projectileSpeed": 10, "projectileLifetime": 1}]},
      "EnemyProjectilePool": {"projectileTemplate": "attacks/shots/needle", "preloadCount": 6})");
  const auto bomb = MakeObject(R"({"components": {"EnemyProjectile": {
      "OnProjectileRelease": [{"target": ".", "call": "IndependentProjectileLauncher.Launch"}], "delayRelease": 0.1},
      "IndependentProjectileLauncher": {"launchPattern": "Radial"}}})")
                        ->Get<EnemyProjectile>();
  bomb->Launch(boss, hero->Owner(), {.projectileSpeed = 1, .projectileLifetime = 0.1f});
  // The bomb lives 0.1 s and bursts 0.1 s later. The splinters live 1 s, so after 0.6 s all of
  // them are still flying.
  engine.Run(0.6);
  std::vector<double> directions;
  for (const auto& splinter : FindAll<EnemyProjectile>())
    if (splinter != bomb) directions.push_back(splinter->Owner().EulerAngles().y);
  // Nothing promises an order in FindAll, so the angles are sorted. Six splinters in a full circle
  // are 60 degrees apart.
  std::ranges::sort(directions);
  EXPECT_THAT(directions, Pointwise(DoubleNear(0.5), {0.0, 60.0, 120.0, 180.0, 240.0, 300.0}));
}

// ---- warnings ----

TEST_F(Launched, WarningsLieOnTheSlopeBelowThem) {
  field->Owner().SetRotation(Quaternion::Euler(20, 0, 0));
  const auto carrier = SceneObject::Make("carrier");
  carrier->SetPlace({0, 1, 0}, Quaternion::Euler(0, 30, 0));
  // The warning is a child of the carrier, which hangs above the slope and stays upright. It has
  // to find the ground and its tilt by itself.
  const auto warning = Instantiate(Templates::Get<EnemyAttackIndicatorObject>("attacks/warnings/box"), carrier);
  warning->SetUp(2, {2, 1, 4});
  warning->Play();
  const auto check = [&](const char* when) {
    const Vector3 up = warning->Owner().Up();
    EXPECT_LT(AngleBetween(up, field->Owner().Up()), 0.5f) << when;
    // (0, 0.5, 0) is the middle of the field's upper face. The projection on the normal gives the
    // height above the slope, which may be 2 cm at most.
    EXPECT_NEAR(Dot(warning->Position() - field->Owner().ToWorld({0, 0.5f, 0}), up), 0, 0.02f) << when;
    const Vector3 forward = warning->Owner().Forward().Flat();
    // Leaning with the slope turns the flattened direction a little, so 4 degrees are allowed
    // here.
    EXPECT_NEAR(AngleBetween(forward, carrier->Forward()), 0, 4) << when;
  };
  check("at first");
  for (int i = 0; i < 50; ++i) {
    // It walks 5 m along x, and 2.5 m along z and back. Only z changes the height of the ground,
    // so the warning has to follow it down and up again.
    carrier->SetPosition(carrier->Position() + Vector3{0.1f, 0, i < 25 ? 0.1f : -0.1f});
    engine.Frame();
  }
  check("after a walk");
  warning->Stop(true);
  // Stopping takes back the shift and the tilt, so that the next use starts from the carrier
  // again.
  EXPECT_EQ(warning->Owner().LocalPosition(), Vector3{});
  EXPECT_EQ(warning->Owner().Up(), Vector3::Up());
}

}  // namespace
}  // namespace game
