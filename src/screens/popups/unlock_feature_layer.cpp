/*
 * Announces a newly opened feature and, on hiding, sends a copy of its icon to the HUD button that
 * leads there. InitLayer remembers the feature and looks up its icon and name; HideLayer starts
 * the flight before the layer goes. From then on the copy runs on its own tween and is destroyed
 * at its end.
 */
#include "screens/popups/unlock_feature_layer.h"

#include "engine/base/register.h"
#include "engine/base/tween.h"
#include "progression/tutorials/tutorial_anchor.h"
#include "ui/layer_manager.h"
#include "ui/text_utility.h"

COMPONENT(game::UnlockFeatureLayer)

namespace game {

static TutorialAnchorId ButtonOf(LayerType feature) {
  switch (feature) {
    case LayerType::PetLayer:
    case LayerType::RelicLayer: return TutorialAnchorId::HudInventoryButton;
    case LayerType::EssenceHuntLayer:
    case LayerType::BossRaidLayer:
    case LayerType::ArenaLayer: return TutorialAnchorId::EventMode;
    // Features without a button of their own here; when no anchor is found, the flight is left
    // out.
    default: return TutorialAnchorId::None;
  }
}

void UnlockFeatureLayer::InitLayer(game::LayerType unlockedLayerType) {
  unlocked_ = unlockedLayerType;
  const ResourceSourceDefinition* const feature = ResourceSourceDefinition::Find(sourceDefinitions, unlocked_);
  if (featureIcon) {
    // Without a definition or a picture the icon is switched off, which also keeps HideLayer from
    // starting a flight.
    featureIcon->Owner().SetActive(feature && feature->Icon);
    if (feature) featureIcon->SetSprite(feature->Icon);
  }
  if (featureNameText) featureNameText->SetText(feature ? TextUtility::GetI2(feature->Label) : "");
}

void UnlockFeatureLayer::HideLayer() {
  // Must come before the base call: once the layer is hidden, the icon no longer counts as active
  // in the scene.
  if (featureIcon && featureIcon->Owner().IsActiveInScene()) FlyToItsButton();
  LayerBase::HideLayer();
}

// A copy of the sign, which outlives the screen.
void UnlockFeatureLayer::FlyToItsButton() const {
  const Ref<RectTransform> button = TutorialAnchorRegistry::TryGetAnchor(ButtonOf(unlocked_));
  if (!button) return;
  const Ref<SceneObject> sign = Instantiate(Ref<SceneObject>(featureIcon->Owner()), featureIcon->Owner().Parent());
  // Moved out to the layer's own parent, or it would vanish with the layer. Its place in the world
  // is kept, so it doesn't jump.
  sign->SetParent(Owner().Parent(), Keep::World);
  // Read after the change of parent, since the local scale is relative to the new one.
  const Vector3 start = sign->Position(), size = sign->LocalScale();
  // Captures values and not `this`, as the layer may be gone before the flight ends. If the button
  // goes, the sign stops moving but still shrinks.
  const auto step = [sign, button, start, size, small = targetAnimScale](float t) {
    // Eases in and out: 0.25 gives 0.156, 0.5 gives 0.5, 0.75 gives 0.844.
    const float s = t * t * (3 - 2 * t);
    if (button) sign->SetPosition(Lerp(start, button->WorldCenter(), s));
    sign->SetLocalScale(Lerp(size, small, s));
  };
  Tween(0.0f, 1.0f, animDuration).EndsWith(sign).OnEnd([sign] { Destroy(sign); }).Run(step);
}

void LayerManager::ShowUnlockFeatureLayer(LayerType unlockedLayerType) {
  Open<UnlockFeatureLayer>(LayerType::UnlockFeature, unlockedLayerType);
}

}  // namespace game
