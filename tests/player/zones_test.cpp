// Places that strike all who stand there: when, how often, and where they come to lie.
#include "combat/launched/ground_alignment.h"
#include "player/weapons/player_hitbox.h"
#include "player/weapons/player_weapon_instance.h"
#include "player/weapons/projectiles/player_projectile.h"
#include "player/weapons/targeting/player_targeting_system.h"
#include "player/weapons/zones/player_area_damage_zone.h"
#include "player/weapons/zones/player_area_spawn_patterns.h"
#include "player/weapons/zones/player_damage_over_time_hitbox.h"
#include "tests/player/hero_fixture.h"
#include "tests/support/made_object.h"

using namespace game;
using testing::ElementsAre;
using testing::FloatNear;

namespace {

// Blows are noted as a name and the seconds since the launch, rounded to a tenth so that the
// length of a frame doesn't show. The hero stands at z -3, outside a zone of radius 2 at the
// origin.
class ZonesTest : public HeroTest {
 protected:
  ZonesTest() {
    staff->AttackHitEnemy.Add(&*hero, [this](const WeaponHitEventData& hit) {
      hits.push_back(Format("{0} at {1:0.0}", hit.Damageable->Transform()->Name(), Time::Now() - since));
    });
  }
  // The zone is put in its place and the clock is set before the launch, because a zone without a
  // delay strikes at once and that blow has to read 0.0. The attack is a copy, so the shared
  // settings stay as they are.
  Ref<PlayerAreaDamageZone> Place(const std::string& fields, AreaDamageSpawnInfo attack, Vector3 where = {}) {
    const auto zone = MakeObject(Format(R"({{"components": {{"PlayerAreaDamageZone": {{{0}}}}}}})", fields))
                          ->Get<PlayerAreaDamageZone>();
    zone->Owner().SetPosition(where);
    attack.sourceAttacker = hero, attack.sourceWeapon = staff, attack.payload.BaseDamage = 10;
    since = Time::Now();
    zone->Launch(attack);
    return zone;
  }
  const AreaDamageSpawnInfo burst{.areaRadius = 2, .tickInterval = 0.5f, .lifetime = 3, .maxDealDamageTimes = 3};

  Ref<PlayerInstance> hero = MakeHero<PlayerHealth, PlayerTargetingSystem>("hero", {0, 0, -3});
  Ref<PlayerWeaponInstance> staff = SceneObject::Make("staff")->Add<PlayerWeaponInstance>();
  std::vector<std::string> hits;
  double since = 0;
};

}  // namespace

TEST_F(ZonesTest, ItStrikesEachOnceATickAsOftenAsItMay) {
  MakeTarget({0, 0, 1}, "in"), MakeTarget({0, 0, 5}, "out");
  const auto zone = Place("", burst);
  // Its three blows are spent after 1 second, but it lives out its 3 seconds. At 3.3 it is still
  // there and at 3.8 it is gone.
  engine.Run(3.3);
  EXPECT_THAT(std::exchange(hits, {}), ElementsAre("in at 0.0", "in at 0.5", "in at 1.0"));
  EXPECT_TRUE(zone) << "its end is still seen";
  engine.Run(0.5);
  EXPECT_FALSE(zone);

  AreaDamageSpawnInfo endless = burst;
  // A limit of 0 means no limit, so the lifetime alone ends it. That counts from the launch, with
  // the delay included: it is over at 1.6, while counting from the first blow would give 2.1 and
  // one more blow at 2.0.
  endless.maxDealDamageTimes = 0, endless.lifetime = 1.6f;
  Place(R"("activationDelay": 0.5)", endless);
  engine.Run(3);
  EXPECT_THAT(hits, ElementsAre("in at 0.5", "in at 1.0", "in at 1.5"));
}

TEST_F(ZonesTest, ItsEndStrikesOnceMoreAndThrowsThemOut) {
  const auto enemy = MakeTarget({0, 0, 1});
  // One blow is allowed, but two are counted, as the one at the end isn't held to that limit. The
  // first pushes with the attack's own 1, the last with the 5 of the release.
  AreaDamageSpawnInfo quake{.areaRadius = 2, .lifetime = 0.5f, .knockBackForce = 1, .maxDealDamageTimes = 1};
  Place(R"("dealDamageOnRelease": true, "knockBackEnemiesOnRelease": true)", quake);
  engine.Run(2);
  EXPECT_EQ(hits.size(), 2u);
  EXPECT_THAT(PushesOf(enemy), ElementsAre(1, 5));
}

