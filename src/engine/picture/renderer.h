// What can be seen in the world: meshes, sprites, lines, trails and particle effects. Switched off they are not drawn.
#pragma once
#include <span>

#include "engine/base/component.h"
#include "engine/base/sight.h"
#include "engine/picture/material.h"
#include "engine/picture/mesh.h"

namespace engine {

class Renderer : public Component, public Sighted {
 public:
  virtual Bounds WorldBounds() const = 0;

  void SetInSight(bool inSight) override { inSight_ = inSight; }  // else it is not drawn, whatever it is switched to
  bool IsDrawn() const { return inSight_ && IsRunning(); }

  // The material is shared with all that wear it. Overrides change how this one alone looks, and copy nothing.
  Ref<Material> GetMaterial() const { return material; }
  void SetMaterial(Ref<Material> value) { material = value; }
  const MaterialValues& Overrides() const { return overrides; }
  void SetOverrides(const MaterialValues& values) { overrides = values; }
  void SetOverride(ValueName name, float number) { overrides.Set(name, number); }
  void SetOverride(ValueName name, Color color) { overrides.Set(name, color); }
  Look GetLook() const;

 protected:
  Ref<Material> material;
  MaterialValues overrides;

 private:
  bool inSight_ = true;
};

// A solid or a model. An object may have several: each has its place in it.
//   "MeshRenderer": {"mesh": "capsule 2", "material": "figure #4a7fb5", "center": [0, 1, 0], "size": [0.5, 1, 0.5]}
class MeshRenderer final : public Renderer {
 public:
  Bounds WorldBounds() const override;

  Ref<Mesh> GetMesh() const { return mesh; }
  void SetMesh(Ref<Mesh> value) { mesh = value; }
  void SetPlace(Vector3 newCenter, Vector3 newTurn, Vector3 newSize);
  Matrix ToWorld() const;
  bool CastsShadow() const { return shadow; }

 private:
  Ref<Mesh> mesh;
  Vector3 center, turn, size = Vector3::One();
  bool shadow = true;
  DESCRIBE(MeshRenderer, mesh, material, overrides, center, turn, size, shadow)
  // The place within the object, worked out when first needed.
  enum class Place : uint8_t { Unknown, None, Some };
  mutable Place kind_ = Place::Unknown;
  mutable Matrix place_;
};

// Draws copies of a mesh in this frame only: chains, crowds, blades of grass.
void DrawCopies(Ref<Mesh> mesh, Ref<Material> material, std::span<const Matrix> places, int layer = 0);

}  // namespace engine
