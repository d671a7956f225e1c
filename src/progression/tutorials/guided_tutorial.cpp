/*
 * Gives guided tutorials their common means: a mark that leads to the nearest bonfire, a focus
 * hole over the button to tap, and a check of which screens are up. The late update of
 * GuidedTutorial calls LeadToBonfire or PointAt again and again, so both judge the present state
 * afresh and take back what no longer holds.
 */
#include "progression/tutorials/guided_tutorial.h"

#include "combat/bonfire_regen_zone.h"
#include "engine/picture/window.h"
#include "engine/screen/canvas.h"
#include "engine/screen/touch.h"
#include "progression/tutorials/tutorial_layer.h"
#include "ui/layer_manager.h"

namespace game {

bool ScreenGuide::LeadToBonfire() {
  constexpr float Margin = -0.1f;
  const Ref<BonfireRegenZone> fire = GuidedPlayer() ? Nearest(BonfireRegenZone::ActiveZones()) : nullptr;
  if (!fire) return false;
  // Both sides are squared, which spares a root: a radius of 5 is compared as 25.
  const bool isThere = SquaredDistanceToPlayer(fire->WorldPosition()) <= fire->RadiusSqr();
  if (isThere)
    way_.End();
  else
    way_.ShowTo(fire, Margin);
  return isThere;
}

void ScreenGuide::PointAt(const Ref<RectTransform>& target) const {
  const auto layer = GetInParents<TutorialLayer>();
  // Cleared also when the layer refuses the target, so no hole stays over a place that has moved
  // on.
  if (layer && !(IsInReach(target) && layer->TryFocusRect(target))) layer->ClearFocusHole();
}

// Its middle can be seen, and nothing lies over it.
bool ScreenGuide::IsInReach(const Ref<RectTransform>& button) {
  if (!button || !button->Owner().IsActiveInScene()) return false;
  const Canvas* const canvas = Canvas::GroundOf(button->Owner());
  const Vector2 middle = RectTransform::WorldToScreen(button->WorldCenter(), canvas ? canvas->GetCamera() : nullptr);
  const Vector2Int window = Window::Size();
  if (!Rect{0, 0, static_cast<float>(window.x), static_cast<float>(window.y)}.Contains(middle)) return false;
  const Ref<SceneObject> taker = Touches::ElementAt(middle);
  return taker && taker->IsBelow(button->Owner());
}

void ScreenGuide::FocusLayer() const {
  if (const auto layers = LayerManager::Instance()) layers->ShowLayer(LayerType::Tutorial);
}

bool ScreenGuide::IsUp(LayerType layerType) {
  const auto layers = LayerManager::Instance();
  const Ref<LayerBase> screen = layers ? layers->GetLayer(layerType) : nullptr;
  return screen && screen->IsUp();
}

void ScreenGuide::CloseTutorial() {
  TutorialBase::CloseTutorial();
  way_.End();
}

}  // namespace game
