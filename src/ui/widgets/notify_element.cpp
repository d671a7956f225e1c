/*
 * Shows or hides a dot as the state of its key changes, and pulses an element's scale.
 * NotifyElement registers with the factory on creation, reads the current state at the start, and
 * unregisters when destroyed. NotifyScaleAnim runs by itself.
 */
#include "ui/widgets/notify_element.h"

#include "engine/base/register.h"

COMPONENT(game::NotifyElement)
COMPONENT(game::NotifyScaleAnim)

namespace game {

void NotifyElement::OnChecked() {
  if (!notifyImge) notifyImge = Get<Image>();
  if (!scaleAnim) scaleAnim = Get<NotifyScaleAnim>();
}
void NotifyElement::OnCreated() {
  const auto factory = NotifyFactory::Instance();
  if (factory && keyName != NotifyKeyName::None) factory->RegisterNotify(keyName, {this, &NotifyElement::OnNotify});
}
void NotifyElement::OnStarted() {
  const auto factory = NotifyFactory::Instance();
  // Without a factory the dot starts hidden.
  OnNotify(factory && factory->GetNotifyState(keyName));
}
void NotifyElement::OnDestroyed() {
  const auto factory = NotifyFactory::Instance();
  // Names the same key and method as the registration did.
  if (factory && keyName != NotifyKeyName::None) factory->UnregisterNotify(keyName, {this, &NotifyElement::OnNotify});
}

void NotifyElement::OnNotify(bool isActive) {
  // Without an image neither event is raised.
  if (!notifyImge) return;
  notifyImge->SetEnabled(isActive);
  (isActive ? OnNotifyStateActive : OnNotifyStateInActive)();
}

void NotifyScaleAnim::OnEnabled() {
  if (ActiveOnStart) StartScaleAnim();
}

void NotifyScaleAnim::StartScaleAnim() {
  // Cancelling puts the old scale back first, so that rest below is not read from a half-grown
  // element.
  StopScaleAnim();
  const Ref<RectTransform> rect = Get<RectTransform>();
  if (!rect) return;
  const Vector3 rest = rect->Owner().LocalScale();
  const auto show = [rect](Vector3 scale) {
    if (rect) rect->Owner().SetLocalScale(scale);
  };
  // From a scale of 1 it goes to 1.2 and back, half a second each way with the default values.
  motion_ = Tween(rest, rest * scaleValue, duration)
                .InLegs(loopCount, Legs::BackAndForth)
                .EndsWith(rect)
                .OnCancel([show, rest] { show(rest); })
                .Run(show);
}

}  // namespace game
