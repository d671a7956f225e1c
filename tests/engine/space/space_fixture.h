// Small worlds of boxes and balls.
#pragma once
#include "engine/content/layers.h"
#include "engine/space/collider.h"
#include "tests/support/stepped_engine.h"

namespace engine {

// Gives back the collider, not the object, which a caller reaches through Owner(). The turn is
// given in Euler angles, and the layer by its name, which is looked up here for its number.
inline Ref<BoxCollider> MakeBox(const char* name, Vector3 center, Vector3 size, const char* layer = "Map",
                                Vector3 turn = {}) {
  const auto object = SceneObject::Make(name);
  object->SetPlace(center, Quaternion::Euler(turn));
  object->SetLayer(Layers::Number(layer));
  const auto box = object->Add<BoxCollider>();
  box->SetSize(size);
  return box;
}

inline Ref<SphereCollider> MakeBall(const char* name, Vector3 center, float radius, bool trigger,
                                    const char* layer = "Default") {
  const auto object = SceneObject::Make(name);
  object->SetPosition(center);
  object->SetLayer(Layers::Number(layer));
  const auto ball = object->Add<SphereCollider>();
  ball->SetRadius(radius);
  ball->SetTrigger(trigger);
  return ball;
}

// A square of triangles, a unit each, around the middle.
template <class Height>
std::shared_ptr<MeshSurface> MakeTerrain(int side, Height height) {
  auto surface = std::make_shared<MeshSurface>();
  // Shifts the grid so that its middle lies at 0: with side 30 the steps 0 to 30 become -15 to 15.
  const auto place = [&](int step) { return static_cast<float>(step) - static_cast<float>(side) / 2; };
  // The height is asked for once a point, without telling the place. Neighbouring squares share
  // their points, so even random heights leave no gaps.
  for (int z = 0; z <= side; ++z)
    for (int x = 0; x <= side; ++x) surface->points.push_back({place(x), height(), place(z)});
  for (int z = 0; z < side; ++z)
    for (int x = 0; x < side; ++x) {
      // A row holds side + 1 points: with side 30, x 2 and z 1 give corner 33 and next 64, one row
      // on. Both triangles wind the same way round, so they face the same side.
      const int corner = z * (side + 1) + x, next = corner + side + 1;
      for (const int point : {corner, next, corner + 1, corner + 1, next, next + 1})
        surface->triangles.push_back(point);
    }
  return surface;
}

}  // namespace engine
