#include "engine/space/navigation.h"

#include <DetourNavMeshQuery.h>

#include "engine/space/nav_mesh.h"

namespace engine {

float NavPath::Length() const {
  float length = 0;
  for (size_t i = 1; i < corners.size(); ++i) length += Distance(corners[i - 1], corners[i]);
  return length;
}

std::optional<Vector3> Navigation::Nearest(Vector3 point, float within, AreaMask areas) {
  const NavPlace place = NavMesh::Get().Find(point, areas, {within, within, within});
  if (!place || Distance(place.point, point) > within) return {};
  return NavMesh::OnGround(place.point);
}

bool Navigation::FindPath(Vector3 from, Vector3 to, NavPath& path, AreaMask areas) {
  constexpr int MostCorners = 512;
  static std::vector<Vector3> corners(MostCorners);
  path.Clear();
  NavMesh& mesh = NavMesh::Get();
  const NavPlace start = mesh.Find(from, areas);
  NavPlace end = mesh.Find(to, areas);
  if (!start || !end) return false;
  const auto way = mesh.FindWay(start, end, areas);
  if (way.empty()) return false;
  path.status = way.back() == end.polygon ? PathStatus::Complete : PathStatus::Partial;
  if (path.status == PathStatus::Partial)
    mesh.Query().closestPointOnPoly(way.back(), &end.point.x, &end.point.x, nullptr);
  int count = 0;
  mesh.Query().findStraightPath(&start.point.x, &end.point.x, way.data(), static_cast<int>(way.size()), &corners[0].x,
                                nullptr, nullptr, &count, MostCorners);
  path.corners.assign(corners.begin(), corners.begin() + count);
  return true;
}

std::optional<Vector3> Navigation::Blocked(Vector3 from, Vector3 to, AreaMask areas) {
  NavMesh& mesh = NavMesh::Get();
  const NavPlace start = mesh.Find(from, areas);
  if (!start) return from;
  float part = 0;
  Vector3 normal;
  if (dtStatusFailed(mesh.Query().raycast(start.polygon, &start.point.x, &to.x, &NavMesh::FilterFor(areas), &part,
                                          &normal.x, nullptr, nullptr, 0)))
    return from;
  if (part >= 1) return {};
  return from + (to - from) * part;
}

bool Navigation::IsUpToDate() { return NavMesh::Get().IsUpToDate(); }
void Navigation::BuildNow() { NavMesh::Get().BuildAll(); }

}  // namespace engine
