#include "progression/tutorials/tutorial_layer.h"

#include <cmath>

#include "engine/base/register.h"
#include "engine/screen/layout.h"
#include "progression/tutorials/tutorial_input_blocker.h"
#include "progression/tutorials/tutorial_manager.h"

COMPONENT(game::TutorialBase)
COMPONENT(game::TutorialLayer)

namespace game {

void TutorialLayer::InitLayer(TutorialType tutorialType) {
  HideCurrentTutorial();
  current_ = FindHandler(tutorialType);
  if (!current_) return Close();
  current_->Owner().SetActive(true);
  current_->Initialize();
}

// The first one of a kind counts.
Ref<TutorialBase> TutorialLayer::FindHandler(TutorialType tutorialType) const {
  if (tutorialType == TutorialType::None) return {};
  for (const Ref<TutorialBase>& handler : tutorialHandlers)
    if (handler && handler->TutorialType() == tutorialType) return handler;
  return {};
}

void TutorialLayer::HideCurrentTutorial() {
  DisableInputBlocking();
  ClearFocusHole();
  const Ref<TutorialBase> closing = std::exchange(current_, nullptr);
  if (!closing) return;
  closing->CloseTutorial();
  closing->Owner().SetActive(false);
}

void TutorialLayer::HideLayer() {
  HideCurrentTutorial();
  if (const auto tutorials = TutorialManager::Instance()) tutorials->NotifyTutorialClosed();
  LayerBase::HideLayer();
}

// ---- what steps point with ----

bool TutorialLayer::TryBlockInput(Ref<RectTransform> allowedRect) {
  if (!inputBlocker || !allowedRect) return false;
  inputBlocker->SetBlocking(allowedRect);
  return true;
}

bool TutorialLayer::TryBlockAllInput() {
  if (inputBlocker) inputBlocker->BlockAll();
  return static_cast<bool>(inputBlocker);
}

void TutorialLayer::DisableInputBlocking() {
  if (inputBlocker) inputBlocker->DisableBlocking();
}

bool TutorialLayer::TryFocusRect(Ref<RectTransform> targetRect) {
  const RectTransform* const room = focusHoleRect ? focusHoleRect->ParentRect() : nullptr;
  const Canvas* const own = room ? Canvas::GroundOf(room->Owner()) : nullptr;
  const Canvas* const other = targetRect ? Canvas::GroundOf(targetRect->Owner()) : nullptr;
  if (!own || !other) return false;
  Layout::UpdateAll();
  const auto corners = targetRect->WorldCorners();
  const auto inRoom = [&](Vector3 corner) {
    return room->ScreenToLocal(RectTransform::WorldToScreen(corner, other->GetCamera()), own->GetCamera());
  };
  const auto low = inRoom(corners[0]), high = inRoom(corners[2]);
  if (!low || !high) return false;
  focusHoleRect->SetAnchoredPosition((*low + *high) / 2);
  focusHoleRect->SetSize({std::abs(high->x - low->x), std::abs(high->y - low->y)});
  focusHoleRect->Owner().SetActive(true);
  return true;
}

void TutorialLayer::ClearFocusHole() {
  if (focusHoleRect) focusHoleRect->Owner().SetActive(false);
}

}  // namespace game
