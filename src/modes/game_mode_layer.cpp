/*
 * Opens the list of game modes and has each card set up its data, again after a boss is first
 * killed.
 */
#include "modes/game_mode_layer.h"

#include "core/game_events.h"
#include "engine/base/register.h"
#include "modes/mode_ui.h"
#include "ui/layer_manager.h"

COMPONENT(game::GameModeLayer)

namespace game {

void GameModeLayer::InitLayer() {
  // Empty slots in the list of cards are allowed and skipped.
  for (const Ref<ModeUI>& card : _modeUIs)
    if (card) card->SetupData();
}

// The hero may fight on behind it.
void GameModeLayer::RegisterEvents() { Listen(GameEvents::OnBossFirstKill, &GameModeLayer::InitLayer); }

void LayerManager::ShowGameModeLayer() {
  Open<GameModeLayer>(LayerType::GameMode);
  ShowTopbarLayer();
}

}  // namespace game
