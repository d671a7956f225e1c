// A hunt as players see it, with all ways of thinking. To look at it:
//   PICTURES=/tmp build/test_enemies --gtest_filter=Hunt.Pictures
#include <gtest/gtest.h>

#include <cstdlib>

#include "engine/content/files.h"
#include "engine/content/scenes.h"
#include "engine/content/templates.h"
#include "engine/picture/window.h"
#include "engine/space/navigation.h"
#include "player/player_animation_handler.h"
#include "player/player_instance.h"
#include "tests/support/stepped_game.h"

namespace game {
namespace {

TEST(Hunt, Pictures) {
  const char* const folder = std::getenv("PICTURES");
  // Without the variable the test is skipped before anything is loaded or opened.
  if (!folder) GTEST_SKIP();
  SteppedGame game;
  ContentFiles::SetFolders({"content", "tests/content"});
  // Each place gets a fresh window and scene, so no hunt begins with what the one before left
  // behind.
  for (const Vector3 place : {Vector3{0, 0, 1}, Vector3{-8, 0, -18}, Vector3{7, 0, -18}}) {
    Window::Open({.width = 540, .height = 960, .shown = false});
    Loop::SetDrawing(false);
    Scenes::Load("Hunt");
    ASSERT_TRUE(game.RunUntil([] { return PlayerInstance::Instance() != nullptr; }));
    Navigation::BuildNow();
    const auto hero = PlayerInstance::Instance();
    hero->AnimationHandler->EnableSleep(false);
    // The hero is switched off for the jump, so his components start anew at the new place.
    hero->Owner().SetActive(false);
    hero->Owner().SetPosition(place);
    hero->Owner().SetActive(true);
    for (int i = 0; i < 8; ++i) {
      // Drawing stays off while 0.8 s pass, and then a single frame is drawn for the picture. The
      // file name holds x and the number, which differ for all 24.
      game.Run(0.8);
      Loop::SetDrawing(true);
      game.Frame();
      Window::SavePicture(Format("{0}/hunt_{1}_{2}.png", folder, place.x, i));
      Loop::SetDrawing(false);
    }
    Scene::Find("Hunt")->End();
    Window::Close();
  }
  ContentFiles::SetFolders({"content"});
}

}  // namespace
}  // namespace game
