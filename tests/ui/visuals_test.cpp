/*
 * Checks components that move, turn or shape objects by themselves, by stepping an engine and
 * reading the transforms afterwards. Objects are built from JSON text as in a template, then
 * changed by hand, and a frame is run where the component works over time. Expected numbers follow
 * from the geometry or the easing, so changing a formula means working them out again.
 */
#include <gtest/gtest.h>

#include "engine/picture/camera.h"
#include "engine/picture/line.h"
#include "tests/support/made_object.h"
#include "tests/support/stepped_engine.h"
#include "ui/visuals/billboard_y.h"
#include "ui/visuals/pose_baker.h"
#include "ui/visuals/smooth_transform_with_loop.h"

using namespace game;

namespace {

struct Visuals : testing::Test {
  SteppedEngine engine;
};

}  // namespace

TEST_F(Visuals, SignsFaceTheCameraAndKeepTheirSizeOnTheScreen) {
  SceneObject::Make("updates")->Add<UpdateManager>();
  const auto camera = SceneObject::Make("camera")->Add<Camera>();
  camera->fieldOfView = 60;
  camera->Owner().SetForward({0, -1, 1});
  const auto sign = MakeObject(R"({"scale": 2, "components": {"BillboardY": {"isFakeOrthographic": true}}})");
  for (const float distance : {20.0f, 40.0f}) {
    sign->SetPosition({0, 0, distance});
    engine.Frame();
    EXPECT_GT(Dot(sign->Forward(), camera->Owner().Forward()), 0.9999f);
    // 1.1547 is 2 * tan(30°), the height seen at distance 1 with a field of view of 60. The sign's
    // own scale of 2 stays the base: 2.309 at 20 and 4.619 at 40. Were the scaled size taken as
    // the new base, the second would be too large. The distance is the straight one, not the depth
    // along the tilted view.
    EXPECT_NEAR(sign->LocalScale().x, 2 * 1.1547f * distance / 20, 0.001f);
  }
}

TEST_F(Visuals, RopesSagAsFarAsTheyAreLong) {
  const auto rope = MakeObject(R"({
    "components": {"Rope": {"pointA": "#A", "pointB": "#B", "nodeCount": 21, "ropeWidth": 0}},
    "children": [{"name": "A"}, {"name": "B"}]})");
  for (const auto& [distance, lowest] : {std::pair{2.0f, -0.995f}, {0.5f, -0.5f}}) {
    rope->FindChild("B")->SetPosition({distance, 0, 0});
    engine.Frame();
    // With a width of 0 the bounds reach no lower than the line itself, so min.y is the rope's
    // lowest point.
    EXPECT_NEAR(rope->Get<Line>()->WorldBounds().min.y, lowest, 0.01f);
  }
}

TEST_F(Visuals, APoseIsKeptAndTakenAgain) {
  const auto figure = MakeObject(R"({
    "components": {"PoseBaker": {"autoIncludeAllChildren": true}},
    "children": [{"name": "Hips", "position": [0, 1, 0], "children": [{"name": "Spine", "position": [0, 0.5, 0]}]},
                 {"name": "Tail", "position": [0, 0.8, -1]}]})");
  const auto baker = figure->Get<PoseBaker>();
  const auto spine = figure->FindChild("Hips/Spine"), tail = figure->FindChild("Tail");
  EXPECT_EQ(baker->GetRelativePath(*spine), "Hips/Spine");
  baker->BakePose();
  figure->SetPosition({5, 0, 0});
  spine->SetLocalRotation(Quaternion::Euler(0, 90, 0));
  spine->SetLocalPosition({1, 1, 1});
  tail->SetLocalPosition({});
  // The pose is kept by path, and "Tail" no longer leads anywhere. The renamed object therefore
  // stays where it was put, and the others still get their pose back.
  tail->SetName("Stump");
  baker->ApplyBakedPose();
  EXPECT_EQ(figure->Position(), Vector3());
  EXPECT_EQ(spine->LocalPosition(), (Vector3{0, 0.5f, 0}));
  EXPECT_EQ(spine->LocalRotation(), Quaternion());
  EXPECT_EQ(tail->LocalPosition(), Vector3());
}

TEST_F(Visuals, ThingsFloatThereAndBack) {
  struct Case {
    const char* loop;
    // The way is eased as 3t² - 2t³. After 2.5 seconds a loop is a quarter into its second way:
    // 0.1875 - 0.03125 = 0.156, or 1.56 of 10. Going back from the far end gives 10 - 1.56 = 8.44.
    float after1, after2AndAHalf;  // seconds; one way takes 2
  };
  for (const Case& c : {Case{"Once", 5, 10}, Case{"Loop", 5, 1.56f}, Case{"PingPong", 5, 8.44f}}) {
    const auto thing = MakeObject(std::string(R"({"position": [0, 1, 0], "components": {"SmoothTransformWithLoop": {
      "targetPositionOffset": [0, 10, 0], "duration": 2, "loopType": ")") +
                                  c.loop + "\"}}}");
    engine.Run(1);
    EXPECT_NEAR(thing->Position().y, 1 + c.after1, 0.2f) << c.loop;
    engine.Run(1.5);
    EXPECT_NEAR(thing->Position().y, 1 + c.after2AndAHalf, 0.2f) << c.loop;
    thing->SetActive(false);
    // Turning it off puts it back at its start at once, without another frame.
    EXPECT_EQ(thing->Position().y, 1) << c.loop;
  }
}
