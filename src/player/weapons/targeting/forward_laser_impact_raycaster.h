// A laser that ends where it meets something: its impact is put there.
// Nothing in the game calls HasHit yet.
#pragma once
#include <optional>

#include "core/prelude.h"
#include "engine/base/component.h"
#include "engine/space/queries.h"

namespace engine {
class ParticleEffect;
}

namespace game {

class ForwardLaserImpactRaycaster : public Component {
 public:
  void Play();
  void Stop();

  bool HasHit() const { return CurrentHit.has_value(); }
  std::optional<SpaceHit> CurrentHit;
  Vector3 Endpoint;
  bool Active = false;

  void OnCreated() override;
  void OnLateUpdate() override;
  void OnDisabled() override { Stop(); }

 private:
  void PlaceImpact() const;

  Ref<ParticleEffect> mainLaser;  // none: its own
  float maxDistance = 30;
  LayerMask hitLayers = LayerMask::All();
  Triggers triggerInteraction = Triggers::Ignored;
  float originForwardOffset = 0;
  Ref<SceneObject> impactParticleTransform;
  bool alignImpactToSurfaceNormal = true;
  float surfaceOffset = 0.01f;
  DESCRIBE(ForwardLaserImpactRaycaster, mainLaser, maxDistance, hitLayers, triggerInteraction, originForwardOffset,
           impactParticleTransform, alignImpactToSurfaceNormal, surfaceOffset)
};

}  // namespace game
