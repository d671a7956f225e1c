// Pets on a field, with a hero that a test leads by hand.
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "collection/pets/pet_combat_controller.h"
#include "collection/pets/pet_controller.h"
#include "collection/pets/pet_movement.h"
#include "core/pool_extensions.h"
#include "engine/base/register.h"
#include "engine/motion/animator.h"
#include "engine/picture/renderer.h"
#include "engine/space/navigation.h"
#include "player/camera/gameplay_camera.h"
#include "player/gameplay_event_manager.h"
#include "player/health/player_health.h"
#include "player/player_instance.h"
#include "player/weapons/loadout/player_weapon_loadout_controller.h"
#include "tests/engine/space/space_fixture.h"
#include "tests/support/allocations.h"
#include "tests/support/made_enemy.h"
#include "tests/support/made_object.h"

// Sets pets on a flat field beside a hero whom the tests move by hand, and checks how they follow,
// rest, fade, return and fight. The fixture lays the ground and builds the navigation; Bring
// places a pet and ties it to the hero, and Lead moves the hero frame by frame while it measures
// his distance to the pet. Whoever adds ground later has to build the navigation again before pets
// can walk there. Thresholds leave some room, since the tests judge behaviour over time and not
// exact paths.
COMPONENT(game::NotedMind)
COMPONENT(game::NotedMovement)

namespace game {
namespace {

struct Pets : testing::Test {
  Pets() {
    // One high with its middle at -0.5, so the ground lies at height 0 and reaches 100 to each
    // side.
    MakeBox("field", {0, -0.5f, 0}, {200, 1, 200});
    Navigation::BuildNow();
  }

  Ref<PetController> Bring(const char* kind, Vector3 place = {1.5f, 0, -1}) {
    const auto pet = Instantiate(Templates::Get<PetController>(kind));
    // The pet gets its place before it is told of its hero, so it starts from there.
    pet->Owner().SetPosition(place);
    pet->Initialize(hero);
    return pet;
  }
  // Its hero goes on like this for so long; returns the shortest and the longest way from it to the pet.
  std::pair<float, float> Lead(const Ref<PetController>& pet, Vector3 velocity, double seconds) {
    // Starting values that the first frame replaces. The hero is moved before each frame, so the
    // pet answers to his new place.
    std::pair<float, float> range{1000.0f, 0.0f};
    for (double passed = 0; passed < seconds; passed += SteppedEngine::FrameLength) {
      hero->Owner().SetPosition(hero->Position() + velocity * SteppedEngine::FrameLength);
      engine.Frame();
      range = {std::min(range.first, pet->GetDistanceToPlayer()), std::max(range.second, pet->GetDistanceToPlayer())};
    }
    return range;
  }
  static float AlphaOf(const Ref<PetController>& pet) { return pet->GetInChildren<MeshRenderer>()->GetLook().color.a; }
  // Near, wholly visible and on the same height. The height tells a pet beside its hero on a ledge
  // from one waiting below it.
  bool IsBack(const Ref<PetController>& pet) {
    return pet->GetDistanceToPlayer() < 4 && AlphaOf(pet) == 1 &&
           std::abs(pet->Position().y - hero->Position().y) < 0.3f;
  }

