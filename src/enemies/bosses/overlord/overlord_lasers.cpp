/*
 * Pitches the beams at a target from Follow until Stop, aiming once before they play and then on
 * each update, while the heading stays that of the parent.
 */
#include "enemies/bosses/overlord/overlord_lasers.h"

#include "engine/base/register.h"
#include "engine/sound/audio_source.h"
#include "player/weapons/targeting/forward_laser_impact_raycaster.h"

COMPONENT(game::OverlordLasers)

namespace game {

void OverlordLasers::Follow(Ref<SceneObject> target) {
  target_ = target;
  Aim();
  for (const auto& laser : lasers) laser->Play();
  if (LaserLoop) LaserLoop->Play();
}

void OverlordLasers::Stop() {
  target_ = nullptr;
  for (const auto& laser : lasers)
    if (laser) laser->Stop();
  if (LaserLoop) LaserLoop->Stop();
}

void OverlordLasers::OnUpdate() {
  if (target_) Aim();
}

void OverlordLasers::Aim() {
  if (!target_) return;
  const Vector3 way = target_->Position() - Position();
  const Vector3 ahead = Owner().Parent()->Forward().Flat().Normalized();
  // A target 3 aside, 4 ahead and 2 below gives 5 ahead and 2 down, so the beams nod but do not
  // turn aside.
  Owner().SetRotation(Quaternion::Look(ahead * way.Flat().Length() + Vector3::Up() * way.y));
}

}  // namespace game
