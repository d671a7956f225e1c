/*
 * Tests the map on the screen, the picture it shows and the map drawn by a camera with its
 * hexagonal fog. The widget tests change the world or touch the glass, let the stepped game run
 * for a moment, and then compare where the marks are in pixels; without that run, layout and
 * animations would not have caught up. The drawing is checked by the colours of chosen points, the
 * grid by going to a cell and back. The fog tests store a state before the object is made, because
 * it is read at the start, and then compare it with the tiles and the stored text.
 */
#include <gmock/gmock.h>

#include "core/game_events.h"
#include "engine/base/per_run.h"
#include "engine/content/templates.h"
#include "engine/device/preferences.h"
#include "engine/picture/sprite_renderer.h"
#include "player/player_instance.h"
#include "playerdata/data_manager.h"
#include "save/records/player_data.h"
#include "tests/support/finger.h"
#include "tests/support/made_object.h"
#include "tests/support/stepped_game.h"
#include "world/minimap/biome_fog.h"
#include "world/minimap/land_drawing.h"
#include "world/minimap/land_survey.h"
#include "world/minimap/minimap_camera.h"
#include "world/minimap/minimap_interaction_controller.h"
#include "world/minimap/minimap_zone_fog_manager.h"
#include "world/minimap/static_minimap_controller.h"
#include "world/minimap/static_minimap_item.h"

using namespace game;
using engine::MakeObject;
using testing::ElementsAre;

namespace {

// The game's own map, with somebody to follow and a camp in the world.
class MinimapTest : public testing::Test {
 protected:
  // The window is opened before anything is laid out, since the canvas takes its size from it. The
  // hero is the target in the middle and the camp a static mark 20 to the east, so their distance
  // on the screen gives the scale. The last run lets marks and layout settle.
  MinimapTest() {
    Window::Open({.width = 1080, .height = 2340, .shown = false});
    Loop::SetDrawing(false);
    hero = Mark(R"({"IsTarget": true})", {0, 0, 0});
    camp = Mark(R"({"IsStatic": true})", {20, 0, 0});
    const auto canvas =
        MakeObject(R"({"components": {"RectTransform": {"place": "fill"}, "Canvas": {}, "CanvasScaler": {}}})");
    minimap = Instantiate(Templates::Get("widgets/minimap"), canvas)->Get<StaticMinimapController>();
    mask = minimap->Owner().FindChild("Mask");
    game.Run(0.1);
  }
  ~MinimapTest() override {
    Loop::SetDrawing(true);
    Window::Close();
  }

  // The fields are pasted in as JSON text and have to be a whole object. The place is set after
  // the item is made but before the game runs again.
  static Ref<StaticMinimapItem> Mark(const std::string& fields, Vector3 place) {
    const auto item = MakeObject(R"({"components": {"StaticMinimapItem": )" + fields + "}}")->Get<StaticMinimapItem>();
    item->Owner().SetPosition(place);
    return item;
  }
  // From the middle of the map, in pixels.
  Vector2 SeenAt(const Ref<StaticMinimapItem>& item) const {
    return RectTransform::WorldToScreen(item->InstantiatedUI->Position()) -
           RectTransform::WorldToScreen(RectTransform::Of(*mask)->WorldCenter());
  }
  void DragMap(Vector2 way) { Drag(mask, way); }

