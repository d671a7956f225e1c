/*
 * The trail's own object stays where the dash began, while the particles move along with the boss
 * and the hitbox stretches after him. Follow starts this, updates carry it on, and detaching
 * freezes the length reached.
 */
#include "enemies/bosses/raid/rook_skill_trail.h"

#include "enemies/attacks/enemy_damage_over_time_hitbox.h"
#include "enemies/enemy_base.h"
#include "engine/base/register.h"
#include "engine/picture/particle_effect.h"

COMPONENT(game::RookSkillTrail)

namespace game {

void RookSkillTrail::Follow(Ref<EnemyBase> rook, float seconds) {
  constexpr float Embers = 0.5f;  // that are seen, and hurt nobody any more
  rook_ = rook;
  Owner().SetPlace(rook->Position(), rook->Owner().Rotation());
  flameTrailsParticles->Owner().SetPosition(Position());
  flameTrailsParticles->SetLifetime(seconds);
  flameTrailsParticles->Restart();
  // A trail may be used again while it still burns, so the old hitbox ends before it is set up
  // anew. With 4 seconds of flames it hurts for 3.5.
  flameTrailHitbox->Stop();
  flameTrailHitbox->SetUp(rook, seconds - Embers, true);
  flameTrailHitbox->SetSizeZ(1);
  flameTrailHitbox->Begin();
}

void RookSkillTrail::OnUpdate() {
  if (!rook_) return;
  flameTrailsParticles->Owner().SetPosition(rook_->Position());
  flameTrailHitbox->SetSizeZ(Distance(Position(), rook_->Position()));
}

void RookSkillTrail::DetachFlameTrail() {
  // One last update takes in the way covered since the last frame, before the boss is forgotten.
  OnUpdate();
  rook_ = nullptr;
  flameTrailsParticles->Stop();
}

}  // namespace game
