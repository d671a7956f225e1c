/*
 * Lets ModeUI take the callback, then writes the next floor to climb on the card, if it has a
 * label.
 */
#include "modes/tower/screens/tower_mode_ui.h"

#include "engine/base/format.h"
#include "engine/base/register.h"
#include "modes/tower/tower_floors.h"

COMPONENT(game::TowerModeUI)

namespace game {

void TowerModeUI::SetupData(std::function<void()> onEnterMode) {
  ModeUI::SetupData(std::move(onEnterMode));
  if (_towerPoint) _towerPoint->SetText(Format("{0}", Tower::FloorToClimb()));
}

}  // namespace game