  // Declared first, so the stepped game is there before the constructor's body runs and goes after
  // the references below.
  engine::SteppedGame game;
  Ref<StaticMinimapItem> hero, camp;
  Ref<StaticMinimapController> minimap;
  Ref<SceneObject> mask;
};

TEST_F(MinimapTest, FollowsTheHeroAndStaysOnTheMap) {
  // Pixels for one metre, as the camp is 20 metres to the east.
  const float metre = SeenAt(camp).x / 20;
  EXPECT_GT(metre, 1);
  hero->Owner().SetPosition({10, 5, 40});
  game.Run(0.1);
  EXPECT_EQ(SeenAt(hero), Vector2{});
  // The camp is now 10 east and 40 south of the hero. North is up, and the hero's height of 5 must
  // not move anything.
  EXPECT_LT((SeenAt(camp) - Vector2{10, -40} * metre).Length(), 0.5f);
  hero->Owner().SetPosition({-118, 0, 40});  // at the edge it is the hero who moves
  game.Run(0.1);
  // The view stops before the edge, so the hero leaves the middle by more than 20 metres' worth of
  // pixels.
  EXPECT_LT(SeenAt(hero).x, -20 * metre);
}

TEST_F(MinimapTest, TurnsWithTheCamera) {
  const auto eye = SceneObject::Make("eye");
  eye->Add<Camera>();
  eye->SetLocalEulerAngles({40, 90, 0});  // looks to the east
  game.Run(0.1);
  // Looking east puts the east on top: the camp goes from the right of the middle to straight
  // above it.
  EXPECT_NEAR(SeenAt(camp).x, 0, 0.5f);
  EXPECT_GT(SeenAt(camp).y, 10);
}

TEST_F(MinimapTest, OpensIsDraggedAndCloses) {
  Tap(mask);
  game.Run(0.1);
  Tap(mask);  // while it opens: nothing
  game.Run(0.4);
  ASSERT_TRUE(minimap->IsExpanded());
  const float opened = mask->LocalScale().x;
  EXPECT_GT(opened, 2);

  const Vector2 before = SeenAt(camp);
  DragMap({60, 80});
  game.Run(0.02);
  EXPECT_LT((SeenAt(camp) - before - Vector2{60, 80}).Length(), 20);  // under the finger, but for its first pixels
  EXPECT_TRUE(minimap->IsExpanded());
  // A tap directly after the drag does not close the map. The next one does, so the drag may
  // swallow one tap and no more.
  Tap(mask);  // the same finger, as it leaves the glass
  game.Run(0.5);
  EXPECT_TRUE(minimap->IsExpanded());

  Tap(mask);
  game.Run(0.4);
  EXPECT_FALSE(minimap->IsExpanded());
  EXPECT_EQ(mask->LocalScale().x, 1);
  // Closing also takes back the drag: the hero is in the middle again.
  EXPECT_EQ(SeenAt(hero), Vector2{});
  DragMap({60, 0});  // only the opened map is dragged
  game.Run(0.02);
  EXPECT_EQ(SeenAt(hero), Vector2{});
}

TEST_F(MinimapTest, TakesADragThatBeganWhileItOpensAndForgetsOneThatTheHudEnds) {
  Tap(mask);
  Finger finger(mask);
  // The drag begins here, while the map still grows. The next 40 pixels then have to arrive whole,
  // within 1, as the first pixels of the drag are already spent.
  finger.MoveBy({30, 0});
  game.Run(0.5);
  const Vector2 before = SeenAt(camp);
  finger.MoveBy({40, 0});
  game.Run(0.02);
  EXPECT_LT((SeenAt(camp) - before - Vector2{40, 0}).Length(), 1);

  // The finger leaves the glass while the map is off. Afterwards a single tap has to close the
  // map, so the broken drag must not swallow it like a finished one.
  minimap->Owner().SetActive(false);
  finger.Lift();
  minimap->Owner().SetActive(true);
  game.Run(0.3);
  Tap(mask);
  game.Run(0.4);
  EXPECT_FALSE(minimap->IsExpanded());
}

TEST_F(MinimapTest, CannotBeDraggedOffTheWorld) {
  Tap(mask);
  game.Run(0.5);
  // 9000 pixels in all, enough to reach the limit. One more drag must then change nothing, not
  // even by a fraction.
  for (int i = 0; i < 30; ++i) DragMap({0, 300}), game.Run(0.02);
  const float south = SeenAt(hero).y;
  DragMap({0, 300});
  game.Run(0.02);
  EXPECT_EQ(SeenAt(hero).y, south);
}

TEST_F(MinimapTest, MarksComeAndGoWithTheirObjects) {
  const Vector2 place = SeenAt(camp);
  camp->Owner().SetPosition({-20, 0, 0});
  game.Run(0.1);
  EXPECT_EQ(SeenAt(camp), place);  // it said that it never moves
  camp->Owner().SetActive(false);
  // The mark goes at once, without a run in between.
  EXPECT_FALSE(camp->InstantiatedUI);
  camp->Owner().SetActive(true);
  game.Run(0.1);
  // Switching the object on again reads its place anew: from 20 east to 20 west is the same
  // distance on the other side, so the sum is about zero.
  EXPECT_LT((SeenAt(camp) + place).Length(), 0.5f);

  // A newer target takes over the middle, and its order of -1 puts it behind the other marks. Once
  // it is destroyed, the hero has to be followed again.
  const auto other = Mark(R"({"IsTarget": true, "OrderInLayer": -1})", {0, 0, 30});
  EXPECT_EQ(other->InstantiatedUI->SiblingIndex(), 0);
  game.Run(0.1);
  EXPECT_EQ(SeenAt(other), Vector2{});
  Destroy(Ref<SceneObject>(other->Owner()));
  game.Run(0.1);
  EXPECT_EQ(SeenAt(hero), Vector2{});
}

TEST_F(MinimapTest, CloudsGoWithTheUnlockedBiomes) {
  // One sign for each zone, in the order of the list: # is under clouds, a dot is free.
  const auto covered = [&] {
    std::string result;
    for (const auto& zone : minimap->Get<StaticMinimapFogManager>()->Zones())
      result += zone.FogImage->Owner().IsActive() ? '#' : '.';
    return result;
  };
  EXPECT_EQ(covered(), ".##");
  // The number counts from zero here: 2 frees the third zone and leaves the second covered.
  GameEvents::OnBiomeUnlocked(2);
  EXPECT_EQ(covered(), ".#.");
  // There is no zone 7, which has to be borne without harm. HideAllZones then puts the clouds back
  // over the zones, even over the first.
  GameEvents::OnBiomeUnlocked(7);
  minimap->Get<StaticMinimapFogManager>()->HideAllZones();
  EXPECT_EQ(covered(), "###");

  DataManager::InitData();
  // The stage has to be set before the new map is made, which takes its zones from it. Stage 2
  // frees the first two zones, unlike the event above.
  DataManager::PlayerData->MapStage = 2;
  Destroy(Ref<SceneObject>(minimap->Owner()));
  minimap =
      Instantiate(Templates::Get("widgets/minimap"), FindFirst<Canvas>()->Owner())->Get<StaticMinimapController>();
  game.Run(0.1);
  EXPECT_EQ(covered(), "..#");
}

// ---- the drawing ----

TEST(LandDrawing, ShowsWhatIsThere) {
  const LandSurvey land = LandSurvey::Read("World_01_Biome_01");
  const PaperPicture picture = DrawLand(land, 1);
  ASSERT_EQ(picture.size, (Vector2Int{240, 240}));
  struct Case {
    const char* what;
    int x, z;
    bool (*isRight)(int red, int green, int blue, int alpha);
  };
  for (const Case& each : {
           Case{"lake", -27, -22, [](int r, int, int b, int) { return b > r + 30; }},
           {"sea", -60, -108, [](int r, int, int b, int) { return b > r + 30; }},
           {"meadow", -16, 36, [](int r, int g, int b, int) { return g > r && g > b + 50; }},
           {"the way to the north", 0, 96, [](int r, int g, int b, int) { return r > g && g > b; }},
           {"where nobody gets to: only a sketch", -108, 0, [](int r, int g, int b, int) { return r >= g && g > b; }},
           {"the paper's edge", -119, 119, [](int, int, int, int a) { return a < 60; }},
       }) {
    // Row 0 is the north at z = 119, column 0 the west at x = -120, with four bytes a pixel. The
    // lake at (-27, -22) is in row 141, column 93: pixel 33933, byte 135732.
    const size_t pixel = static_cast<size_t>((119 - each.z) * 240 + each.x + 120) * 4;
    const uint8_t* const p = &picture.pixels[pixel];
    // The plus signs in the message make numbers of the bytes, which would be printed as
    // characters otherwise.
    EXPECT_TRUE(each.isRight(p[0], p[1], p[2], p[3]))
        << each.what << ": " << +p[0] << " " << +p[1] << " " << +p[2] << " " << +p[3];
  }
}

// ---- the map that a camera draws ----

TEST(HexGrid, FindsEachCellAgain) {
  const HexGrid grid{{10, 0, -40}, {500, 500}, 30};
  EXPECT_EQ(grid.Columns(), 10);
  EXPECT_EQ(grid.Rows(), 12);
  for (int column = 0; column < grid.Columns(); ++column)
    for (int row = 0; row < grid.Rows(); ++row)
      for (const Vector3 aside : {Vector3{}, Vector3{20, 0, 8}, Vector3{-20, 0, -8}, Vector3{0, 0, 25}})
        EXPECT_EQ(grid.WorldToCell(grid.CellToWorld({column, row}) + aside), (HexCell{column, row}));
}

TEST(HexFog, RemembersItsZones) {
  engine::SteppedGame game;
  // The stored text has a space and a part that is no number. Zones 2 and 4 are still read, the x
  // is dropped, and zone 0 is open without being stored, which gives 0,2,4.
  Preferences::SetText("HexFogState", "2, 4,x");
  // Tile 2_0 belongs to zones 2 and 3, and the tile of zone 4 is far out at column 90.
  const auto fog = MakeObject(R"({"components": {"MinimapZoneFogManager": {"_fogSprite": "paper", "_zones": [
    {"ZoneId": 0, "OwnedCells": [{"column": 0, "row": 0}]},
    {"ZoneId": 2, "OwnedCells": [{"column": 1, "row": 0}, {"column": 2, "row": 0}]},
    {"ZoneId": 3, "OwnedCells": [{"column": 2, "row": 0}, {"column": 3, "row": 0}]},
    {"ZoneId": 4, "OwnedCells": [{"column": 90, "row": 0}]}]}}})")
                       ->Get<MinimapZoneFogManager>();
  game.Run(0.1);
  const auto covered = [&] {
    std::string result;
    for (const char* tile : {"0_0", "1_0", "2_0", "3_0"})
      result += fog->Owner().FindChild(std::string("HexFogContainer/HexFog_") + tile)->IsActive() ? '#' : '.';
    return result;
  };
  EXPECT_EQ(covered(), "...#");
  EXPECT_EQ(Preferences::GetText("HexFogState"), "0,2,4");
  fog->LockZone(3);  // shares a tile with zone 2
  // The last change decides about a shared tile: locking zone 3 covers 2_0 although zone 2 is
  // open.
  EXPECT_EQ(covered(), "..##");
  fog->UnlockZone(3);
  EXPECT_EQ(covered(), "....");
  EXPECT_EQ(Preferences::GetText("HexFogState"), "0,2,3,4");
  // The zone that is listed first owns the shared tile. The result is its index in the list, 1,
  // and not its ZoneId, 2.
  EXPECT_EQ(fog->GetCellOwnerZoneIndex({2, 0}), 1);
}

