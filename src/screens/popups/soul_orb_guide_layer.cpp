/*
 * Lets the pictures pop in one by one whenever the layer is shown. The handle of the running
 * sequence is kept so that showing again or hiding can stop it.
 */
#include "screens/popups/soul_orb_guide_layer.h"

#include "engine/base/register.h"
#include "ui/layer_manager.h"

COMPONENT(game::SoulOrbGuideLayer)

namespace game {

void SoulOrbGuideLayer::ShowLayer() {
  LayerBase::ShowLayer();
  appearing_.Cancel();
  Sequence pictures;
  constexpr float Largest = 1.1f;
  for (const Ref<RectTransform>& picture : animRects) {
    // All start at zero size here, before the sequence runs; otherwise later pictures would stand
    // there in full until their turn.
    picture->Owner().SetLocalScale({});
    const auto resize = [picture](float from, float to) {
      return [=](float t) { picture->Owner().SetLocalScale(Vector3::One() * Lerp(from, to, t)); };
    };
    TweenPlan plan;
    // Unscaled, so the pictures also appear while game time is slowed or stopped.
    plan.ease = Ease::OutQuad, plan.unscaled = true, plan.owner = this, plan.hasOwner = true;
    plan.seconds = 0.2f;
    // Each grows to 1.1 in 0.2 s and settles at 1 in 0.1 s, so three pictures take 0.9 s.
    pictures.Append(plan, resize(0, Largest));
    plan.seconds = 0.1f;
    pictures.Append(plan, resize(Largest, 1));
  }
  appearing_ = pictures.Run();
}

void SoulOrbGuideLayer::HideLayer() {
  appearing_.Cancel();
  LayerBase::HideLayer();
}

void LayerManager::ShowSoulOrbGuideLayer() { ShowLayer(LayerType::SoulOrbGuide); }

}  // namespace game
