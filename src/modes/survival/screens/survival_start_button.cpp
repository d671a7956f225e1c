#include "modes/survival/screens/survival_start_button.h"

#include "engine/base/register.h"
#include "engine/screen/button.h"
#include "modes/game_mode_manager.h"
#include "modes/mode_ui.h"

COMPONENT(game::SurvivalStartButton)

namespace game {

void SurvivalStartButton::OnCreated() { Get<Button>()->onClick.Add(this, &SurvivalStartButton::StartSurvivalMode); }

void SurvivalStartButton::ShowWhetherNew() {
  if (newSign) newSign->SetActive(ModeUI::IsNew(mode));
}

void SurvivalStartButton::StartSurvivalMode() {
  ModeUI::NoteEntered(mode);
  ShowWhetherNew();  // the page is still open when he comes back
  if (const auto modes = GameModeManager::Instance()) modes->EnterMode(mode);
}

}  // namespace game
