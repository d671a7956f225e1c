/*
 * Carries a screen through its showings. Showing makes it visible, drops what the last showing
 * listened to and registers anew; hiding parks it outside the window and ends its listeners and
 * tasks. Apart from that it keeps a clock of the seconds it lay uncovered, from which it judges
 * whether the player can have noticed a change.
 */
#include "ui/layer_base.h"

#include <algorithm>

#include "engine/base/register.h"
#include "engine/base/time.h"
#include "engine/screen/touch.h"
#include "ui/ask.h"
#include "ui/layer_manager.h"
#include "ui/ui_utility.h"
#include "ui/widgets/action_buttons.h"

COMPONENT(game::LayerBase)

namespace game {

constexpr Vector2 OffscreenPosition{10000, 10000};

void LayerBase::OnCreated() {
  rectTransform = Get<RectTransform>();
  canvasGroup = Get<CanvasGroup>();
  canvas = Get<Canvas>();
}

void LayerBase::OnDestroyed() { StopListening(); }

void LayerBase::ShowLayer() {
  if (!IsComplete()) return;
  UI_Utility::SetActive(canvasGroup, true);
  rectTransform->SetAnchoredPosition({});
  OnShowLayer();
  StopListening();  // it may have been shown already
  // An opener's callback from an earlier showing must not fire for this one; InitLayer sets the
  // new one afterwards.
  onceHidden_ = {};
  listens_ = true;
  RegisterEvents();
}

void LayerBase::HideLayer() {
  if (!IsComplete()) return;
  if (const auto chosen = Touches::Selected(); chosen && chosen->IsBelow(Owner())) Touches::Select({});
  Park();
  OnHideLayer();
  StopListening();
}

void LayerBase::TellOpener() {
  // Emptied before the call, so it runs once at most, and a callback that opens this screen again
  // can leave a new one.
  const Handler<> opener = std::exchange(onceHidden_, {});
  if (opener.CanCall()) opener.CallGuarded();
}

void LayerBase::PreloadSetup() {
  if (!IsComplete()) return;
  Park();
  StopListening();  // when it failed while it was being shown
}

void LayerBase::Close() {
  if (const auto layers = LayerManager::Instance()) layers->HideLayer(LayerType);
}

bool LayerBase::PressBack() {
  unaskedAt_ = LongAgo;  // who presses it has seen that there is a screen
  return std::ranges::any_of(Owner().GetAllInChildren<WayOut>(), [](const Ref<WayOut>& button) {
    return button->IsEnabled() && Touches::Click(button->Owner());
  });
}

// ---- what the player can have seen ----

void LayerBase::ComeUp() {
  // Banks the running stretch first, so a second call while the screen is up loses no time.
  BeCovered();
  isUp_ = true;
  upSince_ = Time::UnscaledNow();
  if (!Touches::IsClicking()) unaskedAt_ = SecondsSeen();
}

void LayerBase::BeCovered() {
  seenBefore_ = SecondsSeen();
  isUp_ = false;
}

double LayerBase::SecondsSeen() const { return seenBefore_ + (isUp_ ? Time::UnscaledNow() - upSince_ : 0); }

bool LayerBase::HasHadTimeToSee(double changedAt) const {
  constexpr double TimeToSee = 0.8;
  // Both moments are in seconds seen, not clock time. After a change at 5.0 and an unasked
  // appearance at 5.5 the answer turns true at 6.3.
  return SecondsSeen() - std::max(changedAt, unaskedAt_) >= TimeToSee;
}

void LayerBase::Park() {
  UI_Utility::SetActive(canvasGroup, false);
  rectTransform->SetAnchoredPosition(OffscreenPosition);
}

void LayerBase::StopListening() {
  // The flag lets hiding and parking both call this, while UnRegisterEvents runs once for each
  // showing.
  if (!std::exchange(listens_, false)) return;
  heard_.Clear();
  shown_.Renew();
  UnRegisterEvents();
}

Task<> LayerBase::Tick(Handler<> tick) {
  const CancelToken end = UntilHidden();
  co_await NextPass(end);  // InitLayer comes first
  while (true) {
    tick.CallGuarded();
    co_await RealSeconds(1, end);
  }
}

Task<bool> LayerBase::Ask(std::string question) { return game::Ask(std::move(question), UntilHidden()); }

void LayerBase::SetSortingOrder(int value) {
  if (canvas) canvas->SetSortingOrder(value);
}

}  // namespace game