// Whatever reached the disk until then.
TEST(HexFog, LosesNothingWhenTheAppIsKilledAsItStarts) {
  // Each round lets a few more changes reach the disk before it breaks: with 0 the first one
  // throws, with 7 the eighth. The stored zones have to be whole wherever the start is cut off.
  for (int changes = 0; changes < 8; ++changes) {
    engine::SteppedGame game;
    Preferences::SetText("HexFogState", "0,2,4");
    // The good state has to be on the disk before the counting begins, or the loss would be the
    // test's own.
    Preferences::Flush();
    game.Run(0.1);
    game.Disk().onChange = [left = changes](std::string_view, const std::string&) mutable {
      if (left-- <= 0) throw std::runtime_error("the app is gone");
    };
    MakeObject(
        R"({"components": {"MinimapZoneFogManager": {"_zones": [{"ZoneId": 0}, {"ZoneId": 2}, {"ZoneId": 4}]}}})");
    game.Run(0.1);
    game.Kill();
    // The disk has to work again before the text is read back.
    game.Disk().onChange = {};
    EXPECT_EQ(Preferences::GetText("HexFogState"), "0,2,4") << changes;
  }
}

class CameraMapTest : public testing::Test {
 protected:
  CameraMapTest() {
    camera = MakeObject(R"({"components": {"MinimapCamera": {"CaptureCamera": "#Eye"}},
      "children": [{"name": "Eye", "components": {"Camera": {"picture": "minimap 64x64"}}}]})")
                 ->Get<MinimapCamera>();
    display = SceneObject::Make("display");
    display->Add<RectTransform>();
    const auto document = engine::JsonDocument::Parse("{}");
    controller =
        MakeObject(
            R"({"components": {"RectTransform": {}, "MinimapInteractionController": {"MinimapRectTransform": "."}}})")
            ->Get<MinimapInteractionController>();
    game.Run(0.04);
    controller->InitCamera(camera);
  }
  // Calls the handlers by hand in the order of a real drag. The click at the end belongs to it,
  // and the controller has to tell it from a tap.
  void DragBy(Vector2 way) {
    engine::Touch touch{.delta = way};
    controller->OnPointerDown(touch);
    controller->OnBeginDrag(touch);
    controller->OnDrag(touch);
    controller->OnPointerClick(touch);
  }
  void TapIt() {
    engine::Touch touch;
    controller->OnPointerDown(touch);
    controller->OnPointerClick(touch);
  }
  engine::SteppedGame game;
  Ref<MinimapCamera> camera;
  Ref<SceneObject> display;
  Ref<MinimapInteractionController> controller;
};

