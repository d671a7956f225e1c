// Pets that carry their character.
#include "collection/pets/pet_controller.h"
#include "collection/pets/player_mount_controller.h"
#include "engine/motion/animator.h"
#include "engine/space/queries.h"
#include "player/health/player_health.h"
#include "player/movement/player_character_pure_movement_controller.h"
#include "player/weapons/loadout/player_weapon_loadout_controller.h"
#include "save/records/pet_save_data.h"
#include "tests/player/hero_fixture.h"
#include "tests/support/play_test.h"

namespace game {
namespace {

// Puts a hero on a pet and takes him off again, once in a running game and once in a bare hero
// fixture. The running game starts from a save that owns one pet and has it in slot 1, so the pet
// must first come into the world before a test may mount it. Each riding test then mounts, lets
// some time pass and ends the ride in its own way: on foot, by unequipping, by death or by
// teleport. The bare fixture places pets by hand to check which of them gets chosen.
struct PetRiding : PlayTest {
  static constexpr int Lion = 10;
  PetRiding() {
    game.PlayAs(1, [](PlayerData& player) {
      player.PetSaveData->OwnPets = {PetData{.PetID = Lion, .Level = 1}};
      player.PetSaveData->PetSlots = {PetSlotData{.SlotID = 1, .PetID = Lion}};
    });
    game.Run(2);
  }
  static PetController& Pet() { return *FindFirst<PetController>(); }
  PlayerMountController& Rider() { return *game.Hero().Get<PlayerMountController>(); }
  // The flag alone is not enough: the hero must also hang on the saddle of the pet, or he would be
  // left standing when it walks off.
  bool Rides() { return Rider().IsMounted() && game.Hero().Owner().Parent() == Pet().saddleSocket; }
};

TEST_F(PetRiding, GoesWhereItIsSteeredAndBackOnFoot) {
  // Taken before mounting, because a child can inherit the scale of the saddle it hangs on.
  const float height = game.Hero().Owner().Scale().y;
  Rider().TryMountNearestPet();
  game.Run(0.5);
  ASSERT_TRUE(Rides());
  EXPECT_TRUE(game.Hero().PlayerAnimator()->IsIn("Riding_Idle"));
  EXPECT_NEAR(game.Hero().Owner().Scale().y, height, 0.05f);
  game.Keep("sits");

  const Vector3 start = Pet().Position();
  // The condition never comes true, so the walk lasts its full time.
  game.Walk(
      "Up", [] { return false; }, 1);
  EXPECT_GT((Pet().Position() - start).Flat().Length(), 4);
  EXPECT_TRUE(Rides());
  EXPECT_TRUE(Space::AnyInSphere(game.Hero().SightPosition()->Position(), 0.2f, LayerMask::Of("Player")))
      << "nobody could hit the rider";
  game.Keep("rides");

  Rider().DismountCurrentPet();
  game.Run(0.5);
  EXPECT_FALSE(game.Hero().Owner().Parent());
  EXPECT_NEAR((game.Hero().Position() - Pet().Position()).Flat().Length(), 1.5f, 0.5f);
  EXPECT_TRUE(game.Hero().PlayerAnimator()->IsIn("Move"));
  const Vector3 foot = game.Hero().Position();
  game.Walk(
      "Up", [] { return false; }, 0.5);
  EXPECT_GT(Distance(game.Hero().Position(), foot), 1);
}

TEST_F(PetRiding, NobodyGoesToThePoolWithTheirPet) {
  Rider().TryMountNearestPet();
  game.Run(0.2);
  ASSERT_TRUE(Rides());
  // The rider is a child of the pet, so a pet switched off with him still in the saddle would
  // switch him off too.
  game.Hero().Loadout->UnEquipPet(1, Lion);
  game.Run(0.2);
  EXPECT_TRUE(game.Hero().Owner().IsActiveInScene());
  EXPECT_FALSE(Rider().IsMounted());
}

TEST_F(PetRiding, WhoDiesInTheSaddleStaysDead) {
  Rider().TryMountNearestPet();
  game.Run(0.2);
  game.Hero().Health->Suffer(1e9f);
  game.Run(0.2);
  EXPECT_TRUE(game.Hero().IsDead());
  EXPECT_TRUE(game.Hero().PlayerAnimator()->IsIn("Die"));
  EXPECT_FALSE(game.Hero().Owner().Parent());
}

TEST_F(PetRiding, WhoIsTakenElsewhereLeavesThePetBehind) {
  Rider().TryMountNearestPet();
  game.Run(0.2);
  // Eight to the side is far beyond the tolerance of 0.5 below, so a hero held back by the saddle
  // would be noticed.
  const Vector3 elsewhere = game.Hero().Position() + Vector3{8, 0, 0};
  game.Hero().MovementController->TeleportTo(elsewhere);
  game.Run(0.2);
  EXPECT_FALSE(Rider().IsMounted());
  EXPECT_LT((game.Hero().Position() - elsewhere).Flat().Length(), 0.5f);
}

struct Mounts : HeroTest {
  // The pets stand along the x axis, so the number is their distance from a hero at the origin.
  PetController& PetAt(float away) {
    const auto pet = SceneObject::Make("pet")->Add<PetController>();
    pet->Owner().SetPosition({away, 0, 0});
    return *pet;
  }
  PlayerMountController& rider = *MakeHero<PlayerMountController>()->Get<PlayerMountController>();
};

TEST_F(Mounts, TheNearestWithinReach) {
  PetAt(3.5f);
  EXPECT_FALSE(rider.IsAnyMountablePetNearby());
  // The two closest, at 1 and 0.5, are ruled out below, one as not mountable and one as disabled.
  // That leaves 2 to win over 3.4.
  PetController &far = PetAt(3.4f), &near = PetAt(2), &small = PetAt(1), &picture = PetAt(0.5f);
  small.isMountable = false;
  picture.SetEnabled(false);
  rider.TryMountNearestPet();
  EXPECT_EQ(rider.MountedPet().Get(), &near);
  EXPECT_EQ(near.CurrentState(), PetState::Mounted);
  EXPECT_EQ(far.CurrentState(), PetState::Idle);
}

}  // namespace
}  // namespace game
