/*
 * Switches the hero's playing by itself on and off with a button and swaps two sets of UI to
 * match. Clicks go through Toggle, changes made elsewhere arrive as gameplay events, and both end
 * in Show.
 */
#include "devtools/yards/auto_framing_ui_test.h"

#include "engine/base/register.h"
#include "player/auto_play/player_idle_farm_controller.h"
#include "player/gameplay_event_manager.h"

COMPONENT(game::AutoFramingUITest)

namespace game {

void AutoFramingUITest::OnStarted() {
  if (!idleFarmController) idleFarmController = FindFirst<PlayerIdleFarmController>();
  if (autoButton) autoButton->onClick.Add(this, &AutoFramingUITest::Toggle);
  GameplayEventManager::OnToggleAutoFarmModeTest.Add(this, &AutoFramingUITest::ShowToggled);
  GameplayEventManager::OnAutoFarmModeChanged.Add(this, &AutoFramingUITest::Show);
  Show(false);
}

void AutoFramingUITest::Toggle() {
  if (!idleFarmController) return;
  if (idleFarmController->IsFarming())
    idleFarmController->StopFarming();
  else
    idleFarmController->StartFarming();
  // Asks the controller again instead of assuming that the start or stop took effect.
  Show(idleFarmController->IsFarming());
}

void AutoFramingUITest::Show(bool isOn) {
  if (!idleFarmController) return;
  if (NormalModeUI) NormalModeUI->SetActive(!isOn);
  if (AutoModeUI) AutoModeUI->SetActive(isOn);
}

}  // namespace game
