/*
 * Checks how rectangles follow their parents, their edges and their objects, by comparing corners
 * and positions in world units. The fixture's canvas reaches from (0, 0) to (1000, 2000), so an
 * element at {0, 0} has its centre at (500, 1000). Corners count from the lower left by way of the
 * upper left. Results are read right after each change, without a frame between.
 */
#include "tests/engine/screen/screen_fixture.h"

using namespace engine;

using RectTransforms = ScreenTest;

TEST_F(RectTransforms, FollowTheirParentThroughAnchors) {
  const auto panel = Add("panel", {0, 0}, {400, 300});
  const auto bar = Add("bar", {0, 0}, {10, 10}, Ref<SceneObject>(panel->Owner()));
  bar->SetPlace("fill-top");
  bar->SetHeight(50);
  EXPECT_EQ(bar->Size(), (Vector2{400, 50}));
  // The panel reaches from (300, 850) to (700, 1150), and the bar takes the upper 50 of it.
  EXPECT_EQ(bar->WorldCorners()[0], (Vector3{300, 1100, 0}));
  EXPECT_EQ(bar->WorldCorners()[2], (Vector3{700, 1150, 0}));
  panel->SetSize({600, 300});
  panel->SetAnchoredPosition({0, -100});
  EXPECT_EQ(bar->Width(), 600);
  EXPECT_EQ(bar->WorldCorners()[1], (Vector3{200, 1050, 0}));

  Window::SetShape({.size = {500, 2000}});  // half as wide: all is half as large
  EXPECT_EQ(panel->WorldCorners()[3] - panel->WorldCorners()[0], (Vector3{300, 0, 0}));
}

TEST_F(RectTransforms, KeepTheirCornersWhenOneEdgeMoves) {
  const auto panel = Add("panel", {30, 20}, {400, 300});
  // With the pivot in the upper left corner, moving the left edge has to move the pivot too, or
  // the right side would not stay.
  panel->SetPivot({0, 1});
  const auto before = panel->WorldCorners();
  panel->SetOffsetMin(panel->OffsetMin() - Vector2{50, 0});
  EXPECT_EQ(panel->WorldCorners()[2], before[2]);
  EXPECT_EQ(panel->WorldCorners()[0], before[0] - Vector3(50, 0, 0));
  panel->SetOffsetMax(panel->OffsetMax() + Vector2{0, 70});
  EXPECT_EQ(panel->Size(), (Vector2{450, 370}));
  EXPECT_EQ(panel->WorldCorners()[0], before[0] - Vector3(50, 0, 0));
}

TEST_F(RectTransforms, HaveAnAnchoredPositionThatFollowsWhenCodePlacesTheObject) {
  const auto icon = Add("icon", {0, 0}, {100, 100});
  icon->SetPlace("top-left");
  icon->Owner().SetPosition({100, 1900, 0});
  // Measured from the canvas's upper left corner at (0, 2000). Turning the object afterwards
  // leaves its pivot, and so this distance, alone.
  EXPECT_EQ(icon->AnchoredPosition(), (Vector2{100, -100}));
  icon->Owner().SetLocalEulerAngles({0, 0, 30});
  EXPECT_EQ(icon->AnchoredPosition(), (Vector2{100, -100}));

  const auto panel = Add("panel", {0, 0}, {200, 200});
  icon->Owner().SetParent(Ref<SceneObject>(panel->Owner()), Keep::World);
  EXPECT_EQ(icon->Owner().Position(), (Vector3{100, 1900, 0}));
  icon->SetAnchoredPosition({10, -10});
  // The panel's upper left corner is at (400, 1100), and the anchored position counts from there.
  // The copy made below keeps the same distance.
  EXPECT_EQ(icon->Owner().Position(), (Vector3{410, 1090, 0}));
  EXPECT_EQ(Instantiate(icon, Ref<SceneObject>(panel->Owner()))->Owner().Position(), (Vector3{410, 1090, 0}));
  icon->Owner().SetParent(canvas, Keep::Local);  // the same distance from the other's corner
  EXPECT_EQ(icon->Owner().Position(), (Vector3{10, 1990, 0}));
}

TEST_F(RectTransforms, ConvertBetweenTheScreenAndTurnedElements) {
  const auto card = Add("card", {100, 0}, {200, 100});
  card->Owner().SetLocalEulerAngles({0, 0, 90});
  card->Owner().SetLocalScale({2, 2, 1});
  // Turned and doubled, the card covers 500 to 700 across and 800 to 1200 up. The next point would
  // lie inside if the card were not turned.
  EXPECT_TRUE(card->ContainsScreenPoint({600, 1190}));
  EXPECT_FALSE(card->ContainsScreenPoint({790, 1000}));
  // 100 pixels up the screen is along the card's own x axis, and its scale of 2 halves that to 50.
  EXPECT_NEAR(card->ScreenToLocal({600, 1100})->x, 50, 0.01);
  const auto other = Add("other", {0, 0}, {10, 10});
  EXPECT_NEAR(card->PointIn(*other, {50, 0}).y, 100, 0.01);
  // A line of sight along the card's plane meets it nowhere, so there is no point to return.
  card->Owner().SetLocalEulerAngles({0, 90, 0});  // seen from its edge
  EXPECT_FALSE(card->ScreenToLocal({600, 1000}));
  card->Owner().SetLocalEulerAngles({});
  EXPECT_TRUE(card->ContainsScreenPoint({600, 1000}));
  card->Owner().SetLocalScale({0, 0, 1});  // shrunk to nothing: it catches no touch
  EXPECT_FALSE(card->ContainsScreenPoint({600, 1000}));
}
