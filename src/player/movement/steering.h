// How player characters are steered, whatever moves them.
#pragma once
#include "core/prelude.h"
#include "engine/base/scene_object.h"

namespace game {

struct Steering {
  // Level, and not longer than 1.
  static Vector3 Level(Vector3 direction);
  // Level and 1 long; zero for what is too short to tell a direction.
  static Vector3 Facing(Vector3 direction);
  // On the ground: up on the stick is away from the camera. A camera that looks straight down sees north above.
  static Vector3 SeenFrom(const SceneObject& camera, Vector2 stick);
  // Of the arrow keys or WASD, always at full length; without a camera north is up.
  static Vector3 ByKeys(const Ref<SceneObject>& camera);
  // Turns a part of the way; not without a direction.
  static void TurnTowards(SceneObject& body, Vector3 direction, float part);
};

}  // namespace game
