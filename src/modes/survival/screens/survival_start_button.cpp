/*
 * Enters the mode set on the component when its Button is clicked, and does nothing while there is
 * no GameModeManager.
 */
#include "modes/survival/screens/survival_start_button.h"

#include "engine/base/register.h"
#include "engine/screen/button.h"
#include "modes/game_mode_manager.h"

COMPONENT(game::SurvivalStartButton)

namespace game {

void SurvivalStartButton::OnCreated() { Get<Button>()->onClick.Add(this, &SurvivalStartButton::StartSurvivalMode); }

void SurvivalStartButton::StartSurvivalMode() {
  if (const auto modes = GameModeManager::Instance()) modes->EnterMode(mode);
}

}  // namespace game
