/*
 * Checks how a character moves: its speed, who steers it, pushes and staggers, facing, rescue from
 * bad places, slopes, contact with enemies, and which of several players counts as the primary
 * one. Most tests give the movement controller an order, let the engine run and measure the way
 * covered, with the usual speed of 5 units a second as the yardstick. Steering orders last until
 * they are replaced or reset, so one test can pass through several phases. Enemies are bodies with
 * colliders whose received pushes are recorded.
 */
#include "enemies/enemy_hurtbox.h"
#include "engine/content/templates.h"
#include "engine/motion/animator.h"
#include "engine/picture/window.h"
#include "engine/space/navigation.h"
#include "player/movement/player_character_controller.h"
#include "player/movement/player_character_joystick_input_bridge.h"
#include "player/movement/player_character_pure_movement_controller.h"
#include "player/movement/player_enemy_overlap_resolver.h"
#include "player/player_registry.h"
#include "tests/player/hero_fixture.h"
#include "tests/support/author.h"

using namespace game;

namespace {

class MovementTest : public HeroTest {
 protected:
  MovementTest() { engine.Frame(); }
  Ref<PlayerInstance> MakeWalker(const char* name = "hero", Vector3 place = {}) {
    return MakeHero<CharacterMover, PlayerHealth, PlayerCharacterPureMovementController, PlayerEnemyOverlapResolver>(
        name, place);
  }
  // Measures from wherever the character stands now, so calls can follow one another without a
  // reset.
  Vector3 WayIn(double seconds) {
    const Vector3 start = player->Position();
    engine.Run(seconds);
    return player->Position() - start;
  }
  static void Key(const char* key, bool pressed) { Window::KeyChanged()({.key = key, .pressed = pressed}); }
  Ref<EnemyBase> MakeBody(Vector3 place, float radius = 0.5f) {
    const auto enemy = MakeEnemy(place);
    enemy->Owner().SetLayer(Layers::Number("Enemy"));
    enemy->Owner().Add<CapsuleCollider>()->SetRadius(radius);
    // Leads from the collider that was touched back to the enemy it belongs to.
    enemy->Owner().Add<EnemyHurtbox>()->enemy = enemy;
    return enemy;
  }

  Ref<PlayerInstance> player = MakeWalker();
  PlayerCharacterPureMovementController& movement = *player->MovementController;
};

}  // namespace

TEST_F(MovementTest, ItsSpeedFollowsTheStat) {
  struct Case {
    const char* config;
    float stat, speed;
  };
  // Base 2 comes out as 4 and base 30 with a bonus of 1.2 as 12, which fits limits of 4 and 10
  // applied before the bonus: 10 * 1.2 = 12.
  for (const Case& each : {Case{"{}", 3, 5},
                           {R"({"CombatGlobalAttribute": {"BaseMoveSpeed": 6}})", 1, 6},
                           {R"({"CombatGlobalAttribute": {"BaseMoveSpeed": 2}})", 1, 4},
                           {R"({"CombatGlobalAttribute": {"BaseMoveSpeed": 6, "MoveSpeedK": 100}})", 51, 10},
                           {R"({"CombatGlobalAttribute": {"BaseMoveSpeed": 5, "MoveSpeedC": 100}})", 11, 6},
                           {R"({"CombatGlobalAttribute": {"BaseMoveSpeed": 30},
                                "BonusMultiplierConfigSO": {"MoveSpeedBonus": 1.2}})",
                            1, 12}}) {
    SCOPED_TRACE(each.config);
    const auto config = MakeConfig(each.config);
    // Passing through 0 makes the next line a real change even where the stat stays at 1 from row
    // to row, so the speed is worked out anew under the new config.
    player->Stats->SetBaseValue(StatType::MoveSpeed, 0);
    player->Stats->SetBaseValue(StatType::MoveSpeed, each.stat);
    EXPECT_FLOAT_EQ(movement.MoveSpeed(), each.speed);
    Destroy(Ref<SceneObject>(config->Owner()));
  }
}

