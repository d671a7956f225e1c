/*
 * Holds the meshes by width and passes on to each what changes the ground. A mesh is made at the
 * first request for its width; the one for people is made before changes are taken. Updating,
 * building and asking whether all is done first take in changed statics and moved obstacles, so
 * that the tiles concerned are already queued.
 */
#include "engine/space/nav_meshes.h"

#include "engine/base/loop.h"
#include "engine/base/per_run.h"
#include "engine/space/world.h"

namespace engine {

static PerRun<NavMeshes> meshes;

NavMeshes& NavMeshes::Get() { return *meshes; }

// The widest that isn't much wider: a figure may lean on a wall, but not stand in it.
static size_t MeshFor(float radius) {
  // The border between two widths lies halfway: with radii of 0.4 and 0.8, a figure of 0.6 gets
  // the first and one of 0.7 the second. Beyond the widest, the last is used.
  size_t index = 0;
  while (index + 1 < NavBodies.size() && radius > (NavBodies[index].radius + NavBodies[index + 1].radius) / 2) ++index;
  return index;
}

NavMesh& NavMeshes::For(float radius) {
  const size_t index = MeshFor(radius);
  std::unique_ptr<NavMesh>& mesh = meshes_[index];
  if (!mesh) {
    mesh = std::make_unique<NavMesh>(NavBodies[index]);
    // Earlier changes went only to the meshes there were, so a new one starts with all static
    // ground.
    World::UpToDate().VisitStatics([&](const Bounds& box) { mesh->Change(box); });
  }
  return *mesh;
}

void NavMeshes::Leave(const Component& component) {
  const auto isIt = [&](const auto& other) { return other.GetIdentity() == component.GetIdentity(); };
  std::erase_if(obstacles_, isIt), std::erase_if(links_, isIt);
}

void NavMeshes::Change(const Bounds& box) {
  ForEach([&](NavMesh& mesh) { mesh.Change(box); });
}

void NavMeshes::TakeChanges() {
  ForPeople();
  for (const Bounds& box : World::UpToDate().TakeChangedStatics()) Change(box);
  for (const Ref<NavObstacle>& obstacle : obstacles_)
    if (obstacle) obstacle->Follow();
}

void NavMeshes::Update() {
  TakeChanges();
  ForEach([&](NavMesh& mesh) { mesh.Update(*this); });
}

void NavMeshes::BuildAll() {
  TakeChanges();
  ForEach([&](NavMesh& mesh) { mesh.BuildAll(*this); });
}

bool NavMeshes::IsUpToDate() {
  TakeChanges();
  bool isUpToDate = true;
  ForEach([&](NavMesh& mesh) { isUpToDate &= mesh.IsUpToDate(); });
  return isUpToDate;
}

static void UpdateMeshes() { NavMeshes::Get().Update(); }
static const Loop::Joined updating(Stage::Navigation, -10, &UpdateMeshes);

}  // namespace engine
