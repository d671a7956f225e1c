/*
 * Works out how a renderer looks and where a mesh renderer stands, with its own place inside the
 * object kept until it changes.
 */
#include "engine/picture/renderer.h"

#include "engine/base/register.h"

COMPONENT(engine::MeshRenderer)

namespace engine {

Look Renderer::GetLook() const {
  Look look = material ? material->GetLook() : Look{};
  if (!overrides.IsEmpty()) look.Apply(overrides);
  return look;
}

// Forgetting the kind makes the next ToWorld build the matrix anew; without it the old place would
// stay.
void MeshRenderer::SetPlace(Vector3 newCenter, Vector3 newTurn, Vector3 newSize) {
  center = newCenter, turn = newTurn, size = newSize;
  kind_ = Place::Unknown;
}

Matrix MeshRenderer::ToWorld() const {
  if (kind_ == Place::Unknown) {
    const bool none = center == Vector3{} && turn == Vector3{} && size == Vector3::One();
    kind_ = none ? Place::None : Place::Some;
    place_ = Matrix::Placement(center, Quaternion::Euler(turn), size);
  }
  return kind_ == Place::None ? Owner().WorldMatrix() : Owner().WorldMatrix() * place_;
}

Bounds MeshRenderer::WorldBounds() const {
  const Bounds own = mesh ? mesh->GetBounds() : Bounds{};
  const Matrix place = ToWorld();
  // Absolute values give the upright box around the turned one: a unit cube turned 45 degrees
  // about y reaches 0.71 along x and z.
  const Vector3 center = place.Point(own.Center()), half = own.Size() * 0.5f;
  const auto reach = [&](int row) {
    return std::abs(place.m[row]) * half.x + std::abs(place.m[4 + row]) * half.y + std::abs(place.m[8 + row]) * half.z;
  };
  const Vector3 size{reach(0), reach(1), reach(2)};
  return {center - size, center + size};
}

}  // namespace engine