TEST_F(MovementTest, GoesWhereItIsLed) {
  // Height is dropped and the length is cut to 1, so this is full speed to the right; shorter
  // directions, as the next one, walk slower.
  movement.ApplyExternalMoveDirection({2, 9, 0});
  EXPECT_NEAR(WayIn(1).x, 5, 0.01);
  movement.ApplyExternalMoveDirection({0, 0, 0.5f});
  EXPECT_NEAR(WayIn(1).z, 2.5, 0.01);
  EXPECT_GT(player->Owner().Forward().z, 0.99f);
  movement.ResetExternalMoveDirection();
  Key("W", true);
  EXPECT_NEAR(WayIn(1).Length(), 0, 0.01);  // whoever leads it still does
  movement.SetExternalInputPreference(false);
  Key("D", true);
  // W has been held since before the preference changed and counts now. Two keys together still
  // give 5 units, not 5 * 1.41.
  const Vector3 way = WayIn(1);
  EXPECT_NEAR(way.Flat().Length(), 5, 0.01);
  EXPECT_NEAR(way.x, way.z, 0.01);
  Key("W", false), Key("D", false);

  const auto late = MakeWalker("late", {0, 0, 9});
  late->MovementController->ApplyExternalMoveDirection({1, 0, 0});  // before its first frame
  engine.Run(1);
  EXPECT_NEAR(late->Position().x, 5, 0.1);
}

TEST_F(MovementTest, APushFadesAndAStaggeredOneStillFeelsIt) {
  movement.ApplyExternalMoveDirection({1, 0, 0});
  movement.ApplyStagger(1);
  movement.ApplyExternalMoveDirection({1, 0, 0});
  // The push fades evenly from 10 to 0 in half a second: 10 * 0.5 / 2 = 2.5 units. The stagger
  // holds back the steps, not the push.
  movement.ApplyPushback(Vector3{0, 3, 0}, 10, 0.5f);  // from above: it goes backwards
  const Vector3 way = WayIn(0.9);
  EXPECT_NEAR(way.z, -2.5, 0.15);
  EXPECT_NEAR(way.x, 0, 0.01);
  // The stagger ends 0.1 seconds into this run; the remaining 0.4 at speed 5 make about 2 units.
  // The direction given during the stagger was kept.
  EXPECT_GT(WayIn(0.5).x, 1.5);
}

// Nobody tells of a finger that doesn't move.
TEST_F(MovementTest, AThumbThatLiesStillSteersOnAfterAStagger) {
  player->PlayerCharacterJoystickInputBridge = player->Owner().Add<PlayerCharacterJoystickInputBridge>();
  // Told once, before the stagger, and not repeated: the movement has to take it up again by
  // itself.
  player->PlayerCharacterJoystickInputBridge->SetJoystickMoveDirection({1, 0, 0});
  movement.ApplyStagger(1);
  EXPECT_NEAR(WayIn(0.9).x, 0, 0.01);
  EXPECT_GT(WayIn(0.5).x, 1.5);
}

TEST_F(MovementTest, LooksWhereItIsTold) {
  movement.ApplyExternalMoveDirection({1, 0, 0});
  movement.ApplyFacingOverrideDirection({0, 5, -1});
  engine.Run(1);
  EXPECT_LT(player->Owner().Forward().z, -0.99f);
  // The override is still set, so this shows that a lock outranks it, as it outranked the
  // direction of walking. Both have to go before the character looks where it walks.
  movement.LockFacingDirection({-1, 0, 0});
  engine.Run(1);
  EXPECT_LT(player->Owner().Forward().x, -0.99f);
  movement.UnlockFacingDirection();
  movement.ResetFacingOverride();
  engine.Run(1);
  EXPECT_GT(player->Owner().Forward().x, 0.99f);
}

TEST_F(MovementTest, ReturnsFromBelowTheWorldOntoItsGround) {
  engine::MakeBox("hill", {20, 5, 0}, {10, 10, 10});
  // One place on the flat ground and one on top of the hill, whose centre at 5 and height of 10
  // put its top at 10.
  for (const Vector3 place : {Vector3{3, 0, 2}, {20, 10, 1}}) {
    movement.TeleportTo(place + Vector3::Up() * -50);
    engine.Run(2);
    EXPECT_LT(Distance(player->Position(), place), 0.1f);
  }
  movement.TeleportTo({300, -50, 0});  // where there is none
  engine.Run(0.1);
  EXPECT_NEAR(player->Position().y, 5, 1);
}

TEST_F(MovementTest, WhoWasPutIntoTheAirFallsOnce) {
  Navigation::BuildNow();
  engine.Run(0.5);
  movement.TeleportTo({140, 3, 0});  // beyond the edge
  engine.Run(6);
  EXPECT_TRUE(player->Get<CharacterMover>()->IsGrounded());
  EXPECT_NEAR(player->Position().y, 0, 0.1f);
}

