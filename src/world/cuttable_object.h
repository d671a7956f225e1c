// Grass and flowers: a blow cuts them down to their stubs. They have grown again when the player comes back from afar.
#pragma once
#include "core/prelude.h"
#include "engine/base/component.h"

namespace engine {
class Collider;
class Mesh;
class MeshRenderer;
}  // namespace engine

namespace game {

class DistanceCullableObject;
class PooledEffectHelper;

class CuttableObject : public Component {
 public:
  void Cut();
  void ResetState();

  void OnCreated() override;

 private:
  void OnVisibilityChanged(bool isVisible);

  // What is empty is found on its object.
  Ref<MeshRenderer> fullMeshRenderer;
  Ref<Mesh> cutMesh;
  Ref<PooledEffectHelper> cutEffect;  // a template
  Ref<Collider> objectCollider;
  bool deactiveColliderAfterCut = true;
  Ref<DistanceCullableObject> distanceCullable;
  DESCRIBE(CuttableObject, fullMeshRenderer, cutMesh, cutEffect, objectCollider, deactiveColliderAfterCut,
           distanceCullable)

  Ref<Mesh> fullMesh_;  // while it is cut
};

}  // namespace game
