#include "modes/game_mode_layer.h"

#include "engine/base/register.h"
#include "modes/mode_ui.h"
#include "ui/layer_manager.h"

COMPONENT(game::GameModeLayer)

namespace game {

void GameModeLayer::InitLayer() {
  for (const Ref<ModeUI>& card : _modeUIs)
    if (card) card->SetupData();
}

void LayerManager::ShowGameModeLayer() {
  Open<GameModeLayer>(LayerType::GameMode);
  ShowTopbarLayer();
}

}  // namespace game
