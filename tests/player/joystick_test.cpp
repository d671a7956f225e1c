/*
 * Checks how touches on the on-screen stick, and keys beside it, become the direction in which a
 * character moves. The fixture builds the stick, a camera and a character with the bridge between
 * them. Tests press, move and release a finger, let a frame pass so that the input gets through,
 * and read the direction from the movement controller. Pages that open, buttons in the way and
 * auto-play come in between.
 */
#include "core/game_events.h"
#include "engine/base/register.h"
#include "engine/picture/camera.h"
#include "player/auto_play/player_idle_farm_controller.h"
#include "player/movement/joystick_controller.h"
#include "player/movement/player_character_controller.h"
#include "player/movement/player_character_joystick_controller.h"
#include "player/movement/player_character_joystick_input_bridge.h"
#include "player/movement/player_character_pure_movement_controller.h"
#include "player/player_instance.h"
#include "tests/engine/screen/screen_fixture.h"

using namespace game;

namespace {

// A stick of 200 units in the lower half of the window, and a character that it leads.
class JoystickTest : public engine::ScreenTest {
 protected:
  // The area stays inactive while the stick is added, so that its two parts are set before it
  // wakes. The base is 200 wide, which gives the knob a reach of 100.
  template <class Stick>
  Ref<Stick> MakeStick() {
    const auto area = Add<Image>("area", {0, -500}, {1000, 1000});
    base = Add("base", {0, 0}, {200, 200}, area->Owner());
    knob = Add("knob", {0, 0}, {80, 80}, base->Owner());
    area->Owner().SetActive(false);
    const auto stick = area->Owner().Add<Stick>();
    stick->background = base, stick->pointer = knob;
    area->Owner().SetActive(true);
    engine.Frame();
    return stick;
  }
  Vector3 Direction() const { return movement->CurrentMoveDirection(); }
  // The finger stays down, so the caller has to release it before the next touch.
  void Hold(Vector2 from, Vector2 to) { Press(from), Move(to), engine.Frame(); }

  Ref<Camera> camera = SceneObject::Make("camera")->Add<Camera>();
  Ref<PlayerCharacterPureMovementController> movement =
      SceneObject::Make("hero")->Add<PlayerCharacterPureMovementController>();
  Ref<PlayerCharacterJoystickInputBridge> bridge = movement->Owner().Add<PlayerCharacterJoystickInputBridge>();
  Ref<RectTransform> base, knob;
};

// Lifts two inherited members into public view, so that MakeStick can set them. The analog kind
// below does the same.
class OpenJoystick : public JoystickController {
 public:
  using FloatingJoystick::background, FloatingJoystick::pointer;
};
class OpenAnalogJoystick : public PlayerCharacterJoystickController {
 public:
  using FloatingJoystick::background, FloatingJoystick::pointer;
};

}  // namespace
COMPONENT(OpenJoystick)
COMPONENT(OpenAnalogJoystick)

TEST_F(JoystickTest, ComesToTheThumbAndLeadsAwayFromTheCamera) {
  MakeStick<OpenJoystick>();
  camera->Owner().SetLocalEulerAngles({50, 90, 0});  // it looks along x, from above
  engine.Frame();
  Press({300, 400});
  engine.Frame();
  EXPECT_EQ(RectTransform::WorldToScreen(base->WorldCenter()), (Vector2{300, 400}));
  EXPECT_TRUE(JoystickController::IsPointerInputActive());
  // The finger came down at (300, 400). Five units up are too few to count, 50 already give full
  // speed, and 500 give no more than that. Up the screen means along x here, as the camera looks
  // that way, and right means against z. The camera's tilt adds no height.
  const std::pair<Vector2, Vector3> cases[] = {
      {{300, 405}, {}}, {{300, 450}, {1, 0, 0}}, {{300, 900}, {1, 0, 0}}, {{350, 400}, {0, 0, -1}}};
  for (const auto& [finger, direction] : cases) {
    Move(finger);
    engine.Frame();
    EXPECT_EQ(Direction(), direction) << finger.x << ", " << finger.y;
    // Half the width of the base, with a little room for rounding.
    EXPECT_LE(knob->AnchoredPosition().Length(), 100.01f);
  }
  Release({350, 400});
  engine.Frame();
  EXPECT_EQ(Direction(), Vector3{});
  EXPECT_EQ(base->AnchoredPosition(), Vector2{});
  EXPECT_FALSE(JoystickController::IsPointerInputActive());
}

