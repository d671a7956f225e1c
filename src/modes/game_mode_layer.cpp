#include "modes/game_mode_layer.h"

#include "engine/base/register.h"
#include "modes/mode_ui.h"

COMPONENT(game::GameModeLayer)

namespace game {

void GameModeLayer::InitLayer() {
  for (const Ref<ModeUI>& card : _modeUIs)
    if (card) card->SetupData();
}

}  // namespace game
