// Attacks that come by themselves: which, when, and what flies of them.
#include <algorithm>

#include "combat/records/weapon_runtime_data.h"
#include "combat/stats/character_stats.h"
#include "engine/content/templates.h"
#include "engine/motion/animator.h"
#include "player/player_animation_handler.h"
#include "player/weapons/auto_attack/player_auto_attack_controller.h"
#include "player/weapons/loadout/player_weapon_loadout_controller.h"
#include "player/weapons/player_weapon_instance.h"
#include "player/weapons/projectiles/player_projectile.h"
#include "player/weapons/projectiles/player_projectile_pool.h"
#include "player/weapons/targeting/player_targeting_system.h"
#include "player/weapons/zones/player_area_damage_zone.h"
#include "player/weapons/zones/player_area_damage_zone_pool.h"
#include "tests/player/hero_fixture.h"
#include "tests/support/made_object.h"

using namespace game;
using testing::ElementsAre;

namespace {

// Lets a hero attack by itself in a stepped engine and records what comes of it. One group of
// tests equips floating weapons from a small config and reads the times of their attacks from a
// shared list; for these, Configure must come before Float, and Run restarts the clock. The other
// group hands a single attack directly to the controller and then inspects the projectiles or
// damage zones in the scene.
class AutoAttackTest : public HeroTest {
 protected:
  AutoAttackTest() {
    hero = Instantiate(Templates::Get("characters/wrenna"))->Get<PlayerInstance>();
    hero->AnimationHandler->EnableSleep(false);
    engine.Frame();
  }

  // ---- with weapons that float: they attack without a gesture ----
  void Configure(const std::string& attack, const std::string& skill = "{}") {
    // The first argument lands inside a JSON list, so an empty string means a weapon without
    // floating attacks; the second must be a whole object. Doubled braces are literal ones for
    // Format.
    MakeConfig(Format(R"({{
      "WeaponConfigs": [{{"Id": 1, "WeaponType": "Bow", "SkillCooldown": 3, "Duration": 1, "DamageRadius": 1,
        "WeaponStat": {{"BaseDamage": 10, "AttackSpeed": 1, "AttackRange": 8}}}}],
      "WeaponDefinitionSO": {{"WeaponDefinitions": [
        {{"WeaponId": 1, "WeaponInstance": "weapons/bow", "FloatingAttacks": [{0}], "SkillAttack": {1}}}]}}}})",
                      attack, skill));
  }
  // Equips one more floating weapon of config 1 with each call. All of them write into the same
  // list, so the order of entries is the order of attacks across weapons.
  void Float() {
    const auto data = std::make_shared<WeaponRuntimeData>();
    data->SetData(*Config().GetWeaponConfig(1), *Config().GetWeaponDefinition(1), 1);
    const auto weapon = hero->Loadout->EquipWeaponToLoadout(data, WeaponMountMode::FloatingEquipped, {});
    weapon->AttackExecuted.Add(&*hero, [this](const WeaponAttackEventData& done) {
      attacks.push_back(Format("{0} at {1:0.0}", done.IsSkill ? "skill" : "shot", Time::Now() - since));
    });
  }
  void Run(double seconds) {
    hero->TargetingSystem->ForceScanTargets();
    // The first attack can come no earlier than the next frame, so the clock starts there and that
    // attack reads 0.0. The scan before it makes a target known that was created a moment ago.
    since = Time::Now() + SteppedEngine::FrameLength;
    hero->AutoAttackController->ResetAutoAttackRuntimeState();
    engine.Run(seconds);
  }

  // ---- with an attack made by hand, of a weapon with three muzzles ----
  bool Attack(const AutoAttackSettings& settings, const Ref<IDamageable>& target) {
    // The weapon is made on the first call and kept for the later ones, so a test that wants
    // another projectile must clear it first. Its muzzles stand one unit in front, at heights 0, 1
    // and 2, which lets a test tell them apart.
    if (!weapon)
      weapon = MakeObject(Format(R"({{"components": {{"PlayerWeaponInstance": {{"firePoints": ["#0", "#1", "#2"]}},
        "PlayerProjectilePool": {{"projectileTemplate": "projectiles/{0}"}}, "PlayerAreaDamageZonePool": {{"zoneTemplate": "zones/spell"}}}},
        "children": [{{"name": "0", "position": [0, 0, 1]}}, {{"name": "1", "position": [0, 1, 1]}}, {{"name": "2", "position": [0, 2, 1]}}]}})",
                                 flies))
                   ->Get<PlayerWeaponInstance>();
    const auto attack = std::make_shared<AutoAttackDefinition>(AutoAttackDefinition{
        settings, {}, weapon->Get<PlayerProjectilePool>(), weapon->Get<PlayerAreaDamageZonePool>()});
    return hero->AutoAttackController->TryExecuteRuntimeAttackPayload(
        std::make_shared<RuntimeAttackEntry>(RuntimeAttackEntry{0, attack, weapon, WeaponRuntimeGroup::MainWeapon}),
        target);
  }
  // Values are rounded and sorted, so expectations depend neither on tiny movements nor on the
  // order in which the scene lists its objects.
  template <class T, class Read>
  std::vector<int> Flying(Read read) const {
    std::vector<int> values;
    for (const auto& each : FindAll<T>()) values.push_back(static_cast<int>(std::lround(read(each->Owner()))));
    std::ranges::sort(values);
    return values;
  }
  // With slow projectiles the height still names the muzzle: 0, 1 or 2.
  std::vector<int> Heights() const {
    return Flying<PlayerProjectile>([](SceneObject& object) { return object.Position().y; });
  }

  Ref<PlayerInstance> hero;
  Ref<PlayerWeaponInstance> weapon;
  // It is read when the weapon is made; a change has no effect while the old weapon is kept.
  const char* flies = "arrow";  // from it
  std::vector<std::string> attacks;
  double since = 0;
};