TEST_F(JoystickTest, AnInterruptedTouchStaysWithoutEffect) {
  MakeStick<OpenJoystick>();
  // The plus signs turn both lambdas into plain function pointers; without them they would be of
  // two types and could not share one list.
  for (const auto interrupt : {+[] { GameEvents::OnInterruptJoystickInput(); },
                               +[] { GameEvents::ActiveGameplayCamera(false); }}) {  // a page covers the world
    Hold({300, 400}, {300, 480});
    EXPECT_EQ(Direction(), Vector3::Forward());
    interrupt();
    // The finger is still down and moves on, but this touch is spent. It takes a release and a new
    // press to steer again, as the next round shows.
    Move({300, 490});
    engine.Frame();
    EXPECT_EQ(Direction(), Vector3{});
    Release({300, 490});
  }
  GameEvents::ActiveGameplayCamera(true);
  Hold({300, 400}, {300, 480});
  EXPECT_EQ(Direction(), Vector3::Forward());
}

// Another finger has opened it.
TEST_F(JoystickTest, AThumbThatRestedSteersNothingBehindAPage) {
  MakeStick<OpenJoystick>();
  Add<StickBelow>("button", {-200, -600}, {200, 100});
  // The first place is beside the button, the second on it, where the touch gets to the stick by
  // way of the button.
  for (const Vector2 place : {Vector2{600, 400}, {300, 400}}) {
    Press(place);
    engine.Frame();
    // The page opens before the thumb has moved. The 80 units that follow would be enough to
    // steer, but must not.
    GameEvents::ActiveGameplayCamera(false);
    Move(place + Vector2{0, 80});
    engine.Frame();
    EXPECT_EQ(Direction(), Vector3{});
    Release(place);
    GameEvents::ActiveGameplayCamera(true);
  }
}

// Quests end while he runs, and their panel goes.
TEST_F(JoystickTest, AThumbThatCameDownOnAButtonSteersOnWhenThatGoes) {
  MakeStick<OpenJoystick>();
  const auto button = Add<StickBelow>("button", {-200, -600}, {200, 100});
  Hold({300, 400}, {300, 480});
  EXPECT_EQ(Direction(), Vector3::Forward());
  // The object that the touch came down on is gone, yet both the next move and the release still
  // have to reach the stick.
  button->Owner().SetActive(false);
  Move({380, 400});
  engine.Frame();
  EXPECT_EQ(Direction(), Vector3::Right());
  Release({380, 400});
  engine.Frame();
  EXPECT_EQ(Direction(), Vector3{}) << "he runs on by himself";
}

TEST_F(JoystickTest, KeysSteerAgainAfterIt) {
  MakeStick<OpenJoystick>();
  Hold({300, 400}, {300, 480});
  Window::KeyChanged()({.key = "D", .pressed = true});
  engine.Frame();
  // While the thumb is down it wins over the key. D stays pressed, so once the thumb is lifted the
  // key steers without being pressed again.
  EXPECT_EQ(Direction(), Vector3::Forward());
  Release({300, 480});
  engine.Run(0.1);
  EXPECT_EQ(Direction(), Vector3::Right());
  // Key events go through a static of Window, so the key is lifted here and not left pressed for a
  // later test.
  Window::KeyChanged()({.key = "D", .pressed = false});
}

TEST_F(JoystickTest, TheOtherKindLetsItWalkSlowly) {
  movement->Owner().Add<PlayerInstance>();
  MakeStick<OpenAnalogJoystick>();
  Hold({300, 400}, {300, 450});
  // 50 of the 100 units of reach give half speed. The other stick makes full speed of the same
  // touch.
  EXPECT_EQ(Direction(), (Vector3{0, 0, 0.5f}));
}

// Also while it rests: nothing new is heard of a finger that lies still.
TEST_F(JoystickTest, AThumbTakesOverFromAutoPlay) {
  MakeStick<OpenJoystick>();
  SceneObject& body = movement->Owner();
  body.Add<PlayerInstance>();
  const auto driver = body.Add<PlayerIdleFarmController>();
  engine.Frame();
  driver->StartFarming();
  engine.Run(0.1);
  // Nobody stops the farming, so the thumb has to win while the driver is still at work.
  Hold({500, 400}, {500, 480});
  EXPECT_GT(Direction().z, 0.9f);
  engine.Run(0.5);
  EXPECT_GT(Direction().z, 0.9f);
}
