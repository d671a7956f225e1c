// What stands over a large enemy's head is always read, and hides nobody: it lies before the body, grows no larger when
// the enemy comes near the camera, rises above the hero when he stands behind it, and comes to where it can be seen when
// the head is at an edge of the picture.
#pragma once
#include "core/prelude.h"
#include "engine/base/component.h"

namespace engine {
class Camera;
class CapsuleCollider;
}  // namespace engine

namespace game {

class OverheadSigns final : public Component {
 public:
  static constexpr int CreationOrder = 110;  // when the camera has moved

  void OnCreated() override;
  void OnLateUpdate() override;

 private:
  float Height() const;
  float Risen(const Camera& camera, Vector3 seen, Vector2 unit);

  float height = 1.1f, rewardsHeight = 1;  // of what stands there
  Ref<SceneObject> rewards;                // while they are shown
  float lowest = 1.6f;                     // over the enemy's feet, however far away it is
  float upperEdge = 0.92f;                 // part of the picture; above it are counters
  float nearest = 11;                      // to the camera: nearer signs stay as large as there
  DESCRIBE(OverheadSigns, height, rewardsHeight, rewards, lowest, upperEdge, nearest)

  Vector3 home_;
  Ref<CapsuleCollider> body_;
  float risen_ = 0;  // part of the picture
};

}  // namespace game
