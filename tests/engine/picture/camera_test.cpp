/*
 * Checks the way from world to screen and back, and which camera counts as the main one. The
 * window's shape is set without opening a window, so the expected pixels follow from the numbers
 * given here. Screen points carry the depth in front of the camera as their z, which the way back
 * needs.
 */
#include "engine/picture/camera.h"

#include <gtest/gtest.h>

#include "engine/picture/window.h"
#include "tests/support/stepped_engine.h"

namespace engine {
namespace {

Ref<Camera> MakeCamera(Vector3 place, float yaw) {
  const Ref<SceneObject> object = SceneObject::Make("Camera");
  object->SetPlace(place, Quaternion::Euler(0, yaw, 0));
  return object->Add<Camera>();
}

TEST(CameraTest, FindsPointsOnTheScreenAndBack) {
  SteppedEngine engine;
  Scene::Make("Test")->Wake();
  Window::SetShape({.size = {1000, 2000}});
  const Ref<Camera> camera = MakeCamera({10, 5, 0}, 90);  // looks along x; z is then to its left
  // At 90 degrees the picture reaches as far up as the point is away: 10 ahead and 10 up lands on
  // the upper edge, y = 2000. Sideways it reaches half of that, so 5 to the left at depth 10 is
  // viewport x = 0.
  camera->fieldOfView = 90;

  EXPECT_LT(Distance(camera->ToScreen({20, 5, 0}), Vector3{500, 1000, 10}), 1e-3f);
  EXPECT_LT(Distance(camera->ToScreen({20, 15, 0}), Vector3{500, 2000, 10}), 1e-3f);  // 45 degrees up: the upper edge
  EXPECT_LT(Distance(camera->ToViewport({20, 5, 5}), Vector3{0, 0.5f, 10}),
            1e-3f);  // the picture is half as wide as it is high
  // A point behind the camera shows by its negative depth.
  EXPECT_LT(camera->ToScreen({0, 5, 0}).z, 0);

  const Vector3 point{23, 7, -2};
  const Vector3 seen = camera->ToScreen(point);
  EXPECT_LT(Distance(camera->ToWorld({seen.x, seen.y}, seen.z), point), 1e-3f);
  EXPECT_LT(Distance(camera->DirectionThrough({500, 1000}), Vector3::Right()), 1e-5f);
}

TEST(CameraTest, TheMainOneIsTheLowestThatDrawsIntoTheWindow) {
  SteppedEngine engine;
  Scene::Make("Test")->Wake();
  EXPECT_FALSE(Camera::Main());
  const Ref<Camera> preview = MakeCamera({}, 0), above = MakeCamera({}, 0), world = MakeCamera({}, 0);
  // It has the lowest order but draws into a picture, which rules it out as the main one.
  preview->order = -5, preview->picture = CameraPicture::Load("podium 64x32");
  above->order = 1;
  EXPECT_EQ(Camera::Main(), world);
  EXPECT_EQ(preview->PictureSize(), (Vector2Int{64, 32}));
  // The size is given where the picture is first named; the bare name then finds the same one.
  EXPECT_EQ(CameraPicture::Load("podium"), preview->picture);
  // A disabled component and an inactive object are both passed over.
  world->SetEnabled(false), above->Owner().SetActive(false);
  EXPECT_FALSE(Camera::Main());
  EXPECT_THROW(CameraPicture::Load("podium2 64"), std::runtime_error);
}

}  // namespace
}  // namespace engine
