/*
 * Keeps a Detour mesh of square tiles in step with the world and answers questions about places
 * and ways on it. Change queues the tiles a box touches, StartBuilding copies their surroundings
 * and hands them to workers, and ShowBuilt puts the results on the mesh. Workers touch only their
 * copy and the locked Built; tiles, mesh and queue belong to the calling thread. Each tile shown
 * or removed raises the version and makes the islands forget, which outdates the kept goal.
 */
#include "engine/space/nav_mesh.h"

#include <DetourNavMesh.h>
#include <DetourNavMeshQuery.h>
#include <DetourNode.h>

#include <algorithm>
#include <limits>

#include "engine/base/log.h"
#include "engine/base/waiting.h"
#include "engine/space/nav_meshes.h"
#include "engine/space/nav_tile_memory.h"
#include "engine/space/world.h"

namespace engine {
namespace {

// Detour packs tile, polygon and a salt of at least 10 bits into a 32-bit reference. 4096 tiles
// take 12 bits and 1024 polygons 10, which leaves just those 10: doubling either makes init fail.
// When a search runs out of nodes it ends with the best way so far.
constexpr int MostTiles = 4096, MostPolygonsATile = 1024, MostNodes = 16384;

// -1 still shapes the mesh, as something nobody stands on; 0 is the area of plain ground.
int AreaOf(const Collider& collider) {
  if (!Layers::Walkable().Has(collider.Owner().Layer())) return -1;
  const Ref<NavArea> area = collider.GetInParents<NavArea>();
  return area ? area->area : 0;
}

// The nearest of all polygons for which that holds.
template <class Condition>
class NearestWhere final : public dtPolyQuery {
 public:
  NearestWhere(const dtNavMeshQuery& query, Vector3 to, Condition holds) : query_(query), to_(to), holds_(holds) {}
  // Detour hands over polygons in batches, and FindReachable runs several queries with one object,
  // so the best place is kept across calls. If none fits, the distance stays at its maximum.
  void process(const dtMeshTile*, dtPoly**, dtPolyRef* polygons, int count) override {
    for (const dtPolyRef polygon : std::span(polygons, static_cast<size_t>(count))) {
      Vector3 point;
      if (!holds_(polygon)) continue;
      query_.closestPointOnPoly(polygon, &to_.x, &point.x, nullptr);
      if (Distance(point, to_) < distance) distance = Distance(point, to_), place = {polygon, point};
    }
  }
  float distance = std::numeric_limits<float>::max();
  NavPlace place;