  // Declared before the hero, so the engine exists when he is made and is still there when he
  // goes.
  SteppedEngine engine;
  Ref<PlayerInstance> hero = MakeObject(R"({
    "layer": "Player", "components": {
      "PlayerInstance": {"Primary": true, "ActiveFromTheStart": true, "_sightPosition": "#Eyes"},
      "PlayerHealth": {"maxHealth": 100}, "PlayerTargetingSystem": {}, "PlayerWeaponLoadoutController": {}},
    "children": [{"name": "Eyes", "position": [0, 1, 0]}]})")
                                 ->Get<PlayerInstance>();
};

TEST_F(Pets, RunBesideTheirHeroesAndNeverInThem) {
  for (const char* kind : {"pets/cat", "pets/bear", "pets/owl"}) {
    hero->Owner().SetPosition({});
    const auto pet = Bring(kind, hero->Position() + Vector3{1.5f, 0, -1});
    // A start that isn't measured, to let the pet fall into step before the distances count.
    Lead(pet, {0, 0, 4}, 3);
    const auto [nearest, farthest] = Lead(pet, {3, 0, 3}, 10);
    EXPECT_GT(nearest, 0.6f) << kind;
    EXPECT_LT(farthest, 7) << kind;
    Lead(pet, {}, 4);
    EXPECT_LT(pet->GetDistanceToPlayer(), 2 * pet->followStopDistanceMax) << kind;
    Destroy(pet->Owner());
  }
}

TEST_F(Pets, AndTheirHeroesDoNotHideEachOther) {
  // The camera looks from above and behind, along z, so whoever stands right before or behind the
  // other covers him.
  SceneObject::Make("camera")->Add<GameplayCamera>()->offset = {0, 11, -12};
  for (const float side : {-1.0f, 1.0f}) {
    const auto pet = Bring("pets/bear", {0.1f, 0, 0.8f * side});
    Lead(pet, {}, 1);
    const Vector3 place = pet->Position() - hero->Position();
    // Either far enough along z on the side it came from, or far enough sideways. With side -1, a
    // z of -1.5 gives 1.5 and passes.
    EXPECT_TRUE(place.z * side > 1.4f || std::abs(place.x) > 0.7f) << place.x << " " << place.z;
    Destroy(pet->Owner());
  }
}

TEST_F(Pets, KeepOutOfEachOther) {
  std::vector<Ref<PetController>> pets;
  for (const char* kind : {"pets/turtle", "pets/lion", "pets/drake"}) {
    const int slot = static_cast<int>(pets.size()) + 1;
    // The slots 1, 2 and 3 give 120, 240 and 360 degrees around the hero. Bring has introduced the
    // pet without a slot, so it is initialized once more with one.
    pets.push_back(Bring(kind, Quaternion::AngleAxis(120.0f * static_cast<float>(slot), Vector3::Up()) * Vector3{2}));
    pets.back()->Initialize(hero, slot);
  }
  // 12 directions of 20 steps make 240 looks at 3 pairs, or 720 moments. Fewer than 36 of them may
  // be too close.
  int moments = 0, close = 0;
  for (int way = 0; way < 12; ++way)
    for (int step = 0; step < 20; ++step) {
      Lead(pets[0], Quaternion::AngleAxis(75.0f * static_cast<float>(way), Vector3::Up()) * Vector3{0, 0, 5}, 0.2);
      // The addresses within the vector are compared so that a pair counts once and no pet is held
      // against itself.
      for (const auto& pet : pets)
        for (const auto& other : pets)
          if (&pet < &other) ++moments, close += Distance(pet->Position(), other->Position()) < 1.2f;
    }
  EXPECT_LT(close, moments / 20);
}

TEST_F(Pets, LeanWithTheSlope) {
  // Tilted by 20 degrees, its upper side meets the field near z = 10 and rises from there.
  MakeBox("hill", {0, 6.4f, 28.8f}, {20, 1, 40}, "Map", {-20, 0, 0});
  Navigation::BuildNow();
  const auto pet = Bring("pets/cat");
  // Asks the animated figure, not the pet's own object, for it is the figure that should lean.
  const auto up = [&] { return pet->GetInChildren<Animator>()->Owner().Up(); };
  EXPECT_LT(AngleBetween(up(), Vector3::Up()), 1);
  // From z = 10 the hero climbs 1.45 for each 4 forward, which is close to the slope of 20
  // degrees. The bound on his own way ends the loop if the pet never follows.
  while (pet->Position().z < 22 && hero->Position().z < 60)
    Lead(pet, Vector3{0, hero->Position().z > 10 ? 1.45f : 0.0f, 4}, 0.1);
  EXPECT_NEAR(AngleBetween(up(), Vector3::Up()), 20, 3);
  EXPECT_GT(pet->Position().y, 3);
}

// On a field, and in a corner between two walls. Whoever plays by himself rests for hours.
TEST_F(Pets, PlayAroundHeroesWhoRestAndEndEachWalk) {
  constexpr int HalfAnHour = 1800;
  MakeBox("wall", {50, 1, 52}, {10, 2, 1});
  MakeBox("other wall", {52, 1, 50}, {1, 2, 10});
  Navigation::BuildNow();
  for (const char* kind : {"pets/cat", "pets/drake"})
    for (const Vector3 place : {Vector3{0, 0, 0}, {50.7f, 0, 50.7f}}) {
      SCOPED_TRACE(Format("{0} at {1}", kind, place.x));
      // The second place is 0.8 from both walls, so there is little room to walk around him.
      hero->Owner().SetPosition(place);
      const auto pet = Bring(kind, place + Vector3{-1.5f, 0, -1});
      float way = 0;
      int walk = 0, longest = 0, inHim = 0, onTheSpot = 0;  // seconds
      for (int second = 0; second < HalfAnHour; ++second) {
        const Vector3 before = pet->Position();
        const auto [nearest, farthest] = Lead(pet, {}, 1);
        // Measured from second to second, so small steps to and fro within one don't add up.
        way += Distance(before, pet->Position());
        // It means to walk but has moved less than 0.1 in a second. One such second is let pass,
        // two in a row are not.
        const bool isHeld = pet->Movement()->IsMoving && Distance(before, pet->Position()) < 0.1f;
        EXPECT_LT(onTheSpot = isHeld ? onTheSpot + 1 : 0, 2);
        EXPECT_LT(farthest, 2 * pet->roamRadius + 1);
        // Counts the seconds since it was last idle. A walk that never ends would show here as a
        // long run.
        longest = std::max(longest, walk = pet->CurrentState() == PetState::Idle ? 0 : walk + 1);
        // If even the farthest moment was within 0.6, the pet spent the whole second inside its
        // hero.
        inHim = farthest < 0.6f ? inHim + 1 : 0;
        EXPECT_LT(inHim, 3);
      }
      // At least 300 in 1800 seconds, so a pet that merely stands there fails as well.
      EXPECT_GT(way, HalfAnHour / 6);
      EXPECT_LT(longest, 15);
      Destroy(pet->Owner());
    }
}

TEST_F(Pets, AreNeverLost) {
  // The island begins at x = 120, 20 beyond the edge of the field, and the top of the ledge is at
  // height 5. Neither can be reached on foot.
  MakeBox("island", {130, -0.5f, 0}, {20, 1, 20});
  MakeBox("ledge", {20, 4.5f, 0}, {8, 1, 8});
  Navigation::BuildNow();
  const auto pet = Bring("pets/cat");
  for (const Vector3 place : {Vector3{60, 0, 60}, {130, 0, 0}, {20, 5, 0}, {0, 0, 0}}) {
    hero->Owner().SetPosition(place);
    // Up to 15 seconds for each place. The hero steps to and fro by half a unit, so he stays on
    // the ledge.
    for (int i = 0; i < 30 && !IsBack(pet); ++i) Lead(pet, {i % 2 ? 1.0f : -1.0f, 0, 0}, 0.5);  // it looks for its pet
    EXPECT_TRUE(IsBack(pet)) << place.x << " " << place.y << " " << place.z;
  }
}

TEST_F(Pets, WaitOutOfSightUntilTheLandIsThere) {
  const auto pet = Bring("pets/cat");
  hero->Owner().SetPosition({500, 0, 0});
  engine.Run(3);
  // There is no ground at 500 yet, so the pet stays hidden instead of appearing in the void.
  EXPECT_EQ(AlphaOf(pet), 0);
  MakeBox("land", {500, -0.5f, 0}, {50, 1, 50});
  Navigation::BuildNow();
  engine.Run(1);
  EXPECT_TRUE(IsBack(pet));
}

TEST_F(Pets, ComeBackWholeWhenTheyWereSentAwayHalfFaded) {
  const auto original = Templates::Get<PetController>("pets/cat");
  const auto pet = PoolExtensions::GetFromPool(original, true);
  pet->Initialize(hero);
  pet->StartSnapTransition();
  engine.Run(0.3);
  EXPECT_LT(AlphaOf(pet), 0.6f);
  PoolExtensions::ReturnToPool(pet);
  // The pool must hand out the very same pet, or the check of its alpha would say nothing about
  // one sent away half faded.
  EXPECT_EQ(PoolExtensions::GetFromPool(original, true), pet);
  EXPECT_EQ(AlphaOf(pet), 1);
}

TEST_F(Pets, StandStillForTheirPicture) {
  const auto pet = Bring("pets/cat");
  pet->SetEnabled(false);
  const Vector3 stage{3, 0.4f, 3};
  // Slightly above the ground, so a pet that still settled on the field would be noticed too.
  pet->Owner().SetPosition(stage);
  MakeTarget({0, 0, 2});
  // The hero goes 20 away and an enemy stands near, both of which would draw an enabled pet.
  Lead(pet, {0, 0, -4}, 5);
  EXPECT_EQ(pet->Position(), stage);
}

TEST_F(Pets, BiteWhomTheirHeroCanStrike) {
  const auto enemy = MakeTarget({0, 0, 2.5f});
  const auto pet = Bring("pets/cat");
  std::vector<float> wounds;
  enemy->OnTakenDamage.Add(&*enemy, [&](float damage, DamageType) { wounds.push_back(damage); });
  int numbers = 0;  // over the enemy's head
  // A pet's bite must not be announced as damage dealt by the player.
  GameplayEventManager::OnPlayerDealDamage.Add(&*hero, [&](Ref<IDamageable>, float, bool, DamageType) { ++numbers; });
  engine.Run(6);
  EXPECT_EQ(numbers, 0);
  const auto strikes = static_cast<float>(wounds.size());
  EXPECT_THAT(wounds, testing::Each(pet->attackDamage));
  EXPECT_GE(strikes, 3);
  // One bite at the start and one more after each timeout: with a timeout of 2, at most 4 in 6
  // seconds.
  EXPECT_LE(strikes, 1 + 6 / pet->attackTimeout);  // each once, though it has two colliders
  EXPECT_EQ(PushesOf(enemy).size(), wounds.size());
  EXPECT_EQ(enemy->LastPlayerInstanceAttacked, hero);

  // The next bite kills it, and the pet has to let go of the dead.
  enemy->SetOverrideHealth(1);
  engine.Run(3);
  EXPECT_TRUE(enemy->IsDead());
  EXPECT_NE(pet->CurrentState(), PetState::Attack);
}

TEST_F(Pets, EndWhatTheyBegin) {
  const auto enemy = MakeTarget({0, 0, 2.5f}), other = MakeTarget({0, 0, 4});
  const auto pet = Bring("pets/cat");
  ASSERT_TRUE(engine.RunUntil([&] { return pet->CombatController()->IsAttacking(); }, 5));
  // The other one is now closer to the hero than the enemy, 2 against 2.5. The attack already
  // begun must still hit its first target.
  other->Owner().SetPosition({0, 0, -2});
  engine.Run(0.7);
  EXPECT_LT(enemy->CurrentHealth(), 1e5f);
}

// A river lies between them, which its hero strikes across.
TEST_F(Pets, ComeBackFromEnemiesWhomTheyCannotReach) {
  // This bank begins at z = 103 and the field ends at 100, so a gap of 3 without ground parts
  // them.
  MakeBox("other bank", {0, -0.5f, 113}, {40, 1, 20});
  Navigation::BuildNow();
  hero->Owner().SetPosition({0, 0, 98});
  const auto enemy = MakeTarget({0, 0, 103.4f});
  const auto pet = Bring("pets/cat", {2, 0, 97});
  // Wide enough to notice the enemy, who stands 5.4 from the hero.
  pet->minimumDetectionRange = 8;
  ASSERT_TRUE(engine.RunUntil([&] { return pet->CurrentState() == PetState::Attack; }, 10));
  int inVain = 0;  // seconds
  // Looks once a second, and counts when the pet is still after the enemy it can't get to.
  for (int second = 0; second < 60; ++second) engine.Run(1), inVain += pet->CurrentState() == PetState::Attack;
  EXPECT_LT(inVain, 5);
  // Giving up must not be for good: once the enemy is within reach, it is attacked again.
  enemy->Owner().SetPosition({0, 0, 95});  // it came over
  engine.Run(10);
  EXPECT_LT(enemy->CurrentHealth(), 1e5f);
}

TEST_F(Pets, FightWithoutAllocating) {
  // The list of pushes would otherwise grow during the fight and be counted as an allocation.
  PushesOf(MakeTarget({0, 0, 2.5f})).reserve(1000);
  for (const char* kind : {"pets/cat", "pets/fox", "pets/drake"}) Bring(kind);
  // A long start, so that whatever is made on first use exists before the counting begins.
  engine.Run(20);
  const Allocations allocations;
  engine.Run(5);
  EXPECT_EQ(allocations.Count(), 0);
}

TEST_F(Pets, SpitFromAfar) {
  const auto enemy = MakeTarget({0, 0, 3.5f}), other = MakeTarget({4, 0, 0});
  const auto pet = Bring("pets/fox", {-1, 0, -1});
  engine.Run(5);
  const float lost = 1e5f - enemy->CurrentHealth();
  EXPECT_GE(lost, 2 * pet->attackDamage);
  // It did its damage from a distance and didn't walk up to the enemy, and the bystander lost
  // nothing.
  EXPECT_GT(Distance(pet->Position(), enemy->Position()), 2.5f);
  EXPECT_EQ(other->CurrentHealth(), 1e5f);
}

TEST_F(Pets, AllHelp) {
  for (const char* name :
       {"pup", "cat", "hare", "fox", "otter", "bear", "owl", "wolf", "turtle", "lion", "drake", "duck"}) {
    const auto enemy = MakeTarget({0, 0, 2.5f});
    const auto pet = Bring(Format("pets/{0}", name).c_str());
    engine.Run(20);
    // Lost health in units of one strike. 7 to 14 in 20 seconds is one about every 1.4 to 2.9
    // seconds.
    const float strikes = (1e5f - enemy->CurrentHealth()) / pet->attackDamage;
    EXPECT_GE(strikes, 7) << name;
    EXPECT_LE(strikes, 14) << name;
    Destroy(enemy->Owner()), Destroy(pet->Owner());
    engine.Run(2);  // what flies lands
  }
}

TEST_F(Pets, WheelsRollAndSteerWhereTheyGo) {
  const auto cart = MakeObject(R"({
    "components": {"PetController": {}, "PetMovement": {}, "PetWheelsControl": {"velocitySmoothing": 0, "wheels": [
      {"wheelTransform": "#Back"}, {"wheelTransform": "#Front", "rollable": false, "isSteerable": true}]}},
    "children": [{"name": "Back"}, {"name": "Front"}]})");
  // The test moves the cart itself, so its controller is off and the movement is told by hand that
  // it is going.
  cart->Get<PetController>()->SetEnabled(false);
  cart->Get<PetMovement>()->IsMoving = true;
  const auto roll = [&](Vector3 velocity, double seconds) {
    // The small margin keeps rounding from adding one frame too many, which would turn the wheel
    // further than expected.
    for (double passed = 0; passed < seconds - 0.001; passed += SteppedEngine::FrameLength) {
      cart->SetPosition(cart->Position() + velocity * SteppedEngine::FrameLength);
      engine.Frame();
    }
  };
  // This covers 0.376, a fifth of the 1.88 that make one turn, hence 72 degrees. The front wheel
  // doesn't roll and has nothing to steer yet.
  roll({0, 0, 1.88f}, 0.2);
  EXPECT_NEAR(cart->FindChild("Back")->LocalEulerAngles().x, 72, 0.1f);
  EXPECT_NEAR(cart->FindChild("Front")->LocalEulerAngles().y, 0, 0.1f);
  // The way now points about 72 degrees to the side, but the wheel stops at 35.
  roll({3, 0, 1}, 2);
  EXPECT_NEAR(cart->FindChild("Front")->LocalEulerAngles().y, 35, 0.5f);

