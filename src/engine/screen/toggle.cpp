/*
 * Switches two objects to show a state and lets a group have one member on. Members enter the
 * group's list when enabled and leave it when disabled, so only running ones are switched off by
 * another.
 */
#include "engine/screen/toggle.h"

#include "engine/base/register.h"

COMPONENT(engine::Toggle)
COMPONENT(engine::ToggleGroup)

namespace engine {

void Toggle::Set(bool value, bool notify) {
  if (std::exchange(isOn, value) == value) return;
  ShowValue();
  // Goes through a copy, as listeners may change the list. The others go off before this one
  // tells.
  if (value && group)
    for (const Ref<Toggle>& other : std::vector(group->members_))
      if (other && other != Ref<Toggle>(this)) other->Set(false, notify);
  if (notify) onValueChanged(value);
}

void Toggle::ShowValue() {
  if (whileOn) whileOn->SetActive(isOn);
  if (whileOff) whileOff->SetActive(!isOn);
}

void Toggle::SetGroup(Ref<ToggleGroup> value) {
  // Removing first keeps it from being listed twice when OnEnabled passes the same group again.
  if (group) std::erase(group->members_, Ref<Toggle>(this));
  group = value;
  if (group && IsRunning()) group->members_.emplace_back(this);
}

void Toggle::OnEnabled() {
  Selectable::OnEnabled();
  // Whoever was on first wins; this one yields silently.
  if (isOn && group && group->Active() && group->Active() != Ref<Toggle>(this)) isOn = false;
  SetGroup(group);
  ShowValue();
}
void Toggle::OnDisabled() {
  Selectable::OnDisabled();
  if (group) std::erase(group->members_, Ref<Toggle>(this));
}

// In a group, the one that is on stays on.
void Toggle::OnPointerClick(Touch&) {
  if (!IsUsable() || (isOn && group)) return;
  SetIsOn(!isOn);
}

Ref<Toggle> ToggleGroup::Active() const {
  for (const Ref<Toggle>& member : members_)
    if (member && member->IsOn()) return member;
  return {};
}

}  // namespace engine
