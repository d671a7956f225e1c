#include "engine/space/crowd.h"

#include "engine/base/loop.h"
#include "engine/base/per_run.h"
#include "engine/base/time.h"
#include "engine/space/nav_way.h"

namespace engine {

static PerRun<Crowd> crowd;

Crowd& Crowd::Get() { return *crowd; }

void Crowd::Leave(NavAgent& agent) {
  std::erase(agents_, &agent);
  std::erase(waiting_, &agent);
}

void Crowd::BindToObject(NavAgent& agent) {
  agent.way_->Bind(NavMesh::Get().Find(agent.Position() - Vector3::Up() * agent.baseOffset, agent.areaMask));
}

void Crowd::PlaceObject(NavAgent& agent) {
  const Vector3 position = agent.way_->Place() + Vector3::Up() * agent.baseOffset;
  if (agent.Position() != position) agent.Owner().SetPosition(position);
}

// ---- planning ----

void Crowd::PlanSoon(NavAgent& agent) {
  if (plansLeft_ > 0 && waiting_.empty())
    --plansLeft_, agent.way_->Plan();
  else if (std::ranges::find(waiting_, &agent) == waiting_.end())
    waiting_.push_back(&agent);
}

void Crowd::PlanForWaiting() {
  plansLeft_ = PlansAFrame;
  size_t done = 0;
  for (; done < waiting_.size() && plansLeft_ > 0; ++done)
    if (waiting_[done]->way_->IsPending()) --plansLeft_, waiting_[done]->way_->Plan();
  waiting_.erase(waiting_.begin(), waiting_.begin() + static_cast<ptrdiff_t>(done));
}

// ---- walking ----

void Crowd::Step(float seconds) {
  for (NavAgent* agent : agents_) {
    if (!agent->way_->IsOnMesh()) BindToObject(*agent);
    agent->way_->FollowMesh();
    if (agent->way_->IsStale()) PlanSoon(*agent);
  }
  PlanForWaiting();
  walkers_.clear();
  for (NavAgent* agent : agents_)
    if (agent->way_->IsOnMesh())
      walkers_.push_back({agent, agent->radius, agent->way_->Place(), agent->way_->Desired()});
  for (Walker& walker : walkers_) Walk(walker, seconds);
  for (Walker& walker : walkers_) walker.place = walker.agent->way_->Place();
  PushApart();
  for (const Walker& walker : walkers_)
    if (walker.agent->updatePosition) PlaceObject(*walker.agent);
}

static bool MakesWayFor(const NavAgent& agent, const NavAgent& other) {
  return agent.avoidancePriority >= other.avoidancePriority;
}

// Around those who stand or come the other way: to the side on which they are not.
Vector3 Crowd::StepAside(const Walker& walker) const {
  constexpr float Foresight = 1.2f;  // in widths of both
  const Vector3 direction = walker.wanted.Normalized(), right = Cross(Vector3::Up(), direction);
  float aside = 0;
  for (const Walker& other : walkers_) {
    const Vector3 offset = (other.place - walker.place).Flat();
    const float width = walker.radius + other.radius, reach = width * (1 + Foresight);
    if (offset.SquaredLength() > reach * reach || other.agent == walker.agent ||
        !MakesWayFor(*walker.agent, *other.agent))
      continue;
    const float ahead = Dot(offset, direction), beside = Dot(offset, right);
    if (ahead <= 0 || std::abs(beside) >= width || Dot(other.wanted, direction) > walker.wanted.Length() * 0.8f)
      continue;
    aside += (beside > 0 ? -1.0f : 1.0f) * (1 - std::abs(beside) / width);
  }
  return right * std::clamp(aside, -1.0f, 1.0f);
}

void Crowd::Walk(const Walker& walker, float seconds) {
  NavAgent& agent = *walker.agent;
  NavAgent::Way& way = *agent.way_;
  if (way.IsOnLink()) return way.Advance(agent.speed * seconds);
  const float pace = MoveTowards(way.velocity.Length(), walker.wanted.Length(), agent.acceleration * seconds);
  if (walker.wanted.SquaredLength() == 0) {
    way.velocity = way.velocity.Normalized() * pace;
    if (pace > 0) way.Move(way.velocity * seconds);
    return;
  }
  const Vector3 direction = walker.wanted.Normalized(), aside = StepAside(walker);
  way.velocity = (direction + aside).Normalized() * pace;
  if (aside.SquaredLength() == 0)
    way.Advance(pace * seconds);
  else
    way.Move(way.velocity * seconds);
  if (agent.updateRotation) {
    const Quaternion wanted = Quaternion::Look(way.velocity);
    agent.Owner().SetRotation(RotateTowards(agent.Owner().Rotation(), wanted, agent.angularSpeed * seconds));
  }
}

// Nobody stands in another. Who walks makes way for who stands; else it goes by the right of way.
void Crowd::PushApart() {
  const auto shareOf = [](const Walker& a, const Walker& b) {
    const bool aWalks = a.wanted.SquaredLength() > 0, bWalks = b.wanted.SquaredLength() > 0;
    if (aWalks != bWalks) return aWalks ? 1.0f : 0.0f;
    if (a.agent->avoidancePriority == b.agent->avoidancePriority) return 0.5f;
    return MakesWayFor(*a.agent, *b.agent) ? 1.0f : 0.0f;
  };
  const auto push = [](Walker& walker, Vector3 way) {
    if (way.SquaredLength() == 0 || walker.agent->way_->IsOnLink()) return;
    walker.agent->way_->Move(way);
    walker.place = walker.agent->way_->Place();
  };
  for (size_t i = 0; i < walkers_.size(); ++i) {
    for (size_t j = i + 1; j < walkers_.size(); ++j) {
      Walker &a = walkers_[i], &b = walkers_[j];
      const Vector3 offset = a.place - b.place;
      const float width = a.radius + b.radius, apart = offset.Flat().SquaredLength();
      if (apart >= width * width || std::abs(offset.y) > std::max(a.agent->height, b.agent->height)) continue;
      const Vector3 direction = apart > 1e-6f ? offset.Flat().Normalized() : Vector3::Right();
      const Vector3 way = direction * (width - std::sqrt(apart));
      const float share = shareOf(a, b);
      push(a, way * share), push(b, way * (share - 1));
    }
  }
}

static void StepAgents() { Crowd::Get().Step(Time::Delta()); }
static const Loop::Joined agents(Stage::Navigation, 0, &StepAgents);

}  // namespace engine
