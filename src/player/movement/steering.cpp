/*
 * Turns input and camera axes into level directions, and bodies towards a direction. It keeps no
 * state: SeenFrom builds on Level, and ByKeys on SeenFrom when there is a camera.
 */
#include "player/movement/steering.h"

#include "engine/screen/input.h"

namespace game {
namespace {

constexpr float LeastSquare = 0.0001f;  // of a direction that counts

Vector3 Flattened(Vector3 axis, Vector3 otherwise) {
  constexpr float Least = 0.001f;
  return axis.Flat().SquaredLength() > Least ? axis.Flat().Normalized() : otherwise;
}

}  // namespace

Vector3 Steering::Level(Vector3 direction) {
  const Vector3 level = direction.Flat();
  return level.SquaredLength() > 1 ? level.Normalized() : level;
}

Vector3 Steering::Facing(Vector3 direction) {
  const Vector3 level = direction.Flat();
  return level.SquaredLength() > LeastSquare ? level.Normalized() : Vector3{};
}

Vector3 Steering::SeenFrom(const SceneObject& camera, Vector2 stick) {
  // Both axes are brought to length 1 after flattening, so a camera that looks steeply down
  // doesn't slow the forward part. Level then cuts a diagonal stick of (1, 1) from 1.41 to 1.
  return Level(Flattened(camera.Forward(), Vector3::Forward()) * stick.y +
               Flattened(camera.Right(), Vector3::Right()) * stick.x);
}

Vector3 Steering::ByKeys(const Ref<SceneObject>& camera) {
  const Vector2 keys{Input::Axis("Horizontal"), Input::Axis("Vertical")};
  return (camera ? SeenFrom(*camera, keys) : Vector3{keys.x, 0, keys.y}).Normalized();
}

// The direction isn't flattened here: one with height tilts the body too.
void Steering::TurnTowards(SceneObject& body, Vector3 direction, float part) {
  if (direction.SquaredLength() > LeastSquare)
    body.SetRotation(Slerp(body.Rotation(), Quaternion::Look(direction), part));
}

}  // namespace game