  const auto duck = Bring("pets/duck");
  Lead(duck, {0, 0, 4}, 2.5);
  for (const char* wheel : {"RightFrontWheel", "LeftFrontWheel", "RightBackWheel", "LeftBackWheel"})
    EXPECT_FALSE(duck->Owner().FindChild(Format("Figure/Body/{0}", wheel))->LocalRotation() == Quaternion()) << wheel;
}

TEST_F(Pets, FightOnlyBesideHeroesWhoCan) {
  const auto enemy = MakeTarget({0, 0, 2.5f});
  const auto pet = Bring("pets/cat");
  ASSERT_TRUE(engine.RunUntil([&] { return pet->CombatController()->IsAttacking(); }, 5));
  // Ten times the hero's health, dealt in the middle of an attack.
  hero->Health->ObjectTakeDamage(1000, enemy);
  engine.Frame();
  EXPECT_EQ(pet->CurrentState(), PetState::Idle);
  // Taken one frame after his death. Unlike an attack whose target changes, this one is dropped
  // and must not land any more.
  const float health = enemy->CurrentHealth();
  engine.Run(5);
  EXPECT_EQ(enemy->CurrentHealth(), health);
  EXPECT_EQ(pet->GetInChildren<Animator>()->GetFloat("vel"), 0);
}

}  // namespace
}  // namespace game
