/*
 * Checks whom the hero's targeting lists, in what order and how soon a change shows, and where a
 * laser beam ends. Enemies are placed around a hero at the origin, the engine runs for 0.12
 * seconds so that a scan takes place, and the names found are compared. Some tests then change the
 * scene without running the engine, to show what is decided when the list is asked for and not
 * when it is scanned. The laser needs no hero and is checked against a wall after single frames.
 */
#include "player/weapons/targeting/player_targeting_system.h"

#include "enemies/enemy_hurtbox.h"
#include "player/auto_play/player_idle_farm_controller.h"
#include "player/health/player_hurtbox.h"
#include "player/movement/player_character_pure_movement_controller.h"
#include "player/weapons/targeting/forward_laser_impact_raycaster.h"
#include "tests/player/hero_fixture.h"
#include "tests/support/author.h"

using namespace game;
using testing::ElementsAre;
using testing::UnorderedElementsAre;

namespace {

class TargetingTest : public HeroTest {
 protected:
  TargetingTest() { Author(targeting, R"({"obstacleLayers": ["Map"]})"); }

  Ref<EnemyBase> MakeTarget(const char* name, Vector3 place) {
    const auto enemy = MakeEnemy(place);
    enemy->Owner().SetName(name);
    enemy->Owner().SetLayer(Layers::Number("Enemy"));
    enemy->Owner().Add<SphereCollider>();
    enemy->Owner().Add<EnemyHurtbox>();
    return enemy;
  }
  // Empty slots are left out, so a test can pass an array larger than what it expects to find.
  static std::vector<std::string> NamesOf(std::span<const Ref<IDamageable>> targets) {
    std::vector<std::string> names;
    for (const auto& target : targets)
      if (target) names.push_back(target->Transform()->Name());
    return names;
  }
  std::vector<std::string> Listed(float range = 8) const {
    std::array<Ref<IDamageable>, 8> found;
    const size_t count = targeting.GetClosestTargets(range, found);
    // The number returned has to agree with the slots that were really filled.
    EXPECT_EQ(NamesOf(found).size(), count);
    return NamesOf(found);
  }

  Ref<PlayerInstance> hero = MakeHero<PlayerHealth, PlayerTargetingSystem>();
  // Refers into the hero, who therefore has to be declared before it.
  PlayerTargetingSystem& targeting = *hero->TargetingSystem;
};

}  // namespace

TEST_F(TargetingTest, ListsWhomItCanStrikeTheNearestFirst) {
  MakeTarget("far", {0, 0, 6});
  const auto large = MakeTarget("large", {0, 0, 4});
  // The second collider has its centre at z 4 - 2.5 = 1.5 and, with a radius of 0.5, begins at 1.
  // Distance counts to the nearest surface, so this enemy comes before the near one at 1.5, the
  // opponent at 2.5 and the far one at 5.5. It is also why a range of 1 finds somebody and 0.9
  // doesn't.
  large->Owner().Add<SphereCollider>()->SetCenter({0, 0, -2.5f});  // it reaches out
  MakeTarget("above", {0, 1.5f, 2});
  const auto near = MakeTarget("near", {2, 0, 0});
  const auto opponent = MakeHero<PlayerHealth>("opponent", {-3, 0, 0});
  opponent->Owner().Add<SphereCollider>();
  opponent->Owner().Add<PlayerHurtbox>();
  engine.Run(0.12);
  EXPECT_THAT(Listed(), ElementsAre("large", "near", "opponent", "far"));
  EXPECT_THAT(Listed(2), ElementsAre("large", "near"));
  EXPECT_TRUE(targeting.HasAnyTargetInRange(1));
  EXPECT_FALSE(targeting.HasAnyTargetInRange(0.9f));

  near->Die();
  // No frame runs from here on, so death, immunity, allies and the radius have to be checked on
  // each call and not only at the next scan.
  large->SetDamageable(false);
  EXPECT_THAT(Listed(), ElementsAre("opponent", "far")) << "at once";
  hero->Allies = {opponent};
  opponent->SelfColliders = {opponent->Get<Collider>()};
  targeting.SetDetectionRadius(5);
  EXPECT_THAT(Listed(), ElementsAre()) << "an ally, and who is too far away";
  // A radius of 0 sets no limit of its own, so the far enemy beyond the former 5 is found again
  // within the range of 8.
  targeting.SetDetectionRadius(0);
  EXPECT_THAT(Listed(), ElementsAre("far"));
}

