/*
 * Draws canvases that stand in the world like other scene objects, once to compare a pixel before
 * and after a wall comes between, and once to count allocations over many frames. Both tests open
 * a hidden window, wake a scene, build a design from JSON, place copies of it and destroy the
 * design. The engine is stepped by hand, so a picture or a count belongs to a known frame.
 */
#include <gtest/gtest.h>

#include "engine/base/json.h"
#include "engine/content/templates.h"
#include "engine/picture/camera.h"
#include "engine/picture/renderer.h"
#include "engine/picture/window.h"
#include "engine/screen/canvas.h"
#include "engine/screen/text.h"
#include "tests/support/allocations.h"
#include "tests/support/stepped_engine.h"

using namespace engine;

// The builder is filled field by field until nothing waits, and then gives up its roots. The text
// needs at least one root, as the first is taken without a check.
static Ref<SceneObject> MakeDesign(const char* text) {
  const JsonDocument source = JsonDocument::Parse(text);
  ObjectBuilder builder("test");
  builder.AddShape(source.Root());
  while (builder.WaitingFields()) builder.FillNext();
  return builder.TakeRoots().front();
}

// A red bar over somebody's head: seen where it stands, and hidden by what stands before it.
TEST(WorldCanvas, IsAThingAmongOthers) {
  SteppedEngine engine;
  Window::Open({.width = 100, .height = 100, .shown = false, .samples = 1});
  Scene::Make("Test")->Wake();
  const Ref<SceneObject> design = MakeDesign(R"({
    "name": "Bar", "scale": 0.01,
    "components": {"RectTransform": {"sizeDelta": [100, 100]}, "Canvas": {"inWorld": true}},
    "children": [{"name": "Fill", "components": {"RectTransform": {"sizeDelta": [100, 100]}, "Image": {"color": "#ff0000"}}}]
  })");
  Instantiate(design, {1, 0, 5}, {});
  Destroy(design);
  const Ref<Camera> camera = SceneObject::Make("Camera")->Add<Camera>();
  camera->background = Background::Color;

  // Draws a frame first, so that changes made since the last call are in the picture. The 99 - y
  // turns the height around within the 100 rows, 0 to 99.
  const auto seen = [&] {
    engine.Frame();
    const Vector3 place = camera->ToScreen({1, 0, 5});
    return Window::TakePicture().At(static_cast<int>(place.x), 99 - static_cast<int>(place.y));
  };
  EXPECT_EQ(seen(), (Color{1, 0, 0, 1}));
  const Ref<MeshRenderer> wall = SceneObject::Make("Wall")->Add<MeshRenderer>();
  wall->SetMesh(Mesh::Load("box"));
  wall->SetMaterial(Material::Load("#00ff00"));
  // On the line from the origin to the bar: at depth 3 of 5 that line has come to 1 * 3 / 5 = 0.6.
  wall->Owner().SetPosition({0.6f, 0, 3});
  EXPECT_GT(seen().g, 0.3f);
  Window::Close();
}

// A fight: sixty numbers rise and fade, and in every frame some end and others begin.
TEST(WorldCanvas, NumbersThatComeAndGoAllocateNothing) {
  SteppedEngine engine;
  Window::Open({.width = 100, .height = 100, .shown = false, .samples = 1});
  Scene::Make("Test")->Wake();
  SceneObject::Make("Camera")->Add<Camera>();
  SceneObject::Make("Screen")->Add<Canvas>();
  const Ref<SceneObject> design = MakeDesign(R"({
    "name": "Number", "scale": 0.01, "components": {"RectTransform": {}, "Canvas": {"inWorld": true}, "CanvasGroup": {}},
    "children": [{"name": "Text", "components": {"RectTransform": {}, "Text": {"style": "title", "touchable": false}}}]})");
  std::vector<Ref<SceneObject>> numbers;
  for (int i = 0; i < 60; ++i) numbers.push_back(Instantiate(design, {static_cast<float>(i % 10), 0, 10}, {}));
  Destroy(design);

  int step = 0;
  std::string text = "1234.5K";
  const auto fight = [&](int frames) {
    for (int frame = 0; frame < frames; ++frame) {
      for (int i = 0; i < 4; ++i) {
        // Four numbers start anew in a frame, so the same one has its turn again after 15 frames.
        const Ref<SceneObject>& number = numbers[static_cast<size_t>(step++ % 60)];
        number->SetActive(false);
        // Digits come lowest first: step 1 gives 37 and the text 7300.5K. The length stays the
        // same, so the string need not grow.
        for (size_t digit = 0, rest = static_cast<size_t>(step) * 37; digit < 4; ++digit, rest /= 10)
          text[digit] = static_cast<char>('0' + rest % 10);
        number->Child(0)->Get<Text>()->SetText(text);
        number->Child(0)->Get<Text>()->SetColor(step % 3 ? Color{1, 1, 1, 1} : Color{1, 0, 0, 1});
        number->SetActive(true);
      }
      for (const Ref<SceneObject>& number : numbers) {
        number->SetLocalPosition(number->LocalPosition() + Vector3{0, 0.01f, 0});
        number->Get<CanvasGroup>()->SetAlpha(0.5f + 0.1f * static_cast<float>(step % 5));
      }
      engine.Frame();
    }
  };
  // These hundred frames may allocate. The count starts after them, while step runs on and the
  // texts keep changing.
  fight(100);
  const Allocations allocations;
  fight(100);
  EXPECT_EQ(allocations.Count(), 0);
  Window::Close();
}
