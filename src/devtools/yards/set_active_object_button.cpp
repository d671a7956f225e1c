/*
 * Flips the target object between active and inactive; a click on the button and a press of the
 * shortcut key both end in the same method.
 */
#include "devtools/yards/set_active_object_button.h"

#include "engine/base/register.h"
#include "engine/screen/button.h"
#include "engine/screen/input.h"

COMPONENT(game::SetActiveObjectButton)

namespace game {

void SetActiveObjectButton::OnCreated() {
  if (TargetButton) TargetButton->onClick.Add(this, &SetActiveObjectButton::SetActiveTargetObject);
}

void SetActiveObjectButton::OnUpdate() {
  if (UseShortcutKey && !ShortcutKey.empty() && Input::WasPressed(ShortcutKey)) SetActiveTargetObject();
}

void SetActiveObjectButton::SetActiveTargetObject() {
  if (TargetObject) TargetObject->SetActive(!TargetObject->IsActive());
}

}  // namespace game
