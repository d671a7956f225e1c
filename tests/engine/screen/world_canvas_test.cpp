#include <gtest/gtest.h>

#include "engine/base/json.h"
#include "engine/content/templates.h"
#include "engine/picture/camera.h"
#include "engine/picture/renderer.h"
#include "engine/picture/window.h"
#include "tests/support/stepped_engine.h"

using namespace engine;

// A red bar over somebody's head: seen where it stands, and hidden by what stands before it.
TEST(WorldCanvas, IsAThingAmongOthers) {
  SteppedEngine engine;
  Window::Open({.width = 100, .height = 100, .shown = false, .samples = 1});
  Scene::Make("Test")->Wake();
  const JsonDocument source = JsonDocument::Parse(R"({
    "name": "Bar", "scale": 0.01,
    "components": {"RectTransform": {"sizeDelta": [100, 100]}, "Canvas": {"inWorld": true}},
    "children": [{"name": "Fill", "components": {"RectTransform": {"sizeDelta": [100, 100]}, "Image": {"color": "#ff0000"}}}]
  })");
  ObjectBuilder builder("test");
  const Ref<SceneObject> design = builder.AddShape(source.Root());
  while (builder.WaitingFields()) builder.FillNext();
  Instantiate(design, {1, 0, 5}, {});
  Destroy(design);
  const Ref<Camera> camera = SceneObject::Make("Camera")->Add<Camera>();
  camera->background = Background::Color;

  const auto seen = [&] {
    engine.Frame();
    const Vector3 place = camera->ToScreen({1, 0, 5});
    return Window::TakePicture().At(static_cast<int>(place.x), 99 - static_cast<int>(place.y));
  };
  EXPECT_EQ(seen(), (Color{1, 0, 0, 1}));
  const Ref<MeshRenderer> wall = SceneObject::Make("Wall")->Add<MeshRenderer>();
  wall->SetMesh(Mesh::Load("box"));
  wall->SetMaterial(Material::Load("#00ff00"));
  wall->Owner().SetPosition({0.6f, 0, 3});
  EXPECT_GT(seen().g, 0.3f);
  EXPECT_TRUE(engine.Problems().empty());
  Window::Close();
}
