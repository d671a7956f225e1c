/*
 * Plays clips on the parts of a screen, through a ClipPlayer or through the states of an Animator,
 * and checks what is shown while they run and after they stop. The fixture puts a clip on the
 * shelf and builds the parts that it names, Ribbon and Close. A clip's values are laid over those
 * that code has set, so the tests read the outcome (the place in the world, the combined alpha,
 * the colour in the mesh) apart from the component's own values.
 */
#include "engine/motion/animator.h"
#include "engine/motion/clip_player.h"
#include "engine/picture/gpu.h"
#include "tests/engine/screen/screen_fixture.h"
#include "tests/support/shelf.h"

using namespace engine;

namespace {

class ScreenClips : public ScreenTest {
 protected:
  ScreenClips() {
    // A key begins with its time, followed by the value: the ribbon comes down from 100 above its
    // place, fades in and turns from red to white within a second.
    shelf.Put("clips/open.json", R"({"length": 1, "parts": {
      "Ribbon": {"position": [[0, 0, 100, 0], [1, 0, 0, 0, "Linear"]], "alpha": [[0, 0], [1, 1]],
                 "color": [[0, "#ff0000"], [1, "#ffffff"]]},
      "Close": {"shown": [[0, false], [0.5, true]]}}})");
    ribbon = Add<CanvasGroup>("Ribbon", {0, 0}, {200, 100});
    image = ribbon->Get<Image>();
    // Cyan has full green, so the green that is drawn follows the clip's colour: 0 under red, 255
    // under white.
    image->SetColor({0, 1, 1, 1});
    close = Ref<SceneObject>(Add("Close", {0, 0}, {50, 50})->Owner());
  }
  float Height() const { return ribbon->Get<RectTransform>()->WorldCenter().y; }
  // Reads the colour that gets drawn, with the clip's share in it; GetColor gives what code has
  // set.
  uint8_t Green() const { return image->Mesh().corners.front().g; }

  Shelf shelf;
  Ref<CanvasGroup> ribbon;
  Ref<Image> image;
  Ref<SceneObject> close;
};

}  // namespace

TEST_F(ScreenClips, MoveFadeColourAndSwitchPartsBesideWhatCodeDoes) {
  const auto player = canvas->Add<ClipPlayer>();
  player->clip = AnimationClip::Load("open");
  player->Play();
  EXPECT_EQ(Height(), 1100);
  EXPECT_EQ(CanvasGroup::AlphaOf(ribbon->Owner()), 0);
  EXPECT_EQ(Green(), 0);
  EXPECT_FALSE(close->IsActive());
  engine.Run(0.5);
  EXPECT_NEAR(Height(), 1050, 0.1);
  EXPECT_NEAR(CanvasGroup::AlphaOf(ribbon->Owner()), 0.5f, 0.001f);
  EXPECT_NEAR(Green(), 128, 1);
  EXPECT_TRUE(close->IsActive());

  // Code goes on placing and fading the parts: the clip only adds to it.
  ribbon->Get<RectTransform>()->SetAnchors({0.5f, 1}, {0.5f, 1});
  canvas->Get<RectTransform>()->SetSizeDelta({1000, 2400});
  ribbon->SetAlpha(0.8f);
  // The canvas keeps its centre at 1000 and now reaches 1200 above it, so the upper edge is at
  // 2200; half of the clip's 100 is added.
  EXPECT_NEAR(Height(), 2250, 0.1);
  // The two alphas multiply: 0.8 * 0.5.
  EXPECT_NEAR(CanvasGroup::AlphaOf(ribbon->Owner()), 0.4f, 0.001f);
  player->Stop();
  EXPECT_NEAR(Height(), 2200, 0.01);
  // Stopping takes the clip's share away again and leaves nothing of it in the values that code
  // owns.
  EXPECT_EQ(ribbon->Get<RectTransform>()->AnchoredPosition(), (Vector2{0, 0}));
  EXPECT_FLOAT_EQ(CanvasGroup::AlphaOf(ribbon->Owner()), 0.8f);
  EXPECT_EQ(image->GetColor(), (Color{0, 1, 1, 1}));
}

TEST_F(ScreenClips, BelongToStatesThatScreensPlayByName) {
  shelf.Put("clips/rest.json", R"({"length": 1, "parts": {"Ribbon": {"alpha": 1}}})");
  close->SetActive(false);
  shelf.Put("animators/result.json", R"({"states": {"Rest": {"clip": "rest"}, "Open": {"clip": "open"}}})");
  const auto animator = canvas->Add<Animator>();
  animator->controller = AnimatorController::Load("result");
  engine.Frame();
  EXPECT_EQ(CanvasGroup::AlphaOf(ribbon->Owner()), 1);
  EXPECT_FALSE(close->IsActive());  // no word of it: as it rests
  animator->Play("Open");
  // A little more than half, so that the key at 0.5 has surely passed. At 0.52 the ribbon is at
  // 1048, which the wider tolerances allow for.
  engine.Run(0.52);
  EXPECT_TRUE(close->IsActive());
  EXPECT_NEAR(CanvasGroup::AlphaOf(ribbon->Owner()), 0.5f, 0.03f);
  EXPECT_NEAR(Height(), 1050, 3);
}

// Screens rest in a state of their animator for as long as they are open.
TEST_F(ScreenClips, ThatHoldStillLeaveTheScreenAsItIs) {
  shelf.Put("clips/rest.json", R"({"length": 1, "loop": true, "parts": {
    "Ribbon": {"rotation": [0, 0, 5], "scale": [1.1, 1.1, 1], "position": [0, 20, 0], "alpha": 0.9},
    "Close": {"shown": true}}})");
  shelf.Put("animators/result.json", R"({"states": {"Rest": {"clip": "rest"}}})");
  Window::Open({.width = 100, .height = 200, .shown = false, .samples = 1});
  canvas->Add<Animator>()->controller = AnimatorController::Load("result");
  engine.Run(0.2);
  // Counts the last frame alone. The state still plays, but its values no longer change, so
  // nothing may be sent anew.
  EXPECT_EQ(Gpu::ThisFrame().bytesSent, 0);
  Window::Close();
}
