// On a template of effects that come from a pool: plays the copy, and gives it back when it is over.
//
//   const auto splash = PoolExtensions::GetFromPool(splashTemplate, true);
//   splash->Owner().SetPosition(place);
//   splash->Play();
#pragma once
#include "core/prelude.h"
#include "engine/base/component.h"

namespace engine {
class ParticleEffect;
}

namespace game {

class PooledEffectHelper : public Component {
 public:
  void Play();
  void SetDuration(float newDuration) { duration = newDuration; }
  static float CalculateParticleDuration(const Ref<ParticleEffect>& effect);  // until its last particle is gone

  void OnCreated() override;
  void OnUpdate() override;

 private:
  Ref<ParticleEffect> ps;  // none: that of its object, or the first one below it
  float duration = 2;      // seconds
  bool autoCalculateIfZero = true;
  DESCRIBE(PooledEffectHelper, ps, duration, autoCalculateIfZero)

  float left_ = 0;  // seconds; 0: it does not play
};

}  // namespace game
