#include "ui/layer_base.h"

#include "engine/base/register.h"
#include "ui/ui_utility.h"

COMPONENT(game::LayerBase)

namespace game {

constexpr Vector2 OffscreenPosition{10000, 10000};

void LayerBase::OnCreated() {
  rectTransform = Get<RectTransform>();
  canvasGroup = Get<CanvasGroup>();
  canvas = Get<Canvas>();
}

void LayerBase::OnDestroyed() { UnRegisterEvents(); }

void LayerBase::ShowLayer() {
  if (!IsComplete()) return;
  UI_Utility::SetActive(canvasGroup, true);
  rectTransform->SetAnchoredPosition({});
  OnShowLayer();
  if (std::exchange(listens_, true)) UnRegisterEvents();
  RegisterEvents();
}

void LayerBase::HideLayer() {
  if (!IsComplete()) return;
  Park();
  OnHideLayer();
  listens_ = false;
  UnRegisterEvents();
}

void LayerBase::PreloadSetup() {
  if (!IsComplete()) return;
  Park();
  if (std::exchange(listens_, false)) UnRegisterEvents();  // when it failed while it was being shown
}

void LayerBase::Park() {
  UI_Utility::SetActive(canvasGroup, false);
  rectTransform->SetAnchoredPosition(OffscreenPosition);
}

void LayerBase::SetSortingOrder(int value) {
  if (canvas) canvas->SetSortingOrder(value);
}

}  // namespace game
