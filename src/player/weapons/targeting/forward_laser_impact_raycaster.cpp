/*
 * While switched on, casts a ray once per late update along its owner's forward axis and moves an
 * impact object to where that ray ends. The update writes CurrentHit and Endpoint first, and
 * PlaceImpact then reads both. Stop ends the updates but leaves the last hit and endpoint as they
 * were.
 */
#include "player/weapons/targeting/forward_laser_impact_raycaster.h"

#include "engine/base/register.h"
#include "engine/picture/particle_effect.h"

COMPONENT(game::ForwardLaserImpactRaycaster)

namespace game {

void ForwardLaserImpactRaycaster::OnCreated() {
  if (!mainLaser) mainLaser = Get<ParticleEffect>();
}

void ForwardLaserImpactRaycaster::Play() {
  if (mainLaser) mainLaser->Play();
  Active = true;
}
void ForwardLaserImpactRaycaster::Stop() {
  if (mainLaser) mainLaser->Stop();
  Active = false;
}

void ForwardLaserImpactRaycaster::OnLateUpdate() {
  if (!Active) return;
  const Vector3 forward = Owner().Forward(), origin = Position() + forward * originForwardOffset;
  CurrentHit = Space::Ray(origin, forward, maxDistance, hitLayers, triggerInteraction);
  Endpoint = CurrentHit ? CurrentHit->point : origin + forward * maxDistance;
  if (impactParticleTransform) PlaceImpact();
}

void ForwardLaserImpactRaycaster::PlaceImpact() const {
  // Without a hit the impact sits at full range, unlifted, and keeps its last rotation.
  const Vector3 lift = CurrentHit ? CurrentHit->normal * surfaceOffset : Vector3{};
  impactParticleTransform->SetPosition(Endpoint + lift);
  if (CurrentHit && alignImpactToSurfaceNormal)
    impactParticleTransform->SetRotation(Quaternion::Look(CurrentHit->normal, Owner().Up()));
}

}  // namespace game