TEST_F(ZonesTest, ItIsSeenAsLargeAsItStrikesAndLiesOnTheGround) {
  const auto slope = engine::MakeBox("slope", {20, 5, 0}, {20, 1, 20}, "Map", {0, 0, 20});
  const auto zone = Place(R"("baseDiameter": 2)", burst, {20, 5, 0});
  // A radius of 2 is a diameter of 4, and the model is 2 wide at a scale of 1, so the scale is 4 /
  // 2 = 2.
  EXPECT_NEAR(zone->Owner().Scale().x, 2, 0.001f);
  EXPECT_NEAR(AngleBetween(zone->Owner().Up(), slope->Owner().Up()), 0, 0.5f);
  // The zone is launched at the middle of the box and has to rise to its surface. That is 0.5 from
  // the middle at a right angle, but straight up through a slope of 20 degrees it is 0.5 / cos 20,
  // about 0.53.
  EXPECT_NEAR(zone->Position().y, 5 + 0.5f / std::cos(20 * DegreesToRadians), 0.02f);
}

TEST_F(ZonesTest, OnRoughGroundNoCornerGoesUnder) {
  // It covers x and z from 1 to 3 and is 0.5 high, so it lifts the ground under one side of the
  // carpet only.
  engine::MakeBox("step", {2, 0.25f, 2}, {2, 0.5f, 2});
  const auto carpet = SceneObject::Make("carpet");
  carpet->SetRotation(Quaternion::Euler(0, 30, 0));
  const auto corners = GroundAlignment::Corners(1.5f);
  GroundAlignment().Lay(*carpet, corners);
  for (const Vector3 corner : corners) {
    const Vector3 place = carpet->ToWorld(corner);
    // The ground is measured anew below the place where each corner came to lie, with a hundredth
    // of a unit allowed for rounding.
    EXPECT_GE(place.y, GroundAlignment{.above = 3}.Under(place).y - 0.01f);
  }
  // Tilting may shift the heading a little, so 5 degrees are allowed; it must not be reset.
  EXPECT_NEAR(carpet->EulerAngles().y, 30, 5);
  const auto adrift = SceneObject::Make("adrift");
  adrift->SetPosition({500, 3, 0});
  GroundAlignment().Lay(*adrift, corners);
  EXPECT_EQ(adrift->Position(), (Vector3{500, 3, 0})) << "no ground there";
}

// ---- where they go ----

TEST_F(ZonesTest, LightningStrikesInThreeRingsFromTheInside) {
  const AutoAttackDefinition attack{
      {.WeaponAttackType = AttackType::StaffLightningRing, .Range = 6, .ProjectileCount = 4}};
  // The hero is turned so that places laid out along the world's axes would fail: read in his own
  // space, the offsets have to be the same whichever way he looks.
  hero->Owner().SetRotation(Quaternion::Euler(0, 90, 0));
  const AreaSpawnPlaces places = PlayerAreaSpawnPatterns::Resolve(attack, hero->Owner(), hero->TargetingSystem);
  // Four strikes in each of three rings, one ring at a time. The rings lie at thirds of the range
  // of 6, which is 2, 4 and 6; the fifth place opens the second ring at 4 and the last one closes
  // the third at 6.
  EXPECT_EQ(places.count, 12u);
  EXPECT_EQ(places.atOnce, 4u);
  std::vector<Vector3> offsets;
  for (size_t i = 0; i < places.count; ++i) offsets.push_back(hero->Owner().ToLocal(places.all[i]));
  EXPECT_THAT(std::span(offsets).first(5),
              ElementsAre(Vector3{2, 0, 0}, Vector3{0, 0, 2}, Vector3{-2, 0, 0}, Vector3{0, 0, -2}, Vector3{4, 0, 0}));
  EXPECT_EQ(offsets.back(), (Vector3{0, 0, -6}));
}

