/*
 * Plays an attack's effect and, where it is let go, brings it back under its parent for the next
 * play, in the place, turn and size that OnCreated noted.
 */
#include "combat/hits/attack_vfx.h"

#include "engine/base/register.h"
#include "engine/picture/particle_effect.h"

COMPONENT(game::PlayerAttackVFX)
COMPONENT(game::EnemyAttackVFX)

namespace game {

void AttackVFX::OnCreated() {
  if (!vfx) vfx = Get<ParticleEffect>();
  if (!vfxParent) vfxParent = Owner().Parent();
  restPosition_ = Owner().LocalPosition();
  restRotation_ = Owner().LocalRotation();
  restScale_ = Owner().LocalScale();
}

void AttackVFX::Play() {
  // Back first, then let go: Detach keeps the world place, so the effect starts where the parent
  // is now.
  ResetPosition();
  Detach();
  if (vfx) vfx->Restart();
}

void AttackVFX::Stop(bool forced) {
  if (vfx) vfx->Stop(true, forced ? StopKind::AndClear : StopKind::LetFade);
}

void AttackVFX::Detach() {
  if (detachOnPlay) Owner().SetParent(nullptr, Keep::World);
}

void AttackVFX::ResetPosition() {
  if (!detachOnPlay || !vfxParent) return;
  Owner().SetParent(vfxParent, Keep::Local);
  Owner().SetLocalPosition(restPosition_);
  Owner().SetLocalRotation(restRotation_);
  Owner().SetLocalScale(restScale_);
}

}  // namespace game
