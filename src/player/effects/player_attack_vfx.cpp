/*
 * Restarts a particle effect that can be cut loose from its parent, so that it stays where it was
 * played while the parent moves on. Play brings the object back to the rest pose noted in
 * OnCreated, detaches it if asked to, and then restarts the particles.
 */
#include "player/effects/player_attack_vfx.h"

#include "engine/base/register.h"
#include "engine/picture/particle_effect.h"

COMPONENT(game::PlayerAttackVFX)

namespace game {

void PlayerAttackVFX::OnCreated() {
  if (!vfx) vfx = Get<ParticleEffect>();
  if (!vfxParent) vfxParent = Owner().Parent();
  restPosition_ = Owner().LocalPosition();
  restRotation_ = Owner().LocalRotation();
  restScale_ = Owner().LocalScale();
}

void PlayerAttackVFX::Play() {
  ResetPosition();
  Detach();
  if (vfx) vfx->Restart();
}

void PlayerAttackVFX::Stop(bool forced) {
  if (vfx) vfx->Stop(true, forced ? StopKind::AndClear : StopKind::LetFade);
}

void PlayerAttackVFX::Detach() {
  if (detachOnPlay) Owner().SetParent(nullptr, Keep::World);
}

void PlayerAttackVFX::ResetPosition() {
  if (!detachOnPlay || !vfxParent) return;
  // The parent comes first: the rest values are local and give the right place only under it.
  Owner().SetParent(vfxParent, Keep::Local);
  Owner().SetLocalPosition(restPosition_);
  Owner().SetLocalRotation(restRotation_);
  Owner().SetLocalScale(restScale_);
}

}  // namespace game