constexpr const char *Shot = R"({"WeaponAttackType": "Projectile", "ProjectilePierce": 1, "Cooldown": 0.5})",
                     *Skill = R"({"WeaponAttackType": "RainArrows", "Range": 8})";

}  // namespace

// ---- when ----

TEST_F(AutoAttackTest, ItAttacksAsOftenAsItCanWhileSomebodyIsNear) {
  Configure(Shot);
  Float();
  Run(1);
  EXPECT_THAT(attacks, ElementsAre()) << "nobody there";
  MakeTarget({0, 0, 5});
  Run(1.3);
  // Exchange empties the list as it is read, so the next run is judged by its own attacks.
  EXPECT_THAT(std::exchange(attacks, {}), ElementsAre("shot at 0.0", "shot at 0.5", "shot at 1.0"));
  hero->Stats->SetBaseValue(StatType::AttackSpeed, 2.5f);
  Run(0.5);
  // The cooldown is divided by the attack speed: 0.5 / 2.5 = 0.2 seconds between shots.
  EXPECT_THAT(std::exchange(attacks, {}), ElementsAre("shot at 0.0", "shot at 0.2", "shot at 0.4"));
  hero->Stats->SetBaseValue(StatType::AttackSpeed, 0.5f);
  Run(0.5);
  EXPECT_EQ(std::exchange(attacks, {}).size(), 1u) << "never slower than its cooldown";
  // The target is still near, so the silence that follows comes from the switch alone.
  hero->AutoAttackController->SetAutoCombatState(false);
  Run(1);
  EXPECT_THAT(attacks, ElementsAre());
}

TEST_F(AutoAttackTest, SkillsOfAllWeaponsWaitForOneAnother) {
  Configure("", Skill);
  Float(), Float();
  MakeTarget({0, 0, 5});
  Run(4.5);
  // The second weapon waits out the first one's Duration of 1, and each then keeps its own
  // cooldown of 3: 0 and 3 for one, 1 and 4 for the other.
  EXPECT_THAT(attacks, ElementsAre("skill at 0.0", "skill at 1.0", "skill at 3.0", "skill at 4.0"));
}

TEST_F(AutoAttackTest, WhatIsNoAttackNeverBegins) {
  Configure(R"({"WeaponAttackType": "AreaPulse"})");
  Float();
  // Float records executed attacks, which would miss one that begins and is then dropped. Both
  // events go into the same list, so one empty list answers for both.
  hero->Loadout->EquippedWeapons().front()->Instance->AttackStarted.Add(
      &*hero, [this](const WeaponAttackEventData&) { attacks.push_back("begins"); });
  MakeTarget({0, 0, 5});
  Run(1);
  EXPECT_THAT(attacks, ElementsAre());
}

// ---- what ----

TEST_F(AutoAttackTest, ShotsLeaveAtOnceOrInTurnFromOneMuzzleAfterTheOther) {
  const auto enemy = MakeTarget({0, 0, 7});
  engine.Run(0.2);
  // The shots crawl at 0.1 units a second, so they stay near their muzzles while they are counted.
  // Without a rate all three leave together, from the first muzzle.
  AutoAttackSettings salvo{
      .WeaponAttackType = AttackType::Projectile, .Range = 9, .ProjectileCount = 3, .ProjectileSpeed = 0.1f};
  EXPECT_TRUE(Attack(salvo, enemy));
  EXPECT_THAT(Heights(), ElementsAre(0, 0, 0));
  engine.Run(6);
  EXPECT_THAT(Heights(), ElementsAre());
  // Now the shots leave 0.2 seconds apart, at 0, 0.2 and 0.4, so the looks at 0, 0.3 and 0.5 find
  // one, two and three.
  salvo.ProjectileRate = 0.2f;
  EXPECT_TRUE(Attack(salvo, enemy));
  EXPECT_THAT(Heights(), ElementsAre(0));
  engine.Run(0.3);
  EXPECT_THAT(Heights(), ElementsAre(0, 1));
  engine.Run(0.2);
  EXPECT_THAT(Heights(), ElementsAre(0, 1, 2));
  EXPECT_TRUE(Attack(salvo, enemy));
  // The reset drops the shots still waiting to leave: three from the salvo before and the first of
  // this one make 4.
  hero->AutoAttackController->ResetAutoAttackRuntimeState();
  engine.Run(0.5);
  EXPECT_EQ(Heights().size(), 4u) << "the others never left";
}

