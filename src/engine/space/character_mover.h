// An upright capsule that walks: it slides along solid colliders, climbs slopes up to a limit, and knows whether it
// stands. It moves at once, when it is told to; it never moves by itself. It is a collider too, for triggers and
// queries.
//
//   mover->Move(direction * speed * Time::Delta() + Vector3::Up() * fallSpeed * Time::Delta());
//   if (mover->IsGrounded()) ...
//
// While it is on, it keeps its place: what others write is undone by the next move. Switch it off to put it elsewhere.
#pragma once
#include <vector>

#include "engine/base/event.h"
#include "engine/content/layers.h"
#include "engine/space/collider.h"

namespace engine {

struct MoverHit {
  Ref<Collider> collider;
  Vector3 point;
  Vector3 normal;  // towards the mover
};

class CharacterMover final : public Collider {
 public:
  void OnEnabled() override;
  bool GetSolid(const Matrix& place, Solid& out) const override;

  void Move(Vector3 way);
  // Whether it stood on walkable ground after its last move. Moved by nothing it stays grounded, and settles on ground
  // just below it.
  bool IsGrounded() const { return grounded_; }
  Vector3 Velocity() const { return velocity_; }  // of its last move
  // How far it would get from a place that way, up to `distance`. It stays where it is, and nobody is told.
  float RoomTowards(Vector3 direction, float distance, Vector3 from);
  // Told after a move: each collider that it ran into, once.
  Event<const MoverHit&> Touched;

  // What its moves pass through; at once. Colliders of its own object and below never hold it up.
  void SetIgnored(Ref<Collider> other, bool ignored);
  void SetIgnoredLayers(LayerMask layers) { ignoredLayers = layers; }
  LayerMask IgnoredLayers() const { return ignoredLayers; }
  // Whether it holds up other movers.
  void SetBlocksOthers(bool blocks) { blocksOthers = blocks; }
  bool BlocksOthers() const { return blocksOthers; }

  Vector3 Center() const { return center; }
  float Radius() const { return radius; }
  float Height() const { return height; }  // with both round ends
  float SlopeLimit() const { return slopeLimit; }
  void SetCenter(Vector3 value) { center = value, ShapeChanged(); }
  void SetRadius(float value) { radius = value, ShapeChanged(); }
  void SetHeight(float value) { height = value, ShapeChanged(); }
  void SetSlopeLimit(float degrees) { slopeLimit = degrees; }

 private:
  friend class Walk;
  Vector3 center{0, 1, 0};
  float radius = 0.5f, height = 2;
  float slopeLimit = 45;
  float stepHeight = 0.3f;  // what it walks up and down without a slope
  LayerMask ignoredLayers;
  bool blocksOthers = true;

  bool grounded_ = false;
  bool hasStood_ = false;
  Vector3 standing_;  // its place after the last move
  Vector3 velocity_;
  std::vector<Identity> ignored_;
  std::vector<MoverHit> hits_;
  DESCRIBE(CharacterMover, center, radius, height, slopeLimit, stepHeight, ignoredLayers, blocksOthers)
};

}  // namespace engine
