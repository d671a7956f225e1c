/*
 * Writes a debug log line whenever the app is paused or resumed and whenever it gains or loses
 * focus.
 */
#include "core/debug_on_off.h"

#include "core/debug.h"
#include "engine/base/register.h"

COMPONENT(game::DebugOnOff)

namespace game {

void DebugOnOff::OnAppPaused([[maybe_unused]] bool paused) { DEBUG_LOG("[DebugOnOff] paused: {0}", paused); }
void DebugOnOff::OnAppFocus([[maybe_unused]] bool focused) { DEBUG_LOG("[DebugOnOff] focus: {0}", focused); }

}  // namespace game