TEST_F(AutoAttackTest, EachKindOfShotChoosesItsWay) {
  const auto enemy = MakeTarget({0, 0, 6}), other = MakeTarget({6, 0, 0});
  engine.Run(0.2);
  // The settings are taken by value, so each kind gets the same range, speed and lifetime. Shots
  // live half a second, and the two seconds run afterwards clear the scene for the next kind.
  const auto ways = [&](AutoAttackSettings shots) {
    shots.Range = 9, shots.ProjectileSpeed = 0.1f, shots.ProjectileLifetime = 0.5f;
    EXPECT_TRUE(Attack(shots, enemy));
    const auto result =
        Flying<PlayerProjectile>([](SceneObject& object) { return std::fmod(object.EulerAngles().y, 360.0f); });
    engine.Run(2);
    return result;
  };
  using enum AttackType;
  EXPECT_THAT(ways({.WeaponAttackType = Projectile, .ProjectileCount = 2}), ElementsAre(0, 0));
  // Three shots are shared between two enemies, one straight ahead (0 degrees) and one to the
  // right (90), and either may get the odd one.
  EXPECT_THAT(ways({.WeaponAttackType = Projectile, .ProjectileTargetMultiple = true, .ProjectileCount = 3}),
              testing::AnyOf(ElementsAre(0, 0, 90), ElementsAre(0, 90, 90)));
  EXPECT_THAT(ways({.WeaponAttackType = ShootProjectileRadial, .ProjectileCount = 4}), ElementsAre(0, 90, 180, 270));
  const auto random = ways({.WeaponAttackType = RandomTargetsProjectile, .ProjectileCount = 4});
  EXPECT_EQ(random.size(), 4u) << "those without a target fly anywhere";
  // Each of the two enemies gets at least one shot; the angles of the other two are left open.
  EXPECT_THAT(random, testing::IsSupersetOf({0, 90}));
  enemy->Die(), other->Die();
  // Handing over a dead enemy as the target is not enough to start an attack.
  EXPECT_FALSE(Attack({.WeaponAttackType = Projectile}, enemy));
}

// Swarms come nearer than a bow is held.
TEST_F(AutoAttackTest, WhoStandsBehindTheMuzzleIsShotAllTheSame) {
  // The muzzle is one unit ahead of the hero, so 0.2 and 0.9 lie behind it and 4 lies in front.
  for (const float distance : {0.2f, 0.9f, 4.0f}) {
    const auto target = MakeTarget({0, 0, distance});
    Attack({.WeaponAttackType = AttackType::Projectile, .Range = 8, .ProjectilePierce = 1}, target);
    engine.Run(1);
    EXPECT_FALSE(target->IsFullHealth()) << distance;
    target->Die();
  }
}

TEST_F(AutoAttackTest, NothingFliesOverThoseWhoStandLower) {
  for (const char* kind : {"arrow", "shuriken"})
    for (const float lower : {0.0f, 0.6f, 1.2f, 1.7f, 3.0f}) {
      // Clearing the weapon makes Attack build a new one whose pool holds this kind of projectile.
      weapon = nullptr, flies = kind;
      const auto target = MakeTarget({0, -lower, 6});
      Attack({.WeaponAttackType = AttackType::Projectile, .Range = 8, .ProjectilePierce = 1}, target);
      engine.Run(1);
      EXPECT_FALSE(target->IsFullHealth()) << kind << ", " << lower << " lower";
      target->Die();
    }
}

TEST_F(AutoAttackTest, LightningSpreadsRingByRing) {
  MakeTarget({0, 0, 2});
  engine.Run(0.2);
  const AutoAttackSettings ring{
      .WeaponAttackType = AttackType::StaffLightningRing, .Range = 6, .ProjectileCount = 4, .AreaSpawnInterval = 0.2f};
  // The ring is given no target and has to spread all the same.
  EXPECT_TRUE(Attack(ring, nullptr));
  for (const size_t count : {4u, 8u, 12u}) {
    EXPECT_EQ(FindAll<PlayerAreaDamageZone>().size(), count);
    // A little more than the interval of 0.2, so that the next ring is out at each look: at 0.22
    // and again at 0.44. Earlier zones still count, hence 4, 8, 12.
    engine.Run(0.22);
  }
}
