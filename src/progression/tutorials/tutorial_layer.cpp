/*
 * Runs one tutorial at a time and draws what it explains with. InitLayer closes the last handler,
 * finds the one for the wanted type, switches it on and initializes it; HideLayer undoes this and
 * tells the manager. Handlers call Say and TryFocusRect, which only set state and places, while
 * OnLateUpdate decides each frame whether words and darkness are visible.
 */
#include "progression/tutorials/tutorial_layer.h"

#include <cmath>

#include "engine/base/register.h"
#include "engine/screen/layout.h"
#include "progression/tutorials/tutorial_input_blocker.h"
#include "progression/tutorials/tutorial_manager.h"
#include "screens/prompts/item_reward_animator.h"
#include "ui/layer_manager.h"
#include "ui/widgets/text_effects.h"
#include "world/biomes/appearance.h"
#include "world/minimap/static_minimap_controller.h"

COMPONENT(game::TutorialLayer)

namespace game {
namespace {

// For a moment what the player has won, or the name of a land, shines where the words would be.
bool IsPlaceTaken() { return Appearance::IsAnyUnderWay() || FindFirst<ItemRewardAnimator>(); }

bool IsMapOpen() {
  const auto map = StaticMinimapController::Instance();
  return map && map->IsExpanded();
}

}  // namespace

void TutorialLayer::OnCreated() {
  LayerBase::OnCreated();
  // Kept before anything moves the words; ClearFocusHole and MakeRoomForMap go back to this place.
  if (speech) speechPlace_ = speech->AnchoredPosition();
}

void TutorialLayer::InitLayer(TutorialType tutorialType) {
  HideCurrentTutorial();
  current_ = FindHandler(tutorialType);
  if (!current_) return Refuse(tutorialType);
  current_->Owner().SetActive(true);
  // Comes last, since a tutorial may complete itself in here and so hide this screen.
  current_->Initialize();
}

// It must not be chosen again as soon as this screen has gone.
void TutorialLayer::Refuse(TutorialType tutorialType) {
  const auto tutorials = TutorialManager::Instance();
  // Taking the trigger from the running tutorial also dismisses it, and the manager then hides
  // this screen if it is active. With none running nobody else would, so it closes itself.
  if (tutorials && tutorials->IsTutorialActive())
    tutorials->SetTutorialTriggerState(tutorialType, false);
  else
    Close();
}

// The first one of a kind counts.
Ref<TutorialBase> TutorialLayer::FindHandler(TutorialType tutorialType) const {
  // Otherwise a handler left at its default type, which is None, would match.
  if (tutorialType == TutorialType::None) return {};
  for (const Ref<TutorialBase>& handler : tutorialHandlers)
    if (handler && handler->TutorialType() == tutorialType) return handler;
  return {};
}

void TutorialLayer::HideCurrentTutorial() {
  DisableInputBlocking();
  ClearFocusHole();
  Say("");
  // Emptied before the handler is closed, so a call that comes back here from CloseTutorial finds
  // nothing left to close.
  const Ref<TutorialBase> closing = std::exchange(current_, nullptr);
  if (!closing) return;
  closing->CloseTutorial();
  closing->Owner().SetActive(false);
}

void TutorialLayer::HideLayer() {
  HideCurrentTutorial();
  // The manager must forget the tutorial before the screen is hidden: if hiding makes it look for
  // the next one, an active tutorial would stop it.
  if (const auto tutorials = TutorialManager::Instance()) tutorials->NotifyTutorialClosed();
  LayerBase::HideLayer();
}

// ---- what steps point with ----

bool TutorialLayer::TryBlockInput(Ref<RectTransform> allowedRect) {
  // A null rectangle is refused here, because SetBlocking would take it as "block everything".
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
  // Brings the layout up to date first, or the corners could be those from before a change in this
  // frame.
  Layout::UpdateAll();
  const auto corners = targetRect->WorldCorners();
  const auto inRoom = [&](Vector3 corner) {
    return room->ScreenToLocal(RectTransform::WorldToScreen(corner, other->GetCamera()), own->GetCamera());
  };
  // Corners 0 and 2 are taken as a diagonal. Each goes to the screen with the camera of the
  // target's canvas and from there into the hole's parent with the camera of this one, as the two
  // may differ.
  const auto low = inRoom(corners[0]), high = inRoom(corners[2]);
  if (!low || !high) return false;
  // Corners at (100, -300) and (300, -200) give a size of 200 by 100 and a middle of (200, -250).
  const Vector2 size{std::abs(high->x - low->x), std::abs(high->y - low->y)};
  focusHoleRect->SetAnchoredPosition((*low + *high) / 2);
  focusHoleRect->SetSize(size);
  focusHoleRect->Owner().SetActive(true);
  PlaceBeside({std::min(low->x, high->x), std::min(low->y, high->y), size.x, size.y});
  return true;
}

// Hand and words lie towards the middle of the screen, where there is room for them.
void TutorialLayer::PlaceBeside(const Rect& hole) {
  constexpr float ToHand = 100, ToSpeech = 290;
  const Vector2 middle = hole.Center();
  // A hole in the lower half has its helpers above it, otherwise below. With a middle of y = -250
  // and a height of 100, the hand gets y = 50 + 100 = 150, without the middle, and the words get y
  // = -250 + 50 + 290 = 90.
  const float half = hole.height / 2, inwards = middle.y < 0 ? 1.0f : -1.0f;
  if (hand) {
    hand->SetAnchoredPosition({0, inwards * (half + ToHand)});
    hand->Owner().SetLocalRotation(Quaternion::Euler(0, 0, inwards > 0 ? 180.0f : 0.0f));
  }
  if (speech) speech->SetAnchoredPosition({0, middle.y + inwards * (half + ToSpeech)});
}

void TutorialLayer::ClearFocusHole() {
  if (focusHoleRect) focusHoleRect->Owner().SetActive(false);
  if (speech) speech->SetAnchoredPosition(speechPlace_);
}

void TutorialLayer::Say(const std::string& term) {
  // The same words again change nothing; without this, a caller repeating them each frame would
  // keep switching the speech off.
  if (said_ == term) return;
  said_ = term;
  if (words) words->SetTerm(term);
  if (speech) speech->Owner().SetActive(false);  // new words come in anew
}

void TutorialLayer::OnLateUpdate() {
  // Switches the speech back on after Say or MakeRoomForMap has switched it off.
  if (speech) speech->Owner().SetActive(!said_.empty() && !IsPlaceTaken());
  if (dark) dark->SetActive(!said_.empty());
  // While a hole is shown, PlaceBeside alone decides where the words are.
  if (speech && !(focusHoleRect && focusHoleRect->Owner().IsActive())) MakeRoomForMap();
}

// It opens above the hero; then the words go below him.
void TutorialLayer::MakeRoomForMap() {
  const Vector2 place{speechPlace_.x, IsMapOpen() ? -speechPlace_.y : speechPlace_.y};
  // This runs each frame, so without the return the words would be switched off each time and
  // never stay.
  if (speech->AnchoredPosition() == place) return;
  speech->SetAnchoredPosition(place);
  speech->Owner().SetActive(false);  // they come in anew there instead of crossing him
}

// ---- how it opens ----

void LayerManager::ShowTutorial(TutorialType tutorialType) { Open<TutorialLayer>(LayerType::Tutorial, tutorialType); }

}  // namespace game
