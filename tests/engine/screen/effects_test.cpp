/*
 * Draws a particle effect among the images of a canvas and checks by single pixels that it keeps
 * its place in their order, fades with the groups around it, is cut off by masks and also shows on
 * a canvas in the world. The fixture stacks a white back and a group that holds the effect. Each
 * test changes this stack and calls Seen, which lets time pass before it reads a pixel.
 */
#include <gtest/gtest.h>

#include "engine/base/json.h"
#include "engine/content/templates.h"
#include "engine/picture/camera.h"
#include "engine/picture/particle_effect.h"
#include "engine/picture/window.h"
#include "engine/screen/canvas.h"
#include "engine/screen/image.h"
#include "tests/support/stepped_engine.h"

using namespace engine;

namespace {

// A white window of 100 x 100 pixels, one pixel a unit, with a red patch of 40 x 40 in the middle: a single particle.
class ScreenEffects : public testing::Test {
 protected:
  ScreenEffects() {
    Window::Open({.width = 100, .height = 100, .shown = false, .samples = 1});
    canvas = SceneObject::Make("Canvas");
    canvas->Add<Canvas>();
    AddImage("Back", {}, {100, 100}, Color{});
    // Made after the back, so it lies in front of it; its width of 20 matters once it gets a mask.
    group = SceneObject::Make("Group", canvas);
    group->Add<RectTransform>()->SetSize({20, 100});
    const JsonDocument source = JsonDocument::Parse(R"({"name": "Patch", "components": {"ParticleEffect": {
      "bursts": [{"count": 1}], "lifetime": 100, "speed": 0, "size": 40, "picture": "Full", "color": "#ff0000"}}})");
    ObjectBuilder builder("test");
    const Ref<SceneObject> design = builder.AddShape(source.Root());
    while (builder.WaitingFields()) builder.FillNext();
    effect = Instantiate(design, group);
    Destroy(design);
  }
  ~ScreenEffects() override { Window::Close(); }

  // The new image becomes the last child of the canvas and so covers what is there; its place
  // counts from the middle.
  Ref<SceneObject> AddImage(const char* name, Vector2 at, Vector2 size, Color color) {
    const Ref<SceneObject> object = SceneObject::Make(name, canvas);
    object->Add<RectTransform>()->SetSize(size);
    object->Get<RectTransform>()->SetAnchoredPosition(at);
    object->Add<Image>()->SetColor(color);
    return object;
  }
  Color Seen(int x, int y) {
    // Without new frames the picture would still show the state before the last change.
    engine.Run(0.1);
    return Window::TakePicture().At(x, y);
  }

  SteppedEngine engine;
  Ref<SceneObject> canvas, group, effect;
};

const Color White, Red{1, 0, 0, 1}, Blue{0, 0, 1, 1};

}  // namespace

TEST_F(ScreenEffects, LieBetweenTheirNeighbours) {
  EXPECT_EQ(Seen(50, 50), Red);
  // The patch reaches from 30 to 70.
  EXPECT_EQ(Seen(80, 50), White);
  // Covers 50 to 70, the right half of the patch: 55 lies under it and 45 doesn't.
  const Ref<SceneObject> lid = AddImage("Lid", {10, 0}, {20, 100}, Blue);
  EXPECT_EQ(Seen(55, 50), Blue);
  EXPECT_EQ(Seen(45, 50), Red);
  lid->SetSiblingIndex(0);
  group->MoveToFront();
  EXPECT_EQ(Seen(55, 50), Red);
  effect->Get<ParticleEffect>()->SetEnabled(false);
  // With the effect off the back shows, since the lid was moved behind it.
  EXPECT_EQ(Seen(55, 50), White);
}

TEST_F(ScreenEffects, FadeAndAreCutOffWithWhatIsAroundThem) {
  group->Add<CanvasGroup>()->SetAlpha(0.5f);
  // Red has no green, so half of the white behind it remains.
  EXPECT_NEAR(Seen(50, 50).g, 0.5f, 0.01f);
  canvas->Add<CanvasGroup>()->SetAlpha(0.5f);
  // The patch now has an alpha of 0.25 and the back 0.5: 0.5 * (1 - 0.25) = 0.375.
  EXPECT_NEAR(Seen(50, 50).g, 0.375f, 0.01f);  // a quarter of it on half a white, on black
  canvas->Get<CanvasGroup>()->SetAlpha(1);
  group->Get<CanvasGroup>()->SetAlpha(1);
  group->Add<Mask>();  // 20 wide
  EXPECT_EQ(Seen(50, 50), Red);
  // The patch would reach this pixel, but the mask ends at 40.
  EXPECT_EQ(Seen(35, 50), White);
}

// Over a sign in the world they are a part of it.
TEST_F(ScreenEffects, AreSeenOnSignsInTheWorld) {
  // Hides the back and the group, so that what is seen can come from the sign alone.
  canvas->SetActive(false);
  const JsonDocument source = JsonDocument::Parse(
      R"({"name": "Sign", "scale": 0.01, "components": {"RectTransform": {}, "Canvas": {"inWorld": true}}})");
  ObjectBuilder builder("test");
  const Ref<SceneObject> design = builder.AddShape(source.Root());
  while (builder.WaitingFields()) builder.FillNext();
  const Ref<SceneObject> sign = Instantiate(design, {0, 0, 1}, {});
  Destroy(design);
  const Ref<Camera> camera = SceneObject::Make("Camera")->Add<Camera>();
  camera->background = Background::Color;
  // Keeping the local values puts the effect under the sign's scale of 0.01: a patch of 40 becomes
  // 0.4 wide, one unit before the camera.
  effect->SetParent(sign, Keep::Local);
  effect->SetLocalPosition({});
  EXPECT_EQ(Seen(50, 50), Red);
  EXPECT_EQ(Seen(2, 2), (Color{0, 0, 0, 1}));
}
