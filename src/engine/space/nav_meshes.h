// All navigation meshes of the run, one for each width of figures, and what shapes them besides the ground. Internal to
// space.
#pragma once
#include <array>
#include <memory>
#include <vector>

#include "engine/space/nav_mesh.h"
#include "engine/space/nav_obstacle.h"

namespace engine {

class NavMeshes {
 public:
  static NavMeshes& Get();
  // That for people is always there; those for wider figures are made when the first of them comes.
  NavMesh& For(float radius);
  NavMesh& ForPeople() { return For(0); }

  void Join(NavObstacle& obstacle) { obstacles_.emplace_back(obstacle); }
  void Join(NavLink& link) { links_.emplace_back(link); }
  void Leave(const Component& component);
  const std::vector<Ref<NavObstacle>>& Obstacles() const { return obstacles_; }
  const std::vector<Ref<NavLink>>& Links() const { return links_; }

  void Change(const Bounds& box);  // something in it did
  void Update();
  void BuildAll();
  bool IsUpToDate();

 private:
  void TakeChanges();
  template <class Call>
  void ForEach(Call&& call) {
    for (const auto& mesh : meshes_)
      if (mesh) call(*mesh);
  }

  std::array<std::unique_ptr<NavMesh>, NavBodies.size()> meshes_;
  std::vector<Ref<NavObstacle>> obstacles_;
  std::vector<Ref<NavLink>> links_;
};

}  // namespace engine
