// One navigation mesh, for figures of one width, and the work of keeping it up to date. Internal to space.
#pragma once
#include <memory>
#include <mutex>
#include <optional>
#include <span>
#include <unordered_map>
#include <vector>

#include "engine/space/nav_islands.h"
#include "engine/space/nav_tile.h"

class dtNavMesh;
class dtNavMeshQuery;
class dtQueryFilter;

namespace engine {

class NavMeshes;

// A place on the mesh.
struct NavPlace {
  uint32_t polygon = 0;  // none: not on the mesh
  Vector3 point;
  explicit operator bool() const { return polygon != 0; }
};

struct NavGoal {
  NavPlace wanted;  // none: there is no mesh near it
  NavPlace end;     // the nearest place that can be reached
  bool IsReached() const { return wanted.polygon == end.polygon; }
};

class NavMesh {
 public:
  static constexpr int LongestWay = 512;  // in polygons

  explicit NavMesh(NavBody body);
  ~NavMesh();

  dtNavMeshQuery& Query() const { return *query_; }
  static const dtQueryFilter& FilterFor(AreaMask areas);
  uint32_t Version() const { return version_; }  // grows when the mesh changes

  // The nearest place in a box around a point; without a size, the place of someone who stands there.
  static constexpr Vector3 Standing{1, 2, 1};
  NavPlace Find(Vector3 point, AreaMask areas, Vector3 halfSize = Standing) const;
  NavGoal FindGoal(const NavPlace& from, Vector3 target, AreaMask areas, Vector3 halfSize = Standing);
  std::optional<Vector3> Nearest(Vector3 point, float within, AreaMask areas) const;  // on the ground
  std::optional<Vector3> NearestWay(Vector3 point, float within, AreaMask areas);
  // The polygons from one place to another, or as near as one gets. Good until the next question.
  std::span<const uint32_t> FindWay(const NavPlace& from, const NavPlace& to, AreaMask areas);
  int WorkOfLastWay() const;  // polygons looked at: its time, whatever the device
  bool FindPath(const NavPlace& from, Vector3 to, NavPath& path, AreaMask areas);  // false when it is Invalid
  // Where a straight walk ends that something stops, on the line between these points; `start`: the place below `from`.
  std::optional<Vector3> Blocked(const NavPlace& start, Vector3 from, Vector3 to, AreaMask areas) const;
  // The mesh only follows the ground roughly: this is the ground itself.
  static Vector3 OnGround(Vector3 point);

  // ---- upkeep ----
  void Change(const Bounds& box);             // something in it did
  void Update(const NavMeshes& surrounding);  // shows what was built, and has a little more built
  void BuildAll(const NavMeshes& surrounding);
  bool IsUpToDate() const { return queue_.empty() && beingBuilt_ == 0; }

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

  NavIslands& IslandsFor(AreaMask areas);
  NavPlace FindReachable(const NavPlace& from, const NavPlace& to, AreaMask areas);

  void Queue(NavTilePlace place);
  NavTileWork Gather(NavTilePlace place, const NavMeshes& surrounding) const;
  void StartBuilding(size_t most, const NavMeshes& surrounding);
  void StartBuilding(NavTilePlace place, const NavMeshes& surrounding);
  void ShowBuilt();
  void Show(const NavTileData& data);

  const NavBody body_;
  std::unique_ptr<dtNavMesh, void (*)(dtNavMesh*)> mesh_;
  std::unique_ptr<dtNavMeshQuery, void (*)(dtNavMeshQuery*)> query_;
  std::vector<uint32_t> way_;
  std::vector<NavIslands> islands_;  // by areas
  struct {                           // a pack asks for the same prey again and again
    Vector3 target, halfSize;
    AreaMask areas = 0;
    uint32_t version = 0, island;
    NavGoal goal;
  } last_;

  struct PlaceHash {
    size_t operator()(NavTilePlace place) const {
      return static_cast<size_t>(place.x) * 92821 ^ static_cast<size_t>(place.z);
    }
  };
  std::unordered_map<NavTilePlace, Tile, PlaceHash> tiles_;
  std::vector<NavTilePlace> queue_;
  std::shared_ptr<Built> built_ = std::make_shared<Built>();
  size_t beingBuilt_ = 0;
  uint32_t version_ = 1;
};

}  // namespace engine
