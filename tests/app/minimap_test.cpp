// Pictures of the map in the running game, small and opened, on several devices and in several languages; and of a hero
// whom the wood hides:
//   PICTURES=/tmp build/test_app --gtest_filter=Minimap.*
#include <gtest/gtest.h>

#include <cstdlib>

#include "config/language_name.h"
#include "enemies/spawning/ui_minimap_item_display.h"
#include "engine/content/scenes.h"
#include "engine/picture/window.h"
#include "engine/space/navigation.h"
#include "player/movement/player_character_pure_movement_controller.h"
#include "player/player_instance.h"
#include "playerdata/data_manager.h"
#include "save/records/player_data.h"
#include "tests/support/finger.h"
#include "tests/support/stepped_game.h"
#include "ui/localization.h"
#include "world/minimap/minimap_land.h"
#include "world/minimap/static_minimap_controller.h"
#include "world/minimap/static_minimap_item.h"

using namespace game;

namespace {

const char* const Folder = std::getenv("PICTURES");

void GoTo(engine::SteppedGame& game, Vector3 place) {
  PlayerInstance::Instance()->MovementController->TeleportTo(Navigation::Nearest(place, 5).value_or(place));
  game.Run(1.5);
}

void Keep(engine::SteppedGame& game, const std::string& name) {
  Loop::SetDrawing(true);
  {
    const Sprite::Hurry hurry;
    game.Frame(), game.Frame();
  }
  Loop::SetDrawing(false);
  Window::SavePicture(Format("{0}/minimap_{1}.png", Folder, name));
}

// A boss that will be back in an hour, wherever the map's own ones are now.
void AddBoss(Vector3 place) {
  const auto sign = SceneObject::Make("boss");
  sign->SetPosition(place);
  sign->SetActive(false);
  const auto item = sign->Add<StaticMinimapItem>();
  item->CustomUIPrefab = Templates::Get("widgets/minimap_boss");
  sign->SetActive(true);
  const auto display = item->InstantiatedUI->Get<UI_MinimapItemDisplay>();
  display->SetBossSprite(Sprite::Load("👹"));
  display->SetRewardItem({RewardType::Weapon, 112, 1, Rarity::Epic});
  display->UpdateCountdownText(3725);
}

TEST(Minimap, Pictures) {
  if (!Folder) GTEST_SKIP() << "no folder for them";
  engine::SteppedGame game;
  game.Phone().isOnline = false;
  Window::Open({.width = 540, .height = 1170, .shown = false, .samples = 1});
  Loop::SetDrawing(false);
  DataManager::InitData();
  DataManager::PlayerData->SelectedCharacterId = 1;
  DataManager::PlayerData->MapStage = 2;
  DataManager::SaveData();
  game.Run(1);
  game.Quit();
  Scenes::Load("S_Loading");
  ASSERT_TRUE(game.RunUntil([] { return PlayerInstance::Instance() && !Scene::Find("S_Loading"); }, 20));
  game.Run(8);
  const auto minimap = StaticMinimapController::Instance();
  ASSERT_TRUE(minimap);
  ASSERT_TRUE(game.RunUntil([] { return FindFirst<MinimapLand>()->IsDrawn(); }));
  Keep(game, "beach");
  GoTo(game, {0, 6, 88});
  Tap(minimap->Owner().FindChild("Mask"));
  game.Run(1);
  Keep(game, "border");
  Tap(minimap->Owner().FindChild("Mask"));
  GoTo(game, {48, 4, 8});
  AddBoss({58, 4, 12});
  const auto mask = minimap->Owner().FindChild("Mask");
  struct Device {
    const char* name;
    int width, height;
  };
  for (const Device& device : {Device{"phone", 540, 960}, {"long phone", 540, 1200}, {"tablet", 768, 1024}}) {
    Window::SetShape({.size = {device.width, device.height}});
    game.Run(0.1);
    Keep(game, Format("{0} small", device.name));
    Tap(mask);
    game.Run(0.5);
    for (const auto language :
         {LanguageName::English, LanguageName::German, LanguageName::Arabic, LanguageName::Thai}) {
      Localization::SetCurrentLanguage(language);
      game.Run(0.1);
      Keep(game, Format("{0} {1}", device.name, LanguageName::GetLanguageName(language)));
    }
    Localization::SetCurrentLanguage(LanguageName::English);
    Tap(mask);
    game.Run(0.5);
  }
  for (const Vector3 place : {Vector3{-62, 4, -20}, {13.5f, 4, -11}, {-3.8f, 3, -67}}) {
    GoTo(game, place);
    Keep(game, Format("hidden {0}", place.x));
  }
  for (const std::string& problem : game.Problems()) ADD_FAILURE() << problem;
  Loop::SetDrawing(true);
  Window::Close();
}

}  // namespace
