// Ways through the air.
#pragma once
#include "core/prelude.h"
#include "engine/base/scene_object.h"

namespace game {

struct Flight {
  // On an arc that rises so high above the straight way at its middle; `part` from 0 to 1.
  static Vector3 OnArc(Vector3 from, Vector3 to, float height, float part) {
    return Lerp(from, to, part) + Vector3::Up() * (4 * height * part * (1 - part));
  }
  static void TurnTowards(SceneObject& flyer, Vector3 goal, float mostDegrees) {
    const Vector3 way = goal - flyer.Position();
    if (way.Length() > Least) flyer.SetRotation(RotateTowards(flyer.Rotation(), Quaternion::Look(way), mostDegrees));
  }
  // It looks where it goes.
  static void MoveTo(SceneObject& flyer, Vector3 place) {
    const Vector3 way = place - flyer.Position();
    if (way.Length() > Least) flyer.SetForward(way);
    flyer.SetPosition(place);
  }

 private:
  static constexpr float Least = 0.01f;
};

}  // namespace game
