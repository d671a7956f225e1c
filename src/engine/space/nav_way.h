// One agent's place on the mesh and its path over it. Internal to space.
#pragma once
#include "engine/space/nav_agent.h"
#include "engine/space/nav_mesh.h"

class dtPathCorridor;

namespace engine {

class NavAgent::Way {
 public:
  explicit Way(const NavAgent& agent);
  ~Way();

  // ---- the place ----
  bool IsOnMesh() const { return onMesh_; }
  Vector3 Place() const { return place_; }
  bool Bind(const NavPlace& place);  // drops the path; false when it is no place
  void Unbind() { Clear(), onMesh_ = false; }
  void SetPlace(Vector3 point);  // keeps the path
  void FollowMesh();             // when it has changed

  // ---- the path ----
  bool Request(Vector3 target);  // makes it pending, or is done already
  void Plan();                   // ends the waiting
  void Clear();
  bool HasPath() const { return hasPath_; }
  bool IsPending() const { return pending_; }
  bool IsStale() const { return stale_; }
  PathStatus Status() const { return status_; }
  Vector3 Destination() const { return destination_.point; }
  float Remaining() const;
  Vector3 NextCorner() const;

  // ---- walking ----
  Vector3 Desired() const;     // velocity
  void Advance(float length);  // along the path, or over a link
  void Move(Vector3 offset);   // anywhere on the mesh
  bool IsOnLink() const { return onLink_; }
  Vector3 LinkEnd() const { return linkEnd_; }
  void LeaveLink();

  bool stopped = false;
  Vector3 velocity;

 private:
  struct Corners {
    std::array<Vector3, 4> points;
    int count = 0;
    bool reachesEnd = false;
    uint32_t link = 0;  // the one that begins at the last corner
  };
  const Corners& Ahead() const;
  float NearEnd() const;  // how far the end is, when it is among the next corners
  void Changed() { cornersAreOld_ = true, remaining_ = -1; }
  void EnterLink(uint32_t link);

  const NavAgent& agent_;
  std::unique_ptr<dtPathCorridor> corridor_;
  NavPlace destination_;
  Vector3 place_, linkEnd_;
  bool onMesh_ = false, hasPath_ = false, pending_ = false, stale_ = false, onLink_ = false;
  PathStatus status_ = PathStatus::Invalid;
  uint32_t meshVersion_ = 0;
  mutable Corners corners_;
  mutable bool cornersAreOld_ = true;
  mutable float remaining_ = -1;
};

}  // namespace engine
