// Screens over a player's data, with a finger for them, over several runs on the same device.
#pragma once
#include <gmock/gmock.h>

#include <string>

#include "engine/content/templates.h"
#include "engine/picture/window.h"
#include "engine/screen/text.h"
#include "tests/support/finger.h"
#include "tests/support/player_game.h"
#include "ui/layer_manager.h"

namespace game {

struct ScreenGame : testing::Test {
  explicit ScreenGame(std::string config = "{}") : game(std::move(config)) { Window::SetShape({.size = {1080, 2400}}); }
  ~ScreenGame() override { Window::Close(); }

  void OpenScreens() {
    Instantiate(Templates::Get("managers/screens"));
    game.Frame();
  }
  static LayerManager& Layers() { return *LayerManager::Instance(); }
  static bool IsOpen(LayerType type) { return Layers().IsLayerActive(type); }
  static Ref<SceneObject> Part(LayerType type, std::string_view path) {
    return Layers().GetLayer(type)->Owner().FindChild(path);
  }
  static bool IsShown(LayerType type, std::string_view path) { return Part(type, path)->IsActiveInScene(); }
  static std::string TextAt(LayerType type, std::string_view path) { return Part(type, path)->Get<Text>()->GetText(); }
  // The short message over everything else, which goes at a touch.
  std::string TakeMessage() {
    if (!IsOpen(LayerType::Feedback)) return "";
    const std::string message = Layers().GetLayer(LayerType::Feedback)->GetInChildren<Text>()->GetText();
    Touch(LayerType::Feedback, "Panel");
    return message;
  }

  // Once the screen stands still, and the player has seen what is on it.
  void Touch(LayerType type, std::string_view path, Finger::Place place = Finger::Place::current()) {
    game.Run(1);
    Tap(Part(type, path), place);
    game.Frame();
  }
  PlayerGame game;
};

}  // namespace game
