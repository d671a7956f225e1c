// The showcase of ./play --content tests/content --scene Showcase. Pictures of it: PICTURES=FOLDER, one every STEP seconds.
#include <gmock/gmock.h>

#include "combat/stats/character_stats.h"
#include "devtools/showcases/flight_showcase_mod.h"
#include "devtools/showcases/speed_showcase_mod.h"
#include "enemies/enemy_base.h"
#include "engine/picture/particle_effect.h"
#include "player/camera/gameplay_camera.h"
#include "player/gameplay_event_manager.h"
#include "player/health/player_health.h"
#include "tests/support/yard_test.h"

using namespace game;

namespace {

// Drives the hero through a flight mode and a speed mode by key presses, and checks height, pace,
// damage and camera after stretches of engine time. The fixture enters the scene, keeps the hero
// and counts damage events in blows, which the two tests that teleport him to a slime set back to
// zero before the skill. Flight is on at the start and M switches between the modes, so a speed
// test begins with RunLikeTheWind. A key from KeyDown stays down until its KeyUp, so the order of
// keys and runs is part of what is tested.
struct Showcase : YardTest {
  Showcase() {
    Enter("Showcase");
    hero = PlayerInstance::Instance();
    GameplayEventManager::OnPlayerDealDamage.Add(
        static_cast<Object*>(nullptr), std::function([this](Ref<IDamageable>, float, bool, DamageType) { ++blows; }),
        1);
  }
  float Height() const { return hero->Position().y; }
  // How fast it goes up, for so long.
  float Climb(double seconds) {
    // Runs the engine itself, so checks after a call see the later moment. The result is an
    // average: 4 units gained in 0.2 seconds give 20.
    const float before = Height();
    engine.Run(seconds);
    return (Height() - before) / static_cast<float>(seconds);
  }
  // The owner of the mode that is switched off is inactive, and a search among active objects
  // alone would miss it.
  Ref<FlightShowcaseMod> Flight() const { return FindFirst<FlightShowcaseMod>(Search::WithInactive); }
  Ref<SpeedShowcaseMod> Speed() const { return FindFirst<SpeedShowcaseMod>(Search::WithInactive); }
  void RunLikeTheWind() { Press("M"), engine.Run(0.1); }

  Ref<PlayerInstance> hero;
  int blows = 0;
};

}  // namespace

// ---- flight ----

TEST_F(Showcase, AHeroWhoStandsRisesAsHighAsHeWasPatient) {
  // Four times the patience does not give four times the height: 0.75 seconds lead to 6 units, 3
  // seconds to 10.
  for (const auto& [held, height] : {std::pair{0.75, 6.0f}, {3.0, 10.0f}}) {
    Hold("Space", held);
    // Measured right after the release, while he still rises: 0.2 seconds at 20 make 4 units, less
    // than the 6 of the shorter charge.
    EXPECT_NEAR(Climb(0.2), 20, 1);
    engine.Run(1);
    EXPECT_NEAR(Height(), height, 0.15f) << held;
    // Held long enough to land from either height, which also puts him back on the ground for the
    // next round.
    Hold("Left Ctrl", 4);
    EXPECT_FALSE(Flight()->IsFlying());
    EXPECT_NEAR(Height(), 0, 0.01f);
  }
  EXPECT_EQ(blows, 0) << "he came down softly";
}

TEST_F(Showcase, WhoRunsIsOffAtOnceAndSteersAsOnTheGround) {
  // Stays down until he is to hang still, so both distances below are measured from one run to the
  // right.
  KeyDown("Right");
  engine.Run(0.2);
  Press("Space");
  EXPECT_TRUE(Flight()->IsFlying());
  const float before = hero->Position().x;
  Hold("Space", 1);
  EXPECT_NEAR(Height(), 3.5f, 0.2f);
  EXPECT_NEAR(hero->Position().x - before, 7, 0.3f);
  KeyDown("Left Shift");
  // This call is also what lets the second pass for the next check. He covers 7 units in the first
  // second and 14 in this one with Shift, 21 in all.
  EXPECT_NEAR(Climb(1), 0, 0.01f);
  EXPECT_NEAR(hero->Position().x - before, 21, 1);
  KeyUp("Right");
  const Vector3 place = hero->Position();
  engine.Run(1);
  EXPECT_LT(Distance(hero->Position(), place), 0.3f) << "and he hangs in the air";
  Hold("Left Ctrl", 0.2);
  // The height in place still holds, since he hung within 0.3 of it. Sinking 1.4 units in 0.2
  // seconds is 7 per second.
  EXPECT_NEAR(place.y - Height(), 1.4f, 0.2f);
  KeyUp("Left Shift");
}

