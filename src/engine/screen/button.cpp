/*
 * Keeps whether an element is pressed, selected or switched off and turns that into a tint for its
 * graphic. Handlers change a flag and call ShowState, which derives the tint anew; a Button adds a
 * click that counts only while it is usable.
 */
#include "engine/screen/button.h"

#include "engine/base/register.h"
#include "engine/screen/canvas.h"
#include "engine/screen/image.h"

COMPONENT(engine::Button)

namespace engine {

// ---- selectable ----

void Selectable::OnChecked() {
  if (!targetGraphic) targetGraphic = Get<Graphic>();
}
void Selectable::OnCreated() { OnChecked(); }

bool Selectable::IsUsable() const { return interactable && IsRunning() && CanvasGroup::IsInteractable(Owner()); }

void Selectable::SetInteractable(bool value) {
  if (std::exchange(interactable, value) == value) return;
  if (!value) pressed_ = false;
  ShowState();
}
void Selectable::SetLook(StateLook value) {
  // The old tint has to go before look changes: with None, ShowState returns early and would leave
  // it on the graphic.
  if (targetGraphic && look == StateLook::Colors) targetGraphic->SetStateTint({});
  look = value;
  ShowState();
}

void Selectable::ShowState() {
  if (!targetGraphic || look == StateLook::None) return;
  // The first match wins, so a disabled element shows disabled even while selected. Groups above
  // aren't asked here.
  const Color& tint = !interactable ? colors.disabled
                      : pressed_    ? colors.pressed
                      : selected_   ? colors.selected
                                    : colors.normal;
  targetGraphic->SetStateTint(tint, !interactable && greyWhenDisabled);
}

void Selectable::OnEnabled() { ShowState(); }
void Selectable::OnDisabled() {
  pressed_ = false;
  ShowState();
}

void Selectable::OnPointerDown(Touch&) {
  pressed_ = IsUsable();
  ShowState();
}
void Selectable::OnPointerUp(Touch&) {
  pressed_ = false;
  ShowState();
}
void Selectable::OnSelect() {
  selected_ = true;
  ShowState();
  selected();
}
void Selectable::OnDeselect() {
  selected_ = false;
  ShowState();
  deselected();
}

// ---- button ----

void Button::Click() {
  if (IsUsable()) onClick();
}

}  // namespace engine