TEST_F(CameraMapTest, ZoomsPansAndComesBack) {
  TapIt();
  game.Run(0.1);
  // On its way from 25 to 75: the zoom takes time and does not jump.
  EXPECT_GT(camera->FieldOfView, 30);
  game.Run(2);
  EXPECT_EQ(camera->FieldOfView, 75);
  EXPECT_EQ(controller->Owner().LocalScale().x, 2.5f);
  DragBy({100, 0});
  // A drag of 100 pixels moves the view by 10 metres.
  EXPECT_EQ(controller->PanOffset(), (Vector3{10, 0, 0}));
  EXPECT_TRUE(controller->IsZoomedIn());  // a drag is no tap
  DragBy({3000, 3000});
  // The length of the offset is limited, not its x and z one by one, so a slanting drag gets no
  // further than a straight one.
  EXPECT_NEAR(controller->PanOffset().Length(), 100, 0.01f);
  EXPECT_EQ(camera->CaptureCamera->Position(), controller->PanOffset());
  TapIt();
  TapIt();  // again, before it is small
  game.Run(0.1);
  // The third tap of an odd row, begun on the large map. It has to end small, whatever movement
  // was cut short.
  TapIt();
  game.Run(2);
  EXPECT_EQ(camera->FieldOfView, 25);
  EXPECT_EQ(controller->PanOffset(), Vector3{});
  EXPECT_GT(camera->MovementSmoothing, 0);
}

}  // namespace