TEST_F(TargetingTest, WhoeverIsPlayedByHandSeesNobodyBehindWalls) {
  MakeTarget("hidden", {0, 0, 3});
  MakeTarget("great", {0, 0, 4})->ignoreSightChecker = true;
  // It stands from z 1.4 to 1.6, between the hero and both enemies. It hides them only once the
  // hero has a controller for playing by itself; the great one is still listed then, because it is
  // exempt from the check of sight.
  engine::MakeBox("wall", {0, 1, 1.5f}, {3, 3, 0.2f});
  engine.Run(0.12);
  EXPECT_THAT(Listed(), ElementsAre("hidden", "great")) << "nothing drives it: it can't play by itself";
  hero->IdleFarmController = hero->Owner().Add<PlayerIdleFarmController>();
  engine.Run(0.12);
  EXPECT_THAT(Listed(), ElementsAre("great"));
}

TEST_F(TargetingTest, WhoWasNearIsForgottenOnAJourney) {
  MakeTarget("slime", {0, 0, 3});
  engine.Run(0.12);
  EXPECT_THAT(Listed(), ElementsAre("slime"));
  hero->Owner().Add<PlayerCharacterPureMovementController>()->TeleportTo({60, 0, 0});
  // The range of 80 would still reach the slime some 60 units away, so an empty list means that it
  // was forgotten and not that it is too far.
  EXPECT_THAT(Listed(80), ElementsAre()) << "else he would strike the air there";
}

TEST_F(TargetingTest, ChanceTakesEachTargetOnce) {
  for (const char* name : {"a", "b", "c"}) MakeTarget(name, {0, 0, 2});
  engine.Run(0.12);
  std::set<std::string> firsts;
  // If each of the three is equally likely to come first, the chance that one of them never does
  // in 30 draws is about 3 * (2/3)^30, or one in 60000.
  for (int i = 0; i < 30; ++i) {
    std::array<Ref<IDamageable>, 5> all;
    EXPECT_EQ(targeting.TryGetRandomTargets(8, all), 3u);
    EXPECT_THAT(NamesOf(all), UnorderedElementsAre("a", "b", "c"));
    std::array<Ref<IDamageable>, 1> one;
    EXPECT_EQ(targeting.TryGetRandomTargets(8, one), 1u);
    firsts.insert(NamesOf(one).front());
  }
  EXPECT_EQ(firsts.size(), 3u);
}

TEST_F(HeroTest, ALaserEndsWhereItMeetsSomething) {
  const auto laser = SceneObject::Make("laser")->Add<ForwardLaserImpactRaycaster>();
  laser->Owner().SetPosition({0, 1, 0});
  Author(*laser, R"({"maxDistance": 20, "originForwardOffset": 0.5})");
  // One unit thick around 5.5, so its near face is at 5. As a trigger it no longer stops the beam,
  // which then runs its full length from its offset: 0.5 + 20 = 20.5.
  const auto wall = engine::MakeBox("wall", {0, 1, 5.5f}, {3, 3, 1});
  laser->Play();
  engine.Frame();
  EXPECT_TRUE(laser->HasHit());
  EXPECT_FLOAT_EQ(laser->Endpoint.z, 5);
  wall->SetTrigger(true);
  engine.Frame();
  EXPECT_FALSE(laser->HasHit());
  EXPECT_FLOAT_EQ(laser->Endpoint.z, 20.5f);
}
