// Now and then pushes the character out of enemies that it has sunk into.
#pragma once
#include <vector>

#include "core/prelude.h"
#include "engine/base/component.h"
#include "engine/content/layers.h"
#include "engine/space/queries.h"

namespace engine {
class CharacterMover;
}

namespace game {

class PlayerEnemyOverlapResolver : public Component {
 public:
  void OnChecked() override;
  void OnCreated() override;
  void OnLateUpdate() override;

 private:
  size_t FindEnemies();
  Vector3 WayOutOf(const Collider& enemy, Vector3 position) const;
  void GoThroughEnemies(Vector3 way);
  Vector3 Levelled(Vector3 way) const { return resolveOnHorizontalPlane ? way.Flat() : way; }

  int checkIntervalFrames = 5;
  LayerMask enemyLayers = LayerMask::All();
  Triggers triggerInteraction = Triggers::Included;
  float resolveWhenPenetrationExceedsNormalized = 0.7f;  // as a part of the character's radius
  float pushOutSkin = 0.02f;                             // farther than needed
  bool resolveOnHorizontalPlane = true;
  int maxSolverPasses = 3;
  int overlapBufferSize = 32;
  Ref<CharacterMover> characterController;
  DESCRIBE(PlayerEnemyOverlapResolver, checkIntervalFrames, enemyLayers, triggerInteraction,
           resolveWhenPenetrationExceedsNormalized, pushOutSkin, resolveOnHorizontalPlane, maxSolverPasses,
           overlapBufferSize, characterController)

  std::vector<Ref<Collider>> found_;
};

}  // namespace game
