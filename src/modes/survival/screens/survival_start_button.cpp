#include "modes/survival/screens/survival_start_button.h"

#include "engine/base/register.h"
#include "engine/screen/button.h"
#include "modes/game_mode_manager.h"
#include "ui/layer_manager.h"

COMPONENT(game::SurvivalStartButton)

namespace game {

void SurvivalStartButton::OnCreated() { Get<Button>()->onClick.Add(this, &SurvivalStartButton::StartSurvivalMode); }

void SurvivalStartButton::StartSurvivalMode() {
  const auto modes = GameModeManager::Instance();
  if (modes && modes->EnterMode(GameModeType::Survival)) LayerManager::Instance()->HideTopBarLayer();
}

}  // namespace game
