/*
 * Listens to one button and keeps the times of its latest taps. When enough of them lie close
 * together, it raises the wired event, then toggles the account panel and forgets the taps, so the
 * next round starts from none.
 */
#include "devtools/account/secret_button_trigger.h"

#include <algorithm>

#include "devtools/account/runtime_account_tool.h"
#include "engine/base/register.h"
#include "engine/base/time.h"
#include "engine/screen/button.h"

COMPONENT(game::SecretButtonTrigger)

namespace game {

void SecretButtonTrigger::OnChecked() { _clicksRequired = std::max(_clicksRequired, 1); }

void SecretButtonTrigger::OnCreated() {
  if (_triggerButton) _triggerButton->onClick.Add(this, &SecretButtonTrigger::OnTap);
}
void SecretButtonTrigger::OnDestroyed() {
  if (_triggerButton) _triggerButton->onClick.Remove(this, &SecretButtonTrigger::OnTap);
}

void SecretButtonTrigger::OnTap() {
  const size_t needed = static_cast<size_t>(std::max(_clicksRequired, 1));
  taps_.push_back(Time::UnscaledNow());
  // Dropping the oldest tap makes the window slide, so a slow start spoils nothing.
  if (taps_.size() > needed) taps_.erase(taps_.begin());
  // With 7 taps and a window of 3, taps spread over 2.8 seconds fire; over 3.2 they don't.
  if (taps_.size() < needed || taps_.back() - taps_.front() > _timeWindow) return;
  TriggerSecretAction();
  ResetClicks();
}

void SecretButtonTrigger::TriggerSecretAction() {
  _onTrigger();
  if (const auto tool = RuntimeAccountTool::Instance()) tool->ToggleToolPanel();
}

void SecretButtonTrigger::ResetClicks() { taps_.clear(); }

}  // namespace game
