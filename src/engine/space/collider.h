// Shapes in space. Solid ones stop character movers; triggers tell who is inside them.
//
// When either side of a pair is a trigger, the components on both objects hear of it at the next physics step, once,
// whatever moved: OnContactEntered, and OnContactLeft when it is over (whoever left may be gone by then). Which layers
// meet stands in content/layers.json.
//
// Switching a trigger off and on, even within one call, forgets its contacts: all that is still inside enters anew. A
// solid collider that is off only in between two steps keeps its contacts.
#pragma once
#include <memory>
#include <vector>

#include "engine/base/component.h"
#include "engine/base/math.h"

namespace engine {

struct Solid;
struct SurfaceTree;

class Collider : public Component {
 public:
  void OnCreated() override;
  void OnEnabled() override;
  void OnDisabled() override;
  void OnDestroyed() override;
  void OnMoved() override { ShapeChanged(); }

  bool IsTrigger() const { return trigger; }
  void SetTrigger(bool value) { trigger = value, ShapeChanged(); }
  // Ground and scenery that never move: solid, and on a static layer of content/layers.json. Navigation is built from
  // them.
  bool IsStatic() const;

  Bounds WorldBounds() const;
  Vector3 ClosestPoint(Vector3 point) const;  // the point itself when it is inside

  // The shape as one convex solid, were its object placed so; for the engine. A mesh has none.
  virtual bool GetSolid(const Matrix& place, Solid& out) const = 0;
  virtual const SurfaceTree* GetTree() const { return nullptr; }

 protected:
  void ShapeChanged();
  bool trigger = false;

 private:
  friend class World;
  uint32_t place_ = 0;  // in the world's list, from 1; 0 while it was never switched on
};

class BoxCollider final : public Collider {
 public:
  Vector3 Center() const { return center; }
  Vector3 Size() const { return size; }
  void SetCenter(Vector3 value) { center = value, ShapeChanged(); }
  void SetSize(Vector3 value) { size = value, ShapeChanged(); }
  bool GetSolid(const Matrix& place, Solid& out) const override;

 private:
  Vector3 center, size = Vector3::One();
  DESCRIBE(BoxCollider, trigger, center, size)
};

// Grows with the largest scale of its object.
class SphereCollider final : public Collider {
 public:
  Vector3 Center() const { return center; }
  float Radius() const { return radius; }
  void SetCenter(Vector3 value) { center = value, ShapeChanged(); }
  void SetRadius(float value) { radius = value, ShapeChanged(); }
  bool GetSolid(const Matrix& place, Solid& out) const override;

 private:
  Vector3 center;
  float radius = 0.5f;
  DESCRIBE(SphereCollider, trigger, center, radius)
};

enum class CapsuleAxis { X, Y, Z };
DESCRIBE_ENUM(CapsuleAxis, X, Y, Z)

class CapsuleCollider final : public Collider {
 public:
  Vector3 Center() const { return center; }
  float Radius() const { return radius; }
  float Height() const { return height; }  // with both round ends
  CapsuleAxis Direction() const { return direction; }
  void SetCenter(Vector3 value) { center = value, ShapeChanged(); }
  void SetRadius(float value) { radius = value, ShapeChanged(); }
  void SetHeight(float value) { height = value, ShapeChanged(); }
  void SetDirection(CapsuleAxis value) { direction = value, ShapeChanged(); }
  bool GetSolid(const Matrix& place, Solid& out) const override;

 private:
  Vector3 center;
  float radius = 0.5f, height = 2;
  CapsuleAxis direction = CapsuleAxis::Y;
  DESCRIBE(CapsuleCollider, trigger, center, radius, height, direction)
};

// Triangles: three numbers of points each. Copies of a template share one surface.
struct MeshSurface {
  std::vector<Vector3> points;
  std::vector<uint32_t> triangles;
  DESCRIBE(MeshSurface, points, triangles)

  MeshSurface() = default;
  MeshSurface(const MeshSurface&) = default;
  MeshSurface& operator=(const MeshSurface&) = default;
  ~MeshSurface() {}  // clang 19 leaves out the one that it should write itself

  const SurfaceTree& GetTree() const;  // made when first asked for; throws when a triangle lacks a point

 private:
  mutable std::shared_ptr<const SurfaceTree> tree_;
};

// A surface without an inside, met from both sides.
class MeshCollider final : public Collider {
 public:
  void OnChecked() override;
  const std::shared_ptr<MeshSurface>& GetSurface() const { return surface; }
  void SetSurface(std::shared_ptr<MeshSurface> value);
  bool GetSolid(const Matrix&, Solid&) const override { return false; }
  const SurfaceTree* GetTree() const override { return surface ? &surface->GetTree() : nullptr; }

 private:
  std::shared_ptr<MeshSurface> surface;
  DESCRIBE(MeshCollider, trigger, surface)
};

// The colliders on its object and below belong to one body: they do not report one another.
class OneBody final : public Component {};

}  // namespace engine
