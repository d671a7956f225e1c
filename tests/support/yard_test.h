// A test in one of the developers' yards (tests/content/scenes), led by keys.
//
//   struct Workshop : YardTest { Workshop() { Enter("Workshop"); } };
//   TEST_F(Workshop, ...) { Hold("Right", 0.5); Keep("dash"); }        // PICTURES/Workshop dash.png
#pragma once
#include <gtest/gtest.h>

#include <cstdlib>
#include <string>

#include "engine/content/files.h"
#include "engine/content/scenes.h"
#include "engine/picture/sprite.h"
#include "engine/picture/window.h"
#include "player/movement/player_character_pure_movement_controller.h"
#include "player/player_instance.h"
#include "tests/support/stepped_game.h"

namespace game {

class YardTest : public testing::Test {
 protected:
  YardTest() {
    ContentFiles::SetFolders({"content", "tests/content"});
    if (TakesPictures()) Window::Open({.width = 540, .height = 1170, .shown = false});
    Loop::SetDrawing(false);
  }
  ~YardTest() override {
    engine.Kill();
    Loop::SetDrawing(true);
    Window::Close();
    ContentFiles::SetFolders({"content"});
  }
  void Enter(const char* scene) {
    const auto load = Scenes::Load(scene);
    Start(load->Done());  // which says what is wrong with it
    ASSERT_TRUE(engine.RunUntil([&] { return load->Progress() == 1; }));
    engine.Run(0.2);
  }

  static Ref<SceneObject> Root(std::string_view name) {  // of the scene's objects
    for (const Scene* scene : Scene::Loaded())
      for (SceneObject* root : scene->Roots())
        if (root->Name() == name) return *root;
    return {};
  }

  static void KeyDown(const char* key) { Window::KeyChanged()({.key = key, .pressed = true}); }
  static void KeyUp(const char* key) { Window::KeyChanged()({.key = key, .pressed = false}); }
  void Hold(const char* key, double seconds) {
    KeyDown(key);
    engine.Run(seconds);
    KeyUp(key);
    engine.Frame();
  }
  void Press(const char* key) { Hold(key, SteppedEngine::FrameLength); }

  static bool TakesPictures() { return std::getenv("PICTURES") != nullptr; }
  void Keep(std::string_view name) {
    if (!TakesPictures()) return;
    Loop::SetDrawing(true);
    const Sprite::Hurry hurry;
    for (int i = 0; i < 3; ++i) engine.Frame(0);  // what is new on it needs a few frames
    Loop::SetDrawing(false);
    const char* const album = testing::UnitTest::GetInstance()->current_test_info()->test_suite_name();
    Window::SavePicture(Format("{0}/{1} {2}.png", std::getenv("PICTURES"), album, name));
  }

  SteppedGame engine;
};

}  // namespace game