TEST_F(ZonesTest, OthersGoWhereEnemiesStand) {
  AutoAttackDefinition attack{{.WeaponAttackType = AttackType::RainArrows, .Range = 6, .ProjectileCount = 3}};
  const auto resolve = [&] { return PlayerAreaSpawnPatterns::Resolve(attack, hero->Owner(), hero->TargetingSystem); };
  EXPECT_EQ(resolve().all[0], hero->Position()) << "nobody near";
  const auto enemy = MakeTarget({2, 0, 0});
  // No frame runs after the enemy is made, so the scan has to be asked for or nobody would be
  // known yet.
  hero->TargetingSystem->ForceScanTargets();
  // One enemy gives one place, although the attack allows three.
  EXPECT_EQ(resolve().count, 1u);
  EXPECT_EQ(resolve().all[0], enemy->Position());

  attack.WeaponAttackType = AttackType::RandomTargetsAoE;
  const AreaSpawnPlaces places = resolve();
  EXPECT_EQ(places.count, 3u);
  EXPECT_EQ(places.atOnce, 3u);
  EXPECT_EQ(places.all[0], enemy->Position());
  // With one enemy for three places, the first goes to the enemy and the others are scattered
  // around the hero, within the range of 6 and not on the enemy.
  for (const size_t other : {1u, 2u}) {
    EXPECT_NE(places.all[other], enemy->Position());
    EXPECT_LE(Distance(places.all[other], hero->Position()), 6);
  }
  const auto near = PlayerAreaSpawnPatterns::OnTargetsOrAround(attack, hero->Owner(), hero->TargetingSystem);
  EXPECT_EQ(near.count, 3u);
  EXPECT_EQ(near.all[0], enemy->Position());
}

// ---- what burns ----

TEST_F(ZonesTest, ABurningWayHurtsUntilItIsOver) {
  const auto enemy = MakeTarget({0, 0, 1});
  const auto fire =
      MakeObject(
          R"({"layer": "PlayerHitbox", "components": {"PlayerDamageOverTimeHitbox": {"lifetime": 1.7, "damageMultiplier": 0.5},
      "PlayerHitbox": {}, "BoxCollider": {"trigger": true}}})")
          ->Get<PlayerDamageOverTimeHitbox>();
  std::vector<float> blows;
  // Each blow is 20 * 0.5 = 10. Six of them are three rounds that strike twice each.
  enemy->OnTakenDamage.Add(&*hero, [&](float damage, DamageType) { blows.push_back(damage); });
  fire->SetSize({1, 1, 4});
  fire->Setup(1, {.BaseDamage = 20}, hero);
  fire->Begin();
  engine.Run(4);
  EXPECT_THAT(blows, ElementsAre(10, 10, 10, 10, 10, 10)) << "each of its colliders burns";
  fire->Begin();
  // Long enough for one round, which brings the count from 6 to 8. After the stop nothing more may
  // come in 2 seconds.
  engine.Run(0.6);
  fire->Stop();
  engine.Run(2);
  EXPECT_EQ(blows.size(), 8u);
  fire->Begin();
  // Here the setup comes after the beginning, the other way round than above, and its 1.5 is close
  // to the lifetime of 1.7. No further blow is expected.
  fire->Setup(1.5f, {.BaseDamage = 20}, hero);
  engine.Run(2);
  EXPECT_EQ(blows.size(), 8u) << "it was nearly over";
}

TEST_F(ZonesTest, AShotLeavesItsTrailWhereItFlew) {
  const auto shot =
      MakeObject(
          R"({"name": "Shot", "components": {"PlayerProjectile": {"OnRelease": [{"target": "#Trail", "call": "GunSkillBulletTrail.SetUp"}]}},
      "children": [{"name": "Trail", "layer": "PlayerHitbox", "components": {"GunSkillBulletTrail": {}, "PlayerDamageOverTimeHitbox": {},
        "PlayerHitbox": {}, "BoxCollider": {"trigger": true, "center": [0, 0, 0.5]}}}]})")
          ->Get<PlayerProjectile>();
  // Found before the launch, while it is still a child of the shot. It is read again after the
  // shot is gone, so it has to outlive it.
  const auto trail = shot->GetInChildren<PlayerHitbox>();
  const auto enemy = MakeTarget({4, 0, 0});
  shot->Owner().SetPlace({1, 0, 0}, Quaternion::Euler(0, 90, 0));
  // It flies for 0.3 seconds at 20 and ends after 6 units, at x 7. The trail still starts at x 1,
  // where the shot did, and is as long as the range of 10, so it covers the enemy at 4.
  shot->Launch({.sourceAttacker = hero,
                .sourceWeapon = staff,
                .projectileRange = 10,
                .payload = {.BaseDamage = 5},
                .speed = 20,
                .lifetime = 0.3f});
  engine.Run(2);
  EXPECT_FALSE(shot);
  EXPECT_EQ(trail->Position(), (Vector3{1, 0, 0}));
  EXPECT_NEAR(trail->Owner().Scale().z, 10, 0.01f) << "as long as its range, wherever it ended";
  EXPECT_LT(enemy->CurrentHealth(), enemy->MaxHealth());
}
