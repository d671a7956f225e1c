// The stack of screens, with the game's own templates, and a finger for them.
#pragma once
#include <gtest/gtest.h>

#include <string>

#include "engine/content/templates.h"
#include "engine/picture/window.h"
#include "engine/screen/text.h"
#include "tests/support/finger.h"
#include "tests/support/stepped_game.h"
#include "ui/layer_manager.h"

namespace game {

struct Stack : testing::Test {
  Stack() { Window::SetShape({.size = {1080, 2400}}); }
  ~Stack() override { Window::Close(); }
  void Open() {
    Instantiate(Templates::Get("managers/screens"));
    game.Frame();
  }
  static LayerManager& Layers() { return *LayerManager::Instance(); }
  void Click(const Ref<LayerBase>& layer, std::string_view path) {
    game.Run(0.5);  // until it stands open
    Tap(layer->Owner().FindChild(path));
  }
  SteppedGame game;
};

inline std::string TextAt(const Ref<LayerBase>& layer, std::string_view path) {
  return layer->Owner().FindChild(path)->Get<Text>()->GetText();
}

}  // namespace game
