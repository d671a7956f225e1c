// Finds its way over the navigation mesh. It always walks on its own, simulated place; whether its object follows is
// the caller's choice. Off the mesh, or switched off, every operation is harmless.
//
// A body that its clips carry takes the agent along, in the step after animation:
//   Owner().SetPosition(agent->Carry(animator->RootMotion()));
#pragma once
#include "engine/base/component.h"
#include "engine/space/navigation.h"

namespace engine {

class NavAgent final : public Component {
 public:
  NavAgent();
  ~NavAgent() override;
  void OnEnabled() override;
  void OnDisabled() override;

  float speed = 3.5f;               // units a second
  float acceleration = 8;           // units a second, each second
  float angularSpeed = 120;         // degrees a second, when it turns its object
  float stoppingDistance = 0;       // along the path
  bool autoBraking = true;          // slows down before the end
  float radius = 0.5f, height = 2;  // a wide one keeps farther from walls; set before it is switched on
  float baseOffset = 0;             // of the object above the mesh
  int avoidancePriority = 50;       // 0 to 99: the lower number has the right of way
  AreaMask areaMask = AllAreas;
  bool updatePosition = true;     // its object follows
  bool updateRotation = true;     // its object turns where it walks
  bool autoTraverseLinks = true;  // crosses links by itself
  DESCRIBE(NavAgent, speed, acceleration, angularSpeed, stoppingDistance, autoBraking, radius, height, baseOffset,
           avoidancePriority, areaMask, updatePosition, updateRotation, autoTraverseLinks)

  bool IsOnMesh() const;
  // Puts it on the mesh near a point and drops its path; false when there is no mesh. Allowed while it is switched off.
  bool Warp(Vector3 point);

  // Mostly answered at once. When many ask in one frame, the path is pending for a while, and the old one is used.
  bool SetDestination(Vector3 point);
  Vector3 Destination() const;  // as moved onto the mesh
  bool IsStopped() const;
  void SetStopped(bool stopped);  // keeps the path
  void ClearPath();

  bool HasPath() const;
  bool IsPathPending() const;
  bool IsPathStale() const;  // the mesh changed below it; a new path comes by itself
  PathStatus GetPathStatus() const;
  float RemainingDistance() const;                     // infinite without a path, and while one is pending
  Vector3 SteeringTarget() const;                      // the next corner, else its own place
  bool FindPath(Vector3 target, NavPath& path) const;  // from here; it does not follow it
  // Where a straight walk from here ends that something stops, at the height of the target; none when the way is free.
  std::optional<Vector3> Blocked(Vector3 target) const;
  std::optional<Vector3> Nearest(Vector3 point, float within) const;  // place for one as wide as this

  Vector3 NextPosition() const;  // its simulated place
  void SetNextPosition(Vector3 position);
  Vector3 DesiredVelocity() const;  // level
  Vector3 Velocity() const;
  void SetVelocity(Vector3 velocity);
  void Move(Vector3 offset);  // over the mesh, not beyond its edge
  // Goes this far from where its object stands, and aside as others push it in this frame. Returns the object's new
  // place.
  Vector3 Carry(Vector3 way);

  // It waits before a link that it does not cross by itself, until it has been carried to the end.
  bool IsOnLink() const;
  Vector3 LinkEnd() const;
  void CompleteLink();

 private:
  friend class Crowd;
  class Way;
  std::unique_ptr<Way> way_;
};

}  // namespace engine
