#include "modes/game_mode_manager.h"

#include "engine/base/register.h"

COMPONENT(game::GameModeManager)

namespace game {

void GameModeManager::SetActiveMode(const Ref<IGameMode>& mode) {
  activeMode_ = mode;
  SetActive(mode ? mode->ModeType() : GameModeType::None);
}

void GameModeManager::OnDestroyed() {
  if (IsInstance()) SetActive({});
}

}  // namespace game