// Rocks all around, as whoever slides down behind them finds them.
TEST_F(MovementTest, IsSoonOutOfAPit) {
  const auto ring = [](Vector3 middle, float room, const char* lastLayer) {
    // Half the room plus half the thickness of a rock, so that the free space is exactly room
    // wide: for 1.6 the rocks stand 1.3 from the middle and begin at 0.8.
    const float far = room / 2 + 0.5f;
    for (int side = 0; side < 4; ++side)
      engine::MakeBox("rock", middle + Quaternion::Euler({0, static_cast<float>(side) * 90, 0}) * Vector3{0, 1, far},
                      {room + 2, 2, 1}, side == 3 ? lastLayer : "Scenery", {0, static_cast<float>(side) * 90, 0});
  };
  const Vector3 pit{0, 0, 20}, yard{30, 0, 0};
  ring(pit, 1.6f, "Scenery");
  ring(yard, 9, "Scenery");
  // Comes after the rocks, so that navigation knows them.
  Navigation::BuildNow();
  const auto runFor = [&](Vector3 from, double seconds) {
    movement.TeleportTo(from);
    movement.ApplyExternalMoveDirection({1, 0, 0});
    engine.Run(seconds);
    return player->Position();
  };
  EXPECT_LT(Distance(runFor(pit, 0.9), pit), 1);
  // Starts again from the middle. At 0.9 seconds the character was still held; by 2 seconds it
  // must have been set free, and on the ground, not on a rock.
  EXPECT_GT(Distance(runFor(pit, 2), pit), 2);
  EXPECT_NEAR(player->Position().y, 0, 0.1f);
  // The yard's walls begin 4.5 from its middle, so the character is still inside. Being stopped by
  // a wall must not be taken for being trapped.
  EXPECT_LT(Distance(runFor(yard, 5), yard), 4.5f) << "running against a wall leads nowhere";
}

TEST_F(MovementTest, TheDeadNeitherWalkNorFall) {
  movement.TeleportTo({0, 3, 0});
  movement.ApplyExternalMoveDirection({1, 0, 0});
  player->Health->ObjectTakeDamage(1000, nullptr);
  // Killed in mid-air while being led: the exact zero rules out both falling and walking.
  EXPECT_EQ(WayIn(1), Vector3{});
}

// Without a jolt: as high as the ground all the way, and never off it.
TEST_F(MovementTest, WalksSmoothlyOverSlopesAndSteps) {
  MakeBox("ramp up", {4, 0, 0}, {6, 1, 8}, "Map", {0, 0, 20});
  MakeBox("ramp down", {9.5f, 0, 0}, {6, 1, 8}, "Map", {0, 0, -20});
  // Each step is 0.1 higher than the one before, the first one 0.1 above the ground.
  for (int i = 0; i < 4; ++i)
    MakeBox("step", {0, 0.1f * static_cast<float>(i), 6.5f + static_cast<float>(i)}, {4, 0.2f, 1.0f});
  Author(movement, R"({"groundMask": ["Map"]})");
  for (const Vector3 direction : {Vector3::Right(), Vector3::Forward()}) {
    movement.TeleportTo({});
    engine.Run(0.2);
    const auto& mover = *player->Get<CharacterMover>();
    float height = player->Position().y;
    for (int i = 0; i < 100; ++i) {
      // The last 20 frames give no direction, so that stopping is watched as well.
      movement.ApplyExternalMoveDirection(direction * (i < 80 ? 1.0f : 0.0f));
      engine.Frame();
      EXPECT_TRUE(mover.IsGrounded()) << "at " << player->Position().x << ", " << player->Position().z;
      // Leaves room for one step of 0.1 in a frame, but not for two.
      EXPECT_LT(std::abs(player->Position().y - height), 0.16f);
      height = player->Position().y;
    }
  }
}

