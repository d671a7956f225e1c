#include "engine/space/nav_mesh.h"

#include <DetourNavMesh.h>
#include <DetourNavMeshQuery.h>

#include <algorithm>

#include "engine/base/log.h"
#include "engine/base/loop.h"
#include "engine/base/per_run.h"
#include "engine/base/waiting.h"
#include "engine/space/world.h"

namespace engine {
namespace {

constexpr int MostTiles = 4096, MostPolygonsATile = 1024, MostNodes = 16384;

PerRun<NavMesh> navMesh;

int AreaOf(const Collider& collider) {
  if (!Layers::Walkable().Has(collider.Owner().Layer())) return -1;
  const Ref<NavArea> area = collider.GetInParents<NavArea>();
  return area ? area->area : 0;
}

}  // namespace

NavMesh& NavMesh::Get() { return *navMesh; }

NavMesh::NavMesh() : mesh_(dtAllocNavMesh(), dtFreeNavMesh), query_(dtAllocNavMeshQuery(), dtFreeNavMeshQuery) {
  static_assert(std::is_same_v<dtPolyRef, uint32_t> && std::is_same_v<dtTileRef, uint32_t>);
  const Bounds first = NavTilePlace{}.Inside();
  dtNavMeshParams form{};
  form.tileWidth = form.tileHeight = first.Size().x;
  form.maxTiles = MostTiles, form.maxPolys = MostPolygonsATile;
  mesh_->init(&form);
  query_->init(mesh_.get(), MostNodes);
  way_.resize(LongestWay);
}

NavMesh::~NavMesh() = default;

NavMesh::Built::~Built() {
  for (const NavTileData& tile : tiles) dtFree(tile.bytes);
}

// ---- questions ----

const dtQueryFilter& NavMesh::FilterFor(AreaMask areas) {
  static dtQueryFilter filter;
  filter.setIncludeFlags(static_cast<unsigned short>(areas));
  return filter;
}

NavPlace NavMesh::Find(Vector3 point, AreaMask areas, Vector3 halfSize) const {
  NavPlace found;
  query_->findNearestPoly(&point.x, &halfSize.x, &FilterFor(areas), &found.polygon, &found.point.x);
  return found;
}

Vector3 NavMesh::OnGround(Vector3 point) {
  constexpr float Reach = 0.5f;
  const auto ground =
      Space::Ray(point + Vector3::Up() * Reach, -Vector3::Up(), 2 * Reach, Layers::Walkable(), Triggers::Ignored);
  return ground ? Vector3{point.x, ground->point.y, point.z} : point;
}

std::span<const uint32_t> NavMesh::FindWay(const NavPlace& from, const NavPlace& to, AreaMask areas) {
  int count = 0;
  query_->findPath(from.polygon, to.polygon, &from.point.x, &to.point.x, &FilterFor(areas), way_.data(), &count,
                   static_cast<int>(way_.size()));
  return {way_.data(), static_cast<size_t>(count)};
}

// ---- changes ----

void NavMesh::Leave(const Component& component) {
  std::erase_if(obstacles_, [&](const auto& obstacle) { return obstacle.GetIdentity() == component.GetIdentity(); });
  std::erase_if(links_, [&](const auto& link) { return link.GetIdentity() == component.GetIdentity(); });
}

void NavMesh::Change(const Bounds& box) {
  const Vector3 border = NavTilePlace{}.Inside().min - NavTilePlace{}.WithBorder().min;
  const NavTilePlace first = NavTilePlace::Of(box.min - border), last = NavTilePlace::Of(box.max + border);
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

void NavMesh::TakeChanges() {
  for (const Bounds& box : World::UpToDate().TakeChangedStatics()) Change(box);
  for (const Ref<NavObstacle>& obstacle : obstacles_)
    if (obstacle) obstacle->Follow();
}

// ---- building ----

NavTileWork NavMesh::Gather(NavTilePlace place) const {
  NavTileWork work{place, {}, {}, {}};
  const Bounds box = place.WithBorder();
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
  for (const Ref<NavObstacle>& obstacle : obstacles_)
    if (obstacle && Overlap(obstacle->GetSolid().GetBounds(), box)) work.holes.push_back(obstacle->GetSolid());
  for (const Ref<NavLink>& link : links_) {
    if (!link || !(NavTilePlace::Of(link->StartInWorld()) == place)) continue;
    work.links.push_back({link->StartInWorld(), link->EndInWorld(), link->width, link->bothWays, link->area});
  }
  return work;
}

void NavMesh::StartBuilding(size_t most) {
  size_t taken = 0, left = 0;
  for (const NavTilePlace place : queue_) {
    if (taken == most || tiles_[place].isBeingBuilt)
      queue_[left++] = place;
    else
      ++taken, StartBuilding(place);
  }
  queue_.resize(left);
}

void NavMesh::StartBuilding(NavTilePlace place) {
  Tile& tile = tiles_[place];
  tile.isQueued = false;
  NavTileWork work = Gather(place);
  if (work.ground.empty()) return Show({place});
  tile.isBeingBuilt = true, ++beingBuilt_;
  PostToWorker([built = built_, work = std::move(work)] {
    const NavTileData data = BuildNavTile(work);
    const std::lock_guard lock(built->mutex);
    built->tiles.push_back(data);
  });
}

void NavMesh::ShowBuilt() {
  if (beingBuilt_ == 0) return;
  std::vector<NavTileData> ready;
  {
    const std::lock_guard lock(built_->mutex);
    ready.swap(built_->tiles);
  }
  for (const NavTileData& data : ready) tiles_[data.place].isBeingBuilt = false, --beingBuilt_, Show(data);
}

void NavMesh::Show(const NavTileData& data) {
  uint32_t& shown = tiles_[data.place].shown;
  if (!shown && !data.bytes) return;
  if (shown) mesh_->removeTile(std::exchange(shown, 0), nullptr, nullptr);
  if (data.bytes && dtStatusFailed(mesh_->addTile(data.bytes, data.size, DT_TILE_FREE_DATA, 0, &shown))) {
    dtFree(data.bytes);
    Log::Error("[Navigation] there is more ground than the mesh can hold");
  }
  ++version_;
}

void NavMesh::Update() {
  ShowBuilt();
  TakeChanges();
  const size_t most = 2 * WorkerCount();  // so many that no worker waits for the next frame
  if (!queue_.empty() && beingBuilt_ < most) StartBuilding(most - beingBuilt_);
}

bool NavMesh::IsUpToDate() {
  TakeChanges();
  return queue_.empty() && beingBuilt_ == 0;
}

void NavMesh::BuildAll() {
  while (!IsUpToDate()) {
    StartBuilding(queue_.size());
    WaitForWorkers();
    ShowBuilt();
  }
}

static void UpdateMesh() { NavMesh::Get().Update(); }
static const Loop::Joined mesh(Stage::Navigation, -10, &UpdateMesh);

}  // namespace engine
