/*
 * Keeps one agent on the mesh by means of a Detour corridor, whose first polygon and position are
 * where the agent stands, except on a link. Request notes the target and either bends the present
 * path or leaves it pending until Plan makes a new one. Desired and Advance follow the corners
 * that Ahead takes from the corridor. Corners, remaining length and height are worked out when
 * asked for, so whatever alters the corridor must call Changed, or Moved when the place changes
 * too.
 */
#include "engine/space/nav_way.h"

#include <DetourNavMeshQuery.h>
#include <DetourPathCorridor.h>

#include <limits>

namespace engine {
namespace {

constexpr float Endless = std::numeric_limits<float>::infinity();
constexpr float Arrived = 0.02f;
constexpr Vector3 TargetReach{2, 4, 2};  // a target beside the mesh stands for the nearest place on it

const dtQueryFilter* Filter(const NavAgent& agent) { return &NavMesh::FilterFor(agent.areaMask); }
Vector3 ToVector(const float* v) { return {v[0], v[1], v[2]}; }

}  // namespace

NavAgent::Way::Way(const NavAgent& agent) : agent_(agent), corridor_(std::make_unique<dtPathCorridor>()) {
  // The room is set once; each way that Plan puts into the corridor has to fit.
  corridor_->init(NavMesh::LongestWay);
}
NavAgent::Way::~Way() = default;

// ---- the place ----

NavPlace NavAgent::Way::OnMesh() const { return {corridor_->getFirstPoly(), place_}; }

// Finds the height only when somebody asks after a move. The polygon gives a rough one, from which
// OnGround starts; x and z go in unchanged.
Vector3 NavAgent::Way::Place() const {
  if (!mesh_ || !std::exchange(heightIsOld_, false)) return place_;
  Vector3 onMesh = place_;
  mesh_->Query().closestPointOnPoly(corridor_->getFirstPoly(), &place_.x, &onMesh.x, nullptr);
  return place_ = NavMesh::OnGround({place_.x, onMesh.y, place_.z});
}

bool NavAgent::Way::Bind(Vector3 point, Vector3 halfSize) {
  NavMesh& mesh = NavMeshes::Get().For(agent_.radius);
  const NavPlace place = mesh.Find(point, agent_.areaMask, halfSize);
  // Nothing has been altered yet, so after a failure the old mesh, place and path still hold.
  if (!place) return false;
  mesh_ = &mesh, meshVersion_ = mesh.Version();
  hasPath_ = pending_ = stale_ = onLink_ = false;
  corridor_->reset(place.polygon, &place.point.x);
  // Set before Moved, which takes only x and z from the corridor and keeps the height of place_.
  place_ = place.point;
  Moved();
  return true;
}

// Elsewhere on its mesh. It still wants to go where it went.
bool NavAgent::Way::BindAnew(Vector3 point) {
  // Has to be read first, as Bind clears both. Afterwards the path counts as pending, and Plan
  // finds a new one to the same target_.
  const bool wasOnWay = hasPath_ || pending_;
  if (!Bind(point)) return false;
  stale_ = pending_ = wasOnWay;
  return true;
}

// Needs a mesh. On a link the place is taken as given while it stays beside the link; otherwise
// the corridor is moved there, and the agent is bound anew only if that ends clearly nearer to the
// point.
void NavAgent::Way::SetPlace(Vector3 point) {
  constexpr float Beside = 0.1f;
  isCarried = true, carriedBy = {};
  if (onLink_) {
    const bool isOver = agent_.autoTraverseLinks && Distance(point.Flat(), linkEnd_.Flat()) < agent_.radius;
    if (!isOver && IsBesideLink(point)) return void(place_ = point);
    LeaveLink();
  }
  Move(point - place_);
  const float miss = Distance(place_.Flat(), point.Flat());
  if (miss < Beside) return;
  // Around a corner, or beyond a wall: is there a nearer place?
  const NavPlace place = mesh_->Find(point, agent_.areaMask);
  if (place && Distance(place.point.Flat(), point.Flat()) < miss - Beside) BindAnew(point);
}

void NavAgent::Way::FollowMesh() {
  // Notes the new version and compares the old one in one go, so each change is handled once.
  if (!mesh_ || std::exchange(meshVersion_, mesh_->Version()) == mesh_->Version()) return;
  if (!mesh_->Query().isValidPolyRef(corridor_->getFirstPoly(), Filter(agent_))) {
    if (!BindAnew(place_)) Unbind();
    return;
  }
  // A partial path is never whole: the changed mesh may now lead farther. The old path stays in
  // use until Plan replaces it.
  const bool isWhole = hasPath_ && status_ == PathStatus::Complete &&
                       corridor_->isValid(corridor_->getPathCount(), &mesh_->Query(), Filter(agent_));
  if (!isWhole && (hasPath_ || pending_)) stale_ = pending_ = true;
}

// ---- the path ----

bool NavAgent::Way::Request(Vector3 target) {
  FollowMesh();
  if (!mesh_) return false;
  const NavGoal goal = mesh_->FindGoal(OnMesh(), target, agent_.areaMask, TargetReach);
  target_ = target;
  if (!goal.wanted) {
    Clear();
    destination_ = target;
    return false;
  }
  destination_ = goal.wanted.point;
  // An earlier path that can't be bent is kept, so the agent walks on along it while the new one
  // is pending.
  if (hasPath_ && !pending_ && FollowEnd(goal.end.point))
    status_ = goal.IsReached() ? PathStatus::Complete : PathStatus::Partial;
  else
    pending_ = true;
  return true;
}

// Bends the path with an end that moves on, as prey does: that costs much less than a new path. False when it is time
// for one.
bool NavAgent::Way::FollowEnd(Vector3 end) {
  constexpr float Reached = 0.05f, MostDetour = 0.25f;
  const float moved = Distance(ToVector(corridor_->getTarget()), end);
  if (moved == 0) return true;
  // Adds up every shift, also back and forth, until Plan sets it to zero. With the end 10 away,
  // the sum may reach 0.5 + 0.25 * 10 = 3 before a new path is due.
  strayed_ += moved;
  if (strayed_ > 0.5f + MostDetour * Distance(place_, end)) return false;
  corridor_->moveTargetPosition(&end.x, &mesh_->Query(), Filter(agent_));
  Changed();
  // The corridor's end slides along the mesh and may get caught at a wall; then only a new path
  // helps.
  return Distance(ToVector(corridor_->getTarget()).Flat(), end.Flat()) < Reached;
}

void NavAgent::Way::Plan() {
  FollowMesh();
  if (!mesh_) return;
  pending_ = stale_ = false, strayed_ = 0;
  const NavPlace start = OnMesh();
  const NavGoal goal = mesh_->FindGoal(start, target_, agent_.areaMask, TargetReach);
  const auto way = goal.wanted ? mesh_->FindWay(start, goal.end, agent_.areaMask) : std::span<const uint32_t>();
  if (way.empty()) return Clear();
  Vector3 end = goal.end.point;
  // The way may stop short of the goal's polygon. The end must lie on the last polygon of the
  // corridor, so it is moved there.
  if (way.back() != goal.end.polygon) mesh_->Query().closestPointOnPoly(way.back(), &end.x, &end.x, nullptr);
  // Measured against the wanted polygon, not goal.end, which may itself be just the nearest place
  // that can be reached.
  status_ = way.back() == goal.wanted.polygon ? PathStatus::Complete : PathStatus::Partial;
  corridor_->setCorridor(&end.x, way.data(), static_cast<int>(way.size()));
  hasPath_ = true;
  Changed();
}

void NavAgent::Way::Clear() {
  hasPath_ = pending_ = stale_ = onLink_ = false;
  status_ = PathStatus::Invalid;
  // Shortens the corridor to the polygon it starts in, so the agent keeps its place without a
  // path.
  if (mesh_) corridor_->reset(corridor_->getFirstPoly(), corridor_->getPos());
  Changed();
}

const NavAgent::Way::Corners& NavAgent::Way::Ahead() const {
  if (!std::exchange(cornersAreOld_, false)) return corners_;
  corners_ = {};
  if (!hasPath_) return corners_;
  constexpr int Most = std::tuple_size_v<decltype(Corners::points)>;
  std::array<unsigned char, Most> marks{};
  std::array<dtPolyRef, Most> polygons{};
  corners_.count = corridor_->findCorners(&corners_.points[0].x, marks.data(), polygons.data(), Most, &mesh_->Query(),
                                          Filter(agent_));
  // Detour leaves out corners that are almost at the place, so none may be left on arrival. The
  // distance then tells whether this is the end.
  if (corners_.count == 0) {
    corners_.reachesEnd = Distance(place_.Flat(), ToVector(corridor_->getTarget()).Flat()) < Arrived;
    return corners_;
  }
  const auto last = static_cast<size_t>(corners_.count - 1);
  corners_.reachesEnd = marks[last] & DT_STRAIGHTPATH_END;
  // Detour cuts the list after the start of a link, so a link can only be at the last corner.
  if (marks[last] & DT_STRAIGHTPATH_OFFMESH_CONNECTION) corners_.link = polygons[last];
  return corners_;
}

float NavAgent::Way::NearEnd() const {
  const Corners& ahead = Ahead();
  if (!ahead.reachesEnd) return Endless;
  float length = 0;
  Vector3 from = place_;
  for (const Vector3& to : std::span(ahead.points).first(static_cast<size_t>(ahead.count)))
    length += Distance(std::exchange(from, to), to);
  return length;
}

float NavAgent::Way::Remaining() const {
  if (!hasPath_ || pending_) return Endless;
  // Below zero means not known; Changed sets it to -1.
  if (remaining_ >= 0) return remaining_;
  remaining_ = NearEnd();
  if (remaining_ < Endless) return remaining_;
  constexpr int MostCorners = 256;
  // One buffer for all agents, so calls must not overlap.
  static std::vector<Vector3> corners(MostCorners);
  int count = 0;
  mesh_->Query().findStraightPath(corridor_->getPos(), corridor_->getTarget(), corridor_->getPath(),
                                  corridor_->getPathCount(), &corners[0].x, nullptr, nullptr, &count, MostCorners);
  remaining_ = 0;
  for (size_t i = 1; i < static_cast<size_t>(count); ++i) remaining_ += Distance(corners[i - 1], corners[i]);
  return remaining_;
}

Vector3 NavAgent::Way::NextCorner() const {
  const Corners& ahead = Ahead();
  return ahead.count ? ahead.points[0] : Place();
}

// ---- walking ----

Vector3 NavAgent::Way::Desired() const {
  if (stopped || !hasPath_ || onLink_) return {};
  float pace = agent_.speed;
  const float toGo = NearEnd() - agent_.stoppingDistance;
  if (toGo <= Arrived || Ahead().count == 0) return {};
  // The highest speed from which the agent can still stop in time, v = sqrt(2 * a * d): with an
  // acceleration of 8 and 1 to go, 4. While the end is not among the corners, toGo is infinite and
  // the full speed remains.
  if (agent_.autoBraking) pace = std::min(pace, std::sqrt(2 * agent_.acceleration * toGo));
  return (Ahead().points[0] - place_).Flat().Normalized() * pace;
}

void NavAgent::Way::Advance(float length) {
  constexpr int MostTurns = 8;
  if (onLink_) {
    // Without automatic crossing the agent waits here until LeaveLink or SetPlace takes it off the
    // link.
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
    // Only when the link is the very next corner; with others before it the agent must turn there
    // first.
    if (ahead.link && ahead.count == 1 && distance <= std::max(length, Arrived)) return EnterLink(ahead.link);
    const float step = std::min(distance, length);
    const Vector3 goal = place_ + offset.Normalized() * step;
    Move(goal - place_);
    // On the straight way to the next corner, all corners stay where they are.
    if (step < distance && hasPath_ && Distance(place_.Flat(), goal.Flat()) < Arrived / 20) cornersAreOld_ = false;
    // Uses up at least 0.02 a turn, so that corners at no distance can't keep the loop going.
    length -= std::max(step, Arrived);
  }
}

void NavAgent::Way::Move(Vector3 offset) {
  constexpr float Rounding = 0.02f;
  if (onLink_) return;
  const Vector3 wanted = place_ + offset;
  const int length = corridor_->getPathCount();
  corridor_->movePosition(&wanted.x, &mesh_->Query(), Filter(agent_));
  // Whoever left the planned polygons, if only by a hair at a corner, would go back to them first.
  if (corridor_->getPathCount() > length) corridor_->optimizePathTopology(&mesh_->Query(), Filter(agent_));
  // Beside the border of two tiles a step may seem to end at some wall, metres away.
  const float miss = Distance(ToVector(corridor_->getPos()).Flat(), wanted.Flat());
  // A wall can at worst hold the agent where it was, so a miss is no longer than the step: 0.1 for
  // a step of 0.1. If it is more than 0.12, the corridor went astray.
  if (miss > offset.Flat().Length() + Rounding && BindAnew(wanted)) return;
  Moved();
}

// The corridor keeps its old height where it runs along an edge.
void NavAgent::Way::Moved() {
  const Vector3 place = ToVector(corridor_->getPos());
  place_ = {place.x, place_.y, place.z};
  heightIsOld_ = true;
  Changed();
}

void NavAgent::Way::EnterLink(uint32_t link) {
  std::array<dtPolyRef, 2> around;
  if (!corridor_->moveOverOffmeshConnection(link, around.data(), &linkStart_.x, &linkEnd_.x, &mesh_->Query()))
    return Clear();
  // The corridor already stands at the far end, so place_ goes its own way until LeaveLink. The
  // height must count as known, or Place would take it from the polygon over there.
  place_ = linkStart_, heightIsOld_ = false;
  onLink_ = true;
  Changed();
}

bool NavAgent::Way::IsBesideLink(Vector3 point) const {
  const Vector3 way = (linkEnd_ - linkStart_).Flat(), offset = (point - linkStart_).Flat();
  // The nearest point of the link, as a share from 0 to 1. The least divisor serves links that go
  // straight up, whose flat length is zero.
  const float along = std::clamp(Dot(offset, way) / std::max(way.SquaredLength(), 1e-6f), 0.0f, 1.0f);
  return Distance(offset, way * along) < 1 + agent_.radius;
}

void NavAgent::Way::LeaveLink() {
  onLink_ = false;
  place_ = linkEnd_;
  Moved();
}

}  // namespace engine
