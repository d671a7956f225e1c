#include <gtest/gtest.h>

#include "engine/picture/window.h"
#include "engine/screen/canvas.h"
#include "engine/screen/image.h"
#include "engine/screen/text.h"
#include "tests/support/stepped_engine.h"

using namespace engine;

namespace {

// A canvas on a window of 1000 x 2000 pixels, for which lengths are given.
struct Screen {
  SteppedEngine engine;
  Ref<SceneObject> canvas;

  Screen() {
    Window::SetShape({.size = {1000, 2000}});
    canvas = SceneObject::Make("Canvas");
    canvas->Add<CanvasScaler>()->referenceResolution = {1000, 2000};
    canvas->Add<Canvas>();
  }
  Ref<RectTransform> Add(const char* name, Ref<SceneObject> parent = {}) {
    return SceneObject::Make(name, parent ? parent : canvas)->Add<RectTransform>();
  }
};

}  // namespace

TEST(RectTransform, FollowsItsParentThroughAnchors) {
  Screen screen;
  const auto panel = screen.Add("panel");
  panel->SetSize({400, 300});
  const auto bar = screen.Add("bar", Ref<SceneObject>(panel->Owner()));
  bar->SetPlace("fill-top");
  bar->SetHeight(50);
  EXPECT_EQ(bar->Size(), (Vector2{400, 50}));
  EXPECT_EQ(bar->WorldCorners()[0], (Vector3{300, 1100, 0}));
  EXPECT_EQ(bar->WorldCorners()[2], (Vector3{700, 1150, 0}));
  panel->SetSize({600, 300});
  panel->SetAnchoredPosition({0, -100});
  EXPECT_EQ(bar->Width(), 600);
  EXPECT_EQ(bar->WorldCorners()[1], (Vector3{200, 1050, 0}));

  Window::SetShape({.size = {500, 2000}});  // half as wide: all is half as large
  EXPECT_EQ(panel->WorldCorners()[3] - panel->WorldCorners()[0], (Vector3{300, 0, 0}));
}

TEST(RectTransform, AnchoredPositionFollowsWhenCodePlacesTheObject) {
  Screen screen;
  const auto icon = screen.Add("icon");
  icon->SetPlace("top-left");
  icon->Owner().SetPosition({100, 1900, 0});
  EXPECT_EQ(icon->AnchoredPosition(), (Vector2{100, -100}));

  const auto panel = screen.Add("panel");
  panel->SetSize({200, 200});
  icon->Owner().SetParent(Ref<SceneObject>(panel->Owner()), Keep::World);
  EXPECT_EQ(icon->Owner().Position(), (Vector3{100, 1900, 0}));
  icon->SetAnchoredPosition({10, -10});
  EXPECT_EQ(icon->Owner().Position(), (Vector3{410, 1090, 0}));

  const auto copy = Instantiate(icon, Ref<SceneObject>(panel->Owner()));
  EXPECT_EQ(copy->Owner().Position(), (Vector3{410, 1090, 0}));
}
