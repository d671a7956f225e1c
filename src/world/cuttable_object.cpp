/*
 * Swaps the full mesh for the cut one and back. Cut keeps the full mesh in fullMesh_, plays the
 * pooled effect and its sound, and ResetState puts the mesh back once the culling part reports the
 * object visible again.
 */
#include "world/cuttable_object.h"

#include "combat/launched/effects.h"
#include "core/missing_parts.h"
#include "core/pool_extensions.h"
#include "core/pooled_effect_helper.h"
#include "culling/distance_cullable_object.h"
#include "engine/base/register.h"
#include "engine/picture/renderer.h"
#include "engine/sound/audio_source.h"
#include "engine/space/collider.h"

COMPONENT(game::CuttableObject)

namespace game {

void CuttableObject::OnCreated() {
  FindMissing(*this, fullMeshRenderer, objectCollider, distanceCullable);
  if (distanceCullable) distanceCullable->VisibilityChanged.Add(this, &CuttableObject::OnVisibilityChanged);
}

void CuttableObject::Cut() {
  // A filled fullMesh_ means that it is cut already. Without this check a second blow would store
  // the stub as the full mesh, and ResetState could never bring the plant back.
  if (fullMesh_ || !fullMeshRenderer || !cutMesh) return;
  fullMesh_ = fullMeshRenderer->GetMesh();
  fullMeshRenderer->SetMesh(cutMesh);
  if (objectCollider && deactiveColliderAfterCut) objectCollider->SetEnabled(false);
  if (!cutEffect) return;
  const auto effect = PoolExtensions::GetFromPool(cutEffect, true);
  effect->Owner().SetPosition(Position());
  effect->Play();
  if (const auto rustle = effect->Owner().Get<AudioSource>()) PlaySound(rustle, rustle->clip);
}

void CuttableObject::ResetState() {
  if (!fullMesh_) return;
  // Emptying fullMesh_ in the same step lets the next Cut work.
  fullMeshRenderer->SetMesh(std::exchange(fullMesh_, nullptr));
  if (objectCollider) objectCollider->SetEnabled(true);
}

// Not while it is hidden: then nothing of it may be touched.
void CuttableObject::OnVisibilityChanged(bool isVisible) {
  if (isVisible) ResetState();
}

}  // namespace game
