/*
 * Answers the public questions about walking by passing them to the mesh for people, whatever the
 * size of the one who asks. Positions are first turned into places on that mesh where a question
 * needs a start.
 */
#include "engine/space/navigation.h"

#include <DetourNavMeshQuery.h>

#include "engine/space/nav_meshes.h"

namespace engine {

float NavPath::Length() const {
  float length = 0;
  // Starts at the second corner, so an empty path or a single corner gives 0.
  for (size_t i = 1; i < corners.size(); ++i) length += Distance(corners[i - 1], corners[i]);
  return length;
}

std::optional<Vector3> Navigation::Nearest(Vector3 point, float within, AreaMask areas) {
  return NavMeshes::Get().ForPeople().Nearest(point, within, areas);
}

std::optional<Vector3> Navigation::NearestWay(Vector3 point, float within, AreaMask areas) {
  return NavMeshes::Get().ForPeople().NearestWay(point, within, areas);
}

bool Navigation::FindPath(Vector3 from, Vector3 to, NavPath& path, AreaMask areas) {
  NavMesh& mesh = NavMeshes::Get().ForPeople();
  return mesh.FindPath(mesh.Find(from, areas), to, path, areas);
}

std::optional<Vector3> Navigation::Blocked(Vector3 from, Vector3 to, AreaMask areas) {
  constexpr Vector3 BelowATallOne{1, 10, 1};
  const NavMesh& mesh = NavMeshes::Get().ForPeople();
  NavPlace start = mesh.Find(from, areas);
  if (!start) start = mesh.Find(from, areas, BelowATallOne);
  // With no mesh within reach even of the taller box, the walk counts as stopped where it starts.
  return start ? mesh.Blocked(start, from, to, areas) : from;
}

bool Navigation::IsUpToDate() { return NavMeshes::Get().IsUpToDate(); }
void Navigation::BuildNow() { NavMeshes::Get().BuildAll(); }

}  // namespace engine
