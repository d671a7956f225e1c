// The navigation mesh of the run, and the work of keeping it up to date. Internal to space.
#pragma once
#include <memory>
#include <mutex>
#include <optional>
#include <span>
#include <unordered_map>
#include <vector>

#include "engine/space/nav_obstacle.h"
#include "engine/space/nav_tile.h"

class dtNavMesh;
class dtNavMeshQuery;
class dtQueryFilter;

namespace engine {

// A place on the mesh.
struct NavPlace {
  uint32_t polygon = 0;  // none: not on the mesh
  Vector3 point;
  explicit operator bool() const { return polygon != 0; }
};

class NavMesh {
 public:
  static constexpr int LongestWay = 512;  // in polygons

  static NavMesh& Get();
  NavMesh();
  ~NavMesh();

  dtNavMeshQuery& Query() const { return *query_; }
  static const dtQueryFilter& FilterFor(AreaMask areas);

  // The nearest place in a box around a point; without a size, the place of someone who stands there.
  NavPlace Find(Vector3 point, AreaMask areas, Vector3 halfSize = {1, 2, 1}) const;
  // The mesh only follows the ground roughly: this is the ground itself.
  static Vector3 OnGround(Vector3 point);
  // The polygons from one place to another, or as near as one gets. Good until the next question.
  std::span<const uint32_t> FindWay(const NavPlace& from, const NavPlace& to, AreaMask areas);
  uint32_t Version() const { return version_; }  // grows when the mesh changes

  void Join(NavObstacle& obstacle) { obstacles_.emplace_back(obstacle); }
  void Join(NavLink& link) { links_.emplace_back(link); }
  void Leave(const Component& component);
  void Change(const Bounds& box);

  void Update();  // shows what was built, and has a little more built
  void BuildAll();
  bool IsUpToDate();

 private:
  struct Tile {
    bool isQueued = false, isBeingBuilt = false;
    uint32_t shown = 0;
  };
  // Shared with workers, which may end after the run.
  struct Built {
    std::mutex mutex;
    std::vector<NavTileData> tiles;
    ~Built();
  };

  void TakeChanges();
  void Queue(NavTilePlace place);
  NavTileWork Gather(NavTilePlace place) const;
  void StartBuilding(size_t most);
  void StartBuilding(NavTilePlace place);
  void ShowBuilt();
  void Show(const NavTileData& data);

  std::unique_ptr<dtNavMesh, void (*)(dtNavMesh*)> mesh_;
  std::unique_ptr<dtNavMeshQuery, void (*)(dtNavMeshQuery*)> query_;
  struct PlaceHash {
    size_t operator()(NavTilePlace place) const {
      return static_cast<size_t>(place.x) * 92821 ^ static_cast<size_t>(place.z);
    }
  };
  std::unordered_map<NavTilePlace, Tile, PlaceHash> tiles_;
  std::vector<NavTilePlace> queue_;
  std::vector<Ref<NavObstacle>> obstacles_;
  std::vector<Ref<NavLink>> links_;
  std::shared_ptr<Built> built_ = std::make_shared<Built>();
  size_t beingBuilt_ = 0;
  uint32_t version_ = 1;
  std::vector<uint32_t> way_;
};

}  // namespace engine
