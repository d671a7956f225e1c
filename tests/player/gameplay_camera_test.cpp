/*
 * Checks how the gameplay camera follows a character, shakes, and looks elsewhere for a while. The
 * fixture gives the camera a hero as its target and lets it settle; the tests then move the hero,
 * raise gameplay events or call the camera, and compare positions after a measured time. Looks are
 * coroutines, so each is wrapped in a task that sets a flag when it ends, whether it ran its
 * course or was cut short.
 */
#include "player/camera/gameplay_camera.h"

#include "player/movement/player_character_pure_movement_controller.h"
#include "tests/player/hero_fixture.h"
#include "ui/screen_fitting.h"

using namespace game;

namespace {

class CameraTest : public HeroTest {
 protected:
  CameraTest() {
    camera->target = player->Owner();
    engine.Run(2);
  }
  Vector3 OffsetNow() const { return camera->Position() - player->Position(); }
  // The task is taken by value, so that the coroutine's frame keeps it alive while it waits. The
  // flag is a reference and has to outlive the look.
  static Task<> Note(Task<> work, bool& done) {
    co_await work;
    done = true;
  }

  Ref<PlayerInstance> player = MakeHero<CharacterMover, PlayerCharacterPureMovementController>();
  Ref<GameplayCamera> camera = SceneObject::Make("camera")->Add<GameplayCamera>();
};

}  // namespace

TEST_F(CameraTest, KeepsFartherAwayFromARunnerAndNearerToASleeper) {
  struct Case {
    Vector3 direction;
    bool sleeps;
    float size;
  };
  // So fast that the camera hardly lags behind a runner, which leaves the size as the one thing
  // measured.
  camera->smoothSpeed = 1000;
  // The two factors multiply: running gives 1.25, sleep 0.8, and both together 1.25 * 0.8 = 1.
  for (const Case& each : {Case{{}, false, 1}, {{1, 0, 0}, false, 1.25f}, {{1, 0, 0}, true, 1}, {{}, true, 0.8f}}) {
    player->MovementController->ApplyExternalMoveDirection(each.direction);
    GameplayEventManager::OnPlayerSleepStateChanged(each.sleeps);
    engine.Run(4);
    EXPECT_LT(Distance(OffsetNow(), camera->offset * each.size), 0.02f) << each.size;
  }
}

TEST_F(CameraTest, StaysCalmWhenFramesAreUneven) {
  player->MovementController->ApplyExternalMoveDirection({1, 0, 0});
  engine.Run(5);
  const Vector3 usual = OffsetNow();
  for (int i = 0; i < 60; ++i) {
    // One long frame, then two short ones. The lag behind a steady runner must not depend on the
    // length of a frame.
    engine.Frame(i % 3 ? 0.012 : 0.035);
    EXPECT_LT(Distance(OffsetNow(), usual), 0.002f);
  }
}

TEST_F(CameraTest, ComesAlongWhenItsCharacterIsPutElsewhere) {
  const Vector3 view = OffsetNow();
  player->MovementController->TeleportTo({0, 0, 150});
  // No frame has run since the teleport, so the camera must be moved along at once and not glide
  // 150 units.
  EXPECT_LT(Distance(OffsetNow(), view), 0.001f);
  const auto other = MakeHero<CharacterMover, PlayerCharacterPureMovementController>("opponent");
  other->MovementController->TeleportTo({50, 0, 0});
  EXPECT_LT(Distance(OffsetNow(), view), 0.001f);
}

TEST_F(CameraTest, ANewShakeTakesThePlaceOfTheOld) {
  const Vector3 calm = camera->Position();
  GameplayEventManager::OnPlayerDealDamage(nullptr, 1, false, DamageType::Slash);
  engine.Run(0.1);
  EXPECT_EQ(camera->Position(), calm);
  camera->TriggerCameraShake(0.2f, 1, 0);
  engine.Run(0.1);
  camera->TriggerCameraShake(1, 1, 0);
  // This is 0.6 after the first shake began, which was to last 0.2, and halfway through the
  // second. The end of the first must not stop the second.
  engine.Run(0.5);  // the first would have ended
  EXPECT_GT(Distance(camera->Position(), calm), 0.01f);
  camera->CancelShake();
  engine.Run(2);
  EXPECT_LT(Distance(camera->Position(), calm), 0.01f);
}

TEST_F(CameraTest, ALookThatWasReplacedFreesNothingOfItsSuccessor) {
  const auto cover = SceneObject::Make("blocker")->Add<Canvas>();
  const auto blocker = cover->Owner().Add<UIFullScreenBlocker>();
  blocker->OnChecked();
  blocker->Lock(GameplayCamera::LookAtLock);
  bool firstIsDone = false, secondIsDone = false;
  int reached = 0;
  Start(Note(camera->PlayCutscene(
                 {50, 0, 0}, [&] { ++reached; }, 5, 5),
             firstIsDone));
  engine.Run(0.1);
  // Locked anew for the second look, before that one replaces the first. The first ends at once,
  // but the lock now belongs to its successor, so the cover has to stay until the second is done.
  blocker->Lock(GameplayCamera::LookAtLock);
  Start(Note(camera->PlayCutscene(
                 {0, 0, 50}, [&] { ++reached; }, 2, 2),
             secondIsDone));
  EXPECT_TRUE(firstIsDone);
  EXPECT_TRUE(cover->IsEnabled());
  engine.Run(2);
  // The look that was replaced never got to its place, so its callback stays silent and the count
  // is 1, not 2.
  EXPECT_EQ(reached, 1);
  EXPECT_LT(Distance(camera->Position(), Vector3{0, 0, 50} + camera->offset), 0.6f);
  engine.Run(1);
  EXPECT_TRUE(secondIsDone);
  EXPECT_FALSE(cover->IsEnabled());
  engine.Run(3);
  EXPECT_LT(Distance(OffsetNow(), camera->offset), 0.1f);
}

// Else he could not be called back to life before its end.
TEST_F(CameraTest, HisDeathEndsALookAsSwitchingItOffDoes) {
  const std::function<void()> ends[] = {[&] { GameplayEventManager::OnPlayerDeath(player); },
                                        [&] { camera->SetEnabled(false); }};
  for (const auto& end : ends) {
    bool isDone = false;
    Start(Note(camera->PlayCutscene({50, 0, 0}, nullptr, 5, 5), isDone));
    // No frame runs between this and the check: whoever waits for the look has to be released
    // within the call itself.
    end();
    EXPECT_TRUE(isDone);
  }
  player->ChangeState(PlayerCharacterState::Dead);
  bool isDone = false;
  Start(Note(camera->PlayCutscene({50, 0, 0}, nullptr, 5, 5), isDone));
  EXPECT_TRUE(isDone) << "nor does one begin";
}
