/*
 * Finds the player and the arrow anew on each call and keeps nothing in between, so the arrow
 * calls do nothing while either is absent.
 */
#include "progression/tutorials/way_mark.h"

#include "engine/base/scene_object.h"
#include "engine/picture/camera.h"
#include "player/player_instance.h"
#include "player/player_tutorial_controller.h"

namespace game {

static Ref<SceneObject> Arrow() {
  const auto player = PlayerInstance::Instance();
  return player && player->TutorialController ? player->TutorialController->TutorialArrowIndicator : nullptr;
}

Ref<PlayerInstance> GuidedPlayer() { return Arrow() ? PlayerInstance::Instance() : nullptr; }

// A margin of 0.2 accepts -0.2 to 1.2 on both axes, one of -0.1 only 0.1 to 0.9. The test of z
// rejects what lies behind the camera.
bool IsInView(Vector3 place, float margin) {
  const auto camera = Camera::Main();
  if (!camera) return false;
  const Vector3 seen = camera->ToViewport(place);
  const auto isInside = [margin](float at) { return at >= -margin && at <= 1 + margin; };
  return seen.z > 0 && isInside(seen.x) && isInside(seen.y);
}

void PointArrowTo(Vector3 place) {
  constexpr float AboveGround = 0.1f;
  const Ref<SceneObject> arrow = Arrow();
  if (!arrow) return;
  const Vector3 foot = PlayerInstance::Instance()->Position();
  const Vector3 way = (place - foot).Normalized().Flat();
  arrow->SetActive(true);
  arrow->SetPosition(foot + Vector3::Up() * AboveGround);
  // A place straight above or underfoot leaves no level direction to look in; the arrow then keeps
  // its last rotation.
  if (way.SquaredLength() >= 1e-10f) arrow->SetRotation(Quaternion::Look(way));
}

void HideArrow() {
  if (const Ref<SceneObject> arrow = Arrow()) arrow->SetActive(false);
}

// Squared, so compare it with squared radii.
float SquaredDistanceToPlayer(Vector3 place) {
  const auto player = PlayerInstance::Instance();
  return player ? (place - player->Position()).SquaredLength() : 0;
}

}  // namespace game