 private:
  const dtNavMeshQuery& query_;
  Vector3 to_;
  Condition holds_;
};

}  // namespace

NavMesh::NavMesh(NavBody body)
    : body_(body), mesh_(dtAllocNavMesh(), dtFreeNavMesh), query_(dtAllocNavMeshQuery(), dtFreeNavMeshQuery) {
  static_assert(std::is_same_v<dtPolyRef, uint32_t> && std::is_same_v<dtTileRef, uint32_t>);
  // The mesh's origin stays at zero, where the corner of tile 0, 0 lies, so both count tiles
  // alike.
  const Bounds first = NavTilePlace{}.Inside();
  dtNavMeshParams form{};
  form.tileWidth = form.tileHeight = first.Size().x;
  form.maxTiles = MostTiles, form.maxPolys = MostPolygonsATile;
  mesh_->init(&form);
  query_->init(mesh_.get(), MostNodes);
  way_.resize(LongestWay);
}

NavMesh::~NavMesh() = default;

// Results that were never shown still own their bytes. Whoever lets go last, mesh or worker, frees
// them here.
NavMesh::Built::~Built() {
  for (const NavTileData& tile : tiles) dtFree(tile.bytes);
}

// ---- questions ----

const dtQueryFilter& NavMesh::FilterFor(AreaMask areas) {
  // One filter serves all callers: the next call changes what an earlier reference lets through.
  static dtQueryFilter filter;
  filter.setIncludeFlags(static_cast<unsigned short>(areas));
  return filter;
}

NavPlace NavMesh::Find(Vector3 point, AreaMask areas, Vector3 halfSize) const {
  NavPlace found;
  const float wider = body_.radius - NavBodies[0].radius;  // so much farther from walls is its edge
  halfSize += {wider, 0, wider};
  query_->findNearestPoly(&point.x, &halfSize.x, &FilterFor(areas), &found.polygon, &found.point.x);
  return found;
}

std::optional<Vector3> NavMesh::Nearest(Vector3 point, float within, AreaMask areas) const {
  const NavPlace place = Find(point, areas, {within, within, within});
  // The box reaches farther than the distance asked for: with 2, its corners are about 3.5 away.
  if (!place || Distance(place.point, point) > within) return {};
  return OnGround(place.point);
}

// Looks from 0.5 above to 0.5 below and replaces the height only. Where it meets no ground, the
// point stays as it is.
Vector3 NavMesh::OnGround(Vector3 point) {
  constexpr float Reach = 0.5f;
  const auto ground =
      Space::Ray(point + Vector3::Up() * Reach, -Vector3::Up(), 2 * Reach, Layers::Walkable(), Triggers::Ignored);
  return ground ? Vector3{point.x, ground->point.y, point.z} : point;
}

// Patches below 100 square metres, such as a roof one can't leave, don't count. The last check
// also covers finding nothing.
std::optional<Vector3> NavMesh::NearestWay(Vector3 point, float within, AreaMask areas) {
  constexpr float LeastArea = 100;
  NavIslands& islands = IslandsFor(areas);
  NearestWhere nearest(*query_, point, [&](uint32_t polygon) { return islands.AreaOf(polygon) >= LeastArea; });
  const Vector3 halfSize{within, within, within};
  query_->queryPolygons(&point.x, &halfSize.x, &FilterFor(areas), &nearest);
  if (nearest.distance > within) return {};
  return OnGround(nearest.place.point);
}

// A way of more than 512 polygons is cut off there. If the search fails, the count stays 0 and the
// result is empty.
std::span<const uint32_t> NavMesh::FindWay(const NavPlace& from, const NavPlace& to, AreaMask areas) {
  int count = 0;
  query_->findPath(from.polygon, to.polygon, &from.point.x, &to.point.x, &FilterFor(areas), way_.data(), &count,
                   static_cast<int>(way_.size()));
  return {way_.data(), static_cast<size_t>(count)};
}

int NavMesh::WorkOfLastWay() const { return query_->getNodePool()->getNodeCount(); }

// Adding a new set of areas may move the others, so a reference holds only until then.
NavIslands& NavMesh::IslandsFor(AreaMask areas) {
  const auto known = std::ranges::find(islands_, areas, &NavIslands::Areas);
  return known != islands_.end() ? *known : islands_.emplace_back(*mesh_, areas);
}

NavGoal NavMesh::FindGoal(const NavPlace& from, Vector3 target, AreaMask areas, Vector3 halfSize) {
  constexpr uint32_t None = ~0u;
  // None is no island's number, so a fresh goal gets its end worked out below.
  if (last_.version != version_ || last_.areas != areas || last_.target != target || last_.halfSize != halfSize)
    last_ = {target, halfSize, areas, version_, None, {Find(target, areas, halfSize), {}}};
  NavGoal& goal = last_.goal;
  if (!goal.wanted) return goal;
  const uint32_t island = IslandsFor(areas).IslandOf(from.polygon);
  // What can be reached depends on the island one starts from, so those who ask from the same one
  // share the end.
  if (std::exchange(last_.island, island) != island) goal.end = FindReachable(from, goal.wanted, areas);
  return goal;
}

NavPlace NavMesh::FindReachable(const NavPlace& from, const NavPlace& to, AreaMask areas) {
  NavIslands& islands = IslandsFor(areas);
  if (islands.CanReach(from.polygon, to.polygon)) return to;
  NearestWhere nearest(*query_, to.point, [&](uint32_t polygon) { return islands.CanReach(from.polygon, polygon); });
  // A find beyond the reach lies in a corner of the box, and something nearer may lie just
  // outside, so the box doubles. The last box is wide enough to hold the start: at a distance of
  // 10 the limit is 28 and the boxes are 4, 8 and 16.
  for (float reach = 4; nearest.distance > reach && reach < 2 * Distance(from.point, to.point) + 8; reach *= 2) {
    const Vector3 halfSize{reach, reach, reach};
    query_->queryPolygons(&to.point.x, &halfSize.x, &FilterFor(areas), &nearest);
  }
  return nearest.place ? nearest.place : from;
}

bool NavMesh::FindPath(const NavPlace& from, Vector3 to, NavPath& path, AreaMask areas) {
  constexpr int MostCorners = 512;
  static std::vector<Vector3> corners(MostCorners);
  path.Clear();
  const NavGoal goal = from ? FindGoal(from, to, areas) : NavGoal();
  if (!goal.wanted) return false;
  NavPlace end = goal.end;
  const auto way = FindWay(from, end, areas);
  if (way.empty()) return false;
  // The way may stop early, when it is too long or the nodes run out; then the end moves onto its
  // last polygon.
  if (way.back() != end.polygon) query_->closestPointOnPoly(way.back(), &end.point.x, &end.point.x, nullptr);
  // Measured against what was wanted: arriving at the nearest reachable place instead is still
  // Partial.
  path.status = way.back() == goal.wanted.polygon ? PathStatus::Complete : PathStatus::Partial;
  int count = 0;
  query_->findStraightPath(&from.point.x, &end.point.x, way.data(), static_cast<int>(way.size()), &corners[0].x,
                           nullptr, nullptr, &count, MostCorners);
  path.corners.assign(corners.begin(), corners.begin() + count);
  return true;
}

std::optional<Vector3> NavMesh::Blocked(const NavPlace& start, Vector3 from, Vector3 to, AreaMask areas) const {
  float part = 0;
  Vector3 normal;
  const dtStatus status =
      query_->raycast(start.polygon, &start.point.x, &to.x, &FilterFor(areas), &part, &normal.x, nullptr, nullptr, 0);
  // A start that isn't on the mesh counts as blocked at once.
  if (dtStatusFailed(status)) return from;
  // Detour gives a huge number when nothing is hit. A part of 0.3 on a walk from x 0 to 10 stops
  // it at 3.
  if (part >= 1) return {};
  return from + (to - from) * part;
}

// ---- upkeep ----

void NavMesh::Change(const Bounds& box) {
  // Tiles are built with a border, so a change also concerns neighbours whose border it touches.
  // With a border of 1, a box from x 15.2 to 15.5 queues tiles 0 and 1.
  const Vector3 border = NavTilePlace{}.Inside().min - NavTilePlace{}.WithBorder(body_.radius).min;
  const NavTilePlace first = NavTilePlace::Of(box.min - border), last = NavTilePlace::Of(box.max + border);
  // In 64 bits, since the product could overflow an int. 65 by 65 tiles are 4225, and then none of
  // them is queued.
  if ((int64_t{last.x} - first.x + 1) * (int64_t{last.z} - first.z + 1) > MostTiles) {
    Log::Error("[Navigation] a piece of ground is too large to walk on");
    return;
  }
  for (int z = first.z; z <= last.z; ++z)
    for (int x = first.x; x <= last.x; ++x) Queue({x, z});
}

void NavMesh::Queue(NavTilePlace place) {
  if (!std::exchange(tiles_[place].isQueued, true)) queue_.push_back(place);
}

// Copies all that the worker needs, so that the world may change while it builds.
NavTileWork NavMesh::Gather(NavTilePlace place, const NavMeshes& surrounding) const {
  NavTileWork work{place, body_, {}, {}, {}};
  const Bounds box = place.WithBorder(body_.radius);
  World& world = World::UpToDate();
  for (const uint32_t index : world.Find(box, Layers::Static(), Triggers::Ignored)) {
    const Body& body = world[index];
    if (!body.collider->IsStatic() || !Overlap(body.bounds, box)) continue;
    const int area = AreaOf(*body.collider);
    const auto add = [&](const Solid& solid) {
      work.ground.push_back({solid, area});
      return false;
    };
    if (body.surface)
      body.surface->Visit(box, add);
    else
      add(body.solid);
  }
  for (const Ref<NavObstacle>& obstacle : surrounding.Obstacles())
    if (obstacle && Overlap(obstacle->GetSolid().GetBounds(), box)) work.holes.push_back(obstacle->GetSolid());
  for (const Ref<NavLink>& link : surrounding.Links()) {
    // A link belongs to the tile it starts in, so that only one tile brings it.
    if (!link || !(NavTilePlace::Of(link->StartInWorld()) == place)) continue;
    work.links.push_back({link->StartInWorld(), link->EndInWorld(), link->width, link->bothWays, link->area});
  }
  return work;
}

void NavMesh::StartBuilding(size_t most, const NavMeshes& surrounding) {
  size_t taken = 0, left = 0;
  for (const NavTilePlace place : queue_) {
    // A tile in the works stays queued, or an older result could arrive after a newer one. With
    // room for one and A being built, the queue A, B, C becomes A, C. Writing never overtakes
    // reading.
    if (taken == most || tiles_[place].isBeingBuilt)
      queue_[left++] = place;
    else
      ++taken, StartBuilding(place, surrounding);
  }
  queue_.resize(left);
}

void NavMesh::StartBuilding(NavTilePlace place, const NavMeshes& surrounding) {
  Tile& tile = tiles_[place];
  // Cleared before gathering, so that a change during the build queues the tile once more.
  tile.isQueued = false;
  NavTileWork work = Gather(place, surrounding);
  if (work.ground.empty()) return Show({place});
  tile.isBeingBuilt = true, ++beingBuilt_;
  PostToWorker([built = built_, work = std::move(work)] {
    const NavTileData data = RecallOrBuildNavTile(work);
    const std::lock_guard lock(built->mutex);
    built->tiles.push_back(data);
  });
}

void NavMesh::ShowBuilt() {
  if (beingBuilt_ == 0) return;
  std::vector<NavTileData> ready;
  {
    const std::lock_guard lock(built_->mutex);
    // Swapped out, so that workers don't wait while tiles are put on the mesh.
    ready.swap(built_->tiles);
  }
  for (const NavTileData& data : ready) tiles_[data.place].isBeingBuilt = false, --beingBuilt_, Show(data);
}

void NavMesh::Show(const NavTileData& data) {
  uint32_t& shown = tiles_[data.place].shown;
  if (!shown && !data.bytes) return;
  // The old tile goes first, because Detour refuses a second one in the same place.
  if (shown) mesh_->removeTile(std::exchange(shown, 0), nullptr, nullptr);
  // The mesh owns the bytes only if it takes the tile; otherwise they are freed here.
  if (data.bytes && dtStatusFailed(mesh_->addTile(data.bytes, data.size, DT_TILE_FREE_DATA, 0, &shown))) {
    dtFree(data.bytes);
    Log::Error("[Navigation] there is more ground than the mesh can hold");
  }
  ++version_;
  for (NavIslands& islands : islands_) islands.Forget();
}

void NavMesh::Update(const NavMeshes& surrounding) {
  ShowBuilt();
  // With 4 workers that is 8; if 3 are still in the works, 5 more start.
  const size_t most = 2 * WorkerCount();  // so many that no worker waits for the next frame
  if (!queue_.empty() && beingBuilt_ < most) StartBuilding(most - beingBuilt_, surrounding);
}

void NavMesh::BuildAll(const NavMeshes& surrounding) {
  // One round may not do: tiles that were already being built stay queued until their result is
  // shown.
  while (!IsUpToDate()) {
    StartBuilding(queue_.size(), surrounding);
    WaitForWorkers();
    ShowBuilt();
  }
}

}  // namespace engine
