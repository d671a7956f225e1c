// One agent's place on the mesh and its path over it. Internal to space.
#pragma once
#include "engine/space/nav_agent.h"
#include "engine/space/nav_meshes.h"

class dtPathCorridor;

namespace engine {

class NavAgent::Way {
 public:
  explicit Way(const NavAgent& agent);
  ~Way();

  // ---- the place ----
  bool IsOnMesh() const { return mesh_; }
  Vector3 Place() const;
  bool Bind(Vector3 point, Vector3 halfSize = NavMesh::Standing);  // drops the path; false when there is no mesh
  void Unbind() { Clear(), mesh_ = nullptr; }
  void SetPlace(Vector3 point);  // keeps the path
  void FollowMesh();             // when it has changed
  NavMesh& Mesh() const { return *mesh_; }
  NavPlace OnMesh() const;  // without looking for the ground

  // ---- the path ----
  bool Request(Vector3 target);  // makes it pending, or is done already
  void Plan();                   // ends the waiting
  void Clear();
  bool HasPath() const { return hasPath_; }
  bool IsPending() const { return pending_; }
  bool IsStale() const { return stale_; }
  PathStatus Status() const { return status_; }
  Vector3 Destination() const { return destination_; }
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

  // Kept for the crowd.
  Vector3 push;            // by others, in this frame
  bool isCarried = false;  // somebody set its place since the last frame,
  Vector3 carriedBy;       // so much farther

 private:
  struct Corners {
    std::array<Vector3, 4> points;
    int count = 0;
    bool reachesEnd = false;
    uint32_t link = 0;  // the one that begins at the last corner
  };
  const Corners& Ahead() const;
  float NearEnd() const;  // how far the end is, when it is among the next corners
  bool FollowEnd(Vector3 end);
  bool BindAnew(Vector3 point);
  void Moved();
  void Changed() { cornersAreOld_ = true, remaining_ = -1; }
  void EnterLink(uint32_t link);
  bool IsBesideLink(Vector3 point) const;

  const NavAgent& agent_;
  NavMesh* mesh_ = nullptr;  // none: it is not on any
  std::unique_ptr<dtPathCorridor> corridor_;
  Vector3 target_, destination_;  // as asked for, and on the mesh
  float strayed_ = 0;             // how far the end has moved since the path was planned
  mutable Vector3 place_;
  mutable bool heightIsOld_ = false;
  Vector3 linkStart_, linkEnd_;
  bool hasPath_ = false, pending_ = false, stale_ = false, onLink_ = false;
  PathStatus status_ = PathStatus::Invalid;
  uint32_t meshVersion_ = 0;
  mutable Corners corners_;
  mutable bool cornersAreOld_ = true;
  mutable float remaining_ = -1;
};

}  // namespace engine
