// The stack of screens, with the game's own templates, and a finger for them.
#pragma once
#include <gtest/gtest.h>

#include <string>

#include "engine/content/templates.h"
#include "engine/picture/window.h"
#include "engine/screen/button.h"
#include "engine/screen/text.h"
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
  SteppedGame game;
};

inline std::string TextAt(const Ref<LayerBase>& layer, std::string_view path) {
  return layer->Owner().FindChild(path)->Get<Text>()->GetText();
}
inline void Click(const Ref<LayerBase>& layer, std::string_view path) {
  layer->Owner().FindChild(path)->Get<Button>()->Click();
}

}  // namespace game