TEST_F(Showcase, OnlyTwoQuickPressesMakeHimDrop) {
  // The slow pair comes first and leaves him flying, so the loop has to bring him down before the
  // quick pair is tried.
  for (const auto& [between, drops] : {std::pair{0.36, false}, {0.2, true}}) {
    Hold("Space", 2);
    engine.Run(1);
    Press("Left Ctrl");
    engine.Run(between);
    Press("Left Ctrl");
    engine.Run(0.3);
    EXPECT_EQ(!Flight()->IsFlying(), drops) << between;
    if (!drops) Hold("Left Ctrl", 4);
  }
}

TEST_F(Showcase, AMeteorStrikesAllAroundAndTheCameraWaits) {
  const auto slime = FindFirst<EnemyBase>();
  // He starts on top of a slime so that the landing has something to strike.
  hero->MovementController->TeleportTo(slime->Position());
  engine.Run(0.5);
  const auto camera = GameplayCamera::Instance();
  blows = 0;
  Press("X");
  const Vector3 seen = camera->Position();
  KeyDown("Right");
  float highest = 0;
  // The condition notes the height on each check before it asks whether the flight is over. Had
  // the flight not begun with the key press, it would end at once and the peak of 80 would not be
  // reached.
  ASSERT_TRUE(engine.RunUntil([&] { return highest = std::max(highest, Height()), !Flight()->IsFlying(); }, 5));
  EXPECT_NEAR(highest, 80, 0.5f);
  EXPECT_LT(Distance(camera->Position(), seen), 0.5f);
  EXPECT_NEAR(Height(), 0, 0.01f);
  EXPECT_GT(blows, 0);
  engine.Run(1);
  EXPECT_GT(Distance(camera->Position(), seen), 2) << "it follows again, and he runs where the key says";
  KeyUp("Right");
}

TEST_F(Showcase, WhoDiesOrChangesInTheAirIsOnTheGroundAtOnce) {
  Hold("Space", 2);
  engine.Run(1);
  // Switching at full height puts him down within 0.1 seconds. The second switch further on brings
  // flight back for the case of death.
  RunLikeTheWind();
  EXPECT_NEAR(Height(), 0, 0.05f);
  EXPECT_FALSE(Flight()->Owner().IsActive());
  EXPECT_TRUE(Speed()->Owner().IsActive());
  RunLikeTheWind();
  Hold("Space", 2);
  engine.Run(1);
  EXPECT_GT(Height(), 9);
  hero->Health->Suffer(1e6f);
  engine.Run(0.1);
  EXPECT_NEAR(Height(), 0, 0.05f);
  EXPECT_EQ(blows, 0);
}

// ---- speed ----

TEST_F(Showcase, ABoostNeedsARunnerAndHasNoEnd) {
  RunLikeTheWind();
  // He stands still, so this press adds nothing and the speed stays 5. Of the four presses on the
  // run the first adds 3 and the others 2 each, which makes 14.
  Press("Left Shift");
  EXPECT_EQ(Speed()->CurrentSpeed(), 5);
  KeyDown("Right");
  engine.Run(0.1);
  for (int i = 0; i < 4; ++i) Press("Left Shift");
  EXPECT_EQ(Speed()->CurrentSpeed(), 5 + 3 + 3 * 2);
  const auto pace = [&] {
    const float before = hero->Position().x;
    engine.Run(0.5);
    return (hero->Position().x - before) / 0.5f;
  };
  EXPECT_NEAR(pace(), 14, 0.5f);
  // Read before the world slows, because the step shrinks with the time scale: a step of 0.02
  // would become 0.004. V has to bring back exactly this value.
  const float step = Time::FixedStep();
  Press("C");
  EXPECT_EQ(Time::Scale(), 0.2f);
  EXPECT_FLOAT_EQ(Time::FixedStep(), step * 0.2f);
  EXPECT_NEAR(pace(), 14, 0.5f) << "only the world is slow";
  Press("V");
  EXPECT_EQ(Time::FixedStep(), step);
  Press("Left Ctrl");
  EXPECT_NEAR(pace(), 5, 0.3f);
  KeyUp("Right");
}