TEST_F(MovementTest, PushesEnemiesOutOfItsWay) {
  const auto near = MakeBody({0, 0, 2}), far = MakeBody({0, 0, 9});
  near->Owner().Add<SphereCollider>();  // a second part of the same body
  movement.ApplyExternalMoveDirection({0, 0, 1});
  engine.Run(0.5);
  ASSERT_FALSE(PushesOf(near).empty());
  EXPECT_EQ(PushesOf(near).front(), 2);
  PushesOf(near).clear();
  movement.PushEnemyAroundAway(4, 7);
  // One entry in spite of two colliders: an enemy is pushed once, not once for each part. The far
  // one stands outside the radius of 4.
  EXPECT_EQ(PushesOf(near), std::vector<float>{-7});
  EXPECT_TRUE(PushesOf(far).empty());
}

TEST_F(MovementTest, ComesOutOfAnEnemyThatCameDownOnIt) {
  // At 0.75 the bodies merely brush and the character stays; at 0.1 they nearly coincide and it
  // has to move away, to the side opposite the enemy.
  for (const auto& [distance, leaves] : {std::pair{0.75f, false}, {0.1f, true}}) {
    const auto enemy = MakeBody(player->Position() + Vector3{distance, 1, 0});
    const Vector3 way = WayIn(0.2);
    EXPECT_EQ(way.x < -0.5f, leaves) << distance;
    Destroy(Ref<SceneObject>(enemy->Owner()));
  }
}

TEST_F(MovementTest, NoEnemyPushesItThroughAGate) {
  MakeBox("gate", {-0.8f, 1, 0}, {0.6f, 2, 9}, "Barrier");
  MakeBody(player->Position() + Vector3{0.1f, 1, 0});
  movement.ApplyExternalMoveDirection({-1, 0, 0});
  // Enemy and steering both press towards the gate, whose near face is at -0.8 + 0.3 = -0.5;
  // getting out of the enemy must not lead into it.
  EXPECT_GT(WayIn(2).x, -0.1f);
}

TEST_F(MovementTest, ClipsCanCarryACharacterToo) {
  // Put together by hand, with layer, animator and mover, and 20 units away from the fixture's
  // hero.
  const auto body = Instantiate(Templates::Get("figures/biped"), {20, 0, 0}, {});
  const auto enemy = MakeBody({20, 0.9f, 8});
  body->SetLayer(Layers::Number("Player"));
  const auto animator = body->Add<Animator>();
  animator->controller = AnimatorController::Load("biped");
  animator->rootMotion = true;
  body->Add<CharacterMover>();
  const auto clipped = body->Add<PlayerCharacterController>();
  engine.Frame();
  clipped->SetExternalMoveDirection({0, 0, 1});
  animator->SetFloat("vel", 1);
  engine.Run(1);
  EXPECT_NEAR(body->Position().z, 4.1, 0.3);  // as far as the clip runs
  engine.Run(1);
  ASSERT_FALSE(PushesOf(enemy).empty());
  EXPECT_EQ(PushesOf(enemy).front(), 3);  // no harder than the enemy allows
  // The direction and vel stay set, so it is the stagger alone that stops the clip from carrying
  // the body on.
  clipped->ApplyStagger(5);
  const Vector3 place = body->Position();
  engine.Run(1);
  EXPECT_LT(Distance(body->Position(), place), 0.05f);
}

TEST_F(MovementTest, ThereIsOnePrimaryCharacter) {
  const auto rival = MakeWalker("rival", {3, 0, 0});
  EXPECT_FALSE(rival->Primary);
  EXPECT_EQ(PlayerInstance::Instance(), player);
  EXPECT_EQ(PlayerRegistry::GetNearestPlayer({3, 0, 0}), rival);
  // An inactive player is passed over even when it stands on the very spot.
  rival->ChangeState(PlayerCharacterState::Inactive);
  EXPECT_EQ(PlayerRegistry::GetNearestPlayer({3, 0, 0}), player);
  EXPECT_FALSE(player->CanDealDamageTo(player->Get<Collider>()));
  EXPECT_TRUE(player->CanDealDamageTo(rival->Get<Collider>()));
  // The empty entry must not disturb the search for the ally behind it.
  player->Allies = {nullptr, rival};
  EXPECT_FALSE(player->CanDealDamageTo(rival->Get<Collider>()));
  Destroy(Ref<SceneObject>(player->Owner()));
  // The rival moves up although it is inactive: that state matters for the nearest player, not for
  // the primary one.
  EXPECT_EQ(PlayerInstance::Instance(), rival);
  Destroy(Ref<SceneObject>(rival->Owner()));
  EXPECT_FALSE(PlayerInstance::Instance());
}
