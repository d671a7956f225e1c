// The map in the running game. Pictures of it, small and opened, on several devices; and of a hero whom the wood hides:
//   PICTURES=/tmp build/test_app --gtest_filter=Minimap.*
#include <gtest/gtest.h>

#include "enemies/spawning/ui_minimap_item_display.h"
#include "tests/support/finger.h"
#include "tests/support/play_test.h"
#include "ui/layer_manager.h"
#include "world/biomes/biome_manager.h"
#include "world/gates/gate_trigger.h"
#include "world/minimap/biome_fog.h"
#include "world/minimap/minimap_land.h"
#include "world/minimap/static_minimap_controller.h"
#include "world/minimap/static_minimap_item.h"

using namespace game;

namespace {

using Minimap = PlayTest;

// A boss that will be back in an hour, wherever the map's own ones are now.
void AddBoss(Vector3 place) {
  const auto sign = SceneObject::Make("boss");
  sign->SetPosition(place);
  // The sign sleeps while the item is added, so that the prefab is set before the item wakes. The
  // widget is expected right after SetActive(true), since the display is taken from it at once.
  sign->SetActive(false);
  const auto item = sign->Add<StaticMinimapItem>();
  item->CustomUIPrefab = Templates::Get("widgets/minimap_boss");
  sign->SetActive(true);
  const auto display = item->InstantiatedUI->Get<UI_MinimapItemDisplay>();
  display->SetBossSprite(Sprite::Load("things/boss"));
  display->SetRewardItem({RewardType::Weapon, 112, 1, Rarity::Epic});
  // In seconds: 1 hour, 2 minutes and 5 seconds.
  display->UpdateCountdownText(3725);
}

TEST_F(Minimap, ShowsTheWayOnOnceTheGuardHasFallen) {
  game.PlayAs(1);
  game.Run(8);
  const auto lock = FindFirst<GateTrigger>()->Owner().Parent()->Get<StaticMinimapItem>();
  const auto clouds = FindFirst<StaticMinimapFogManager>();
  EXPECT_TRUE(lock->InstantiatedUI);
  EXPECT_FALSE(clouds->IsZoneRevealed(1));
  BiomeManager::Instance()->UnlockBiomeByEnemyID(7);
  // The lock's widget doesn't have to vanish in the frame of the unlocking, so the test waits for
  // it before it asks about the zones. Only zone 1 may open; zone 2 stays under the clouds.
  EXPECT_TRUE(game.RunUntil([&] { return !lock->InstantiatedUI; }, 12));
  EXPECT_TRUE(clouds->IsZoneRevealed(1));
  EXPECT_FALSE(clouds->IsZoneRevealed(2));
}

TEST_F(Minimap, NoLessonIsWrittenAcrossIt) {
  game.PlayAs(1);
  game.Run(6);
  const auto words = LayerManager::Instance()->GetLayer(LayerType::Tutorial)->Owner().FindChild("Speech");
  const auto map = StaticMinimapController::Instance()->Owner().FindChild("Mask");
  // The first tap opens the map and the second closes it, so the words are checked against both of
  // its sizes.
  for (const char* state : {"opened", "closed"}) {
    Tap(map);
    game.Run(1);
    EXPECT_TRUE(words->IsActive());
    // Corner 2 is the upper right one and corner 0 the lower left one: the top of the words must
    // stay below the bottom of the map.
    EXPECT_LT(RectTransform::Of(*words)->WorldCorners()[2].y, RectTransform::Of(*map)->WorldCorners()[0].y) << state;
  }
}

TEST_F(Minimap, TheBackKeyClosesItBeforeItLeavesTheGame) {
  game.PlayAs(1);
  game.Run(6);
  const auto minimap = StaticMinimapController::Instance();
  Tap(minimap->Owner().FindChild("Mask"));
  game.Run(1);
  // In the first round the key finds the map open and only closes it, so the game has been left 0
  // times. In the second the map is closed already, and the same key leaves the game once.
  for (const bool wasOpen : {true, false}) {
    ASSERT_EQ(minimap->IsExpanded(), wasOpen);
    for (const bool pressed : {true, false}) Window::KeyChanged()({.key = "Escape", .pressed = pressed});
    game.Run(1);
    EXPECT_FALSE(minimap->IsExpanded());
    EXPECT_EQ(game.Phone().timesLeft, wasOpen ? 0 : 1);
  }
}

TEST_F(Minimap, Pictures) {
  if (!RunningGame::TakesPictures()) GTEST_SKIP() << "no folder for them";
  game.PlayAs(1);
  game.Run(8);
  const auto walkTo = [this](Vector3 place) { game.GoTo(place), game.Run(1.5); };
  const auto minimap = StaticMinimapController::Instance();
  ASSERT_TRUE(minimap);
  // The land isn't there from the first frame; a picture taken before it is drawn would show a map
  // without it.
  ASSERT_TRUE(game.RunUntil([] { return FindFirst<MinimapLand>()->IsDrawn(); }));
  game.Keep("beach");
  walkTo({0, 6, 88});
  Tap(minimap->Owner().FindChild("Mask"));
  game.Run(1);
  game.Keep("border");
  Drag(minimap->Owner().FindChild("Mask"), {0, -180});
  game.Keep("clouds", 0.3);
  Tap(minimap->Owner().FindChild("Mask"));
  walkTo({48, 4, 8});
  AddBoss({58, 4, 12});
  const auto mask = minimap->Owner().FindChild("Mask");
  struct Device {
    const char* name;
    int width, height;
  };
  // Two taps for each device, one to open and one to close, so that the next device begins with
  // the small map again.
  for (const Device& device : {Device{"phone", 540, 960}, {"long phone", 540, 1200}, {"tablet", 768, 1024}}) {
    Window::SetShape({.size = {device.width, device.height}});
    game.Run(0.1);
    game.Keep(Format("{0} small", device.name));
    Tap(mask);
    game.Run(0.5);
    game.Keep(Format("{0} opened", device.name));
    Tap(mask);
    game.Run(0.5);
  }
  // The x of the place becomes part of the picture's name, so two places with the same x would
  // share one name.
  for (const Vector3 place : {Vector3{-62, 4, -20}, {13.5f, 4, -11}, {-3.8f, 3, -67}}) {
    walkTo(place);
    game.Keep(Format("hidden {0}", place.x));
  }

  game.Quit();
  // The stage is changed in the record with which the new run begins. The controller is then
  // looked up again, because the one above belonged to the run that has been quit.
  game.PlayAs(1, [](PlayerData& player) { player.MapStage = 3; });
  Tap(StaticMinimapController::Instance()->Owner().FindChild("Mask"));
  for (const Vector3 place : {Vector3{4, 0, 240}, {4, 0, 480}}) {
    // The first visit gives the land time to come; the second puts the hero on the spot again once
    // it is there.
    game.GoTo(place), game.Run(8);  // the land comes
    game.GoTo(place), game.Run(1);
    game.Keep(Format("land at {0}", place.z), 0.5);
  }
}

}  // namespace
