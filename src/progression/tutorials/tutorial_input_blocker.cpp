/*
 * While blocking is on, catches each touch except one inside the allowed rectangle, and that only
 * while its object is active in the scene; without a rectangle it catches all.
 */
#include "progression/tutorials/tutorial_input_blocker.h"

#include "engine/base/register.h"
#include "engine/base/scene_object.h"

COMPONENT(game::TutorialInputBlocker)

namespace game {

bool TutorialInputBlocker::CatchesTouch(Vector2 screenPoint, Ref<Camera> camera) {
  const bool isWayFree =
      allowedRect_ && allowedRect_->Owner().IsActiveInScene() && allowedRect_->ContainsScreenPoint(screenPoint, camera);
  return isBlocking_ && !isWayFree;
}

}  // namespace game