TEST_F(Showcase, ACircleLeavesAWhirlwindInItsMiddle) {
  RunLikeTheWind();
  const auto slime = FindFirst<EnemyBase>();
  // Two units to the left of the slime, so the circle of radius 2 has the slime in its middle. The
  // center is worked out from where he really stands.
  hero->MovementController->TeleportTo(slime->Position() - Vector3{2, 0, 0}, {});
  blows = 0;
  const Vector3 center = hero->Position() + Vector3{2, 0, 0};
  Press("X");
  Press("Z");  // one thing at a time
  for (int i = 0; i < 35; ++i) {
    engine.Frame();
    EXPECT_NEAR(Distance(hero->Position().Flat(), center.Flat()), 2, 0.3f);
  }
  engine.Run(2);
  EXPECT_GE(blows, 5);
  EXPECT_FALSE(Speed()->IsInSkill());
  EXPECT_TRUE(GameplayCamera::Instance()->followPosition);
}

TEST_F(Showcase, AroundTheWorldHeComesBackFromTheOtherSide) {
  RunLikeTheWind();
  KeyDown("Up");
  engine.Run(0.1);
  KeyUp("Up");
  // With the others switched off, the one blow at the end can only come from the victim. It stands
  // 5 units behind him, so he meets it on the way back and not on the way out.
  for (const auto& enemy : FindAll<EnemyBase>()) enemy->Owner().SetActive(false);
  const auto victim = FindFirst<EnemyBase>(Search::WithInactive);
  victim->Owner().SetActive(true);
  victim->Owner().SetPosition(hero->Position() - Vector3{0, 0, 5});
  KeyDown("Up");
  const Vector3 start = hero->Position();
  Press("Z");
  KeyUp("Up");
  engine.Run(0.2);
  EXPECT_GT(hero->Position().z, start.z + 6);
  engine.Run(0.22);
  EXPECT_LT(hero->Position().z, start.z - 3);
  engine.Run(0.3);
  EXPECT_LT(Distance(hero->Position(), start), 0.8f);
  EXPECT_EQ(blows, 1);
}

// ---- to look at ----

TEST_F(Showcase, Pictures) {
  // Asked before anything runs, so an ordinary test run spends no time here.
  if (!TakesPictures()) GTEST_SKIP() << "set PICTURES to a folder";
  Keep("start");
  KeyDown("Space");
  engine.Run(0.8);
  Keep("charge");
  KeyUp("Space");
  engine.Run(0.15);
  Keep("rise");
  engine.Run(1);
  Keep("hover");
  KeyDown("Up");
  engine.Run(0.6);
  Keep("slow");
  KeyDown("Left Shift");
  engine.Run(0.6);
  Keep("fast");
  KeyDown("Right");
  engine.Run(0.12);
  Keep("turn");
  KeyUp("Up"), KeyUp("Right");
  KeyUp("Left Shift");
  // No time is run between the two presses, so they count as a quick pair and make him drop.
  Press("Left Ctrl"), Press("Left Ctrl");
  engine.Run(0.1);
  Keep("drop");
  engine.Run(0.2);
  Keep("impact");
  engine.Run(1);
  hero->MovementController->TeleportTo({0, 0, 4});
  engine.Run(1);
  Press("X");
  engine.Run(0.1);
  Keep("meteor rises");
  ASSERT_TRUE(engine.RunUntil([&] { return !Flight()->IsFlying(); }, 5));
  engine.Run(0.08);
  Keep("meteor lands");
  engine.Run(1.5);
  // From here X and Z belong to the speed mode: the X that sent up the meteor now draws the
  // circle.
  RunLikeTheWind();
  KeyDown("Up");
  engine.Run(0.1);
  for (int i = 0; i < 5; ++i) Press("Left Shift");
  engine.Run(0.5);
  Keep("sprint");
  KeyUp("Up");
  hero->MovementController->TeleportTo({0, 0, 4});
  engine.Run(0.5);
  Press("X");
  engine.Run(0.5);
  Keep("circle");
  engine.Run(0.8);
  Keep("whirlwind");
  // The circle must be over first, since Z does nothing while another skill goes on.
  engine.Run(2);
  Press("Z");
  engine.Run(0.12);
  Keep("out");
  engine.Run(0.45);
  Keep("burst");
}
