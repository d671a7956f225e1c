// The map that a player has at hand, in the running game.
//   PICTURES=/tmp build/test_app --gtest_filter=Minimap.*      leaves pictures of it, small and opened
#include <gtest/gtest.h>

#include <cstdlib>

#include "engine/content/scenes.h"
#include "engine/picture/window.h"
#include "engine/space/navigation.h"
#include "player/movement/player_character_pure_movement_controller.h"
#include "player/player_instance.h"
#include "playerdata/data_manager.h"
#include "save/records/player_data.h"
#include "tests/support/finger.h"
#include "tests/support/stepped_game.h"
#include "world/minimap/minimap_land.h"
#include "world/minimap/static_minimap_controller.h"
#include "world/minimap/static_minimap_item.h"

using namespace game;

namespace {

const char* const Folder = std::getenv("PICTURES");

TEST(Minimap, Pictures) {
  if (!Folder) GTEST_SKIP() << "no folder for them";
  engine::SteppedGame game;
  game.Phone().isOnline = false;
  Window::Open({.width = 540, .height = 1170, .shown = false});
  Loop::SetDrawing(false);
  DataManager::InitData();
  DataManager::PlayerData->SelectedCharacterId = 1;
  DataManager::SaveData();
  game.Run(1);
  game.Quit();
  Scenes::Load("S_Loading");
  ASSERT_TRUE(game.RunUntil([] { return PlayerInstance::Instance() && !Scene::Find("S_Loading"); }, 20));
  game.Run(8);
  const auto minimap = StaticMinimapController::Instance();
  ASSERT_TRUE(minimap);
  ASSERT_TRUE(game.RunUntil([] { return FindFirst<MinimapLand>()->IsDrawn(); }));
  const auto keep = [&](const std::string& name) {
    Loop::SetDrawing(true);
    {
      const Sprite::Hurry hurry;
      game.Frame(), game.Frame();
    }
    Loop::SetDrawing(false);
    Window::SavePicture(Format("{0}/minimap_{1}.png", Folder, name));
  };
  keep("beach");
  for (const auto& item : FindAll<StaticMinimapItem>()) {
    std::printf("%s %d %d", item->Owner().Name().c_str(), int(bool(item->InstantiatedUI)), int(item->IsInit));
    if (item->InstantiatedUI) {
      auto& r = *RectTransform::Of(*item->InstantiatedUI);
      std::printf(" at %g %g scale %g active %d parent %s", r.AnchoredPosition().x, r.AnchoredPosition().y,
                  item->InstantiatedUI->Scale().x, int(item->InstantiatedUI->IsActiveInScene()),
                  item->InstantiatedUI->Parent()->Name().c_str());
    }
    std::printf("\n");
  }
  if (std::getenv("SHORT")) return;
  const auto goTo = [&](Vector3 place) {
    PlayerInstance::Instance()->MovementController->TeleportTo(Navigation::Nearest(place, 5).value_or(place));
    game.Run(3);
  };
  goTo({2, 3, 60});
  keep("small");
  Tap(minimap->Owner().FindChild("Mask"));
  game.Run(0.5);
  keep("opened");
  for (const std::string& problem : game.Problems()) ADD_FAILURE() << problem;
  Loop::SetDrawing(true);
  Window::Close();
}

}  // namespace
