// One effect of an attack. It can be let go when it plays: then it begins where the attacker is, and stays there.
// Nothing in the game calls Vfx yet.
#pragma once
#include "core/prelude.h"
#include "engine/base/component.h"

namespace engine {
class ParticleEffect;
}

namespace game {

class AttackVFX : public Component {
 public:
  void Play();                     // anew, from its place on the attacker
  void Stop(bool forced = false);  // forced: what is in the air goes at once
  void Detach();
  void ResetPosition();
  Ref<ParticleEffect> Vfx() const { return vfx; }

  void OnCreated() override;

 protected:
  Ref<ParticleEffect> vfx;  // none: that of its object
  bool detachOnPlay = false;
  Ref<SceneObject> vfxParent;  // none: the parent

 private:
  Vector3 restPosition_, restScale_;
  Quaternion restRotation_;
};

class PlayerAttackVFX final : public AttackVFX {
  DESCRIBE(PlayerAttackVFX, vfx, detachOnPlay, vfxParent)
};

// Nothing in the game uses it yet.
class EnemyAttackVFX final : public AttackVFX {
  DESCRIBE(EnemyAttackVFX, vfx, detachOnPlay, vfxParent)
};

}  // namespace game
