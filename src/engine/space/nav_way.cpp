#include "engine/space/nav_way.h"

#include <DetourNavMeshQuery.h>
#include <DetourPathCorridor.h>

#include <limits>

namespace engine {
namespace {

constexpr float Endless = std::numeric_limits<float>::infinity();
constexpr float Arrived = 0.02f;
constexpr Vector3 TargetReach{2, 4, 2};  // a target beside the mesh stands for the nearest place on it

dtNavMeshQuery& Query() { return NavMesh::Get().Query(); }
const dtQueryFilter* Filter(const NavAgent& agent) { return &NavMesh::FilterFor(agent.areaMask); }
Vector3 ToVector(const float* v) { return {v[0], v[1], v[2]}; }

}  // namespace

NavAgent::Way::Way(const NavAgent& agent) : agent_(agent), corridor_(std::make_unique<dtPathCorridor>()) {
  corridor_->init(NavMesh::LongestWay);
}
NavAgent::Way::~Way() = default;

// ---- the place ----

bool NavAgent::Way::Bind(const NavPlace& place) {
  if (!place) return false;
  hasPath_ = pending_ = stale_ = onLink_ = false;
  onMesh_ = true;
  place_ = NavMesh::OnGround(place.point);
  corridor_->reset(place.polygon, &place.point.x);
  Changed();
  return true;
}

void NavAgent::Way::SetPlace(Vector3 point) {
  constexpr float Beside = 0.1f;
  if (onLink_) LeaveLink();
  Move(point - place_);
  const float miss = Distance(place_.Flat(), point.Flat());
  if (miss < Beside) return;
  // Around a corner, or beyond a wall: is there a nearer place?
  const NavPlace place = NavMesh::Get().Find(point, agent_.areaMask);
  if (!place || Distance(place.point.Flat(), point.Flat()) > miss - Beside) return;
  const bool wasOnWay = hasPath_ || pending_;
  Bind(place);
  if (wasOnWay) Request(destination_.point);
}

void NavAgent::Way::FollowMesh() {
  const NavMesh& mesh = NavMesh::Get();
  if (!onMesh_ || std::exchange(meshVersion_, mesh.Version()) == mesh.Version()) return;
  const bool wasOnWay = hasPath_ || pending_;
  if (!Query().isValidPolyRef(corridor_->getFirstPoly(), Filter(agent_))) {
    if (!Bind(mesh.Find(place_, agent_.areaMask))) return Unbind();
  } else if (hasPath_ && status_ == PathStatus::Complete &&
             corridor_->isValid(corridor_->getPathCount(), &Query(), Filter(agent_))) {
    return;
  }
  if (wasOnWay) stale_ = pending_ = true;
}

// ---- the path ----

bool NavAgent::Way::Request(Vector3 target) {
  if (!onMesh_) return false;
  const NavPlace end = destination_ = NavMesh::Get().Find(target, agent_.areaMask, TargetReach);
  if (!end) {
    Clear();
    destination_.point = target;
    return false;
  }
  const bool isNear =
      hasPath_ && !pending_ && status_ == PathStatus::Complete && corridor_->getLastPoly() == end.polygon;
  if (isNear)
    corridor_->moveTargetPosition(&end.point.x, &Query(), Filter(agent_)), Changed();
  else
    pending_ = true;
  return true;
}

void NavAgent::Way::Plan() {
  pending_ = stale_ = false;
  const NavPlace start{corridor_->getFirstPoly(), ToVector(corridor_->getPos())};
  if (!Query().isValidPolyRef(destination_.polygon, Filter(agent_)))
    destination_ = {NavMesh::Get().Find(destination_.point, agent_.areaMask, TargetReach).polygon, destination_.point};
  NavPlace end = destination_;
  const auto way = end ? NavMesh::Get().FindWay(start, end, agent_.areaMask) : std::span<const uint32_t>();
  if (way.empty()) return Clear();
  status_ = way.back() == end.polygon ? PathStatus::Complete : PathStatus::Partial;
  if (status_ == PathStatus::Partial)
    Query().closestPointOnPoly(way.back(), &destination_.point.x, &end.point.x, nullptr);
  corridor_->setCorridor(&end.point.x, way.data(), static_cast<int>(way.size()));
  hasPath_ = true;
  Changed();
}

void NavAgent::Way::Clear() {
  hasPath_ = pending_ = stale_ = onLink_ = false;
  status_ = PathStatus::Invalid;
  if (onMesh_) corridor_->reset(corridor_->getFirstPoly(), corridor_->getPos());
  Changed();
}

const NavAgent::Way::Corners& NavAgent::Way::Ahead() const {
  if (!std::exchange(cornersAreOld_, false)) return corners_;
  corners_ = {};
  if (!hasPath_) return corners_;
  constexpr int Most = std::tuple_size_v<decltype(Corners::points)>;
  std::array<unsigned char, Most> marks{};
  std::array<dtPolyRef, Most> polygons{};
  corners_.count =
      corridor_->findCorners(&corners_.points[0].x, marks.data(), polygons.data(), Most, &Query(), Filter(agent_));
  if (corners_.count == 0) {
    corners_.reachesEnd = Distance(place_.Flat(), ToVector(corridor_->getTarget()).Flat()) < Arrived;
    return corners_;
  }
  const auto last = static_cast<size_t>(corners_.count - 1);
  corners_.reachesEnd = marks[last] & DT_STRAIGHTPATH_END;
  if (marks[last] & DT_STRAIGHTPATH_OFFMESH_CONNECTION) corners_.link = polygons[last];
  return corners_;
}

float NavAgent::Way::NearEnd() const {
  const Corners& ahead = Ahead();
  if (!ahead.reachesEnd) return Endless;
  float length = 0;
  Vector3 from = place_;
  for (int i = 0; i < ahead.count; ++i) {
    const Vector3 to = ahead.points[static_cast<size_t>(i)];
    length += Distance(from, to);
    from = to;
  }
  return length;
}

float NavAgent::Way::Remaining() const {
  if (!hasPath_ || pending_) return Endless;
  if (remaining_ >= 0) return remaining_;
  remaining_ = NearEnd();
  if (remaining_ < Endless) return remaining_;
  constexpr int MostCorners = 256;
  static std::vector<Vector3> corners(MostCorners);
  int count = 0;
  Query().findStraightPath(corridor_->getPos(), corridor_->getTarget(), corridor_->getPath(), corridor_->getPathCount(),
                           &corners[0].x, nullptr, nullptr, &count, MostCorners);
  remaining_ = 0;
  for (size_t i = 1; i < static_cast<size_t>(count); ++i) remaining_ += Distance(corners[i - 1], corners[i]);
  return remaining_;
}

Vector3 NavAgent::Way::NextCorner() const {
  const Corners& ahead = Ahead();
  return ahead.count ? ahead.points[0] : place_;
}

// ---- walking ----

Vector3 NavAgent::Way::Desired() const {
  if (stopped || !hasPath_ || onLink_) return {};
  float pace = agent_.speed;
  const float toGo = NearEnd() - agent_.stoppingDistance;
  if (toGo <= Arrived) return {};
  if (agent_.autoBraking) pace = std::min(pace, std::sqrt(2 * agent_.acceleration * toGo));
  return (NextCorner() - place_).Flat().Normalized() * pace;
}

void NavAgent::Way::Advance(float length) {
  constexpr int MostTurns = 8;
  if (onLink_) {
    if (!agent_.autoTraverseLinks) return;
    place_ = MoveTowards(place_, linkEnd_, length);
    if (place_ == linkEnd_) LeaveLink();
    return;
  }
  for (int turn = 0; turn < MostTurns && length > 0; ++turn) {
    const Corners& ahead = Ahead();
    if (ahead.count == 0) return;
    const Vector3 offset = (ahead.points[0] - place_).Flat();
    const float distance = offset.Length();
    if (ahead.link && ahead.count == 1 && distance <= std::max(length, Arrived)) return EnterLink(ahead.link);
    const float step = std::min(distance, length);
    Move(offset.Normalized() * step);
    length -= std::max(step, Arrived);
  }
}

void NavAgent::Way::Move(Vector3 offset) {
  const Vector3 target = place_ + offset;
  corridor_->movePosition(&target.x, &Query(), Filter(agent_));
  place_ = NavMesh::OnGround(ToVector(corridor_->getPos()));
  Changed();
}

void NavAgent::Way::EnterLink(uint32_t link) {
  std::array<dtPolyRef, 2> around;
  Vector3 start;
  if (!corridor_->moveOverOffmeshConnection(link, around.data(), &start.x, &linkEnd_.x, &Query())) return Clear();
  place_ = start;
  onLink_ = true;
  Changed();
}

void NavAgent::Way::LeaveLink() {
  onLink_ = false;
  place_ = NavMesh::OnGround(ToVector(corridor_->getPos()));
  Changed();
}

}  // namespace engine
