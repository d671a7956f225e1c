// What is seen of an enemy's hits, its death and its coming.
#pragma once
#include "core/prelude.h"
#include "engine/base/component.h"

namespace game {

class EnemyEffectsHandler : public Component {
 public:
  virtual void PlayHitEffect(Vector3 position, Vector3 hitDirection) = 0;  // where it was struck; blows call it
  virtual void PlayHitFlash() = 0;
  virtual void StopHitFlash() = 0;
  virtual void PlayPreSpawnVFX() = 0;
  virtual void SetEnemyRenderersVisiblity(bool visible) = 0;
  virtual void CheckPlayIdleAudio() {}  // its mind is idle, and lets itself be heard now and then
};

}  // namespace game
