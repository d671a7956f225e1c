// The light of the Overlord's eyes: two beams that nod together, until they meet who they follow, or the ground.
#pragma once
#include "core/prelude.h"
#include "engine/base/component.h"

namespace engine {
class AudioSource;
}

namespace game {

class ForwardLaserImpactRaycaster;

class OverlordLasers final : public Component {
 public:
  void Follow(Ref<SceneObject> target);  // as far as their lane allows
  void Stop();

  void OnUpdate() override;
  void OnDisabled() override { Stop(); }

 private:
  void Aim();

  std::vector<Ref<ForwardLaserImpactRaycaster>> lasers;
  Ref<AudioSource> LaserLoop;
  DESCRIBE(OverlordLasers, lasers, LaserLoop)

  Ref<SceneObject> target_;
};

}  // namespace game
