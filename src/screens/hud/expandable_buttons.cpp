/*
 * Brings a group of buttons in and out with a short tween. Toggle flips the state and starts the
 * clock again, and OnUpdate calls it once the group has been out for _timeCloseExpand seconds. The
 * group begins as expanded, so without a click the first toggle closes it.
 */
#include "screens/hud/expandable_buttons.h"

#include <algorithm>

#include "engine/base/register.h"
#include "engine/base/time.h"

COMPONENT(game::ExpandableButtons)

namespace game {

void ExpandableButtons::OnCreated() {
  if (_expandButton) _expandButton->onClick.Add(this, &ExpandableButtons::Toggle);
}

void ExpandableButtons::OnUpdate() {
  const auto isLit = [](const Ref<SceneObject>& other) { return other->IsActive(); };
  if (badge) badge->SetActive(!isExpanded_ && std::ranges::any_of(hiddenBadges, isLit));
  if (!isExpanded_) return;
  shownFor_ += Time::Delta();
  if (shownFor_ >= _timeCloseExpand) Toggle();
}

void ExpandableButtons::Toggle() {
  constexpr float Seconds = 0.2f;
  isExpanded_ = !isExpanded_;
  shownFor_ = 0;
  if (arrow) arrow->SetLocalRotation(Quaternion::Euler({0, 0, isExpanded_ ? 180.0f : 0.0f}));
  // An earlier tween has to stop first, or both would set the scale of the same buttons.
  motion_.Cancel();
  const float from = isExpanded_ ? 0.0f : 1.0f;
  motion_ = Tween(from, 1 - from, Seconds)
                .With(isExpanded_ ? Ease::OutBack : Ease::InQuad)
                .Unscaled()
                .EndsWith(Ref<Object>(this))
                .Run([this](float part) { Show(part); });
}

void ExpandableButtons::Show(float part) {
  for (const Ref<SceneObject>& button : _expandButtons) {
    if (!button) continue;
    // At exactly 0, the end of closing, the buttons are switched off; until then the scale never
    // falls below 0.01.
    button->SetActive(part > 0);
    button->SetLocalScale(Vector3::One() * std::max(part, 0.01f));
  }
}

}  // namespace game
