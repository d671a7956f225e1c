// Where a character looks while it strikes: at its target, the way it began, or at whoever is nearest.
#pragma once
#include "combat/records/attack_kinds.h"
#include "core/prelude.h"
#include "engine/base/scene_object.h"

namespace game {

class PlayerCharacterPureMovementController;

class AttackFacing {
 public:
  using Movement = Ref<PlayerCharacterPureMovementController>;

  // The quicker it strikes, the quicker it has to look there.
  void Begin(AttackRotationMode mode, const SceneObject& body, const Ref<SceneObject>& target, float attackSpeed);
  void Apply(const SceneObject& body, const Ref<SceneObject>& target, const Movement& movement);  // every frame
  void Retarget(const SceneObject& body, const Ref<SceneObject>& target, const Movement& movement);
  void End(const Movement& movement);

 private:
  AttackRotationMode mode_ = AttackRotationMode::NoLock;
  Ref<SceneObject> followed_;  // by a lock on a target
  Vector3 direction_;          // of the lock; zero for none
  float haste_ = 1;
};

}  // namespace game
